// The storyteller's novel in 27 chapters, on one long sheet. Where she has read to is remembered. A phone is
// turned upright for it; on a desk the sheet stands upright by itself, with the storyteller beside it.
#pragma once
#include <string>
#include <vector>

#include "engine/widget/scroll.h"
#include "game/ui/pubbaselayer.h"

namespace game {

class ReaderLayer : public PubBaseLayer {
 public:
  ReaderLayer();
  void goNext();
  void goPre();
  void goToChapter(int chapter, int per);
  void onExit() override;  // writes down the place

 private:
  void standUp();  // turned for a phone, or beside the storyteller
  void buildDir();
  void setNovelContent(int per);  // the text of the chapter, read so far
  void follow();                  // the finger and the place, each frame
  void showUI(bool state);
  void showDir(bool on);
  void toast(const char* text);
  int percent();

  engine::ListView *text_ = nullptr, *dir_ = nullptr;
  engine::Node *dirPanel_ = nullptr, *ferry_ = nullptr;
  bool isUiShown_ = true, isDragging_ = false;
  bool fromEnd_ = false, isPulled_ = false;  // at the chapter's end one pulls the next one up
  float began_ = 0;                          // where the text stood when the finger came
};

}  // namespace game
