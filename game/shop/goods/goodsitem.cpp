/*
 * Shows one article of the shop in the look chosen for it and carries out its purchase. refresh()
 * throws away content_ and builds it anew, at construction and at each "UPDATE_CURRENCY" event, so
 * the show functions only ever add to it. buy() picks the way: online payment for yuan, a charge
 * when the currency is short, a dialog for goods sold by number, otherwise buyNow(), for most
 * looks after a question. buyNow() makes the deal and reports it.
 */
#include "game/shop/goods/goodsitem.h"

#include <algorithm>

#include "game/core/audio.h"
#include "game/core/notification.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/items.h"
#include "game/online/dataeye.h"
#include "game/online/sdkumeng.h"
#include "game/player/bag.h"
#include "game/player/goods.h"
#include "game/player/trade.h"
#include "game/shop/paydesk.h"
#include "game/ui/colors.h"
#include "game/ui/depths.h"
#include "game/ui/giftpackitem.h"
#include "game/ui/numselectdlg.h"
#include "game/ui/squareicon.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

constexpr int kMall = 1, kCopperPage = 4, kPropPage = 20, kForLife = 400;
constexpr const char* kByCount[] = {"1015", "1016"};  // hammers among the cards

// A cost type of 0 means real money; any other number is a currency that the player holds in the
// game.
bool isForYuan(const Goods& goods) { return goods.cost_type.number() == 0; }

// On the prop page everything is sold by number, on other pages only the listed ids.
bool isByCount(int page, const Goods& goods) {
  return page == kPropPage || std::ranges::find(kByCount, goods.id) != std::end(kByCount);
}

// 30 days are written as a count, and so are 400; from 401 on the card is called lifelong.
std::string daysOf(const Goods& card) {
  return card.gift_days > kForLife ? "终身" : "连续" + std::to_string(card.gift_days) + "天";
}

}  // namespace

Size GoodsItem::sizeOf(GoodsLook look) {
  switch (look) {
    case GoodsLook::ShopGiftpkgItem:
      return {302, 416};
    case GoodsLook::ShopGiftpkgItem_bak:
      return {302, 460};
    case GoodsLook::ShopTreasureItem:
      return {360, 430};
    case GoodsLook::ShopGiftItem:
      return {780, 430};
    default:
      return kSize;
  }
}

// A width of zero or less leaves the size to the look. changTab may be empty, which charge()
// allows for.
GoodsItem::GoodsItem(GoodsLook look, int page, const Goods& goods, std::function<void(int)> changTab,
                     Size size)
    : GoodsCard(size.width > 0 ? size : sizeOf(look)),
      look_(look),
      page_(page),
      goods_(goods),
      changTab_(std::move(changTab)) {
  setName("goods_" + goods.id);
  tag().onClick([this] { buy(); });
  listen("UPDATE_CURRENCY", [this](const Event&) { refresh(); });
  refresh();
}

void GoodsItem::refresh() {
  // Everything written for the old state goes at once, so no pointer into content_ may be kept
  // from one refresh to the next. On the first call there is nothing to remove.
  if (content_) content_->removeFromParent();
  content_ = &add<Node>();
  const bool isSold = GameDataMgr::isSoldOut(goods_);
  tag().setVisible(!isSold);
  tag().setEnabled(!isSold);
  isForYuan(goods_) ? tag().setText(Value(GameDataMgr::getYuan(goods_)).text() + "元")
                    : tag().setPrice({goods_.cost_type, int64_t(goods_.price)});
  if (isSold) write("已购买", {width() / 2, 34}, 26, kGold);
  switch (look_) {
    case GoodsLook::ShopPropItem:
      return showProp();
    case GoodsLook::ShopCoinItem:
    case GoodsLook::ShopGoldItem:
    case GoodsLook::ShopTreasureItem:
      return showMoney();
    case GoodsLook::ShopGiftpkgItem:
      return showCard();
    case GoodsLook::ShopGiftpkgItem_bak:
      showCard();
      return showDailyGifts();
    case GoodsLook::ShopGiftItem:
      return showPack();
  }
}

