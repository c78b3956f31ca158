/*
 * Runs the forge screen: one furnace, smith, rack and choice are shared by five pages, and
 * whatever happens is passed to the page that is open. init() builds the shared parts first and
 * then a page for each area; the pages stay alive while hidden. Selecting a tab leads to
 * updateTab(), a tap in the rack to onPackageItemSelected(), a changed bag to refresh() or to a
 * short timer, and all of these end in show() of the open page. Page numbers start at 1 but the
 * arrays at 0, hence the many "- 1".
 */
#include "game/growth/forge/strengthalllayer.h"

#include <algorithm>

#include "game/core/audio.h"
#include "game/core/nodeeffects.h"
#include "game/core/notification.h"
#include "game/growth/forge/forgepage.h"
#include "game/player/bag.h"
#include "game/player/forge.h"
#include "game/player/lessonmarks.h"
#include "game/player/profile.h"
#include "game/ui/colors.h"
#include "game/ui/csbloader.h"
#include "game/ui/depths.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

// Must agree with the arrays of five in the header and with the makers in makePage(): a larger
// number would run past their ends.
constexpr int kTabs = 5;
constexpr double kUntilChosen = 0.1;
constexpr double kDeed = 0.4;  // the hammer falls and the gem flies before the bag tells what they cost
constexpr float kSmith = 1.42f;
constexpr Vec2 kFurnaceRim{285, 620};  // where a message hides no name and no number

struct Tab {
  const char *caption, *mark, *area;
  Vec2 at;
};
// The order is that of the page numbers: entry 0 is page 1. The area must be a name in the layout,
// and the mark is part of a picture's file name.
constexpr Tab kPages[kTabs] = {{"强化", "strengthen", "area_qianghua", {113, 544}},
                               {"进阶", "advance", "area_jinjie", {78, 426}},
                               {"镶嵌", "gems", "area_xiangqian", {113, 308}},
                               {"器魂", "soul", "area_qihun", {207, 228}},
                               {"合成", "combine", "area_hecheng", {329, 212}}};

// The cat breathes, candles flicker, the light over the censer swells.
void enliven(Node& area) {
  // The start is put off by 0.3 of the period, so the candles begin at about 0.11, 0.14 and 0.16
  // seconds and, with their different periods, don't flicker in step.
  const auto sways = [](Node& node, double time, Action there, Action back) {
    node.run(sequence(delay(time * 0.3), Util::toAndFro(std::move(there), std::move(back))));
  };
  if (Node* cat = area.child("cat")) {
    const float x = cat->scaleX(), y = cat->scaleY();
    // The cat must grow upwards from its feet. Moving the anchor from the middle to the bottom
    // would lift the picture, so it is first lowered by half its scaled height: 50 for a height of
    // 200 at scale 0.5.
    cat->setY(cat->y() - cat->height() * y / 2);
    cat->setAnchor(0.5f, 0);
    sways(*cat, 1.6, scaleTo(1.6, x, y * 1.035f), scaleTo(1.6, x, y));
  }
  for (const auto& [name, time] : {std::pair{"candle_1", 0.38}, {"candle_2", 0.45}, {"candle_3", 0.52}})
    if (Node* candle = area.child(name)) sways(*candle, time, fadeTo(time, 215), fadeTo(time, 255));
  if (Node* light = area.child("light")) sways(*light, 2, scaleTo(2, 1.05f), scaleTo(2, 0.9f));
}

}  // namespace

// The arguments are copied, but of the file name only the pointer is kept, so the text must
// outlive the layer, as a literal does.
StrengthAllLayer::StrengthAllLayer(const ScreenArguments& arguments, const char* file)
    : arguments_(arguments), file_(file) {
  setName("StrengthAllLayer");
  listenTouch({});
}

