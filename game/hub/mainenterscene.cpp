/*
 * Assembles the hub: scenery, buttons, the player's figure and three tabs with a list of cards
 * each, over which menus open. init() builds what stays, and onEnter() fills the lists, adds the
 * top bar and picks the tab. A tap on a card goes from its EntryBoard to openEntry(), which opens
 * the fitting menu, mostly through openMenu() or Screens::openOn(). The chosen tab is kept in the
 * store under "LASTINDEX", which is how a return from battle or a jump decides what the next
 * onEnter() shows. tabindex counts from 1, boards_ and lights_ from 0.
 */
#include "game/hub/mainenterscene.h"

#include <algorithm>

#include "engine/app/play.h"
#include "engine/system/store.h"
#include "game/core/audio.h"
#include "game/core/notification.h"
#include "game/core/purchases.h"
#include "game/core/switches.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/growth.h"
#include "game/core/texts.h"
#include "game/hub/firstgifts.h"
#include "game/hub/missionscene.h"
#include "game/hub/offerbuttons.h"
#include "game/hub/scenery.h"
#include "game/player/activities.h"
#include "game/player/competition.h"
#include "game/player/newday.h"
#include "game/player/profile.h"
#include "game/player/pubevents.h"
#include "game/player/session.h"
#include "game/player/skills.h"
#include "game/player/stages.h"
#include "game/player/unlocks.h"
#include "game/start/myapp.h"
#include "game/ui/csbloader.h"
#include "game/ui/depths.h"
#include "game/ui/rolebuffbar.h"
#include "game/ui/softly.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

enum Tab { kTrials = 1, kStory = 2, kPlaces = 3 };
constexpr float kRoleSize = 1.6f;
constexpr double kUnfolds = 0.25;
constexpr const char *kNotYet = "本章尚未开启，敬请期待", *kLocked = "当前剧情关卡还未解锁哦!",
                     *kTold = "故事暂且说到这里", *kInTavern = "柳掌柜在酒馆二楼等你";

// The name picture stays empty, because a trial's card writes its title itself, found by the tag.
constexpr Entry kTrialEntries[] = {{"sl_cailiao.png", "", "sl_cailiao"},
                                   {"sl_yuanbao.png", "", "sl_tongqian"},
                                   {"sl_jinyan.png", "", "sl_jinyan"},
                                   {"sl_qihun.png", "", "sl_qihun"}};
// The row decides the chapter: the first is chapter 1. The last row also serves the chapters
// beyond the table, see fillChapters().
constexpr Entry kChapterEntries[] = {{"level_shancun.png", "name_shancun.png", ""},
                                     {"level_changancheng.png", "name_changancheng.png", ""},
                                     {"level_sichouzhilu.png", "name_sichouzhilu.png", ""},
                                     {"level_dilao.png", "name_xiyumijing.png", ""},
                                     {"level_tujuecheng.png", "name_tujuecheng.png", ""},
                                     {"level_yanmenguan.png", "name_yanmenguan.png", ""},
                                     {"level_miwusengling.png", "name_miwu.png", ""},
                                     {"level_weijiesuo.png", "name_lock.png", ""}};
constexpr Entry kPlaceEntries[] = {{"jh_jiuguan.png", "name_jiuguan.png", "JIUGUAN"},
                                   {"ac_xs.png", "name_xsl.png", "XUANSHANG"},
                                   {"ac_qht.png", "name_qht.png", "QHT"},
                                   {"ac_cbg.png", "name_cbg.png", "CBG"},
                                   {"ac_wdh.png", "name_wdh.png", "WDH"}};

int remembered(const std::string& key, int fallback) {
  return int(Value(store().text(key)).integer(fallback));
}

void remember(const std::string& key, int number) { store().set(key, std::to_string(number)); }

// When all is told: better scores, which bring the last realms.
std::string whatIsLeft() {
  const double score = double(StageMgr::getScoreAll(GameDataMgr::record()));
  // Stops at the first realm that needs more than the score, which is the next one only as long as
  // the table rises. With a score of 1200 and realms at 1000 and 1500, it tells of 300 missing
  // points.
  for (const FightRank& realm : CfgMgr::getRankCfgInfo())
    if (realm.need1 > score) return "离" + realm.name + "境还差" + numberText(realm.need1 - score) + "分";
  return kTold;
}