// Long text is narrowed to the card's width less 34. The label is returned so that callers can
// still move it, as showCard() does once it knows the widths.
Label& GoodsItem::write(std::string_view text, Vec2 at, float size, Color color) {
  Label& label = UIUtil::write(*content_, text, at, size, color);
  label.setAlign(Align::Center);
  UIUtil::narrow(label, width() - 34);
  return label;
}

void GoodsItem::showProp() {
  // The first item stands for the whole article, so goods_.items must not be empty.
  const ItemId& id = goods_.items.front().id;
  setTitle(UIUtil::getNameById(id));
  setPicture(goods_.icon, 88);
  if (PackageDataManager::isValidId(id)) onClick([this, id] { UIUtil::showItemDetail(*this, id); });
}

void GoodsItem::showMoney() {
  const bool isLarge = height() > kSize.height, isFirst = GameDataMgr::isFirstBuy(goods_.id);
  const Reward& money = goods_.items.front();
  setPicture(goods_.icon, isLarge ? width() : 150);
  if (isLarge) write(goods_.desc, {width() / 2, kBoard + 34}, 24, kGrey);
  Node& line = content_->add<Node>();
  line.setPosition(22, height() - 32);
  Sprite& icon = line.add<Sprite>(UIUtil::getItemResPath(money.id));
  icon.setScale(30 / std::max(icon.width(), 1.f));
  icon.setPosition(16, 0);
  Label& count = UIUtil::write(line, std::to_string(money.num), {36, 0}, 28, kInk, 0);
  // 58 is where the number starts: 22 for the line and 36 within it. Whoever moves either has to
  // change this too.
  UIUtil::narrow(count, width() - 58 - 90);  // what the ribbon leaves

  // The pages of premium money keep quiet about what comes with later purchases.
  const bool isQuiet = look_ == GoodsLook::ShopGoldItem && !isFirst;
  // The bonus of the first purchase takes the place of the usual one; they are not added up. If
  // the first one is empty, the usual one does not step in.
  const Rewards& bonus = isFirst ? goods_.first : goods_.extra;
  const bool hasBonus = !isQuiet && !bonus.empty() && bonus.front().num > 0;
  std::string more = hasBonus ? std::to_string(bonus.front().num) : "", when = isFirst ? "首赠" : "赠送";
  if (look_ == GoodsLook::ShopTreasureItem) {
    if (isFirst) when = "首次赠送";
    more += money.id == ItemId(GameDataMgr::ID_YB) ? "两" : "文";
    Sprite& light = content_->add<Sprite>("#rays.png");
    light.setPosition(width() / 2, (height() + kBoard) / 2);
    light.setOpacity(70);
    light.run(forever(rotateBy(60, 360)));
  }
  setRibbon(hasBonus ? when : "", more);
}

