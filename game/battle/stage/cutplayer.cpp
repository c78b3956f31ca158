/*
 * Works through a list of steps and halts only while wait_ says so. Each frame watch() first ends
 * a wait that has run out, then update() begins steps until one of them sets a new wait. Talks,
 * walks and awaited events end theirs through callbacks to goOn(). A step's repeat gets a
 * CutPlayer of its own, which runs beside this one.
 */
#include "game/battle/stage/cutplayer.h"

#include "game/battle/fighter/character.h"
#include "game/battle/stage/cutscene.h"
#include "game/core/audio.h"

namespace game {
using namespace engine;
namespace {

constexpr double kPatience = 3;

// The first animation replaces what is playing unless the step is queued; the others line up
// behind it. Play a, b and loop c: a starts at once, b and c are added.
void perform(Look& look, const CutStep& step) {
  bool isFirst = !step.queued;
  const auto play = [&](const std::string& name, bool loop) {
    std::exchange(isFirst, false) ? look.playAnimation(name, loop) : look.addAnimation(name, loop);
  };
  for (const std::string& name : step.play) play(name, false);
  if (!step.loop.empty()) play(step.loop, true);
}

}  // namespace

CutPlayer::CutPlayer(CutScene& scene, const std::vector<CutStep>& steps, std::function<void()> end)
    : scene_(scene), steps_(steps), end_(std::move(end)) {}

void CutPlayer::update(double seconds) {
  watch(seconds);
  while (wait_ == Wait::none) {
    if (next_ < steps_.size()) {
      begin(steps_[next_++]);
    } else if (end_) {
      setUpdates(false);
      return std::exchange(end_, nullptr)();
    } else {
      // It returns instead of looping on, so a list without any wait can't spin here forever.
      next_ = 0;
      return;
    }
  }
}

void CutPlayer::watch(double seconds) {
  if (wait_ == Wait::time && (left_ -= seconds) <= 0) goOn();
  if (wait_ != Wait::person) return;
  // Each change of place gives him the full three seconds again. If he is gone, the time simply
  // runs down.
  if (who_ && !(who_->getPosition() == at_)) {
    at_ = who_->getPosition();
    left_ = kPatience;
  }
  if ((left_ -= seconds) > 0) return;
  if (who_) who_->motion.stopMoveTo();
  goOn();
}

void CutPlayer::begin(const CutStep& step) {
  for (const std::string& sound : step.sounds) audio::playSound("sound/s/" + sound);
  if (!step.particles.empty()) scene_.addToSky(step.particles);
  if (!step.repeat.empty()) scene_.mainLayer()->add<CutPlayer>(scene_, step.repeat);
  if (!step.who.empty())
    if (CharacterBase* who = scene_.people.find(step.who)) order(*who, step);
  if (step.wait > 0) wait_ = Wait::time, left_ = step.wait;
  if (step.say.empty()) return;
  // Set before the call, so that an answer coming at once isn't overwritten.
  wait_ = Wait::talk;
  scene_.talk(step.say, step.aside, guarded(*this, [this] { goOn(); }));
}

void CutPlayer::order(CharacterBase& who, const CutStep& step) {
  if (!step.face.empty()) who.setRight(step.face == "right");
  perform(who.look, step);
  if (!step.along && (!step.walk.empty() || !step.until.empty())) {
    wait_ = Wait::person;
    who_ = who, at_ = who.getPosition(), left_ = kPatience;
  }
  // A step taken along sets no wait, so its end mustn't release a later step.
  const auto done = [me = Weak<CutPlayer>(this), waits = wait_ == Wait::person] {
    if (me && waits) me->goOn();
  };
  if (!step.walk.empty()) {
    const double depth = step.walk.size() > 1 ? step.walk[1] : who.getGroundPos();
    who.motion.wantMoveTo(float(step.walk[0]), float(depth), done);
  }
  if (!step.until.empty())
    who.states.eventfun = [&who, done, until = step.until](const std::string& event) {
      if (event != until) return;
      who.states.eventfun = nullptr;
      done();
    };
}

}  // namespace game
