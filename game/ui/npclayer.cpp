/*
 * Leads through a dialogue line by line. init brings up the dark and the scroll, and a second
 * later opened sets up people, text and pen; until then taps and keys do nothing. For each line
 * changeInfo starts the voice, moves the people and gives the opening orders, while nextStep
 * completes the writing or goes on to the next line. The last line, skipping and an empty dialogue
 * end in dialogEnd, which does its work once.
 */
#include "game/ui/npclayer.h"

#include <algorithm>

#include "engine/draw/sprite.h"
#include "engine/system/files.h"
#include "engine/widget/widget.h"
#include "game/core/switches.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/online/dataeye.h"
#include "game/player/enemies.h"
#include "game/ui/outfit.h"
#include "game/ui/typefont.h"
#include "game/ui/util/keys.h"

namespace game {
using namespace engine;
namespace {

constexpr const char *kHeroine = "11000", *kLeft = "1", *kStays = "1";
constexpr double kSlide = 1, kTurn = 0.2, kLetter = 0.025, kMore = 0.4, kLeave = 0.12;
constexpr float kBand = 190, kFont = 26, kSpeaks = 1.45f, kListens = 1.2f;
constexpr Size kBox{912, 70};
constexpr Vec2 kText{650, 50};
constexpr Color kInk = Color::hex(0x1c1a19), kDim{128, 128, 128, 255};

// The ring behind whoever speaks: red is hers alone.
Color colorOf(const std::string& body) {
  // A small hash of the name picks the colour, so a person keeps it from one dialogue to the next:
  // 11001 comes to 137193, which leaves 3 when divided by five and gives the fourth colour.
  constexpr uint32_t kOthers[] = {0x3f7399, 0x7f5391, 0x6b8f4e, 0xc9973a, 0x4c635c};
  size_t sum = 0;
  for (char c : body) sum = sum * 7 + size_t(c);
  return Color::hex(body == kHeroine ? 0xc23a22 : kOthers[sum % std::size(kOthers)]);
}

}  // namespace

// Who stands at one side, with his name.
struct NPCLayer::Person {
  // Made from the first line spoken at this side; whoever speaks there later takes the place over
  // through dress. Ring and plate start unseen, so that update can fade them in.
  Person(Node& behind, Node& above, const DialogueLine& first) : isLeft(first.area == kLeft) {
    ring = &behind.add<Sprite>("npc/splash.png");
    ring->setPosition(isLeft ? 256 : kScreen.width - 256, 424);
    portrait = &behind.add<Sprite>();
    portrait->setAnchor(0.5f, 0);
    portrait->setPosition(isLeft ? 236 : kScreen.width - 236, -90);
    plate = &above.add<Sprite>("#title.png");
    plate->setPosition(isLeft ? 170 : kScreen.width - 170, 130);
    name = &plate->add<Label>("", 24.f, Label::kTextFont);
    name->setColor(Color::hex(0xf0d08a));
    dress(first);
    ring->setOpacity(0);
    plate->setOpacity(0);
  }

  // The line describes its speaker, so the listener keeps his face and name. He is dimmed and made
  // smaller, and hidden unless the line says that he stays.
  void update(const DialogueLine& line, bool speaks) {
    if (speaks) dress(line);
    for (Node* mark : {ring, plate}) mark->run(fadeTo(kTurn, speaks ? 255 : 0));
    portrait->setVisible(speaks || line.disappear == kStays);
    const float size = speaks ? kSpeaks : kListens;
    portrait->run(scaleTo(kTurn, isLeft ? -size : size, size));  // all are drawn looking left
    portrait->run(tintTo(kTurn, speaks ? Color{255, 255, 255, 255} : kDim));
    if (!speaks) return;
    name->setText(line.name);
    // Goes by the name's width, so the new text must be set before: 120 makes a plate of 230, and
    // a short name still gets 200.
    plate->setSize({std::max(200.f, name->width() + 110), 62});
    name->setPosition(plate->width() / 2, plate->height() / 2);
  }

  // With the face that goes with the words, where there is one; she speaks in what she wears.
  void dress(const DialogueLine& line) {
    const std::string plain = "npc/" + line.body + ".png",
                      moved = "npc/" + line.body + "-" + line.face + ".png";
    const std::string& picture = files().exists(moved) ? moved : plain;
    portrait->setPicture(line.body == kHeroine ? Outfit().picture(picture) : picture);
    // exchange gives back the body shown so far. The same one needs just the new face; a new one
    // is also set to the listener's size and shade, from which update brings him forward.
    if (line.body == std::exchange(body, line.body)) return;
    portrait->setScale(isLeft ? -kListens : kListens, kListens);  // and comes forward to speak
    portrait->setColor(kDim);
    ring->setColor(colorOf(line.body));
  }

