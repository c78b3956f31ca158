/*
 * Offers the player a few answers, either in a dialog with marks and a button or in a bubble
 * beside spoken words. PubChoiceLayer keeps the marked answer and runs the action behind it; the
 * elevator, rank and guide dialogs merely fill it in. The question variants take their answers
 * from a table instead and report a result through event_, where -1 stands for no answer. Answers
 * are numbered from 1 in the dialogs and from 0 in the bubble.
 */
#include "game/tavern/corners/pubchoices.h"

#include "engine/base/random.h"
#include "engine/scene/director.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/tavern/pubscenemanager.h"
#include "game/ui/colors.h"
#include "game/ui/depths.h"
#include "game/ui/util/bind.h"
#include "game/ui/util/covers.h"
#include "game/ui/util/placing.h"

namespace game {
using namespace engine;
namespace {

constexpr float kRow = 58;

void openOnScene(const char* screen) { Screens::openAbove(depth::kUILayer, screen); }

}  // namespace

PubChoiceLayer::PubChoiceLayer(std::string_view title, std::string_view go, std::vector<Choice> choices)
    : PubBaseLayer("ui2/PubQADlg.csb"), choices_(std::move(choices)) {
  Node& wrap = UIUtil::bindWidget(*contentnode, "wrapnode");
  UIUtil::setText(wrap, "title", title);
  UIUtil::bindTouchEvent_CCBUTTON(wrap, "btn_go", [this] { btn_go_handler(); }).setText(go);
  auto& marks = UIUtil::bindWidget(wrap, "radiobg").add<RadioMenu>();
  marks.onSelectedCallback = [this](RadioMenu& menu, RadioMenu::Tab&, RadioMenu::Tab&) {
    updateTab(menu.getCurIndex());
  };
  float y = 0;
  for (const Choice& choice : choices_) {
    auto made = Node::make<RadioMenu::Tab>(choice.text, Size{420, 50}, "#tab");
    made->setPosition(0, y);
    marks.addItem(std::move(made));
    y -= kRow;
  }
  // Marks the first answer, so that the button has something to act on from the start.
  if (!choices_.empty()) marks.select(1);
}

void PubChoiceLayer::btn_go_handler() {
  if (current_ < 1) return;
  // Copied out first, because the action may leave the tavern and destroy this layer with its
  // choices_. The weak pointer then tells whether the layer is still there to be removed. An
  // answer without an action just closes the dialog.
  const auto run = choices_[size_t(current_ - 1)].run;
  const Weak<Node> self(this);
  if (run) run();
  if (self) removeFromParent();
}

PubElevator::PubElevator()
    : PubChoiceLayer("去哪儿", "前往",
                     {{"一楼玄关", [] { PubSceneManager::changeFloorDirect(1); }},
                      {"二楼大厅", [] { PubSceneManager::changeFloorDirect(2); }},
                      {"三楼包厢", [] { PubSceneManager::changeFloorDirect(3); }},
                      {"只想撩你", nullptr},
                      {"离开酒馆", [] { PubSceneManager::exitPub(); }}}) {}

// The sage's book opens under the same words as in his own list.
PubRankLayer::PubRankLayer()
    : PubChoiceLayer(
          "问一句", "立即前往",
          {{"撩  我", nullptr},
           {"查看排行", [] { UIUtil::transitionFade([] { openOnScene("app.layer.RankLayer"); }); }},
           {"查看图鉴", [] { openOnScene("app.layer.PubBXSLayer"); }}}) {}

PubBXSGuide::PubBXSGuide()
    : PubChoiceLayer("百晓翁", "立即前往",
                     {{"撩我", nullptr},
                      {"查看排行榜", [] { openOnScene("app.layer.RankLayer"); }},
                      {"查看图鉴", [] { openOnScene("app.layer.PubBXSLayer"); }}}) {}

// --- questions

std::vector<PubQuestion::Answer> PubQALayer::answers(std::string_view selectid) {
  // An unknown id gives an empty list, and blank answers are left out, so an index into the result
  // needn't be the answer's place in the table row.
  const PubQuestion* row = CfgMgr::getPubEventSelectInfo().find(selectid);
  std::vector<PubQuestion::Answer> found;
  if (row)
    for (const PubQuestion::Answer& answer : row->answers)
      if (!answer.content.empty()) found.push_back(answer);
  return found;
}

std::string PubQALayer::outcome(const PubQuestion::Answer& answer) {
  // With a ratio of 0.25, a draw of 0.1 gives the special event and one of 0.6 the usual ret.
  return dice().real() < answer.special_ratio ? answer.special_event : answer.ret;
}

PubQALayer::PubQALayer(const ScreenArguments& cfg)
    : PubChoiceLayer(cfg["content"].text(), "确定",
                     [&] {
                       // The base is built before answers_, so the answers are read here as well.
                       // Both readings leave out the same blanks, and therefore the marked number
                       // fits answers_.
                       std::vector<Choice> choices;
                       for (const auto& answer : answers(cfg["selectid"].text()))
                         choices.push_back({answer.content, nullptr});
                       return choices;
                     }()),
      answers_(answers(cfg["selectid"].text())) {
  UIUtil::bindWidget<Panel>(*layout, "swallowlayer").onClick(nullptr);
}

void PubQALayer::btn_go_handler() {
  // Unlike the base's handler, this one reports the result and doesn't remove the layer.
  if (event_) event_(current() < 1 ? "-1" : outcome(answers_[size_t(current() - 1)]));
}

New<Panel> choiceBubble(const std::vector<std::string>& choices, std::function<void(size_t)> chosen) {
  auto made = Node::make<Panel>();
  Panel& bubble = *made;
  bubble.setBackground("ui/main/zur-paopao-2.png");
  bubble.setSize({400, kRow * float(choices.size()) + 20});
  bubble.setAnchor(0, 1);
  for (size_t i = 0; i < choices.size(); ++i) {
    auto& box = bubble.add<CheckBox>("pub/RadioButtonOff.png", "pub/RadioButtonOn.png");
    box.setName("answer_" + std::to_string(i + 1));
    box.setAnchor(0, 0.5f);
    box.setPosition(16, bubble.height() - 10 - kRow * (float(i) + 0.5f));
    box.onChange([&bubble, &box, i, chosen](bool) {
      // Makes the boxes exclusive, and a tap on the marked one leaves it marked.
      for (Node* other : bubble.children())
        if (auto* choice = dynamic_cast<CheckBox*>(other)) choice->setSelected(choice == &box);
      chosen(i);
    });
    UIUtil::write(box, choices[i], {box.width() + 20, box.height() / 2}, 24, kInk, 0);
  }
  return made;
}

ChatFrame::ChatFrame(const ScreenArguments& data, bool right)
    : answers_(PubQALayer::answers(data["selectid"].text())) {
  balloon_ = &add<TalkFrame>(data["content"].text(), right);
  setPosition(kScreen.width / 2, kScreen.height / 3);  // until its owner puts it over a head
  if (!answers_.empty()) return;
  listenTouch({.began =
                   [this](const Touch&) {
                     if (event_) event_("-1");
                     return false;
                   },
               .anywhere = true});
}

void ChatFrame::onEnter() {
  if (answers_.empty()) return;
  std::vector<std::string> choices;
  for (const PubQuestion::Answer& answer : answers_) choices.push_back(answer.content);
  auto made = choiceBubble(choices, [this](size_t i) {
    if (event_) event_(PubQALayer::outcome(answers_[i]));
  });
  made->setPosition(20, kScreen.height - 20);
  // The panel hangs on the running scene and not on the frame, so it keeps its place when the
  // frame is moved; for the same reason it wouldn't go with the frame, and onExit has to remove
  // it.
  panel_ = director().running()->addChild(std::move(made), depth::kPrompt);
}

void ChatFrame::onExit() {
  if (panel_) panel_->removeFromParent();
}

}  // namespace game
