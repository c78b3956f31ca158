/*
 * Redeems the code of a letter with the service, grants the goods through GameDataMgr::redeem and
 * tells the caller how it ended. After a grant the letter is marked here at once, while the
 * service is told only from inside nf::whenUploaded. Dropping a letter that has a gift keeps to
 * the same order.
 */
#include "game/shop/days/mailclaim.h"

#include "game/online/netfunctions.h"
#include "game/online/savesync.h"
#include "game/player/delivery.h"
#include "game/player/store.h"
#include "game/ui/util/notices.h"
#include "game/ui/util/toasts.h"

namespace game {
using namespace engine;
namespace {

using GameDataMgr::Mail;

bool isGood(const Value& answer) { return answer["error_code"].integer() == 1; }

// If the letter is gone by now, only the marking is skipped; the service still hears of the id,
// which is copied because the upload ends later.
void markClaimed(const std::string& id) {
  if (Mail* mail = GameDataMgr::findMail(id)) mail->status_read = mail->status_get = 1;
  GameDataMgr::saveMailData();
  UIUtil::checkMailData();
  nf::whenUploaded(kForever, [id](const Value& answer) {
    if (isGood(answer)) nf::handleMailData(kForever, nullptr, id, true, true, false);
  });
}

// The family gift becomes "211230613*1#220370613*1#", with a sign after the last one too.
std::string asText(const Rewards& things) {
  std::string text;
  for (const Reward& thing : things) text += thing.id.text() + "*" + std::to_string(thing.num) + "#";
  return text;
}

}  // namespace

// The whole list has to match: a friend gift with anything beside it, or two of them, is None and
// keeps what the service sends.
GiftKind giftKindOf(const Mail& mail) {
  const Rewards things = parseItemStr(mail.exchange_data);  // with or without a sign at its end
  if (things == Rewards{{GameDataMgr::ID_FRIEND_GIFT, 1}}) return GiftKind::Friend;
  if (things == Rewards{{GameDataMgr::ID_FAMILY_GIFT, 1}}) return GiftKind::Family;
  return GiftKind::None;
}

// The enum value is the index, so the rows must keep the order None, Friend, Family.
const Rewards& fixedGift(GiftKind kind) {
  static const Rewards gifts[] = {{}, {{"230230610", 1}}, {{"211230613", 1}, {"220370613", 1}}};
  return gifts[int(kind)];
}

void claimMail(const Mail& mail, std::function<void(Claim, const Rewards&)> done) {
  nf::exchangeGiftCode(
      kForever,
      [mail, done = std::move(done)](const HttpClient::Reply& answer) {
        using End = GameDataMgr::Redeemed::End;
        if (!answer.isFromService) return done(Claim::NoAnswer, {});
        GameDataMgr::Redeemed redeemed{End::Unknown};
        if (isGood(answer)) {
          GameDataMgr::Pack pack{mail.exchange_code, answer["type"].text(), answer["pack_data"].text()};
          const GiftKind kind = giftKindOf(mail);
          // For these two kinds the fixed goods replace whatever type and data the answer carried.
          if (kind != GiftKind::None) pack.type = "awards", pack.data = asText(fixedGift(kind));
          redeemed = GameDataMgr::redeem(pack, kind == GiftKind::Friend ? "friend_gift" : "mail");
        } else if (GameDataMgr::isRedeemed(mail.exchange_code)) {
          redeemed.end = End::GivenBefore;  // only the letter has not heard of it
        }
        // Unknown is the starting value, so a code that was refused and never redeemed here ends
        // up here, and the letter stays unmarked.
        if (redeemed.end == End::Unknown) return done(Claim::Refused, {});
        if (redeemed.end == End::NoRoom) return done(Claim::NoRoom, {});
        if (redeemed.end == End::GivenBefore) UIUtil::toast("你已领取过该奖励");
        markClaimed(mail.id);
        done(Claim::Given, redeemed.things);
      },
      mail.exchange_code, "mail");
}

void dropMail(const Mail& mail, std::function<void(bool good)> done) {
  const auto drop = [id = mail.id, done = std::move(done)](const Value& answer) {
    if (!isGood(answer)) return done(false);
    nf::handleMailData(
        kForever, [done](const Value& dropped) { done(isGood(dropped)); }, id, true, true, true);
  };
  // Without a gift no record has to be uploaded first, so a made-up good answer leads straight to
  // the drop.
  mail.hasGift() ? nf::whenUploaded(kForever, drop) : drop(Value::Map{{"error_code", 1}});
}

}  // namespace game