void StrengthAllLayer::init() {
  MainEnterSceneLayer::init();
  Node& layout = addChild(CsbLoader::createNode(file_));
  panel_ = &UIUtil::bindWidget(layout, "relative_panel");
  room_ = &UIUtil::bindWidget(layout, "absolute_panel");
  furnace = &UIUtil::bindWidget(*room_, "furnace").add<Furnace>();
  smith = &UIUtil::bindWidget(*room_, "smith").add<Figure>("spine/tiejiang");
  smith->setScale(kSmith);
  rack = &UIUtil::bindWidget(*panel_, "wrap_packlist").add<ForgeRack>(choice, [this](Vec2 from) {
    onPackageItemSelected(from);
  });
  for (int i = 0; i < kTabs; ++i) {
    areas_[size_t(i)] = &UIUtil::bindWidget(*panel_, kPages[i].area);
    enliven(*areas_[size_t(i)]);
    // makePage() is virtual and therefore called here, not in the constructor, where a subclass's
    // version would not be reached. As a child of its area the page is hidden along with it.
    pages_[size_t(i)] = &areas_[size_t(i)]->addChild(makePage(i + 1, *areas_[size_t(i)]));
  }
  addTabs();
  addHelp();
}

New<ForgePage> StrengthAllLayer::makePage(int index, Node& area) {
  constexpr New<ForgePage> (*kMakers[])(StrengthAllLayer&, Node&) = {
      makeStrengthenPage, makeAdvancePage, makeGemsPage, makeSoulsPage, makeCombinePage};
  // The index must lie between 1 and 5; it is not checked here. The makers stand in page order.
  return kMakers[index - 1](*this, area);
}

void StrengthAllLayer::onEnter() {
  MainEnterSceneLayer::onEnter();
  UIUtil::toastsAt(*this, kFurnaceRim);
  // Must come before the tab is selected: updateTab() reads hasguide to hold back the help while a
  // lesson runs.
  hasguide = addGuide();
  rack->setListviewBounce(!hasguide);
  // No index gives page 1; 0 becomes 1 and 9 becomes 5.
  const int index = std::clamp(int(arguments_["index"].integer(1)), 1, kTabs);
  tabs_->select(index);
  GameDataMgr::setCurBulletScreenId("strengall");
  UIUtil::requestScreenDataFromServer(*this);
  UIUtil::popAchievement(nullptr, this, UIUtil::Place::Forge);
  listenToLessons();
  for (const char* event : {UI_EVENT_REFRESH_PACKAGE, "NOTICE_EQUIP_CHANGED"})
    gameAddListener(event, *this, [this](const Value&) { refresh(); });
  // A new count within 0.4 seconds restarts the timer, so a burst of changes leads to one update.
  // A page still at work is left alone.
  gameAddListener(UI_EVENT_REFRESH_PACKAGE_COUNT, *this, [this](const Value&) {
    news_.stop();
    news_ = after(kDeed, [this] {
      if (pages_[size_t(choice.page() - 1)]->isAtWork()) return;
      choice.forgetGone();
      rack->refresh();
      updateLeftArea();
    });
  });
  // The tab has been selected by now, so the item is looked for among what its page lists. One
  // that is gone or doesn't belong there is passed over.
  const ItemId item(arguments_["itemId"].text());
  if (!item.empty())
    after(kUntilChosen, [this, item] {
      if (std::ranges::count(choice.listed(), item)) rack->tap(item);
    });
}

void StrengthAllLayer::onExit() {
  Notification::postNotification("EVENT_ROLEINFO_MODIFY", 1);
  MainEnterSceneLayer::onExit();
}

// --- lessons

bool StrengthAllLayer::addGuide() {
  using namespace GameDataMgr;
  constexpr const char* kSword = "211070211-2";
  // The one before it, in town, hands out what it needs. Who comes after a lost fight has nothing yet.
  const bool isSecond = getGuide(3001);
  // A lesson starts only if the mark before it is set and its end mark is not: 2001 without 2004,
  // or 3001 without 3003.
  const int lesson = isSecond ? 3002 : 2002, end = isSecond ? 3003 : 2004;
  if (allGuideOver() || !getGuide(lesson - 1) || getGuide(end)) return false;
  // Who has given the sword away, or honed it by herself, has nothing to practise on: she isn't sent again.
  const bool canPractise = PackageDataManager::hasItem(kSword) && (isSecond || !isEquipLvMax(kSword));
  // Without the means to practise the end mark is set at once, so the lesson is not offered again.
  canPractise ? UIUtil::showGuide(lesson) : setGuide(end, true);
  return canPractise;
}

void StrengthAllLayer::listenToLessons() {
  const auto turnsTo = [this](const char* event, int page) {
    Notification::addListener(*this, event, [this, page](const Value&) { tabs_->select(page); });
  };
  turnsTo("xiangqian", ForgeChoice::kGems);
  turnsTo("jinjie", ForgeChoice::kAdvance);
}

