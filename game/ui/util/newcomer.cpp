/*
 * Leads a new player from one prompt to the next: the functions open dialogs on a target node and
 * hand the following step over as the callback of a button. The longest path starts with the free
 * stamina, goes on to what stage 1-5 opens, and ends in a trial or, if that is declined, at the
 * prizes for logging in. Targets that a later callback needs are held weakly, since the screen may
 * have closed by then. The pointing finger stands apart and is found again by its name.
 */
#include "game/ui/util/newcomer.h"

#include "engine/draw/sprite.h"
#include "engine/scene/director.h"
#include "engine/system/files.h"
#include "game/core/constants.h"
#include "game/core/notification.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/modes.h"
#include "game/core/tables/stages.h"
#include "game/online/dataeye.h"
#include "game/player/bag.h"
#include "game/player/lessonmarks.h"
#include "game/player/session.h"
#include "game/player/unlocks.h"
#include "game/ui/depths.h"
#include "game/ui/screens.h"
#include "game/ui/util/prompts.h"
#include "game/ui/util/toasts.h"

namespace game::UIUtil {
using namespace engine;
namespace {

constexpr const char* kFinger = "guidefinger";
constexpr const char* kFreeMap = "631";
constexpr const char* kTwinBlades = "212070211-1";

// The callers fill this by position, so a new field belongs at the end, with a default. The texts
// are bare pointers; literals outlive the dialog's making.
struct Gift {
  const char *title, *button, *bottom;
  Rewards prizes;
  bool needSwallowClose = false;  // a touch beside it closes it, and nothing more happens
  int z = depth::kGuideGift;
};

// Without a target it takes the running scene, and without that it returns null and shows nothing.
// The prizes are passed as data for the dialog; this function books none of them.
Node* showGift(Node* target, const Gift& gift, std::function<void()> sure) {
  if (!target) target = director().running();
  if (!target) return nullptr;
  ScreenArguments arguments{{"titlestr", gift.title},
                            {"btnstr", gift.button},
                            {"bottomstr", gift.bottom},
                            {"needSwallowClose", gift.needSwallowClose},
                            {"prizedata", toValue(gift.prizes)}};
  return Screens::openOn(*target, gift.z, "app.layer.GuidePrizeDlg3",
                         arguments.on("surefunc", std::move(sure)));
}

// Into the trial for which the stamina was given.
void enterFreeMap() {
  enterTimeLimit(kFreeMap, "sl_cailiao");
  DataEye::remainsStat("show_unlockpass_sureclick_1_5");
}

}  // namespace

bool enterTimeLimit(const std::string& id, std::string_view tag) {
  const TimeLimitMap* map = CfgMgr::getTimeLimitMap().find(id);
  if (!map || !files().exists("scene/" + map->scene + ".json")) return toast("敬请期待"), false;
  // Stamina comes after the other checks, so an unknown map or a scene file that isn't there costs
  // nothing.
  if (!consumeVit(id, "enter_timelimit")) return false;
  GameDataMgr::setTimeLimitMapLayerTag(tag);
  Screens::open("app.scenes.LoadScene", {{"scene", SCENE_ID_BATTLE},
                                         {"type", 5},
                                         {"filename", map->scene + ".json"},
                                         {"desc", map->target_desc + "  " + map->desc},
                                         {"timeLimitId", id}});
  return true;
}

void showFinger(Node& target, float x, float y) {
  constexpr double kPeriod = 0.7;
  // An earlier finger goes first, so a second call moves it instead of adding another under the
  // same name.
  hideFinger(target);
  auto made = Node::make<Node>();
  made->setName(kFinger);
  made->setPosition(x, y);
  Node& place = target.addChild(std::move(made), 999);
  auto arrow = Node::make<Sprite>("guide/zur-xsjc-jian.png");
  arrow->setAnchor(0.51f, 0.89f);  // its tip
  // It rests 30 to the right of the spot and 30 below it; the move by (-30, 30) brings the tip to
  // the place's origin, which is the point asked for.
  arrow->setPosition(30, -30);
  arrow->setRotation(-45);
  // The reference to the place holds because the arrow that runs this is its child. A ring lasts
  // 0.42 seconds and then removes itself, well before the next one.
  const auto pulse = [&place] {
    auto halo = Node::make<Sprite>("guide/zur-xsjc-guangquan.png");
    halo->setScale(0.5f);
    halo->run(sequence(together(scaleTo(0.6 * kPeriod, 1), fadeOut(0.6 * kPeriod)), removeSelf()));
    place.addChild(std::move(halo), 1);
  };
  // One round takes 1.5 seconds: 0.7 there, 0.7 back and 0.1 of rest. The second move and scale
  // undo the first, or the arrow would drift and shrink from round to round. The fadeIn of 0
  // seconds makes it visible again after the fadeOut.
  arrow->run(forever(
      sequence(fadeIn(0), together(moveBy(kPeriod, {-30, 30}), scaleTo(kPeriod, 0.7f)), call(pulse),
               together(fadeOut(kPeriod), moveBy(kPeriod, {30, -30}), scaleTo(kPeriod, 1)), delay(0.1))));
  place.addChild(std::move(arrow), 2);
}

void hideFinger(Node& target) {
  if (Node* finger = target.child(kFinger)) finger->removeFromParent();
}

DialogSureLayer& showSelectDlg(Node& target, std::string_view text, std::string_view left,
                               std::function<void()> onLeft, std::string_view right,
                               std::function<void()> onRight) {
  // The right choice goes in as the dialog's own button and the left one is added as the second,
  // so swapping the two would swap what "sure" means.
  DialogSureLayer& dialog =
      ask({.content = std::string(text), .surefunc = std::move(onRight), .suretext = std::string(right)},
          &target, depth::kGuideGift);
  dialog.addSecondButton(left, std::move(onLeft));
  return dialog;
}

DialogSureLayer& skipGuideDlg(std::function<void()> goOn, std::function<void()> skip) {
  // Needs a running scene, as the pointer is used without asking.
  DialogSureLayer& dialog = showSelectDlg(*director().running(), "是否跳过新手引导", "跳过", std::move(skip),
                                          "继续", std::move(goOn));
  dialog.setZ(depth::kLevelUp);
  return dialog;
}

void showGNDlg(Node& target, int main, int sub, std::function<void()> go, std::function<void()> no) {
  const Unlock* unlock = GameDataMgr::getUnlockInfoByLvl(main, sub);
  // A stage that opens nothing has no dialog: `go` runs before this returns, and `no` isn't
  // called.
  if (!unlock) {
    if (go) go();
    return;
  }
  ScreenArguments arguments{{"unlockinfo", unlock->id}};
  Screens::openOn(target, depth::kLevelUp, "app.layer.UnlockPassDlg",
                  arguments.on("surefunc", std::move(go)).on("nofunc", std::move(no)));
}

void showGuideRewards(Node& target, std::function<void()> done) {
  // Opened by the button of the first dialog. If the target has gone by then, the second one
  // doesn't open and `done` isn't called.
  const auto second = [target = Weak<Node>(target), done = std::move(done)] {
    if (target)
      Screens::openOn(*target, depth::kGuideGift, "app.layer.GuidePrizeDlg2",
                      ScreenArguments().on("surefunc", done));
  };
  Screens::openOn(target, depth::kGuideGift, "app.layer.GuidePrizeDlg1",
                  ScreenArguments().on("surefunc", second));
}

void show30minTili(Node& target) {
  // The gift is taken before its dialog opens, not in the callback of the button.
  GameDataMgr::takeGift(GameDataMgr::kFreeStamina);
  const auto declined = [target = Weak<Node>(target)] {
    DataEye::remainsStat("show_unlockpass_noclick_1_5");
    if (target) showQiRiDlg(*target);
  };
  // What stage 1-5 opens comes next: "yes" leads into the trial, "no" to the login prizes by way
  // of `declined`. Were nothing listed for 1-5, showGNDlg would enter the trial at once.
  const auto taken = [target = Weak<Node>(target), declined] {
    DataEye::remainsStat("newbie_gift_get_1_5");
    if (target) showGNDlg(*target, 1, 5, enterFreeMap, declined);
  };
  showGift(&target, {"新手奖励，无限体力任你玩", "领取", "领取后，15分钟内都体力无限噢~", {{"36022", 1}}},
           taken);
}

void showQiRiDlg(Node& target) {
  DataEye::remainsStat("show_7login_prize");
  // Set and saved before the event goes out, so that whoever redraws on it finds the new value.
  GameDataMgr::setGuide(10);
  GameDataMgr::save();
  gameDispatcher(EVENT_UPDATE_UI, Value::Map{{"tag", "btn"}});  // the hub has a button for it from now on
  Screens::open("app.layer.SignInDlg");
  Screens::openOn(target, depth::kLevelUp, "app.layer.LoginGiftDlg");
}

Node* showBaoZangPrizeDlg(Node* target) {
  GameDataMgr::takeGift(GameDataMgr::kTreasureMaps);
  // Round brackets make three entries of one map each; braces would not mean the same.
  const Rewards maps(3, {"39001", 1});
  return showGift(target, {"获得藏宝图", "确定", "藏宝图需要在背包内用碎片合成噢~", maps}, nullptr);
}

Node* showDearDLg(Node* target) {
  // Who doesn't hold the blades is not asked to wear them. Null tells the caller that no dialog
  // came up.
  if (!PackageDataManager::hasItem(kTwinBlades)) return nullptr;
  return showGift(target,
                  {"佩戴落叶刀",
                   "佩戴",
                   "赶紧试试新鲜出炉双刀武器,拥有不一样的体验哟",
                   {{kTwinBlades, 1}},
                   true,
                   depth::kPrompt},
                  [] {
                    // Nothing is put on here: the listener gets the id and does the selecting.
                    gameDispatcher("NOTICE_DETAILINFO_EQUIP_SELECT", Value::Map{{"id", kTwinBlades}});
                  });
}

Node* showTryDlg(Node* target, std::function<void()> go) {
  // Shows the two pieces without putting them into the bag; what follows is up to `go`.
  return showGift(target,
                  {"恭喜获得四阶武器和衣服试用",
                   "前往",
                   "进入1-8可以自动佩戴这两装备噢~",
                   {{"211220441", 1}, {"220270441", 1}},
                   true,
                   depth::kPrompt},
                  std::move(go));
}

}  // namespace game::UIUtil
