/*
 * Hangs up the bounties, lets the player choose one and takes payment before the fight. Cards are
 * made from the record by refreshItem(); a tap turns a card's own choice over and reports it to
 * selected(), which keeps at most one chosen in selectItem, and onForward() works on that. The
 * board is replaced when its time runs out, through checkTime(), or for money, through
 * onRefreshClicked(). The chosen id is also kept in the session, so that the board can choose it
 * again when it is next opened.
 */
#include "game/modes/offerlayer.h"

#include <algorithm>

#include "engine/draw/sprite.h"
#include "engine/scene/director.h"
#include "game/core/audio.h"
#include "game/core/gametime.h"
#include "game/core/switches.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/modes.h"
#include "game/player/currency.h"
#include "game/player/entry.h"
#include "game/player/offers.h"
#include "game/player/rewards.h"
#include "game/player/session.h"
#include "game/ui/screens.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

using namespace GameDataMgr;

constexpr float kPitch = 400, kCardsY = 350, kHead = 1.5f;

// Only the first entry of honour counts, and a reward without any gives 0.
int64_t honorOf(const Offer& offer) {
  for (const Reward& item : getRewardsAll({.index = 5, .id = offer.reward}))
    if (item.id == ItemId(ID_GX)) return item.num;
  return 0;
}

// Conditions missing from the table are skipped before the number rises, so the list has no gaps:
// if the second of three is unknown, the others are 1 and 2.
std::string conditionsOf(const Offer& offer) {
  std::string text;
  int number = 0;
  for (const std::string& id : offer.condition)
    if (const OfferCondition* row = CfgMgr::getOfferCondition(id))
      text += std::to_string(++number) + "." + row->name + ":" + row->desc + "\n";
  return text;
}

// Names just the conditions that her present clothes fail, after one heading and with a separator
// between them. If all fit, the text is empty and the card shows no warning.
std::string unfitOf(const Offer& offer) {
  std::string text;
  for (const std::string& id : offer.condition)
    if (const OfferCondition* row = CfgMgr::getOfferCondition(id);
        row && !OfferManager::fitsWhatSheWears(int(ItemId(id).number())))
      text += (text.empty() ? "行头不合：" : "、") + row->name;
  return text;
}

}  // namespace

// The entry is copied into cfg, so the card doesn't depend on the record's list, which may be
// replaced while it hangs. Without a row in the table the card stays blank and gets no click.
OfferLayerItem::OfferLayerItem(const OfferPart::Entry& entry)
    : Poster("ui2/OfferLayerItem.csb"), cfg(entry), tilinum(getVitCostByBattleId(ItemId(entry.id))) {
  setName("offer_" + entry.id);
  const Offer* row = CfgMgr::getOfferCfg().find(entry.id);
  if (!row) return;
  UIUtil::bindWidget<Sprite>(content_, "title").setPicture("ui2/extern/" + row->title);
  UIUtil::bindWidget<Sprite>(content_, "desc").setPicture("ui2/extern/" + row->desc);
  UIUtil::bindWidget(content_, "icon").addChild(UIUtil::createEnemyIcon(row->icon)).setScale(kHead);
  UIUtil::setText(content_, "reward_num", "x" + std::to_string(honorOf(*row)));
  UIUtil::setText(content_, "conditions", conditionsOf(*row));
  if (entry.status == 0) UIUtil::setText(content_, "unfit", unfitOf(*row));
  // Status 0 is a bounty still open. Others are marked as done and get no click; onSelect() checks
  // again, because the board calls it directly too.
  cfg.status == 0 ? onClick([this] { onSelect(); }) : setDone();
}

void OfferLayerItem::onSelect() {
  if (cfg.status != 0) return;
  setSelected(!isSelected());
  director().skipSecondClick();  // it would put the bounty back
  // Comes after the change, so that the board can read the new state from isSelected().
  if (back_) back_(*this);
  audio::playSound(AudioUtil::UIEffect.at("btn_click"));
}

