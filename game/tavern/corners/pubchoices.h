// Short lists of choices on a small roll, and a button that does the chosen one: another floor, the rankings,
// the sage's book, or an answer to a question.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/widget/widget.h"
#include "game/core/tables/tavern.h"
#include "game/ui/pubbaselayer.h"
#include "game/ui/radiomenu.h"
#include "game/ui/screens.h"
#include "game/ui/talkframe.h"

namespace game {

class PubChoiceLayer : public PubBaseLayer {
 public:
  void updateTab(int index) { current_ = index; }

 protected:
  struct Choice {
    std::string text;
    std::function<void()> run;
  };
  PubChoiceLayer(std::string_view title, std::string_view go, std::vector<Choice> choices);
  int current() const { return current_; }  // from 1; 0 when there is none
  virtual void btn_go_handler();

 private:
  std::vector<Choice> choices_;
  int current_ = 0;
};

class PubElevator : public PubChoiceLayer {
 public:
  PubElevator();
};

class PubRankLayer : public PubChoiceLayer {
 public:
  PubRankLayer();
};

class PubBXSGuide : public PubChoiceLayer {
 public:
  PubBXSGuide();
};

// Asks "content", with the answers of the row "selectid". It stays until who hears the answer closes it.
class PubQALayer : public PubChoiceLayer {
 public:
  explicit PubQALayer(const ScreenArguments& cfg);
  // What the chosen answer brings; "-1" where there is none to choose.
  using Event = std::function<void(const std::string& outcome)>;
  void setTouchEvent(Event event) { event_ = std::move(event); }

  static std::vector<PubQuestion::Answer> answers(std::string_view selectid);  // without empty ones
  static std::string outcome(const PubQuestion::Answer& answer);               // now and then the special one

 private:
  void btn_go_handler() override;
  std::vector<PubQuestion::Answer> answers_;
  Event event_;
};

// A bubble with a box to tick for each of the choices, hung up at its upper left corner.
engine::New<engine::Panel> choiceBubble(const std::vector<std::string>& choices,
                                        std::function<void(size_t index)> chosen);

// A balloon over somebody's head. A question has its answers beside it on the screen; a plain line goes on
// with the next touch anywhere, which it leaves to whoever lies below.
class ChatFrame : public engine::Layer {
 public:
  explicit ChatFrame(const ScreenArguments& data, bool right = true);  // "content", "selectid"
  void setTouchEvent(PubQALayer::Event event) { event_ = std::move(event); }
  void setRight(bool right) { balloon_->setRight(right); }
  void onEnter() override;
  void onExit() override;

 private:
  std::vector<PubQuestion::Answer> answers_;
  PubQALayer::Event event_;
  TalkFrame* balloon_ = nullptr;
  engine::Weak<engine::Node> panel_;
};

}  // namespace game
