#include "game/tavern/pubeventdlg.h"

#include <algorithm>

#include "engine/base/clock.h"
#include "engine/base/random.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/ui/colors.h"
#include "game/ui/controlbutton.h"
#include "game/ui/softly.h"
#include "game/ui/typefont.h"
#include "game/ui/util/keys.h"

namespace game {
using namespace engine;
namespace {

constexpr double kSlide = 0.4, kLetter = 0.02, kPause = 0.1, kRest = 0.5;
constexpr float kBelow = -kScreen.height, kFont = 30;
constexpr float kSunk = 25;  // the scroll's lower edge lies below the screen's
constexpr float kStep = 84;  // between answers
constexpr float kIndent = 115;
constexpr float kMarked = 1.08f;  // its size
constexpr float kWidest = 0.75f * kScreen.width;
constexpr float kSpeakerRise = 0.7f;  // of the scroll's height
constexpr float kSpeakerEnds = 1250;  // behind its rod
constexpr float kBlown = 380;         // so wide is who has a scarf: it blows out of the picture
constexpr float kRaised = 15;         // its middle lies higher than the picture's

double now() { return engine::clock().monotonic(); }

// The first of two or four answers is the lowest one, of three the highest.
float answerAt(size_t index, size_t count) {
  const float place = float(index) - float(count - 1) / 2;
  return kScreen.height / 2 + kStep * (count % 2 ? -place : place);
}

}  // namespace

PubEventDlg::PubEventDlg(const PubSaying& saying) : saying_(saying) {}

void PubEventDlg::init() {
  dimBelow(*this, 126);
  auto& below = add<Layer>();
  below.listenTouch({.ended = [this](const Touch& touch) {
    if (!areAnswersUp()) tapped_ = now(), hurried_ = touch.point;  // later she only misses one
    goOn();
  }});
  add<Node>().listenKeys({.pressed = [this](const std::string& key) {
    if (key == "w" || key == "up") mark(-1);
    if (key == "s" || key == "down") mark(1);
  }});

  auto& speaker = add<Sprite>("npc/" + saying_.npcModelId + ".png");
  speaker.setAnchor(1, 0);
  Sprite* last = saying_.goesOn ? &add<Sprite>("ui2/pub/qa_bg.png") : nullptr;
  auto& scroll = add<Sprite>("ui2/pub/qa_bg.png");
  const float right = speaker.width() > kBlown ? kScreen.width : kSpeakerEnds;
  speaker.setPosition(right, kSpeakerRise * scroll.height());
  scroll.setPosition(kScreen.width / 2, scroll.height() / 2 - kSunk);
  if (last) last->setPosition(scroll.position());
  for (Sprite* sheet : {last, &scroll}) {
    if (!sheet) continue;
    auto& icon = sheet->add<Sprite>("ui2/pub/event_icon_1.png");
    icon.setPosition(85, sheet->height() / 2 + kRaised);
    icon.setScale(75.f / 112);
  }

  Label lines(saying_.content, kFont, Label::kTextFont);
  lines.setMaxWidth(kWidest);
  auto& text = scroll.add<TypeFont>(TypeFont::Settings{.text = saying_.content,
                                                       .time = kLetter,
                                                       .callback = [this] { typeFinish(); },
                                                       .size = kFont,
                                                       .name = Label::kTextFont,
                                                       .color = kInk,
                                                       .dimensions = {lines.width() + 1, scroll.height()}});
  text.label().setAlign(Align::Left, AlignY::Center);
  text.setPosition(scroll.width() / 2, scroll.height() / 2 + kRaised);

  const PubEventOptions* row = CfgMgr::getPubEventDescInfo().find(saying_.id);
  const std::vector<PubEventOption>& options = row ? row->options : saying_.answers;
  for (size_t i = 0; i < options.size(); ++i) addAnswer(options[i], answerAt(i, options.size()));
  if (options.empty()) {
    UIUtil::onlyWayOn(*this, [this] { goOn(); });  // who has just chosen by a key still reads what follows
  } else {
    listenBack({});  // only an answer closes it
    UIUtil::goOnByKeys(*this, [this] { press(); });
  }
  // Who goes on stays where he is: only a new sheet comes over his last one.
  Node& comes = last ? static_cast<Node&>(scroll) : *this;
  const float way = last ? scroll.height() : -kBelow;
  comes.setY(comes.y() - way);
  comes.run(ease(Ease::SineInOut, moveBy(kSlide, {0, way})));
}

void PubEventDlg::addAnswer(const PubEventOption& option, float y) {
  auto& answer = add<ControlButton>(
      ControlButton::Settings{.background = "ui2/pub/select_bg.png", .releaseSound = true});
  answer.setName("answer" + option.id);
  answer.setPosition(kScreen.width / 2, y);
  answer.onButtonRelease([this, &answer, &option] {
    const double since = now() - std::exchange(tapped_, now());
    // Not by taps that were to hurry his words, where it has come up under them.
    if (since >= kRest || !answer.hit(hurried_)) selBtnHandler(option);
  });
  answer.setVisible(false);
  auto& text = answer.add<Label>(option.select_content, kFont, Label::kTextFont);
  text.setColor(kInk);
  text.setAnchor(0, 0.5f);
  text.setPosition(kIndent, answer.height() / 2);
  answers_.push_back(&answer);
}

void PubEventDlg::typeFinish() {
  after(kPause, [this] {
    for (ControlButton* answer : answers_) answer->setVisible(true);
    if (answers_.size() == 1) marked_ = answers_[0];
  });
}

bool PubEventDlg::areAnswersUp() const { return !answers_.empty() && answers_[0]->isVisible(); }

// By the keys: the first press marks the highest answer, and what is marked can be taken.
void PubEventDlg::mark(int down) {
  if (!areAnswersUp()) return;
  std::vector<ControlButton*> order = answers_;
  std::ranges::sort(order, std::greater(), &ControlButton::y);
  const auto at = std::ranges::find(order, marked_) - order.begin();
  const auto next = marked_ ? std::clamp<std::ptrdiff_t>(at + down, 0, std::ssize(order) - 1) : 0;
  marked_ = order[size_t(next)];
  for (ControlButton* answer : order) answer->setScale(answer == marked_ ? kMarked : 1);
}

// Who strikes on through his words marks nothing: she would pay for what she hasn't read.
void PubEventDlg::press() {
  const double since = now() - std::exchange(pressed_, now());
  if (marked_)
    marked_->click();
  else if (since >= kRest)
    mark(0);
}

void PubEventDlg::selBtnHandler(const PubEventOption& option) {
  const bool isSpecial = dice().real() < option.special_result_ratio;
  choose(isSpecial ? CfgMgr::getPubEventResultInfo().find(option.special_result_id) : &option);
}

void PubEventDlg::goOn() {
  if (answers_.empty()) choose(nullptr);
}

// Once: it takes this dialog away.
void PubEventDlg::choose(const PubEventResult* result) {
  if (const PubChoice chosen = std::exchange(_touchEvent, nullptr)) chosen(result);
}

}  // namespace game