// After the story the last chapter stays open to whoever wants to fight.
int whereSheStands() { return std::min(StageMgr::getNewestStageMainSub().main, StageMgr::kLastChapter); }

}  // namespace

// Null while another scene runs, so callers from outside have to test it.
MainEnterScene* MainEnterScene::running() { return dynamic_cast<MainEnterScene*>(RootScene::running()); }

MainEnterScene::MainEnterScene() { setName("hub"); }

void MainEnterScene::init() {
  app().IS_IN_GAME_SCENE = true;
  director().setInterval(1.0 / 30);
  RootScene::init();
  addFrameEvent();

  Scenery& town = add<Scenery>();
  addChild(town.makeEyes(), depth::kCover + 1);
  for (int i = 0; i < 3; ++i) {
    auto& petals = add<Figure>("spine/kaichanghua");
    petals.setPosition(kScreen.width / 2 + 100 - 100 * float(i), 200);
    petals.setAnimation("hua" + std::to_string(i + 1), true);
  }
  // Has to come before the calls below, which look up their nodes by name under contentNode.
  contentNode = &UIUtil::bindWidget(addChild(CsbLoader::createNode("ui2/MainEnterScene.csb")), "root");
  bindFunctionButtons();
  contentNode->add<OfferButtons>(UIUtil::bindWidget(*contentNode, "effectNode"));
  UIUtil::bindWidget(*contentNode, "buff_node").add<RoleBuffBar>();  // below whatever opens
  buildTabs();
  showStartButton();

  Node& place = UIUtil::bindWidget(*contentNode, "wrap_role");
  role = UIUtil::showRole(place, {0, 0}, false, false, kRoleSize);
  role->after(5, [this] { role->talk(); });
  // An unseen area over the figure takes the tap. At the scale of 1.6 it measures 240 by 352 and
  // stands on the figure's feet, as its anchor is at the bottom.
  Widget& touch = place.add<Widget>();
  touch.setName("btn_role");
  touch.setSize({150 * kRoleSize, 220 * kRoleSize});
  touch.setAnchor(0.5f, 0);
  touch.onClick([this] { goDetailInfoLayer(2, 3); });
  if (switches().CONFIG_GOV_REVIEW) {
    // The first line stands at 60, the second at 30.
    float y = 60;
    for (const char* line : {"抵制不良游戏 拒绝盗版游戏 注意自我保护 谨防受骗上当",
                             "适度游戏益脑 沉迷游戏伤身 合理安排时间 享受健康生活"}) {
      Label& text = add<Label>(line, 20.f, Label::kTextFont);
      text.setPosition(670, y);
      text.setOutline();
      y -= 30;
    }
  }
}

void MainEnterScene::bindFunctionButtons() {
  const bool noDraw = switches().IS_NOSDK_PACK || GameDataMgr::isAndroidChannelPack();
  const auto bind = [this](const char* name, std::function<void()> act) -> Button& {
    Button& button = UIUtil::bindTouchEvent_CCBUTTON(*contentNode, name, std::move(act));
    button.setPressedZoom(-0.1f);
    return button;
  };
  Button& character = bind("btn_juese", [this] { goDetailInfoLayer(); });
  bind("btn_duanzao", [this] { openMenu("app.layer.StrengthAllLayer", {{"id", 1}}); });
  Button& ranks = bind("btn_paihang", [this] { openMenu("app.layer.RankLayer"); });
  Button& draw = bind("btn_choujiang", [this] {
    // Asked again at the press, while picture and label are settled once, further down. Without
    // the lottery the same button leads to the forum, provided there is a network.
    if (GameDataMgr::isShowLottery()) return openMenu("app.layer.LotteryLayer");
    if (UIUtil::checkNetwork()) UIUtil::showTieba();
  });
  UIUtil::bindMark(character, "AchiveRewardNotice");
  UIUtil::bindMark(ranks, "JiJieRewardNotice");
  if (!GameDataMgr::isShowLottery()) {
    draw.setPictures("ui2/mainenter/btn_tieba.png");
    UIUtil::setText(draw, "label", "论坛");
  }
  if (noDraw) UIUtil::setVisible_CCBUTTON(&draw, false);
  // Hides both buttons, whatever was decided about the lottery above.
  if (switches().CONFIG_GOV_REVIEW) {
    UIUtil::setVisible_CCBUTTON(&ranks, false);
    UIUtil::setVisible_CCBUTTON(&draw, false);
  }
}

