// Smaller news: a higher rank, a skill learnt, a chapter or a mode that opened. See noticedlg.h.
#pragma once
#include "game/growth/notices/noticedlg.h"

namespace game {

class lvlupJJDlg : public LvlupBaseDlg {  // "flstart", "flend": fight ranks
 public:
  explicit lvlupJJDlg(const ScreenArguments& arguments);
};

class lvlupJNDlg : public NoticeDlg {  // "skillId"
 public:
  explicit lvlupJNDlg(const ScreenArguments& arguments);
};

class lvlupJQDlg : public NoticeDlg {  // "jqId": the chapter
 public:
  explicit lvlupJQDlg(const ScreenArguments& arguments);
};

class lvlupJHDlg : public NoticeDlg {  // "jhTag": the mode, as "QHT"
 public:
  explicit lvlupJHDlg(const ScreenArguments& arguments);
};

// Two ranks side by side; "flstart" and "flend" are arguments of its own.
class StageUpInfoDlg : public BaseDlg {
 public:
  explicit StageUpInfoDlg(const ScreenArguments& arguments);
};

}  // namespace game