OfferLayer::OfferLayer() : ModeLayer("ui2/OfferLayer.csb", "contentnode", "ui2/board.csb") {
  press("btn_help", [this] { showText("tips_offer.txt"); });
  press("btn_honor", [] { Screens::open("app.layer.HonorExchangeDlg"); });
  press("btn_refresh", [this] { onRefreshClicked(); });
  press("btn_forward", [this] { onForward(); });
  countdown_ = &UIUtil::bindWidget(page_, "txt_refresh").add<Countdown>(22.f);
  countdown_->setAnchor(0.5f, 0.5f);
  countdown_->setOutline();
  countdown_->format = [](double left) { return Util::getTimeCountStr(left) + "后刷新"; };
  if (switches().CONFIG_GOV_REVIEW)
    for (const char* hidden : {"btn_refresh", "txt_times", "txt_refresh", "btn_honor"})
      UIUtil::bindWidget(page_, hidden).setVisible(false);
  if (switches().DEBUG_USER) setRemainsOfferTime(getMaxRemainsOfferTime());
  // The countdown has to exist by now. As there are no cards yet, checkTime() renews just the
  // record, and the board is built once by the next line.
  checkTime();
  refreshItem();
  // Back from one that got away, it is chosen: the next press must not pay for another.
  const auto isOpen = [](const OfferLayerItem* card) { return card->cfg.status == 0; };
  auto chosen = std::ranges::find(cards_, GameDataMgr::session().bounty,
                                  [](const OfferLayerItem* card) { return card->cfg.id; });
  // If that bounty is no longer on the board or is done, the first open one is taken. With none
  // open nothing is chosen, and onForward() will ask for a choice.
  if (chosen == cards_.end() || !isOpen(*chosen)) chosen = std::ranges::find_if(cards_, isOpen);
  if (chosen != cards_.end()) (*chosen)->onSelect();
}

void OfferLayer::showCounts() {
  write("txt_times", "今日剩余次数(" + std::to_string(getRemainsOfferTime()) + "/" +
                         std::to_string(getMaxRemainsOfferTime()) + ")");
}

// Removing the cards leaves the old pointers worthless, so cards_ and selectItem are emptied with
// them, and the stamina shown goes back to 0. After this nothing is chosen.
void OfferLayer::refreshItem() {
  Node& board = UIUtil::bindWidget(page_, "cards");
  board.removeChildren();
  cards_.clear();
  selectItem = nullptr;
  write("vitnum", "0");
  const std::vector<OfferPart::Entry>& entries = getOfferRewardInfo();
  const std::vector<float> places = UIUtil::layoutPos(int(entries.size()), kScreen.width / 2, kPitch);
  for (size_t i = 0; i < entries.size(); ++i) {
    OfferLayerItem& card = board.add<OfferLayerItem>(entries[i]);
    card.setPosition(places[i], kCardsY);
    // Counted from the middle: three cards get -1, 0 and 1, two get -0.5 and 0.5.
    card.setTilt(float(i) - float(entries.size() - 1) / 2);
    card.setSelectBack([this](OfferLayerItem& item) { selected(item); });
    cards_.push_back(&card);
  }
}

// cancelSelect() doesn't report back, so letting go of the old card can't lead in here again. A
// second tap on the same card arrives with it no longer chosen, which leaves nothing selected and
// a cost of 0.
void OfferLayer::selected(OfferLayerItem& item) {
  if (selectItem && selectItem != &item) selectItem->cancelSelect();
  selectItem = item.isSelected() ? &item : nullptr;
  write("vitnum", std::to_string(selectItem ? item.tilinum : 0));
}

// What hangs there for too long is replaced, now and whenever its time ends.
void OfferLayer::checkTime() {
  const ClockVerdict clock = TimeUtil::checkServerTime();
  // Without a good answer about the time neither the bounties are renewed nor the countdown
  // started.
  if (clock.code != 1) return;
  if (renewOffers(clock.time) && !cards_.empty()) refreshItem();
  // At its end it comes back here, which renews the board and starts the next countdown.
  countdown_->runTo(getNextOfferTime(), "", [this] { checkTime(); });
}

void OfferLayer::onRefreshClicked() {
  const std::string price = std::to_string(getOfferRefreshPrice());
  UIUtil::ask({.content = "是否花费" + price + "元宝刷新悬赏？",
               .surefunc =
                   [this, until = getNextOfferTime()] {
                     if (getNextOfferTime() != until) return;  // others have come by themselves meanwhile
                     if (!buyNewOffers()) return UIUtil::askCharge(ID_YB);
                     refreshItem();
                   },
               .type = "RESET_ATTR"},
              this);
}

void OfferLayer::onForward() {
  if (!selectItem) return UIUtil::toast("请先选择要挑战的任务");
  if (getRemainsOfferTime() < 1) return UIUtil::toast("悬赏次数不够");
  const std::string& id = selectItem->cfg.id;
  const Offer* row = CfgMgr::getOfferCfg().find(id);
  // The order matters: payOffer() takes the price, so it stands last, behind the checks for a
  // missing row and for a fight already on its way. A second press stops at isGoing() and pays
  // nothing.
  if (!row || isGoing() || !UIUtil::tellEntry(Entry::payOffer(id), ItemId(id), "offer_enter")) return;
  GameDataMgr::session().bounty = id;
  fight(Util::BattleType::Bounty,
        {{"filename", row->scene + ".json"}, {"desc", row->target_desc}, {"offerid", id}});
}

}  // namespace game
