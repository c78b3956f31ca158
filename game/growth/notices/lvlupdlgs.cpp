/*
 * Fills the layouts of the smaller notices from their arguments, each in its constructor: a value
 * is read, looked up in a table and turned into pictures and texts. Values that are not found fall
 * back to a default or leave the layout's own content. The button and the callback come from
 * NoticeDlg, and the rank notice adds a timed entrance with the helpers of LvlupBaseDlg.
 * StageUpInfoDlg stands apart, with its own close button and no callback.
 */
#include "game/growth/notices/lvlupdlgs.h"

#include <algorithm>

#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/growth.h"
#include "game/core/tables/skills.h"
#include "game/ui/util/bind.h"

namespace game {
using namespace engine;
namespace {

struct Place {
  const char *icon, *name;
};
// Stands in for a chapter number outside the list below.
constexpr Place kUnknown{"level_dilao.png", "还没有名字"};
// The place in the list is the chapter number less one, so a new chapter belongs at the end.
constexpr Place kChapters[] = {
    {"level_shancun.png", "青山村"},       {"level_changancheng.png", "长安城"},
    {"level_sichouzhilu.png", "落日诡事"}, {"level_dilao.png", "西域秘境"},
    {"level_tujuecheng.png", "突厥城"},    {"level_yanmenguan.png", "雁门关"},
};

struct Mode {
  const char *tag, *icon, *name, *line;
};
// Found by tag, so the order of these rows is free.
constexpr Mode kModes[] = {
    {"JIUGUAN", "jh_jiuguan.png", "酒馆", "煮酒一杯家万里，江湖百事酒馆清。"},
    {"WDH", "ac_wdh.png", "武道会", "遁入生死门，不见天明日。"},
    {"XUANSHANG", "ac_xs.png", "悬赏令", "一纸文书下，江湖波澜起。"},
    {"QHT", "ac_qht.png", "通天塔", "手可摘星辰，命悬一线天。"},
    {"CBG", "ac_cbg.png", "藏宝阁", "藏宝阁，包藏天下应有物。"},
};

// Keeps the rank within 1 to 7, as it becomes part of a picture's file name: 0 gives 1, and 9
// gives 7.
int64_t rankOf(const Value& number) { return std::clamp<int64_t>(number.integer(1), 1, 7); }

}  // namespace

lvlupJJDlg::lvlupJJDlg(const ScreenArguments& arguments) : LvlupBaseDlg("ui2/lvlup_jj.csb", arguments) {
  const std::pair<const char*, const char*> sides[] = {{"from", "flstart"}, {"to", "flend"}};
  for (const auto& [side, key] : sides) {
    const std::string rank = std::to_string(rankOf(data()[key]));
    setPicture("icon_" + std::string(side), "ui2/rank/h" + rank + ".png");
    const FightRank* row = CfgMgr::getRankCfgInfo().find(rank);
    setText("name_" + std::string(side), row ? row->name : "");
  }
  setText("info_bottom", "境界提升,江湖排行榜因你而变。");

  // All that fades in later must be hidden here first. The old rank comes at 1.1 seconds, the new
  // one at 1.5 and the button last at 1.9, so it is fully there at 2.2.
  hide({"btn_sure", "info_bottom", "icon_from", "name_from", "lvlup_1", "icon_to", "name_to"});
  slideStrips(0.8, 0.8);
  for (const char* part : {"icon_from", "name_from"}) fadeInAfter(1.1, part);
  fadeInAfter(1.3, "lvlup_1");
  for (const char* part : {"icon_to", "name_to"}) fadeInAfter(1.5, part);
  fadeInAfter(1.8, "info_bottom");
  fadeInAfter(1.9, "btn_sure");
}

lvlupJNDlg::lvlupJNDlg(const ScreenArguments& arguments) : NoticeDlg("ui2/lvlup_jnjs.csb", arguments) {
  // Makes the button report "jnup_dlg_sure_click"; the other notices here leave stat_ empty and
  // report nothing.
  stat_ = "jnup_dlg";
  const std::string id = data()["skillId"].text();
  // An unknown skill leaves icon, name and description as the layout has them.
  if (const Skill* skill = CfgMgr::getSkillConfig(id)) {
    setPicture("icon", "icons/skill/" + id + ".png");
    setText("info_name", skill->name[0]);
    setText("info_desc", skill->level(1).desc1);
  }
  setText("info_bottom", "不试试又怎能知道它的威力。");
}

lvlupJQDlg::lvlupJQDlg(const ScreenArguments& arguments) : NoticeDlg("ui2/lvlup_jqjs.csb", arguments) {
  const int64_t chapter = data()["jqId"].integer();
  // Chapter 2 takes kChapters[1]; 0 and 7 are out of range and take kUnknown.
  const Place& place = chapter >= 1 && chapter <= std::ssize(kChapters) ? kChapters[chapter - 1] : kUnknown;
  setPicture("icon", "ui2/mainenter/" + std::string(place.icon));
  setText("info_name", place.name);
  setText("info_bottom", "是福是祸,江湖哪能分清");
}

// Shares its layout with lvlupJQDlg, so the title picture is exchanged and the title text emptied,
// even when the tag turns out to be unknown.
lvlupJHDlg::lvlupJHDlg(const ScreenArguments& arguments) : NoticeDlg("ui2/lvlup_jqjs.csb", arguments) {
  setPicture("dlg_title", "ui2/lvlup/title_jh.png");
  setText("title_text", "");
  const auto* mode = std::ranges::find(kModes, data()["jhTag"].text(), &Mode::tag);
  if (mode == std::end(kModes)) return;
  setPicture("icon", "ui2/mainenter/" + std::string(mode->icon));
  setText("info_name", mode->name);
  setText("info_bottom", mode->line);
}

StageUpInfoDlg::StageUpInfoDlg(const ScreenArguments& arguments) : BaseDlg("ui2/StageUpInfoDlg.csb") {
  // The ranks are read from the arguments themselves and not from "data" as in the notices above.
  for (const auto& [side, key] : {std::pair("dwfrom", "flstart"), std::pair("dwto", "flend")})
    UIUtil::bindWidget<Image>(*contentnode, side)
        .setPicture("ui2/rank/dw" + std::to_string(rankOf(arguments[key])) + ".png");
  UIUtil::bindTouchEvent_CCBUTTON(*contentnode, "btn_close", [this] { removeFromParent(); });
}

}  // namespace game