  const bool isLeft;
  Sprite *ring = nullptr, *portrait = nullptr, *plate = nullptr;
  Label* name = nullptr;
  std::string body;
};

NPCLayer::NPCLayer(Options options) : options_(std::move(options)) {
  // An unknown id leaves lines_ empty, and opened then ends the dialogue at once.
  if (const Dialogue* row = CfgMgr::getSession(options_.id)) lines_ = row->items;
}

void NPCLayer::init() {
  window_ = &add<Layer>();
  mask_ = &add<ColorLayer>(Color{0, 0, 0, 255}, 0);
  if (!options_.nomask) mask_->run(fadeTo(kSlide, 160));
  behind_ = &add<Node>();
  band_ = &add<Node>();
  band_->setY(-kBand);
  auto& scroll = band_->add<Sprite>("npc/session_bg.png");
  scroll.setAnchor(0.5f, 0);
  scroll.setPosition(kScreen.width / 2, -20);
  band_->run(ease(Ease::ExpoOut, engine::moveTo(kSlide, {0, 0})));
  above_ = &add<Node>();
  if (options_.flyword) {
    auto& words = above_->add<Button>("ui2/flyword_btn.png");
    words.setPosition(kScreen.width - 40, kScreen.height - 110);
    words.onClick(options_.flyword);
  }
  // Before opened has run, text_ and prompt_ are still null, and nextStep would use them.
  const auto goOn = [this] {
    if (isOpen_) nextStep();
  };
  window_->listenTouch({.ended = [goOn](const Touch&) { goOn(); }});
  window_->listenBack(goOn);
  UIUtil::goOnByKeys(*window_, goOn);
  lowerMusic();
  after(kSlide, [this] { opened(); });
}

// The music sinks to the half, in small steps, while anybody talks. It comes back however the talk ends:
// skipped, or with its scene.
struct NPCLayer::Hush {
  ~Hush() { audio::setMusicVolume(before); }
  const double before = audio::musicVolume();
  int steps = 0;
};

void NPCLayer::lowerMusic() {
  // A second talk would otherwise take the lowered volume for the real one and restore that. The
  // last one to let go brings the music back.
  static std::weak_ptr<Hush> shared;  // by talks that lie over one another
  hush_ = shared.lock();
  if (!hush_) shared = hush_ = std::make_shared<Hush>();
  every(0.1, [this] {
    constexpr int kSteps = 12;
    // After n steps the factor is 1 - n/24: a volume of 0.8 sinks to 0.4 in 1.2 seconds. Talks
    // that share a Hush share its count too, so together they don't go below the half.
    if (hush_ && hush_->steps < kSteps)
      audio::setMusicVolume(hush_->before * (1 - ++hush_->steps / (2.0 * kSteps)));
  });
}

void NPCLayer::onExit() {
  audio::stopSound(voice_);
  hush_.reset();
}

void NPCLayer::opened() {
  if (lines_.empty()) return dialogEnd();
  isOpen_ = true;
  for (const DialogueLine& line : lines_)
    if (auto& side = line.area == kLeft ? left_ : right_; !side)
      side = std::make_shared<Person>(*behind_, *above_, line);

  text_ = &band_->add<TypeFont>(TypeFont::Settings{.text = line().content,
                                                   .time = kLetter,
                                                   .callback = [this] { typeFinish(true); },
                                                   .size = kFont,
                                                   .name = Label::kTextFont,
                                                   .color = kInk,
                                                   .dimensions = kBox});
  text_->setPosition(kText);
  text_->setZ(1);  // the pen hides nothing that it wrote
  prompt_ = &band_->add<Sprite>("npc/next.png");
  prompt_->setPosition(kScreen.width - 120, 40);
  prompt_->run(forever(sequence(fadeOut(1), fadeIn(1))));
  pen_ = &band_->add<Sprite>("npc/pen.png");
  pen_->setAnchor(0.2f, 0.08f);
  // The box begins at 650 - 456 = 194, so with an empty text the pen stands at 202; it goes down
  // 33 for each further line. Without a line break rfind gives npos, and npos + 1 is 0: the whole
  // text is then the last line.
  const auto write = [this](double) {
    const Label& words = text_->label();
    const float lines = float(std::max(words.lineCount(), 1) - 1);
    const std::string last = words.text().substr(words.text().rfind('\n') + 1);
    pen_->setPosition(kText.x - kBox.width / 2 + Label(last, kFont, Label::kTextFont).naturalSize().width + 8,
                      kText.y + kBox.height / 2 - 26 - lines * 33);
  };
  write(0);
  pen_->onFrame(write);

  if (options_.canskip || switches().platform == "windows") {
    auto& skip = above_->add<Button>("npc/ui_tiaoguo.png");
    skip.setName("btn_skip");
    skip.setPosition(kScreen.width - 100, kScreen.height - 50);
    // The orders of lines not yet reached aren't given on this way; the people on the field are
    // hidden instead.
    skip.onClick([this] {
      dialogEnd();
      NPCUtil::hideAllNpcs();
    });
  }
  typeFinish(false);
  changeInfo();
  behind_->setOpacity(0);
  behind_->run(fadeIn(kTurn));
}

void NPCLayer::changeInfo() {
  speak(line().sound);
  const bool isLeft = line().area == kLeft;
  if (left_) left_->update(line(), isLeft);
  if (right_) right_->update(line(), !isLeft);
  command(true);
}

void NPCLayer::speak(const std::string& sound) {
  // A line without a sound lets the voice before it finish.
  if (sound.empty()) return;
  audio::stopSound(voice_);
  std::string file = "sound/speak/" + sound;
  if (!files().exists(file + switches().AUDIO_SUFFIX))
    file = files().writable() + "/" + file;  // fetched later
  if (GameDataMgr::record().voice && files().exists(file + switches().AUDIO_SUFFIX))
    voice_ = audio::playSound(file);
}

// Orders to people on the field come when the line is shown, or when it is left.
void NPCLayer::command(bool atStart) {
  for (const NPCUtil::Cmd& cmd : NPCUtil::getCmds(line().cmds))
    if (NPCUtil::isStartDeal(cmd) == atStart) NPCUtil::dealCmd(cmd);
}

void NPCLayer::typeFinish(bool on) {
  prompt_->setVisible(on);
  pen_->setVisible(!on);
}

void NPCLayer::nextStep() {
  if (isEnded_) return;
  // The blinking changes the prompt's opacity alone, so its visibility still tells whether the
  // line is complete.
  if (!prompt_->isVisible()) {
    typeFinish(true);
    text_->stop();
    audio::stopSound(voice_);
    return;
  }
  stat("_start");
  // Must come before index_ moves on, while line() is still the one being left.
  command(false);
  if (index_ + 1 < lines_.size()) {
    ++index_;
    typeFinish(false);
    text_->setString(line().content);
    changeInfo();
  } else {
    stat("_end");
    dialogEnd();
  }
}

void NPCLayer::dialogEnd() {
  if (std::exchange(isEnded_, true)) return;
  audio::stopSound(voice_);
  // Lets go of the music now and not with the removal, which comes a second later or, with
  // noremove, when the owner likes.
  hush_.reset();
  above_->setVisible(false);
  behind_->stopActions();
  behind_->run(fadeOut(kLeave));
  mask_->stopActions();
  mask_->setVisible(!options_.staysDark);
  mask_->run(fadeOut(kLeave));
  window_->touch()->enabled = false;
  window_->run(sequence(delay(kMore), removeSelf()));  // who hurries on by keys closes nothing below
  if (pen_) pen_->setVisible(false);
  band_->run(ease(Ease::ExpoOut, engine::moveTo(kSlide, {0, -kBand})));
  // Leaves the scroll its second to sink out of sight.
  if (!options_.noremove) run(sequence(delay(kSlide + 0.1), removeSelf()));
  if (options_.endFunc) options_.endFunc();
}

// How far new players get in the first chapter's talks.
void NPCLayer::stat(const char* which) const {
  // 11052 is counted as "stage_1_5": 1052 / 1000 is 1, the first chapter, and 52 / 10 is 5. Ids of
  // other chapters send nothing.
  const int64_t id = Value(options_.id).integer();
  if (id % 10000 / 1000 == 1) DataEye::remainsStat("stage_1_" + std::to_string(id % 1000 / 10) + which);
}

}  // namespace game
