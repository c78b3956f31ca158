// Advancing: a piece at the top of its grade rises to the next one, for three materials and a price.
#include "game/core/nodeeffects.h"
#include "game/core/notification.h"
#include "game/growth/forge/dlgstrengthend.h"
#include "game/growth/forge/forgepage.h"
#include "game/player/bag.h"
#include "game/player/forge.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace Bag = PackageDataManager;
namespace {

constexpr float kStick = 38;

// Draws the chosen piece in show() and raises it in btn_jinjie_handler, which the button and the
// dojinjie news both reach. The pointers are filled by init(), so that has to run before show().
class AdvancePage : public ForgePage {
 public:
  using ForgePage::ForgePage;
  void init() override;
  void onEnter() override {
    Notification::addListener(*this, "dojinjie", [this](const Value&) { btn_jinjie_handler(); });
  }
  void turned() override { forge.standSmith({746, 36}, "forge"); }
  void show() override;
  // True while the closing dialog lives: the weak reference empties by itself when it is gone.
  bool isAtWork() const override { return bool(feast_); }

 private:
  Node& row(const char* name) { return UIUtil::bindWidget(*info_, name); }
  void showSteps();
  void showNeeds(bool isTop);
  void btn_jinjie_handler();

  Node *info_ = nullptr, *none_ = nullptr;
  PriceRow* price_ = nullptr;
  Button* button_ = nullptr;
  ItemId glints_;     // the piece that waits to rise
  Weak<Node> feast_;  // begins with a shut furnace
};

void AdvancePage::init() {
  info_ = &UIUtil::bindWidget(area, "jinjie_info_node");
  none_ = &UIUtil::bindWidget(area, "jinjie_none_node");
  price_ = &addPrice(row("ybnum"), kOnIron);
  button_ = &UIUtil::bindTouchEvent_CCBUTTON(*info_, "btn_qh", [this] { btn_jinjie_handler(); });
}

void AdvancePage::show() {
  const ItemId& id = piece();
  showSlip(*info_, *none_);
  // Forgets the last piece, so that the same one glints again when it is put back.
  if (id.empty()) return glints_ = {}, void();

  showName(row("infonode_name"), id);
  showSteps();
  const bool isWeapon = id.kind() == Bag::TYPE_WEAPON;
  row("infonode_gongji").setVisible(isWeapon);
  row("infonode_qixue").setVisible(id.kind() == Bag::TYPE_CLOTHE);
  if (isWeapon) showAttribute(row("infonode_gongji"), id);
  UIUtil::narrow(UIUtil::bindWidget<Text>(row("infonode_qixue"), "info_1"), 270);
  UIUtil::setText(row("infonode_qixue"), "info_1", UIUtil::getEquipAttrDesc(id));
  UIUtil::setText(row("infonode_xiaoguo"), "info_1", UIUtil::getEquipBuffDesc(id));

  const bool isTop = GameDataMgr::isEquipLvMax(id), isLast = GameDataMgr::isEquipPjMax(id);
  showNeeds(isTop);
  // Two conditions: the piece is at the top of its grade, and there is a grade above. At the last
  // grade the button and price give way to the notice below.
  const bool canRise = isTop && !isLast;
  UIUtil::setVisible_CCBUTTON(button_, canRise);
  row("cost").setVisible(canRise);
  price_->setPrice(canRise ? Forge::advanceCost(id) : Reward{});
  UIUtil::narrow(*price_, 165);
  row("ui_jinjie_yimam").setVisible(isTop && isLast);
  // The exchange runs in every case and stores an empty id when the piece can't rise. The furnace
  // glints on a change alone: the first show() of a ready piece does it, a second one of the same
  // piece doesn't.
  if (std::exchange(glints_, canRise ? id : ItemId()) != id && canRise) forge.furnace->glint();
}

void AdvancePage::showSteps() {
  Node& sticks = row("infonode_pinjie");
  const int grade = Bag::getPJ(piece()), limit = Bag::getEquipLimitPJById(piece());
  showSticks(sticks, grade, limit, kStick);
  // At the limit there is no next stick to hint at.
  if (grade >= limit) return;
  Sprite& next = sticks.add<Sprite>("ui/forge/next-stick.png");
  // Sticks are 38 apart, so at grade 3 the pulsing one stands at 114.
  next.setPosition(kStick * float(grade), 0);
  next.run(Util::toAndFro(fadeTo(0.5, 90), fadeTo(0.5, 255)));
}

void AdvancePage::showNeeds(bool isTop) {
  const Rewards needs = GameDataMgr::getJJMatById(piece());
  for (size_t i = 0; i < 3; ++i) {
    Node& pot = row(("jjneed_" + std::to_string(i + 1)).c_str());
    // Materials show just when the piece is at the top of its grade. The check of the size also
    // keeps needs[i] from being read past the end when fewer than three are asked for.
    const bool isNeeded = isTop && i < needs.size();
    for (const char* part : {"icon", "num"}) UIUtil::bindWidget(pot, part).setVisible(isNeeded);
    // showNeed fills the pot as well as telling whether there is enough, so it is called for
    // needed pots alone; the others get the cold back.
    const bool isEnough = isNeeded && showNeed(pot, needs[i]);
    UIUtil::bindWidget<Sprite>(pot, "back")
        .setPicture(isEnough ? "ui/forge/crucible-back.png" : "ui/forge/crucible-cold.png");
  }
}

void AdvancePage::btn_jinjie_handler() {
  // The news can arrive while another page is chosen.
  if (choice().page() != ForgeChoice::kAdvance) return;
  // A copy, since the piece is still spoken of after the advance has changed things.
  const ItemId id = piece();
  const Transaction::Outcome outcome = Forge::advance(id);
  // A lack of material without a reason in words gets its own picture; other failures are left to
  // isDone.
  if (!outcome && outcome.why.empty() && Bag::isValidId(outcome.lacking))
    return UIUtil::picToast("ui2/qh/ui_jinjie_zailiaobuzu.png");
  if (!isDone(outcome)) return;
  auto feast = Node::make<DlgStrengthEnd>(DlgStrengthEnd::Settings{.id = id});
  feast->atExit(guarded(*this, [this] { forge.refresh(); }));  // before, the slip would tell how it ends
  // Has to be taken before the dialog is moved away in the next line, after which feast is empty.
  feast_ = *feast;
  openAbove(forge, std::move(feast));
  forge.furnace->take(id);
  // Cleared so that the refresh at the dialog's end can glint anew if the piece is ready to rise
  // again.
  glints_ = {};
  Notification::postNotification("EVENT_ROLEINFO_MODIFY", 1);
  Notification::postNotification("EVENT_ROLEANIM_MODIFY", 1);
  if (forge.teaches()) UIUtil::showGuide(3003);  // begins when the dialog has closed
}

}  // namespace

New<ForgePage> makeAdvancePage(StrengthAllLayer& forge, Node& area) {
  return Node::make<AdvancePage>(forge, area);
}

}  // namespace game
