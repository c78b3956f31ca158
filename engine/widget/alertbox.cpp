/*
 * Puts a veil, a plate, the text and a row of buttons over the running scene, and keeps a question
 * open until it is answered. The shared Question outlives each single box: show() posts a task
 * that adds a box, and the box's exit hook calls show() again, which ends once the question is
 * marked as answered.
 */
#include "engine/widget/alertbox.h"

#include <algorithm>

#include "engine/scene/director.h"

namespace engine {
namespace {

constexpr int kAbove = 2000000000;
constexpr Color kVeil{20, 16, 14, 150}, kInk = Color::hex(0x1c1a19), kPaper = Color::hex(0xefe2c4);
constexpr Color kOnRed = Color::hex(0xfdf2d4), kOnDark = Color::hex(0xf0d08a);
constexpr float kWidth = 560, kMargin = 44, kButton = 72;

// The game's pictures where they are loaded: an alert can also come before them.
void plate(Panel& panel, std::string_view picture, Color otherwise) {
  if (pictures().frame(picture))
    panel.setBackground(picture);
  else
    panel.setBackground(otherwise);
}

struct Question {
  std::string title, text;
  std::vector<std::string> buttons;
  std::function<void(int)> answer;
  bool answered = false;
};

void show(const std::shared_ptr<Question>& question) {
  director().post([question] {
    if (question->answered || director().hasEnded()) return;
    Scene* scene = director().running();
    // Posted anew while no scene can take the box, so the question isn't lost between two scenes.
    if (!scene || director().isChanging()) return show(question);
    AlertBox& box =
        scene->add<AlertBox>(question->title, question->text, question->buttons, [question](int button) {
          // Marked before the caller's function runs: should that change the scene, the exit hook
          // finds the question settled and doesn't bring it back.
          question->answered = true;
          if (question->answer) question->answer(button);
        });
    box.atExit([question] { show(question); });
  });
}

}  // namespace

AlertBox::AlertBox(const std::string& title, const std::string& text, const std::vector<std::string>& buttons,
                   std::function<void(int)> answer)
    : answer_(std::move(answer)) {
  setName("alert");
  setZ(kAbove);
  listenBack({});  // only an answer closes it
  auto& veil = add<Panel>();
  veil.setSize(kScreen);
  veil.setBackground(kVeil);
  veil.setTouchable(true);

  auto words = make<Label>(text, 26);
  words->setColor(kInk);
  words->setBox(kWidth - 2 * kMargin);
  words->setAlign(Align::Center);
  // A text 100 high with a title needs 100 + 56 + 72 + 110 = 338; a short one still gets 250.
  const float head = title.empty() ? 0 : 56,
              height = std::max(250.f, words->height() + head + kButton + 2.5f * kMargin);

  auto& panel = add<Panel>();
  panel.setAnchor(0.5f, 0.5f);
  panel.setPosition(kScreen.width / 2, kScreen.height / 2);
  panel.setSize({kWidth, height});
  plate(panel, "panel.png", kPaper);
  if (!title.empty()) {
    auto& name = panel.add<Label>(title, 32);
    name.setColor(kInk);
    name.setPosition(kWidth / 2, height - kMargin - 12);
  }
  words->setPosition(kWidth / 2, (height - head + kButton) / 2 + 4);
  panel.addChild(std::move(words));

  // The max keeps an empty list from dividing by zero. Two buttons have 236 each and are 190 wide,
  // three have about 157 and are 145 wide.
  const float room = (kWidth - 2 * kMargin) / float(std::max<size_t>(1, buttons.size()));
  for (size_t i = 0; i < buttons.size(); ++i) {
    const bool main = i + 1 == buttons.size();  // the last one is what to do next
    auto& plateOf = panel.add<Panel>();
    const Size size{std::min(190.f, room - 12), 66};
    auto& button =
        plateOf.add<Button>(pictures().frame("btn-red.png") ? (main ? "#btn-red.png" : "#btn-dark.png") : "");
    if (!pictures().frame("btn-red.png")) plateOf.setBackground(kInk);
    plateOf.setAnchor(0.5f, 0.5f);
    plateOf.setSize(size);
    plateOf.setPosition(kMargin + room * (float(i) + 0.5f), kMargin + kButton / 2 - 4);
    button.setSize(size);
    button.setPosition(size.width / 2, size.height / 2);
    button.setText(buttons[i], buttons.size() > 2 ? 23 : 26);
    button.title().setColor(main ? kOnRed : kOnDark);
    button.onClick([this, number = int(i) + 1] {
      // Taken out first, so that a second press finds nothing, and so that the function stays
      // alive even if the box goes while it runs.
      const auto answer = std::move(answer_);
      answer_ = nullptr;
      if (!answer) return;
      // The answer may already have removed the box, so it is taken away only if it still exists.
      const Weak<AlertBox> self(this);
      answer(number);
      if (self) removeFromParent();
    });
  }
}

void AlertBox::ask(std::string title, std::string text, std::vector<std::string> buttons,
                   std::function<void(int)> answer) {
  show(std::make_shared<Question>(
      Question{std::move(title), std::move(text), std::move(buttons), std::move(answer), false}));
}

}  // namespace engine