// "Name: what it is": the second half is written below.
void GoodsItem::showCard() {
  const float middle = width() / 2, top = height();
  constexpr std::string_view kColon = "：";
  const size_t cut = goods_.desc.find(kColon);
  // Without a colon, cut is npos, so the whole text becomes the title and nothing is written
  // below. The colon is wider than one byte, hence its size and not 1 in the next step.
  setTitle(goods_.desc.substr(0, cut), 28);
  if (cut != std::string::npos) write(goods_.desc.substr(cut + kColon.size()), {middle, top - 64}, 20, kGrey);
  Sprite& glow = content_->add<Sprite>("#glow.png");
  glow.setPosition(middle, top - 136);
  glow.setColor(kGold);
  glow.setOpacity(150);
  Sprite& picture = content_->add<Sprite>(goods_.icon);
  picture.setPosition(middle, top - 136);
  UIUtil::fitInto(picture, 104);
  // What follows reads the immediate and daily gifts of a welfare card, so other cards have to end
  // here.
  if (!GameDataMgr::isWelfareCard(goods_))
    return void(write("可用于编钟祈福\n可获得高级物品", {middle, top - 260}, 24, kInk));

  Label& now = write("立即获得", {0, top - 210}, 22, kInk);
  Label& much = write(std::to_string(goods_.extra.front().num) + UIUtil::getNameById(goods_.extra.front().id),
                      {0, top - 210}, 26, kVermilion);
  // Centers two labels as one line with a gap of 12. With widths of 88 and 130 the line is 230
  // wide: the first label sits 71 left of the middle and the second 50 right of it, so they reach
  // from -115 to -27 and from -15 to 115.
  const float wide = now.width() + 12 + much.width();
  now.setX(middle - (wide - now.width()) / 2);
  much.setX(middle + (wide - much.width()) / 2);

  Sprite& frame = content_->add<Sprite>("#inset.png");
  frame.setSize({252, 88});
  frame.setPosition(middle, top - 280);
  write(daysOf(goods_) + "每日可领取", {middle, top - 263}, 21, kInk);
  write(std::to_string(goods_.gift_perday_num) + UIUtil::getNameById(goods_.gift_perday_id),
        {middle, top - 296}, 25, Color::hex(0x8c2618));
}

// Over the picture: strengths side by side below it, other things in its middle. After two strengths nothing
// more is told.
void GoodsItem::showDailyGifts() {
  const Vec2 picture{width() / 2, height() - 136};
  int strengths = 0;
  for (const Reward& gift : goods_.gift_perday_data) {
    if (gift.num <= 0 || strengths == 2) continue;
    const bool isStrength = gift.id.isBuff();
    const bool isMain = gift.id == ItemId(GameDataMgr::ID_TL) || gift.id == "51001" || gift.id == "51003";
    if (!isStrength && !isMain) continue;
    Sprite& icon = content_->add<Sprite>(UIUtil::getItemResPath(gift.id));
    UIUtil::fitInto(icon, 44);
    // The counter moves on only when a strength is placed: the first lands 26 left of the middle,
    // the second 26 right of it.
    icon.setPosition(isStrength ? picture + Vec2{-26 + 52 * float(strengths++), -46} : picture);
    icon.setZ(2);
  }
  if (!goods_.gift_info.empty())
    write(goods_.gift_info, {width() / 2, kBoard + 36}, 20, kGrey).setMaxWidth(250);
}

void GoodsItem::showPack() {
  setTitle(goods_.desc, 30);
  const Vec2 middle{width() / 2, (height() + kBoard) / 2};
  // A row in the gift bag table goes before everything else, even for a welfare card. Only without
  // one are the gifts laid out here, in two groups for a card and in one for other goods.
  const GiftBag* row = CfgMgr::getGiftBag().find(goods_.items.front().id);
  if (row) {
    Node& pack = content_->add<GiftPackItem>(*row);
    pack.setPosition(middle);
  } else if (GameDataMgr::isWelfareCard(goods_)) {
    showIcons("立即获得", goods_.extra, 160);
    showIcons(daysOf(goods_) + "每日可领取", goods_.gift_perday_data, 500);
  } else {
    showIcons("", goods_.items, middle.x);
  }
  // The old price is shown only when it is higher than the present one, so an article without a
  // reduction gets neither label.
  if (goods_.origin > goods_.price) {
    write("原价：" + Value(goods_.origin).text() + "元", {120, 34}, 22, kGold);
    write("惊爆价", {middle.x - 116, 34}, 22, kGold);
  }
  if (goods_.once == 1 && !GameDataMgr::isSoldOut(goods_))
    write("只可购买一次", {width() - 120, 34}, 22, kGold);
  // Both must hold, the activity being on and the amount being above zero, or the note is left
  // out.
  if (const int back = SDKUmeng::getGiftPackBack(goods_.id);
      SDKUmeng::isGiftPackBackOn(goods_.id) && back > 0)
    write("(礼包返利活动\n赠送" + std::to_string(back) + "元宝)", {100, 100}, 20, kVermilion);
}