// --- the frame

void StrengthAllLayer::addTabs() {
  tabs_ = &panel_->add<RadioMenu>();
  for (const Tab& page : kPages) {
    RadioMenu::Tab& disc = tabs_->addItem(Node::make<RadioMenu::Tab>("ui/forge/tab-"));
    disc.setName("tab_" + std::to_string(tabs_->count()));
    disc.setPosition(page.at);
    const Vec2 middle{disc.width() / 2, disc.height() / 2};
    disc.add<Sprite>("ui/forge/mark-" + std::string(page.mark) + ".png").setPosition(middle + Vec2{0, 13});
    Label& caption = disc.add<Label>(page.caption, 21);
    caption.setPosition(middle - Vec2{0, 18});
    for (Node* part : disc.children()) part->setColor(kGold);
  }
  // The old disc is painted first: should both be the same, it ends in the dark colour of the
  // chosen one.
  tabs_->onSelectedCallback = [this](RadioMenu& menu, RadioMenu::Tab& now, RadioMenu::Tab& before) {
    for (Node* part : before.children()) part->setColor(kGold);
    for (Node* part : now.children()) part->setColor(Color::hex(0x2a120b));
    updateTab(menu.getCurIndex());
  };
}

void StrengthAllLayer::addHelp() {
  auto& help = panel_->add<ControlButton>(
      ControlButton::Settings{.background = "#btn-help.png", .scale = 0.9f, .releaseSound = true});
  help.setName("btn_help");
  help.setPosition(1226, 576);
  help.onButtonRelease([this] { explain(); });
}

void StrengthAllLayer::standSmith(Vec2 at, const char* does) {
  smith->setVisible(does);
  if (!does) return;
  // The figure's own position is an offset from that place: {516, 52} gives zero, {600, 52} moves
  // him 84 to the right.
  smith->setPosition(at - Vec2{516, 52});  // where the layout has him
  smith->setSlotVisible("weapon_1", does != std::string_view("pump"));
  // Setting the same animation again would start its loop from the beginning.
  if (smith->animation() != does) smith->setAnimation(does, true);
}

void StrengthAllLayer::updateTab(int index) {
  // Comes first, since the rack and the pages read the page number from the choice.
  choice.turnTo(index);
  for (int i = 0; i < kTabs; ++i) areas_[size_t(i)]->setVisible(i + 1 == index);
  // With the fire emptied and shown_ forgotten, the same piece counts as new when it is next
  // selected and is laid on the fire again.
  shown_ = {};
  furnace->take({});
  const bool isCold = index == ForgeChoice::kSouls;
  furnace->setCold(isCold);
  for (const char* part : {"frost_veil", "frost_light"}) UIUtil::bindWidget(*room_, part).setVisible(isCold);
  rack->turn();
  pages_[size_t(index - 1)]->turned();
  updateLeftArea();

  // The marks for help already seen are 2 to 6 for pages 1 to 5. During a lesson the mark stays
  // unset, so the help comes at a later visit.
  if (hasguide || GameDataMgr::getGuide(index + 1)) return;
  GameDataMgr::setGuide(index + 1, true);
  explain();
}

void StrengthAllLayer::explain() {
  Screens::openAbove(depth::kLevelUp, "app.layer.GuideLayer", {{"id", choice.page() + 1}});
}

void StrengthAllLayer::updateLeftArea() { pages_[size_t(choice.page() - 1)]->show(); }

void StrengthAllLayer::onPackageItemSelected(Vec2 from) {
  // Tapping material leaves the piece unchanged, and it must not be laid on the fire again.
  // Combining uses no fire, but shown_ is kept up to date there too.
  if (shown_ != choice.piece()) {
    shown_ = choice.piece();
    if (choice.page() != ForgeChoice::kCombine) furnace->take(shown_, from);
  }
  if (choice.side() == ForgeChoice::kUsed && !choice.picked().empty())
    pages_[size_t(choice.page() - 1)]->picked();
  updateLeftArea();
}

void StrengthAllLayer::refresh(bool forgetPiece) {
  // The choice goes first: the rack and then the page draw what it holds.
  choice.refresh(forgetPiece);
  rack->refresh();
  updateLeftArea();
}

}  // namespace game