// The one thing to do next: the story goes on, and the plate above the button tells where.
void MainEnterScene::showStartButton() {
  UIUtil::bindTouchEvent_CCBUTTON(*contentNode, "btn_start", [this] { goOn(); });
  // The stage to play next, not the last one won: after the story its chapter lies beyond
  // kLastChapter, which the second case below relies on. The visit to the tavern goes before both
  // other cases, as goOn() also tests it first. A stage without a name is shown by its number.
  const auto [main, sub] = StageMgr::getNewestStageMainSub();
  const std::string name = CfgMgr::getMissionName(main, sub);
  constexpr float kPlate = 200;  // of the stroke below it, without its dry ends
  Text& newest = UIUtil::bindWidget<Text>(*contentNode, "txt_newest");
  if (PubEvents::isThirdChapterDue())
    newest.setText(kInTavern);
  else if (main > StageMgr::kLastChapter)
    newest.setText(whatIsLeft());
  else
    newest.setText("第" + Util::getCNNumber(main) + "章 · " + (name.empty() ? std::to_string(sub) : name));
  UIUtil::narrow(newest, kPlate);
}

// Tests the same condition as showStartButton(), so that the button leads where the plate says.
void MainEnterScene::goOn() { PubEvents::isThirdChapterDue() ? void(Screens::open("enterPub")) : jumpToJQ(); }

// --- the three lists ---

void MainEnterScene::buildTabs() {
  // The three arrays run in parallel: index i belongs to tab i + 1, in the order of the Tab enum.
  constexpr const char* prefixes[] = {"brand_sl_", "brand_jq_", "brand_jh_"};
  constexpr const char* places[] = {"wrap_hd", "wrap_jq", "wrap_jh"};
  constexpr const char* lists[] = {"list_hd_select", "list_jq_select", "list_jh_select"};
  tabBoard = &contentNode->add<RadioMenu>();
  tabBoard->setName("tabs");
  for (int i = 0; i < 3; ++i) {
    auto made = Node::make<RadioMenu::Tab>("ui2/mainenter/" + std::string(prefixes[i]));
    made->setName("tab_" + std::to_string(i + 1));
    made->setAnchor(0.5f, 1);
    made->setPosition(UIUtil::bindWidget(*contentNode, places[i]).position());
    RadioMenu::Tab& tab = tabBoard->addItem(std::move(made));
    const Vec2 middle{tab.width() / 2 + 10, tab.height() / 2 - 33};
    // May be null where the effect can't be loaded, hence the test in updateTab().
    lights_[size_t(i)] =
        CsbLoader::playCsbEffect(tab, "SelectLevel1_1_2/SelectLevel1_1_2.csb", middle, {}, true);
    // The key becomes "LASTSUBINDEX1" to "LASTSUBINDEX3", so each list keeps its own choice. The
    // board reports only the card's number; the captured i adds which tab it was.
    boards_[size_t(i)].init({.list = &UIUtil::bindWidget<ListView>(*contentNode, lists[i]),
                             .key = "LASTSUBINDEX" + std::to_string(i + 1),
                             .locked = kLocked,
                             .open = [this, i](int number) { openEntry(i + 1, number); }});
  }
  // The arrows are shared by the three lists; tabindex is read at the press, so they turn the list
  // in view.
  for (const auto& [arrow, pages] : {std::pair("more_left", -1), {"more_right", 1}})
    UIUtil::bindTouchEvent_CCBUTTON(*contentNode, arrow,
                                    [this, pages] { boards_[size_t(tabindex - 1)].turn(pages); });
  // jumpToTab() depends on this too: it merely selects the tab, and the list is shown from here.
  tabBoard->onSelectedCallback = [this](RadioMenu& menu, RadioMenu::Tab&, RadioMenu::Tab&) {
    remember("LASTINDEX", menu.getCurIndex());
    updateTab(menu.getCurIndex());
  };
}

