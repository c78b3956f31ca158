/*
 * Shows short messages and pictures over the running scene and announces achievements one after
 * another. One shared state holds the toasts on show, the waiting achievement ids and the screens
 * with a place of their own. popAchievement chains itself through the exit callback of its toast
 * until no waiting id fits the place. Nodes are held weakly, and entries whose node has gone are
 * swept out at the next use.
 */
#include "game/ui/util/toasts.h"

#include <cstdlib>
#include <set>
#include <vector>

#include "engine/scene/director.h"
#include "game/core/audio.h"
#include "game/core/notification.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/tasks.h"
#include "game/player/store.h"
#include "game/ui/depths.h"
#include "game/ui/toast.h"
#include "game/ui/util/lvlups.h"

namespace game::UIUtil {
using namespace engine;
namespace {

constexpr Vec2 kToastPlace{640, 576}, kPicturePlace{640, 510};
constexpr float kToastStep = 60;

struct Shown {
  Weak<Toast> toast;
  Vec2 place;  // where it came up
};
struct State {
  std::vector<Shown> toasts;       // that can be seen, the newest last
  std::set<int64_t> achievements;  // that wait to be announced
  // Screens that have a place of their own for them, the newest last.
  std::vector<std::pair<Weak<Node>, Vec2>> screens;
};
State& state() {
  static State state;
  return state;
}

// The newest screen still there wins; when it goes, the one before it counts again, and at last
// the usual place.
Vec2 placeOr(Vec2 usual) {
  auto& screens = state().screens;
  std::erase_if(screens, [](const auto& entry) { return !entry.first; });
  return screens.empty() ? usual : screens.back().second;
}

// popids is scanned for whole numbers, and what stands between them is skipped: in "1,12" place 1
// is found but place 2 is not, since strtol takes the 12 at once.
bool isAnnouncedAt(const AchievementInfo& info, Place place) {
  if (place == Place::Any) return true;
  const char* p = info.popids.c_str();
  while (*p) {
    char* end = nullptr;
    if (std::strtol(p, &end, 10) == long(place) && end != p) return true;
    p = end == p ? p + 1 : end;
  }
  return false;
}

}  // namespace

void toast(std::string_view message, std::function<void()> onExit, std::optional<Vec2> at, double duration,
           bool sound) {
  Scene* scene = director().running();
  if (!scene || message.empty()) return;
  auto& toasts = state().toasts;
  // Toasts that have gone are swept out first, so that back() below is one that can still be read.
  std::erase_if(toasts, [](const Shown& shown) { return !shown.toast; });
  if (!toasts.empty() && toasts.back().toast->getString() == message && !toasts.back().toast->isGoing())
    return;
  const Vec2 place = at.value_or(placeOr(kToastPlace));
  // `place` stays the starting point however far a toast has risen, so each newcomer lifts all the
  // older ones from there: three at the usual place end at heights 696, 636 and 576.
  for (const Shown& older : toasts)
    if (older.place == place) older.toast->run(ease(Ease::Out, moveBy(0.15, {0, kToastStep})));
  // In a place of its own it hides no more than it must.
  auto made = Node::make<Toast>(message, std::move(onExit), duration, at ? 0 : Toast::kLeast);
  made->setPosition(place);
  toasts.push_back({scene->addChild(std::move(made), depth::kToast), place});
  if (sound && !GameDataMgr::record().asset.empty()) audio::playSound(AudioUtil::soundEffect(19));
}

void toastNoSound(std::string_view message, std::function<void()> onExit, std::optional<Vec2> at,
                  double duration) {
  toast(message, std::move(onExit), at, duration, false);
}

void picToast(std::string_view picture, std::optional<Vec2> at) {
  Scene* scene = director().running();
  if (!scene) return;
  auto made = Node::make<Sprite>(picture);
  // Starts 20 too low, because the action below lifts it by 20.
  made->setPosition(at.value_or(placeOr(kPicturePlace)) - Vec2{0, 20});
  made->setOpacity(0);
  made->run(fadeIn(0.2));
  made->run(sequence(moveBy(0.4, {0, 20}), delay(1), fadeOut(0.5), removeSelf()));
  scene->addChild(std::move(made), depth::kPicToast);
}

void toastsAt(Node& screen, Vec2 place) { state().screens.emplace_back(screen, place); }

// The set drops an id pushed twice and keeps the rest in rising order; an id that gives no
// positive number is ignored.
void pushAchievement(std::string_view id) {
  const int64_t number = ItemId(id).number();
  if (number > 0) state().achievements.insert(number);
}

void forgetAchievements() { state().achievements.clear(); }

// onFinished runs only once no waiting id fits the place. The return during a scene change or a
// level-up doesn't call it, and keeps the ids for a later call.
bool popAchievement(std::function<void()> onFinished, Node* host, Place place) {
  if (!host) host = director().running();
  // They would hide the number of a new level. Where she comes to she can read them.
  if (!host || director().isChanging() || isLvlUpShown()) return false;
  for (const int64_t id : state().achievements) {
    const AchievementInfo* info = CfgMgr::getAchievement().find(std::to_string(id));
    if (!info || !isAnnouncedAt(*info, place)) continue;
    // `id` is a copy, so it outlives the erased entry, and the return below leaves the loop before
    // the iterator is used again.
    state().achievements.erase(id);
    toast(
        "达成成就: " + info->name,
        [onFinished = std::move(onFinished), host = Weak<Node>(host), place] {
          if (host) popAchievement(onFinished, host.get(), place);
        },
        std::nullopt, 0.8);
    return true;
  }
  if (onFinished) onFinished();
  gameDispatcher(EVENT_UPDATE_UI, Value::Map{{"tag", "achievelistview"}});
  return false;
}

}  // namespace game::UIUtil
