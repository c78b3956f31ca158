// Combining: five gems of a kind melt into one of the next grade.
#include "game/core/audio.h"
#include "game/core/nodeeffects.h"
#include "game/growth/forge/forgepage.h"
#include "game/player/bag.h"
#include "game/player/forge.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace Bag = PackageDataManager;
namespace {

constexpr int kGems = 5;
// Indexed by the number itself, hence the empty word for 0.
constexpr const char* kNumbers[] = {"", "一", "二", "三", "四", "五"};

// Shows up to five of the chosen gem in the slots. A successful press goes from
// btn_hecheng_handler to melt, then to rise, which refreshes the forge; cover_ stands from the
// press until that refresh and holds back both show() and a second press.
class CombinePage : public ForgePage {
 public:
  using ForgePage::ForgePage;
  void init() override;
  void turned() override { forge.standSmith({735, 46}, "pump"); }
  void show() override;
  bool isAtWork() const override { return bool(cover_); }

 private:
  Node& slot(int i) { return UIUtil::bindWidget(area, "bshc" + std::to_string(i)); }
  void btn_hecheng_handler();
  void melt(const ItemId& next);
  void rise(const ItemId& next);

  PriceRow* price_ = nullptr;
  Label* gives_ = nullptr;
  Node* band_ = nullptr;
  Weak<Node> cover_;  // nothing can be touched while the gems melt
};

void CombinePage::init() {
  UIUtil::bindTouchEvent_CCBUTTON(area, "btn_qh", [this] { btn_hecheng_handler(); });
  price_ = &addPrice(UIUtil::bindWidget(area, "ybnum"), kOnIron, 23);
  band_ = &add<Node>();
  band_->setPosition(284, 343);
  band_->add<Sprite>("#stroke.png").setScale(0.9f);
  gives_ = &band_->add<Label>("", 24, Label::kTextFont);
  UIUtil::outline(*gives_);
  Node& lever = UIUtil::bindWidget(area, "lever");
  lever.run(Util::toAndFro(rotateTo(0.7, 6), rotateTo(0.7, -8)));
}

void CombinePage::show() {
  // A redraw now would stop the gems in their flight and put them back in the slots.
  if (cover_) return;
  const ItemId& gem = piece();
  const bool has = !gem.empty();
  const ItemId next = has ? GameDataMgr::getGemNextId(gem) : ItemId();
  const int64_t held = has ? Bag::getNum(gem) : 0;
  for (int i = 1; i <= kGems; ++i) {
    Sprite& icon = UIUtil::bindWidget<Sprite>(slot(i), "icon");
    // Undoes what melt leaves behind: icons that are hidden, turned towards the furnace and away
    // from their places.
    icon.stopActions();
    icon.setPosition({});
    icon.setScale(0.66f);
    icon.setOpacity(255);
    // With 3 held, slots 1 to 3 show the gem and 4 and 5 their text.
    icon.setVisible(i <= held);
    if (i <= held) icon.setPicture(UIUtil::getPackageItemIconById(gem));
    UIUtil::bindWidget(slot(i), "txt").setVisible(i > held);
  }
  // Handing over the same gem again is avoided, so a plain refresh doesn't repeat its way from the
  // rack.
  if (forge.furnace->taken() != next) forge.furnace->take(next, forge.rack->getItemPos(gem));
  price_->setPrice(has ? GameDataMgr::getGemCombineCost(gem) : Reward{GameDataMgr::ID_TQ, 0});
  UIUtil::narrow(*price_, 82);
  band_->setVisible(has);
  gives_->setText(has ? UIUtil::getMatAttrDesc(next) : "");
  Text& name = UIUtil::bindWidget<Text>(area, "next_name");
  name.setText(has ? UIUtil::getNameById(next) : "宝石合成");
  UIUtil::narrow(name, 200);
  UIUtil::setText(
      area, "next_desc",
      has ? std::string(kNumbers[kGems]) + "颗" + UIUtil::getNameById(gem) + "炼成" : "五颗炼成一颗");
}

void CombinePage::btn_hecheng_handler() {
  if (cover_) return;
  audio::playSound(AudioUtil::UIEffect.at("btn_click"));
  // Read before combining, which may use up the chosen gem and so change what piece() gives.
  const ItemId next = GameDataMgr::getGemNextId(piece());
  if (!isDone(Forge::combine(piece()))) return;
  // Laid down after success alone, so a refused press leaves the page usable.
  cover_ = Weak<Node>(UIUtil::createSwallowTouchLayer(forge));
  audio::playSound(AudioUtil::UIEffect.at("damo"));
  melt(next);
}

void CombinePage::melt(const ItemId& next) {
  forge.furnace->take({});
  band_->setVisible(false);
  for (int i = 1; i <= kGems; ++i) {
    Node& icon = UIUtil::bindWidget(slot(i), "icon");
    // Each slot has its own coordinates, so the furnace's place is converted anew for every icon.
    const Vec2 mouth = slot(i).toLocal(forge.furnace->toWorld({}));
    icon.run(sequence(delay(0.2), ease(Ease::In, together(engine::moveTo(0.7, mouth), rotateBy(0.7, 360))),
                      hide()));
  }
  // The 0.9 seconds are the wait of 0.2 and the flight of 0.7, so the flare comes as the gems
  // arrive. The id is captured by value, because the caller's variable is gone by then.
  after(0.9, [this, next] {
    effect("EquipCompoundEffect", forge.furnace->toWorld({}));
    forge.furnace->flare();
    rise(next);
  });
}

void CombinePage::rise(const ItemId& next) {
  Sprite& gem = forge.add<Sprite>(UIUtil::getPackageItemIconById(next));
  gem.setZ(25);
  gem.setPosition(forge.furnace->toWorld({}));
  gem.setScale(1.9f);
  // The new gem swells for 0.4 seconds and flies to its place on the rack in 0.5.
  gem.run(sequence(
      scaleTo(0.2, 2.4f), scaleTo(0.2, 2.1f),
      ease(Ease::In, together(engine::moveTo(0.5, forge.rack->getItemPos(next)), scaleTo(0.5, 0.7f))),
      call([this] {
        // The cover must go before the refresh, or show() would return at once and leave the slots
        // empty.
        if (cover_) cover_->removeFromParent();
        forge.refresh(true);
      }),
      removeSelf()));
}

}  // namespace

New<ForgePage> makeCombinePage(StrengthAllLayer& forge, Node& area) {
  return Node::make<CombinePage>(forge, area);
}

}  // namespace game
