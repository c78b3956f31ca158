/*
 * Shows what she wears and which skills she takes along, and settles each wish to change them. A
 * tap on a shelf notes the slot in index_select and opens a pop-up or the bag; the answer comes
 * back as an event and ends in select(), which finds the slot, tries to put the thing on and has
 * the screen freshen itself. Skills go a shorter way: tapSkill() notes the icon in chosenSkill_,
 * and chooseSkill() later fills that place. Both notes must be set before the answer comes, since
 * the answers do not name the place.
 */
#include "game/growth/character/equippage.h"

#include <algorithm>

#include "game/core/audio.h"
#include "game/core/notification.h"
#include "game/core/schools.h"
#include "game/growth/bag/detailequipinfo.h"
#include "game/growth/character/detailinfolayer.h"
#include "game/growth/character/rolepage.h"
#include "game/player/bag.h"
#include "game/player/baglist.h"
#include "game/player/forge.h"
#include "game/player/skills.h"
#include "game/player/wearing.h"
#include "game/ui/csbloader.h"
#include "game/ui/uiutil.h"

namespace game {
namespace Bag = PackageDataManager;
using namespace engine;
namespace {

constexpr const char* kButtons[] = {"btn_yifu", "btn_wuqi", "btn_shipin1", "btn_shipin2", "btn_shipin3"};
constexpr float kAside = -138;  // the shelves make room for the bag
constexpr double kGlide = 0.4;
constexpr float kSkill = 0.74f;

}  // namespace

EquipPage::EquipPage(DetailInfoLayer& owner)
    : DetailPage(owner),
      layout_(addChild(CsbLoader::createNode("ui2/detailinfo_equip.csb"))),
      area_(UIUtil::bindWidget(layout_, "area_equipinfo")) {
  // Slots are numbered one higher than their places in kButtons and icons_, hence the slot - 1
  // throughout.
  for (int slot = Wearing::kClothes; slot <= Wearing::kDecor3; ++slot)
    UIUtil::bindTouchEvent_CCBUTTON(area_, kButtons[slot - 1], [this, slot] { btn_equip_handler(slot); });
}

void EquipPage::onEnter() {
  // The event carries one of two things: a whole request, or a plain value with nothing but an
  // item's id, which is made into a request here.
  listen(EquipRequest::kEvent, [this](const Event& event) {
    if (const auto* request = event.get<EquipRequest>()) return select(*request);
    if (const auto* gift = event.get<Value>()) select({.id = (*gift)["id"].text()});
  });
  gameAddListener("NOTICE_DETAILINFO_EQUIP_STATE_CHANGED", *this, [this](const Value&) { refresh(); });
  Notification::addListener(*this, "wuqiclick", [this](const Value&) { tapSlot(Wearing::kWeapon); });
}

void EquipPage::refresh() {
  initAreaEquip();
  initSkillArea();
  showValues(UIUtil::bindWidget(layout_, "node_detail"), {104, 124, 96, 112});
}

void EquipPage::giveWay(bool on) {
  constexpr int kGliding = 7;
  // The number marks the glide, so that stopping it leaves other actions of the shelves alone.
  // Both targets are absolute, so a glide turned back halfway still ends at exactly -138 or 0.
  area_.stopActions(kGliding);
  area_.run(ease(Ease::InOut, engine::moveTo(kGlide, {on ? kAside : 0, 0})), kGliding);
  Node& picture = UIUtil::bindWidget(layout_, "picture");
  picture.stopActions();
  picture.run(fadeTo(kGlide, on ? 0 : 255));
}

// --- what is worn

void EquipPage::initAreaEquip() {
  for (int slot = Wearing::kClothes; slot <= Wearing::kDecor3; ++slot) {
    Button& button = UIUtil::bindWidget<Button>(area_, kButtons[slot - 1]);
    Weak<IconEquipItem>& icon = icons_[size_t(slot - 1)];
    const ItemId worn = Wearing::wornIn(slot);
    const bool isFree = worn == ItemId(kNoItem);
    // The button stands for an empty shelf and is hidden under an icon. It keeps its position and
    // scale while hidden, and the icon takes both from it.
    UIUtil::setVisible_CCBUTTON(&button, isFree);
    if (isFree) {
      if (icon) icon->removeFromParent();
      continue;
    }
    // An icon is built once and then given new ids. Its callback holds the slot and not the item,
    // so it stays right when something else is worn there. One that was removed leaves the weak
    // pointer empty and is built anew here.
    if (!icon) {
      icon = area_.add<IconEquipItem>(IconEquipItem::Settings{
          .id = worn, .isShowName = false, .callback = [this, slot](IconEquipItem&) { tapSlot(slot); }});
      icon->setPosition(button.position());
      icon->setScale(button.scaleX());
    }
    icon->setId(worn);
    icon->setName("slot_" + std::to_string(slot));
  }
}

void EquipPage::tapSlot(int slot) {
  IconEquipItem* icon = icons_[size_t(slot - 1)].get();
  // The "wuqiclick" notice comes here too, without a tap on an icon, so the slot may be empty. A
  // second pop-up is not laid over the first.
  if (!icon || screen.child("DetailEquipInfo")) return;
  audio::playSound(AudioUtil::UIEffect.at("btn_click"));
  index_select = slot;
  const Vec2 at = UIUtil::bindWidget(area_, kButtons[slot - 1]).position();
  // The pop-up stands 421 to the left of the shelf, but no further right than 402: a shelf at 700
  // gives 279, one at 900 would give 479 and gets 402.
  screen.add<DetailEquipInfo>(
      DetailEquipInfo::Settings{.id = icon->id,
                                .from = DetailEquipInfo::kWorn,
                                .callback = [this, slot] { screen.openBag(PackageItemLayer::kChange, slot); },
                                .fromItem = *icon,
                                .pos = Vec2{std::min(at.x - 421, 402.f), 624}});
}

void EquipPage::btn_equip_handler(int slot) {
  index_select = slot;
  screen.openBag(PackageItemLayer::kEmptySlot, slot);
}

// Puts it on, or tells why not.
void EquipPage::select(const EquipRequest& request) {
  // Set before any return, so that the sender learns its request was taken up even when the item
  // is refused.
  if (request.heard) *request.heard = true;
  // No item means taking off, and what is taken off is the slot noted by the last tap.
  if (request.id == ItemId(kNoItem)) {
    if (Wearing::takeOff(index_select)) screen.freshPlayerInfo();
    return;
  }
  // A request from the bag forgets the slot tapped earlier, so slotFor() has to choose without it.
  // Other requests pass the noted slot along.
  if (request.from == DetailEquipInfo::kBag) index_select = Wearing::kNone;
  index_select = Wearing::slotFor(request.id, index_select);
  if (index_select == Wearing::kNone) return UIUtil::toast("饰品戴满了，先卸下一件。");
  // Read before wear() changes the slot; the schools of the old and the new weapon are compared
  // below.
  const ItemId before = Wearing::wornIn(index_select);
  const Wearing::Outcome worn = Wearing::wear(request.id, index_select);
  if (!worn) {
    if (worn.unlearnt) offerSchool(request.id);
    return UIUtil::toast(worn.why, nullptr, {}, worn.unlearnt ? 2.5 : 1.5);
  }
  const bool isWeapon = index_select == Wearing::kWeapon;
  // A weapon of the same school takes refreshRole(); another school or new clothes take
  // dressRole(), with its swirl. Ornaments need neither.
  if (isWeapon && request.id.school() == before.school())
    screen.refreshRole();
  else if (isWeapon || index_select == Wearing::kClothes)
    screen.dressRole();
  screen.freshPlayerInfo();
  audio::playSound(isWeapon ? "sound/s/2001" : "sound/s/2002");
  // Copied before it is called, so the function lives on even if calling it does away with the
  // sender.
  if (const auto done = request.worn) done();
  gameDispatcher("NOTICE_EQUIP_CHANGED");
}

// Where the book of her weapon's school is to be had, or learnt from.
void EquipPage::offerSchool(const ItemId& weapon) {
  const School* school = schoolOf(weapon);
  if (!school) return;
  const auto offer = [](const char* text, const char* button, std::function<void()> go) {
    UIUtil::showHintDlg(
        ScreenArguments({{"content", text}, {"btnStr", button}}).on("surefunc", std::move(go)));
  };
  // The dialog's button may be pressed when the screen is gone, so the answers hold it weakly and
  // ask first.
  const Weak<DetailInfoLayer> owner(screen);
  // The order matters: a whole book comes before fragments, and the hint where to find some is for
  // her who has neither.
  if (Bag::getItemNum(school->book) > 0)
    return offer("去修炼秘籍？", "我要去", [owner, school] {
      if (!owner) return;
      if (PackageItemLayer* bag = owner->bag()) bag->removeFromParent();
      owner->select(DetailInfoLayer::kSkills, school->number);
    });
  if (Bag::getItemNum(school->fragment) > 0)
    return offer("去合成秘籍？", "我要去", [owner] {
      if (!owner) return;
      PackageItemLayer* bag = owner->bag();
      // A bag opened for one purpose is closed and a full one opened; one that is whole already
      // just changes its tab. The pointer is cleared so that the next line does not use the
      // removed bag.
      if (bag && !bag->isWhole()) bag->removeFromParent(), bag = nullptr;
      (bag ? *bag : owner->openBag(PackageItemLayer::kBag)).jumptoTab(BagList::kMaterials);
    });
  offer("通天塔和材料副本可以产出武器秘籍碎片", "确定", nullptr);
}

// --- the skills of her school

void EquipPage::initSkillArea() {
  // Each refresh drops the choice, so after a skill was changed a place must be tapped again
  // before chooseSkill() does anything.
  chosenSkill_ = nullptr;
  for (int i = 0; i < 3; ++i) {
    const std::string id = GameDataMgr::getUseSkills(GameDataMgr::getCurWeaponIndex(), i + 1);
    IconSkillItem*& icon = skill_slot_[size_t(i)];
    if (!icon) {
      icon = &UIUtil::bindWidget(area_, "area_skillinfo/wrap_slot" + std::to_string(i + 1))
                  .add<IconSkillItem>(IconSkillItem::Settings{
                      .id = id, .callback = [this](IconSkillItem& tapped) { tapSkill(tapped); }});
      icon->setScale(kSkill);
      icon->setName("skill_slot" + std::to_string(i + 1));
    }
    icon->setId(id);
    icon->setSelected(false);
  }
}

void EquipPage::tapSkill(IconSkillItem& icon) {
  constexpr const char* kPopup = "app.item.DetailSkillInfo";
  if (screen.child(kPopup)) return;  // it came up while the finger was down
  if (chosenSkill_) chosenSkill_->setSelected(false);
  chosenSkill_ = &icon;
  icon.setSelected(true);
  opening_.stop();  // of two quick taps only the last one counts
  // The id is copied now: the icon may have been given another skill by the time the delay is
  // over.
  opening_ = after(0.1, [this, id = icon.id] {
    Screens::openOn(screen, 0, kPopup, {{"id", id}, {"pos", Value::Map{{"x", 646}, {"y", 481}}}});
  });
}

// The pop-up has found another one for the chosen place.
void EquipPage::chooseSkill(const std::string& id) {
  // The place is worked out before the refresh below clears the choice. Places count from 1, so
  // the second icon gives 2.
  const auto chosen = std::ranges::find(skill_slot_, chosenSkill_);
  if (!chosenSkill_ || !Wearing::wearSkill(id, int(chosen - skill_slot_.begin()) + 1)) return;
  screen.freshPlayerInfo();  // the power counts what is taken along
  screen.roleShowSkill(id);
}

}  // namespace game