void MainEnterScene::fillChapters() {
  std::vector<New<EntryItem>> chapters;
  const int count = StageMgr::getMainEnterSceneShowCount();
  for (int chapter = 1; chapter <= count; ++chapter) {
    // Chapters beyond the table share its last row: with 8 rows, chapter 9 gives min(9, 8) - 1 =
    // 7. The card still gets its true chapter number, from which it finds its lock.
    const size_t entry = std::min(size_t(chapter), std::size(kChapterEntries)) - 1;
    chapters.push_back(Node::make<MainEnterSceneJQItem>(kChapterEntries[entry], chapter));
  }
  // The current chapter is chosen where nothing is stored, and also where the stored one is
  // locked.
  boards_[kStory - 1].fill(std::move(chapters), whereSheStands());
}

void MainEnterScene::fillLists() {
  std::vector<New<EntryItem>> trials, places;
  for (const Entry& trial : kTrialEntries) trials.push_back(Node::make<MainEnterSceneHDItem>(trial));
  for (const Entry& place : kPlaceEntries) places.push_back(Node::make<MainEnterSceneJHItem>(place));
  boards_[kTrials - 1].fill(std::move(trials));
  fillChapters();
  boards_[kPlaces - 1].fill(std::move(places));
}

void MainEnterScene::updateTab(int index) {
  tabindex = index;
  for (int tab = kTrials; tab <= kPlaces; ++tab) {
    // Besides making it visible, show() brings the chosen card into view and fades the list in, so
    // calling this again for the same tab puts the list back in place.
    boards_[size_t(tab - 1)].show(tab == tabindex);
    if (lights_[size_t(tab - 1)]) lights_[size_t(tab - 1)]->setVisible(tab == tabindex);
  }
  showTabGuide();
}

void MainEnterScene::openEntry(int tab, int number) {
  if (tab == kStory) {
    // The list may show more cards than there are chapters to play; those answer with a hint.
    if (number > StageMgr::kLastChapter) return UIUtil::toast(kNotYet);
    return openMenu("app.layer.SubLevelSelect", {{"main", number}});
  }
  // For a trial the tag is handed on to its map. For a place it picks the one matching branch
  // below, and an unknown tag opens nothing.
  const std::string& tag = boards_[size_t(tab - 1)].item(number).data.tag;
  if (tab == kTrials) return addTimeLimitMapLayer(tag);
  if (tag == "JIUGUAN") Screens::open("enterPub");
  if (tag == "XUANSHANG") addOfferLayer();
  if (tag == "QHT") addTowerLayer();
  if (tag == "CBG") addTreasureMapLayer();
  if (tag == "WDH") addChallengeLayer();
}

// --- coming and going ---

void MainEnterScene::onEnter() {
  RootScene::onEnter();
  GameDataMgr::refreshSkillUnlockStatus();
  GameDataMgr::getVipLevel();
  // The listeners are tied to this scene. Progress is saved before the figure is dressed anew.
  gameAddListener(UI_EVENT_REFRESH_BASE, *this, [this](const Value&) {
    GameDataMgr::save();
    updateRole();
  });
  gameAddListener(EVENT_UPDATE_UI, *this, [this](const Value& update) {
    // fillChapters() throws the old cards away and builds new ones, so the tab has to be shown
    // again to bring the chosen card back into view.
    if (update["tag"].text() == "jqlist") fillChapters(), updateTab(tabindex);
  });
  answerGuides();
  // Must precede the choice of the tab below, which asks a board for its chosen card and needs the
  // cards to exist.
  fillLists();

  auto bar = Node::make<RoleTopBar>();
  bar->setPosition(kScreen.width / 2, kScreen.height);
  topbar = &addChild(std::move(bar), depth::kTopBar);
  showPassTip();
  // Placed between two steps that depend on it: it needs the top bar, since setTopBarType() does
  // nothing without one, and it may write "LASTINDEX", which is read below.
  returnIntoMode();

  GameDataMgr::setCurBulletScreenId("mainenter");
  UIUtil::requestScreenDataFromServer(*contentNode);
  // The story is the default, and the clamp keeps an odd stored number from reaching past boards_.
  const int tab = std::clamp(remembered("LASTINDEX", kStory), int(kTrials), int(kPlaces));
  const EntryBoard& board = boards_[size_t(tab - 1)];
  // Where all is locked, somebody else who had come further has played here.
  jumpToTab(board.item(board.chosen()).isLock ? int(kStory) : tab);
}

