/*
 * Builds the hub's cards from one shared layout and paints them as locked or open. The base init()
 * only creates the glow and binds the sprites; each kind then finds out its own lock and name and
 * calls freshUI() itself, last, because that reads isLock and, for trials, the label made just
 * before.
 */
#include "game/hub/entryitem.h"

#include "game/core/nodeeffects.h"
#include "game/core/resourcemgr.h"
#include "game/core/switches.h"
#include "game/player/pubevents.h"
#include "game/player/stages.h"
#include "game/player/trials.h"
#include "game/player/unlocks.h"
#include "game/ui/csbloader.h"
#include "game/ui/util/bind.h"
#include "game/ui/util/newcomer.h"

namespace game {
using namespace engine;
namespace {

std::string pictureOf(const char* file) { return std::string("ui2/mainenter/") + file; }
constexpr Color kTrialName = Color::hex(0xf0d08a), kLockedName = Color::hex(0xd8c9a6);

}  // namespace

void EntryItem::init() {
  glow_ = &add<Sprite>("#SelectLevel1_1_4Export_000.png");
  glow_->setName("glow");
  glow_->setPosition(0, 26);
  glow_->setVisible(false);
  glow_->run(forever(ResourceMgr::getAnimateFormat("SelectLevel1_1_4Export_%03d.png", 0, 60, 1.0 / 24)));
  Node& card = addChild(CsbLoader::createNode("ui2/MainEnterSceneItem.csb"));
  icon_ = &UIUtil::bindWidget<Sprite>(card, "icon");
  name_ = &UIUtil::bindWidget<Sprite>(card, "name");
  lock_ = &UIUtil::bindWidget<Sprite>(card, "level_lock");
}

void EntryItem::setSelected(bool on) { glow_->setVisible(on); }

void EntryItem::freshUI() {
  icon_->setPicture(pictureOf(data.icon));
  lock_->setVisible(isLock);
  // Both branches are needed: a card can be painted again after its lock has changed, and the grey
  // has to come off then.
  isLock ? Util::grayCascade(icon_) : Util::unGrayCascade(icon_);
  icon_->setOpacity(isLock ? 215 : 255);
}

void EntryItem::doRefresh() {
  // Ends a bounce that is still running, so that quick taps don't pile up scalings.
  stopActions();
  run(sequence(scaleTo(0.1, 1.1f), scaleTo(0.05, 1)));
}

void MainEnterSceneHDItem::init() {
  EntryItem::init();
  const auto unlock = GameDataMgr::getJhUnlockInfo(data.tag);
  isLock = unlock.isLock, lockString = unlock.unlockHintStr;
  // The name sprite serves as a plate here, and the trial's title is written on it as a label; an
  // unknown tag leaves the plate blank.
  name_->setPicture(pictureOf("leveltxtbg.png"));
  const Trials::Trial* trial = Trials::find(data.tag);
  text_ = &name_->add<Label>(trial ? trial->title : "", 26.f);
  text_->setPosition(name_->width() / 2, name_->height() / 2);
  freshUI();
}

void MainEnterSceneHDItem::freshUI() {
  EntryItem::freshUI();
  text_->setColor(isLock ? kLockedName : kTrialName);
}

void MainEnterSceneJQItem::init() {
  EntryItem::init();
  isLock = StageMgr::isMainLock(chapter_);
  if (chapter_ == 3 && PubEvents::isThirdChapterDue()) lockString = "柳掌柜在酒馆二楼，等着看那封信";
  lock_->setX(lock_->x() + 7);
  freshUI();
}

void MainEnterSceneJQItem::freshUI() {
  name_->setPicture(pictureOf(isLock ? "name_lock.png" : data.name));
  EntryItem::freshUI();
}

void MainEnterSceneJQItem::onEnter() {
  // The finger points at the first chapter only while the newest stage is 1-5 to 1-10.
  const StageMgr::Place newest = StageMgr::getNewestStageMainSub();
  if (chapter_ == 1 && newest.main == 1 && newest.sub >= 5 && newest.sub <= 10)
    UIUtil::showFinger(*this, 0, 0);
}

void MainEnterSceneJHItem::init() {
  EntryItem::init();
  const auto unlock = GameDataMgr::getJhUnlockInfo(data.tag);
  // With the switch on, the card counts as open whatever the unlock info says.
  isLock = unlock.isLock && !switches().CONFIG_GOV_REVIEW;
  lockString = unlock.unlockHintStr;
  name_->setPicture(pictureOf(data.name));
  freshUI();
}

}  // namespace game