void GoodsItem::showIcons(const std::string& heading, const Rewards& things, float x) {
  const float y = (height() + kBoard) / 2;
  write(heading, {x, y + 92}, 24, kInk);
  const std::vector<float> places = UIUtil::layoutPos(int(things.size()), x, 150);
  for (size_t i = 0; i < things.size(); ++i)
    content_->addChild(UIUtil::createIconItem(things[i].id, things[i].num)).setPosition(places[i], y - 14);
}

// --- buying

void GoodsItem::buy() {
  audio::playSound("sound/s/8");
  DataEye::eventStat("click_buy_" + goods_.id);
  // The card may have been drawn before the article sold out, so this is checked again; a late tap
  // just redraws it.
  if (GameDataMgr::isSoldOut(goods_)) return refresh();
  // Yuan has to be sorted out before the balance is looked at, because the comparison below counts
  // a currency of the game.
  if (isForYuan(goods_)) return requestOnlinePay();
  // This covers the price of one piece. buyNow() deals with a shortage again, since the balance
  // can change while a question is open.
  if (GameDataMgr::getItem(goods_.cost_type) < int64_t(goods_.price)) return charge(goods_.cost_type);
  Scene* scene = director().running();
  // Without a running scene there is nothing to hang the dialog on, and the purchase goes on like
  // any other.
  if (isByCount(page_, goods_) && scene)
    return void(
        scene->addChild(Node::make<NumSelectDlg>(NumSelectDlg::Settings{kMall, page_, goods_.id, changTab_}),
                        depth::kDetail));
  if (look_ == GoodsLook::ShopTreasureItem) return buyNow();
  if (look_ != GoodsLook::ShopCoinItem) return ask(goods_.desc);
  // The question names the copper to be received, looked up with the present state of the first
  // purchase; without an amount it falls back on the description.
  const Rewards copper =
      GameDataMgr::getGoodsData(goods_.id, false, GameDataMgr::isFirstBuy(goods_.id)).items;
  ask(copper.empty() ? goods_.desc : std::to_string(copper.front().num) + "铜钱");
}

void GoodsItem::requestOnlinePay() { payOnline(goods_); }

void GoodsItem::ask(const std::string& what) {
  // The answer may come after the card is gone, so it is guarded by the card.
  UIUtil::ask({.content = "是否花费" + std::to_string(int64_t(goods_.price)) +
                          UIUtil::getNameById(goods_.cost_type) + "购买" + what,
               .surefunc = guarded(*this, [this] { buyNow(); })},
              nullptr, depth::kDetail);
}

void GoodsItem::buyNow() {
  const Transaction::Outcome deal = Trade::buy(kMall, page_, goods_.id);
  // A shortage is handled before other refusals, as it leads to a charge while the others only
  // show their reason.
  if (!deal.lacking.empty()) return charge(deal.lacking);
  if (!deal) return UIUtil::toast(deal.why);
  DataEye::eventStat("buy_" + goods_.id);
  // Only the copper page reports a gain of coins. The balance is read after the deal, and the
  // first gain is taken as the amount.
  if (page_ == kCopperPage) {
    DataEye::eventStat("exchange_coin");
    DataEye::coinGain(deal.got.front().num, "铜钱", GameDataMgr::getItem(GameDataMgr::ID_TQ), "元宝购买铜钱");
  }
  UIUtil::showObtains(deal.got);
  audio::playSound(AudioUtil::sound.at(14));
}

// Without a way to turn the page, the general question has to do. Otherwise the callback and the
// page are copied into the answer, which then needs nothing from this card.
void GoodsItem::charge(const ItemId& currency) {
  if (!changTab_) return UIUtil::askCharge(currency);
  UIUtil::askCharge2([turn = changTab_, page = UIUtil::shopPageOf(currency)] { turn(page); });
}

}  // namespace game