void MainEnterScene::onTransitionFinished() {
  RootScene::onTransitionFinished();
  purchases().deliverPaid();  // here he sees what comes
  // What she has reached comes first, where it wasn't told after the fight.
  UIUtil::popLvlupDlg(this, {UIUtil::kLevelRose, UIUtil::kRankRose, UIUtil::kNewSkill},
                      [this] { enterPopups(); });
}

void MainEnterScene::startMusic() { audio::playMusic(AudioUtil::bg.at("MainEnterScene")); }

void MainEnterScene::update(double seconds) {
  RootScene::update(seconds);
  // Checked in each frame, so a day that begins while the hub is open is noticed without leaving
  // it.
  if (NewDay::beginIfDue()) {
    gameDispatcher(EVENT_NEW_DAY);
    checkNotices();
  }
  // Only the list in view is moved and faded; the other two stand still.
  EntryBoard& board = boards_[size_t(tabindex - 1)];
  board.update(seconds);
  director().afterMotion(*this, [this, &board] {  // the list moves after the scene
    const EntryBoard::More more = board.fadeEdges();
    UIUtil::bindWidget(*contentNode, "more_left").setVisible(more.left);
    UIUtil::bindWidget(*contentNode, "more_right").setVisible(more.right);
  });
  // Waits until the change of scenes is over. The exchange empties the session's list as it hands
  // the rewards over, so they are shown once and not again in the next frame.
  if (Rewards& arrived = GameDataMgr::session().arrived; !arrived.empty() && !director().isChanging()) {
    UIUtil::showObtains(std::exchange(arrived, {}));
    gameDispatcher(EVENT_UPDATE_UI,
                   Value::Map{{"tag", "btn"}});  // a pack that is sold once isn't offered again
  }
}

// A battle that was begun from a mode leads back into it.
void MainEnterScene::returnIntoMode() {
  // Read and then reset at once, so that a battle leads back into its mode a single time.
  const HubPage page = GameDataMgr::getMissionOpenLayerIndex();
  GameDataMgr::setMissionOpenLayerIndex();
  // Only stored here; onEnter() reads it right afterwards and selects the tab. The arena, tower,
  // bounties and treasures belong to the places.
  if (page != HubPage::None) remember("LASTINDEX", page == HubPage::Trials ? kTrials : kPlaces);
  if (page == HubPage::Arena) addChallengeLayer(true);
  if (page == HubPage::Tower) addTowerLayer();
  if (page == HubPage::Bounties) addOfferLayer();
  if (page == HubPage::Treasures) addTreasureMapLayer();
  if (page == HubPage::Trials) addTimeLimitMapLayer();
  if (page != HubPage::None) setTopBarType(2);  // the menu tells the bar only when all can be seen
}

void MainEnterScene::close() { UIUtil::promptExit(*this); }

void MainEnterScene::closeAll() {
  // Works with weak references, because closeByTop() may already remove a child, or others with
  // it. For that reason the child is tested again before it is removed.
  for (const Weak<Node>& child : childrenNow()) {
    if (!child || !child->isWindow()) continue;
    if (auto* layer = dynamic_cast<MainEnterSceneLayer*>(child.get())) layer->closeByTop();
    if (child) child->removeFromParent();
  }
}

// --- menus ---

