/*
 * Draws one row of the letter list from its own copy of the letter: frame, seal, beginning, date
 * and one action button. The reading and gift states choose the pictures and what the button does.
 * refresh clears the row and builds it again from data, so it can be called after data has
 * changed. Taps only hand the letter to the two calls the owner gave.
 */
#include "game/shop/days/mailitem.h"

#include <algorithm>

#include "engine/base/utf8.h"
#include "engine/draw/label.h"
#include "game/ui/colors.h"
#include "game/ui/util/placing.h"

namespace game {
using namespace engine;
namespace {

constexpr size_t kTitle = 16;  // characters
constexpr Size kSize{754, 81};

// The cut comes before the breaks are removed, so these count among the 16 characters, and the
// dots are added to short letters too. "Hi\r\nyou" becomes "Hiyou...", while "Hi\nyou" becomes "Hi
// you...".
std::string titleOf(const std::string& content) {
  std::string title = utf8::part(content, 0, kTitle) + "...";
  for (size_t at; (at = title.find("\r\n")) != std::string::npos;) title.erase(at, 2);
  std::ranges::replace(title, '\n', ' ');
  return title;
}

}  // namespace

MailItem::MailItem(const GameDataMgr::Mail& given, Call showDetail, Call delMail)
    : data(given), showDetail_(std::move(showDetail)), delMail_(std::move(delMail)) {
  setSize(kSize);
  refresh();
}

void MailItem::refresh() {
  removeChildren();
  // A letter without a gift counts as taken once it is read, which brings up the basket. Only the
  // copy in this row changes.
  if (!data.hasGift()) data.status_get = data.status_read;
  // From here on hasGift means a gift that still waits, not just that the letter came with one.
  const bool isNew = data.status_read == 0, hasGift = data.hasGift() && data.status_get == 0;
  const float middle = kSize.height / 2;

  auto& frame = add<Button>(hasGift && isNew   ? "ui/mail/mail-row-on.png"
                            : isNew || hasGift ? "ui/mail/mail-row.png"
                                               : "ui/mail/mail-row-read.png");
  frame.setName("mail_" + data.id);
  frame.setPosition(kSize.width / 2, middle);
  frame.setPressedZoom(-0.01f);
  frame.onClick([this] { showDetail_(data); });

  const auto put = [this](const char* picture, Vec2 at) -> Sprite& {
    Sprite& sprite = add<Sprite>(picture);
    sprite.setPosition(at);
    return sprite;
  };
  put(isNew ? "ui/mail/mail-closed.png" : "ui/mail/mail-opened.png", {55, middle + (isNew ? 0 : 6)})
      .setScale(0.84f);
  if (isNew) put("ui/mail/wax.png", {55, middle - 3});
  UIUtil::write(*this, titleOf(data.content), {132, middle + 19}, 26, isNew || hasGift ? kInk : kGrey, 0);
  UIUtil::write(*this, data.date, {132, middle - 13}, 20, kGrey, 0);

  // Any other status gets no button at all, but the row itself can still be opened.
  if (data.status_get != 0 && data.status_get != 1) return;
  // A waiting gift never shows the basket, so it can't be thrown away from this row. An unread
  // letter without a gift has the parcel as well, and a tap on it opens the letter.
  const bool isOver = data.status_get == 1;
  auto& act = add<Button>(isOver             ? "ui/mail/waste-basket.png"
                          : isNew && hasGift ? "ui/mail/parcel-on.png"
                                             : "ui/mail/parcel.png");
  act.setName((isOver ? "btn_del_" : "btn_gift_") + data.id);
  act.setPosition(kSize.width * 0.91f, middle);
  act.setScale(isOver ? 0.8f : 0.84f);
  act.onClick([this, isOver] { isOver ? delMail_(data) : showDetail_(data); });
}

}  // namespace game
