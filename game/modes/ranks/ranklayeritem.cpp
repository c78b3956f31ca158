/*
 * Turns one entry of a ranking into a row with place, name, value and two buttons.
 * RankEntry::read() tidies what the service sent, and the constructor fills the row from it once.
 * After that only two things change: setSelected() the background and the look button,
 * refreshState() the like button, from the player's stored likes.
 */
#include "game/modes/ranks/ranklayeritem.h"

#include <algorithm>
#include <cmath>

#include "engine/base/utf8.h"
#include "game/player/playerlevel.h"
#include "game/ui/colors.h"
#include "game/ui/csbloader.h"
#include "game/ui/util/bind.h"
#include "game/ui/util/likes.h"
#include "game/ui/util/placing.h"

namespace game {
using namespace engine;
namespace {

constexpr const char* kLogos[] = {"zhanli", "chengjiu", "tuhao", "caifu", "wudaohui", "qianhuanta"};
constexpr float kNameWidth = 196, kValueWidth = 150;
constexpr Color kFirst = Color::hex(0xffdc8c), kMedal = Color::hex(0x9a6a1e);

// The longest names get smaller first, then shorter.
void writeName(Text& text, const std::string& name) {
  constexpr float kSmallest = 0.8f;
  text.setText(name);
  // Cuts while the name is wider than 245, which at 0.8 would still exceed 196. Each round cuts
  // the full name anew, so there is one "…" at the end, and at least one character stays before
  // it.
  for (size_t left = utf8::length(name); text.width() * kSmallest > kNameWidth && left > 1; --left)
    text.setText(utf8::part(name, 0, left - 1) + "…");
  UIUtil::narrow(text, kNameWidth);
}

}  // namespace

RankEntry RankEntry::read(const Value& entry) {
  // Infinity and NaN count as 0. An entry with id 3 and value 0 therefore gets place 0, which the
  // row shows as "--".
  const double value = entry["value"].number(), num = std::isfinite(value) ? value : 0;
  // Who has done nothing yet has no place, even where nobody else has one.
  return {num > 0 ? std::max<int64_t>(entry["id"].integer(), 0) : 0, entry["uuid"].text(),
          entry["name"].text(), num};
}

// see_ has to be set up before like_, which finds the row through see_'s parent. The order in the
// header sees to that.
RankLayerItem::RankLayerItem(Settings settings)
    : cfg(std::move(settings)),
      see_(UIUtil::bindTouchEvent_CCBUTTON(addChild(CsbLoader::createNode("ui2/RankLayerItem.csb")),
                                           "btn_see",
                                           [this] {
                                             if (cfg.callback) cfg.callback(*this);
                                           })),
      like_(UIUtil::bindTouchEvent_CCBUTTON(*see_.parent(), "btn_like",
                                            [this] { UIUtil::doThumbsUp(cfg.data.uuid, cfg.type); })) {
  Node& row = *see_.parent();
  setSize(row.size());
  Text &place = UIUtil::bindWidget<Text>(row, "place"), &value = UIUtil::bindWidget<Text>(row, "value");
  place.setText(cfg.data.id > 0 ? std::to_string(cfg.data.id) : "--");
  place.setColor(cfg.data.id >= 1 && cfg.data.id <= 3 ? kMedal : kGrey);
  // The first place shows the ranking's emblem instead of its number. The type is checked because
  // it picks from kLogos.
  if (cfg.data.id == 1 && cfg.type >= 1 && cfg.type <= int(std::size(kLogos))) {
    Sprite& logo = UIUtil::bindWidget<Sprite>(row, "logo");
    logo.setPicture(std::string("ui2/rank/ranklogo_") + kLogos[cfg.type - 1] + ".png");
    logo.setVisible(true);
    place.setVisible(false);
  }
  writeName(UIUtil::bindWidget<Text>(row, "name"), cfg.isSelf ? "我的排行" : cfg.data.name);
  // Rounded down, so 1234.9 shows as 1234 and nobody seems to have reached more than he has.
  value.setText(numberText(std::floor(cfg.data.num)));
  UIUtil::narrow(value, kValueWidth);
  if (cfg.isSelf) value.setColor(kVermilion);
  setSelected(false);
  refreshState();
}

void RankLayerItem::refreshState() {
  const std::string ranking = std::to_string(cfg.type);
  const bool isOpen = PlayerDataManager::isCanThumb(ranking);
  const Texts& liked = PlayerDataManager::getThumbsUpData(ranking);
  const bool isLiked = std::ranges::find(liked, cfg.data.uuid) != liked.end();
  like_.setPictures(isLiked ? "ui2/public/ui_paihang_dianzan.png" : "ui2/public/ui_paihang_dianzan2.png");
  // When no more likes can be given in this ranking, the button stays only on rows already liked.
  // Her own row never has one.
  UIUtil::setVisible_CCBUTTON(&like_, !cfg.isSelf && (isOpen || isLiked));
}

void RankLayerItem::setSelected(bool on) {
  Image& back = UIUtil::bindWidget<Image>(*see_.parent(), "bg");
  back.setPicture(cfg.isSelf ? "ui2/rank/self.png" : on ? "ui2/rank/hili.png" : "ui2/rank/normal.png");
  // White takes the first place's tint off again, so that the highlight keeps its own colours.
  back.setColor(cfg.data.id == 1 && !cfg.isSelf && !on ? kFirst : Color{255, 255, 255, 255});
  UIUtil::setVisible_CCBUTTON(&see_, on || cfg.isSelf);
}

}  // namespace game