Node* MainEnterScene::addUILayer(std::string_view name, const ScreenArguments& arguments) {
  // It may have led to a menu, and lie below that now.
  const auto covers = [this](const Node* child) {
    return child != layer_.get() && dynamic_cast<const MainEnterSceneLayer*>(child);
  };
  // Looks only at the children from the current menu onwards, so a menu lying below it doesn't
  // count. If the current menu is no longer among them, the range is empty and nothing covers it.
  const bool isCovered = std::any_of(std::ranges::find(children(), layer_.get()), children().end(), covers);
  // The same menu is reused only while it lies on top; a covered one is closed below and opened
  // anew above the others.
  if (layer_ && classname_ == name && !isCovered) return layer_.get();
  // The old menu goes only if the new name is known, so a wrong name doesn't leave the player
  // without either.
  if (layer_ && Screens::knows(name)) closeSoftly(*layer_);
  // A question that is left unanswered for it would lie above.
  if (Node* question = child("DialogSureLayer"); question && question->z() < depth::kTopBar)
    closeSoftly(*question);
  Node* made = Screens::openOn(*this, 0, name, arguments);  // a menu that it leads to lies above it
  // If opening fails, the record of the previous menu stays as it was.
  if (made) layer_ = made, classname_ = name;
  return made;
}

bool MainEnterScene::addToTopBar(BaseLayer& layer) {
  // The bar exists only from onEnter() on; the result tells the caller whether it took the layer.
  if (!topbar) return false;
  topbar->addLayers(layer);
  return true;
}

bool MainEnterScene::pressBackButton() {
  if (topbar) topbar->goBack();
  return topbar;
}

void MainEnterScene::setTopBarType(int type) {
  // Any type other than 1 counts as 2.
  if (topbar) topbar->setType(type == 1 ? 1 : 2);
}

void MainEnterScene::updateRole() {
  if (role) role->changeShow();
}

void MainEnterScene::openMenu(std::string name, ScreenArguments arguments) {
  // The name and arguments are moved into the callback, so they last until the loading cover runs
  // it, after this call has returned.
  UIUtil::transitionLoading([this, name = std::move(name), arguments = std::move(arguments)] {
    Screens::openOn(*this, 0, name, arguments);
  });
}

void MainEnterScene::goDetailInfoLayer(int index, int subindex) {
  ScreenArguments arguments{{"index", index}};
  // 0 stands for no subpage and isn't passed on.
  if (subindex) arguments.data.set("subindex", subindex);
  openMenu("app.layer.DetailInfoLayer", std::move(arguments));
}

void MainEnterScene::jumpToTab(int index) { tabBoard->select(std::clamp(index, int(kTrials), int(kPlaces))); }

void MainEnterScene::jumpToJQ() {
  const int chapter = whereSheStands();
  // Stores the chapter as the list's choice, so the map and the chosen card agree. The chapter
  // cards must have been filled in by then.
  boards_[kStory - 1].choose(chapter);
  Node* map = Screens::openOn(*this, 0, "app.layer.SubLevelSelect", {{"main", chapter}});
  if (StageMgr::getNewestStageMainSub().main > chapter) UIUtil::toast(kTold);  // beside the map's lantern
  if (!map) return;
  map->setOpacity(0);
  map->run(fadeIn(kUnfolds));
  // Waits until the map has faded in over the list, so the jump to the chosen card isn't seen. On
  // another tab it is left out, because show(true) would make the story list visible there.
  after(kUnfolds, [this] {
    if (tabindex == kStory) boards_[kStory - 1].show(true);  // she finds it there when she comes back
  });
}

bool MainEnterScene::isClosed(std::string_view tag) {
  const auto unlock = GameDataMgr::getJhUnlockInfo(tag);
  // Tells the player why before returning true, so callers simply stop. The check stands here and
  // not only on the cards, because jumps from elsewhere don't pass a card.
  if (unlock.isLock) UIUtil::toast(unlock.unlockHintStr);
  return unlock.isLock;
}

void MainEnterScene::jumpToWDH() {
  if (isClosed("WDH")) return;
  addChallengeLayer();
  // The tab isn't switched now; the list of places comes up the next time the hub is entered.
  remember("LASTINDEX", kPlaces);
}

