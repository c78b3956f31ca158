/*
 * Lets the player choose one of two stones and spend it on an attempt to open the socket named in
 * the settings. A tap on an icon, or the notification "cailiaoclick", goes through choose(), which
 * keeps the index and repaints; the button, or "dakong", goes through drill(), which reads that
 * index. The counts come from the bag at each repaint, so none is stored here.
 */
#include "game/growth/forge/dlgdighole.h"

#include "engine/widget/widget.h"
#include "game/core/audio.h"
#include "game/core/notification.h"
#include "game/player/bag.h"
#include "game/player/forgework.h"
#include "game/ui/squareicon.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

constexpr const char* kStones[] = {"35001", "35002"};

}  // namespace

DlgDighole::DlgDighole(Settings settings)
    : BaseDlg("ui2/DlgDighole.csb"), index(settings.index), settings_(std::move(settings)) {
  if (settings_.pos) contentnode->setPosition(*settings_.pos);
  for (int i = 0; i < 2; ++i) {
    // The widgets count from 1, but stones_ and chosen_ from 0: i = 0 is bound to "dk_icon1" and
    // tapping it calls choose(0).
    Node& place = UIUtil::bindWidget(*contentnode, "dk_icon" + std::to_string(i + 1));
    SquareIcon& icon = place.add<SquareIcon>(ItemId(kStones[i]));
    icon.setName("stone_" + std::to_string(i + 1));
    icon.setScale(0.83f);
    icon.onClick([this, i] { choose(i); });
    stones_[size_t(i)] = &icon;
  }
  UIUtil::bindTouchEvent_CCBUTTON(*contentnode, "btn_dk", [this] { drill(); });
  UIUtil::bindTouchEvent(*layout, "swallowlayer", [this] { exit(); });
  listenBack([this] { exit(); });
  freshUI();
}

void DlgDighole::onEnter() {
  BaseDlg::onEnter();
  Notification::addListener(*this, "cailiaoclick", [this](const Value&) { choose(1); });
  Notification::addListener(*this, "dakong", [this](const Value&) { drill(); });
  // The shop opens above this one, and sells them.
  gameAddListener(UI_EVENT_REFRESH_PACKAGE_COUNT, *this, [this](const Value&) { freshUI(); });
}

void DlgDighole::choose(int stone) {
  audio::playSound(AudioUtil::UIEffect.at("btn_click"));
  chosen_ = stone;
  freshUI();
}

void DlgDighole::freshUI() {
  for (int i = 0; i < 2; ++i) {
    SquareIcon& icon = *stones_[size_t(i)];
    const int64_t held = PackageDataManager::getItemNum(kStones[i]);
    icon.setChosen(i == chosen_);
    icon.setOpacity(held > 0 ? 255 : 100);
    UIUtil::setText(*contentnode, "num" + std::to_string(i + 1), "x" + std::to_string(held));
  }
}

void DlgDighole::drill() {
  const Forge::Drilled outcome = Forge::drill(settings_.id, index, kStones[chosen_]);
  if (!outcome.ok) {
    // A lacking id that the bag does not know as an item leads to askCharge(); an item, or no id
    // at all, gets the plain toast.
    if (!outcome.lacking.empty() && !PackageDataManager::isValidId(outcome.lacking))
      return UIUtil::askCharge(outcome.lacking);
    return UIUtil::toast("材料不足哦!");
  }
  // The callback and the listeners of the dispatch below may close this dialog, so the weak
  // reference is taken before both and asked before exit().
  const Weak<DlgDighole> self(this);
  if (outcome.hit && settings_.callback) settings_.callback(*this);
  UIUtil::toast(outcome.hit ? "恭喜你!打孔成功!" : "真遗憾!打孔不成功!");
  gameDispatcher(UI_EVENT_REFRESH_PACKAGE);
  if (self) exit();
}

}  // namespace game