void MainEnterScene::addChallengeLayer(bool anim) {
  // The way back from a battle: opens the layer directly, without the loading cover and without
  // asking whether a competition is on.
  if (anim)
    return Screens::openOn(*this, 0, "app.layer.ChallengeLayer",
                           {{"anim", true}, {"from", "mainenterscene"}}),
           void();
  GameDataMgr::isInCompetition() ? openMenu("app.layer.ChallengeLayer", {{"from", "mainenterscene"}})
                                 : openMenu("app.layer.ChallengeRegisterLayer");
}

void MainEnterScene::addOfferLayer() {
  if (!isClosed("XUANSHANG")) Screens::openOn(*this, 0, "app.layer.OfferLayer");
}

bool MainEnterScene::addTowerLayer() {
  // The && keeps a locked tower from being opened at all, and turns the opened node into true, or
  // null into false.
  return !isClosed("QHT") && Screens::openOn(*this, 0, "app.layer.TowerLayer");
}

void MainEnterScene::addTreasureMapLayer() { openMenu("app.layer.TreasureMapLayer"); }

void MainEnterScene::addTimeLimitMapLayer(std::string tag) {
  // A given tag is checked for its lock. An empty one means the trial used last, which is taken
  // from GameDataMgr; either way the tag is stored again for the next return.
  if (!tag.empty() && isClosed(tag)) return;
  if (tag.empty()) tag = GameDataMgr::getTimeLimitMapLayerTag();
  GameDataMgr::setTimeLimitMapLayerTag(tag);
  openMenu("app.layer.TimeLimitMapLayer", {{"tag", tag}});
}

void addHubScreens() {
  Screens::add<MainEnterScene>("app.scenes.MainEnterScene");
  Screens::addPlace("app.scenes.MissionScene",
                    [](const ScreenArguments&) { director().replace(Node::make<MissionScene>(), 1); });
  Screens::add<GuidePrizeDlg1>("app.layer.GuidePrizeDlg1");
  Screens::add<GuidePrizeDlg2>("app.layer.GuidePrizeDlg2");
  Screens::add<GuidePrizeDlg3>("app.layer.GuidePrizeDlg3");
  Screens::add<HintDlg>("app.layer.HintDlg");
  Play::addCommand("home", [](const std::string&) {
    if (MainEnterScene* hub = MainEnterScene::running()) hub->closeAll();
  });
  // Wraps each jump so that it does nothing while the hub isn't the running scene. The lambdas
  // below capture nothing, which lets them pass as plain function pointers.
  const auto place = [](const char* name, void (*go)(MainEnterScene&, const ScreenArguments&)) {
    Screens::addPlace(name, [go](const ScreenArguments& arguments) {
      if (MainEnterScene* hub = MainEnterScene::running()) go(*hub, arguments);
    });
  };
  using Hub = MainEnterScene;
  using Arguments = const ScreenArguments;
  place("jumpToJQ", [](Hub& hub, Arguments&) { hub.jumpToJQ(); });
  place("jumpToWDH", [](Hub& hub, Arguments&) { hub.jumpToWDH(); });
  place("popCommetEx", [](Hub& hub, Arguments&) { hub.popCommetEx(); });
  place("jumpToTab", [](Hub& hub, Arguments& a) {
    hub.closeAll();  // the lists lie below everything
    // Without "idx" the jump goes to the story; jumpToTab() clamps other numbers to 1 to 3.
    hub.jumpToTab(int(a["idx"].integer(kStory)));
  });
  place("addTowerLayer", [](Hub& hub, Arguments&) { hub.addTowerLayer(); });
  place("addOfferLayer", [](Hub& hub, Arguments&) { hub.addOfferLayer(); });
  place("addTreasureMapLayer", [](Hub& hub, Arguments&) { hub.addTreasureMapLayer(); });
  place("StrengthAllLayer", [](Hub& hub, Arguments& a) {
    // The caller's "idx" is handed on under the name "index".
    hub.openMenu("app.layer.StrengthAllLayer", {{"index", a["idx"]}});
  });
  place("LotteryLayer", [](Hub& hub, Arguments&) { hub.openMenu("app.layer.LotteryLayer"); });
}

}  // namespace game
