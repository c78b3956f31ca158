/*
 * Shows one ranking for one realm at a time and hands out realm rewards through a chest. Tabs and
 * pillars both lead to updateTab(), which asks the service; the answer ends in initListView() or
 * showFailure(). wanted_ is the page last asked for, shown_ the one whose list stands there, and
 * asked_ numbers the questions so that late answers are dropped. The chest runs beside this:
 * showGiftBox() claims a reward into inBox_, openPrize() shows it, and its confirmation starts the
 * next one.
 */
#include "game/modes/ranks/ranklayer.h"

#include <algorithm>

#include "engine/base/random.h"
#include "engine/figure/figure.h"
#include "engine/widget/scroll.h"
#include "game/core/nodeeffects.h"
#include "game/core/notification.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/growth.h"
#include "game/online/netfunctions.h"
#include "game/online/savesync.h"
#include "game/player/fighting.h"
#include "game/player/profile.h"
#include "game/player/realms.h"
#include "game/player/session.h"
#include "game/player/stages.h"
#include "game/ui/colors.h"
#include "game/ui/rolefigure.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

constexpr Vec2 kSky{250, 545};  // where a message hides no ranking's name
// The order is the ranking's number, counted from 1: it gives the tab's name, the column's title
// and the type that goes to the service and the rows.
constexpr struct {
  const char *tab, *column;
} kRankings[] = {{"zhanli", "战力值"}, {"chengjiu", "成就值"}, {"tuhao", "土豪值"},
                 {"caifu", "财富值"},  {"wudaohui", "总伤害"}, {"qianhuan", "最高层数"}};
constexpr int kRealms = 7;
constexpr size_t kMost = 100;  // rows, whatever the service sends
constexpr float kChest = 0.7f;
constexpr float kRow = 63;

std::string nameOf(int realm) {
  const FightRank* row = CfgMgr::getRankCfgInfo().find(realm);
  return row ? row->name : "";
}

std::string picture(const char* name, int number) {
  return std::string("ui2/rank/") + name + std::to_string(number) + ".png";
}

}  // namespace

// The level is held to 1 to 7 because it becomes part of widget names: 0 would look for "h0", 9
// for "h9". Nothing is asked of the service here; that waits for onEnter().
RankLayer::RankLayer(const ScreenArguments& arguments)
    : ModeLayer("ui2/RankLayer.csb", "contentnode"),
      level_(std::clamp(GameDataMgr::getFightLevel(), 1, kRealms)),
      tabs_(UIUtil::bindWidget(page_, "tabs").add<RadioMenu>()),
      list_(UIUtil::bindWidget<ListView>(page_, "listview")) {
  if (const Value& pos = arguments["pos"]; pos.isMap())
    page_.setPosition(float(pos["x"].number()), float(pos["y"].number()));
  if (auto* scenery = dynamic_cast<LayoutNode*>(page_.parent())) scenery->play(true);
  write("scoreallinfo", std::to_string(StageMgr::getScoreAll()));
  press("btn_help", [this] { showText("rankInfo.txt"); });
  UIUtil::setVisible_CCBUTTON(&UIUtil::bindWidget<Button>(page_, "btn_rename"), false);
  press("btn_fashe", [this] {
    GameDataMgr::record().flyword = true;
    GameDataMgr::save();
    UIUtil::hideFlyWords(false);
    GameDataMgr::setCurBulletScreenId("rank");  // a task may have led her to another screen and back
    input_ = Screens::openAbove(depth::kToast, "app.layer.FlyWordsInputDlg");
  });
  UIUtil::bindWidget(page_, "loading").run(forever(rotateBy(2, 360)));
  // The row chosen before loses its highlight first, so that one row at most is lit. Touching the
  // lit row again changes nothing.
  list_.onSelect([this](size_t index, bool end) {
    auto* item = dynamic_cast<RankLayerItem*>(list_.item(index));
    if (!end || !item || item == lastItem_.get()) return;
    if (lastItem_) lastItem_->setSelected(false);
    item->setSelected(true);
    lastItem_ = item;
  });
  buildRealms();
  buildTabs();
  addShine();
  writeTitle(level_);
}

void RankLayer::buildTabs() {
  for (size_t i = 0; i < std::size(kRankings); ++i) {
    RadioMenu::Tab& tab = tabs_.addItem(
        Node::make<RadioMenu::Tab>(std::string("ui2/rank/radio_rank_") + kRankings[i].tab + "_"));
    tab.setName("tab_" + std::to_string(i + 1));
    tab.setPosition(UIUtil::bindWidget(page_, "wrap_radio" + std::to_string(i + 1)).position());
  }
  // wanted_.tab stays 0 here, which no tab has, so the first tab selected in onEnter() counts as a
  // change and fetches its list.
  wanted_.realm = level_;
  tabs_.onSelectedCallback = [this](RadioMenu& menu, RadioMenu::Tab&, RadioMenu::Tab&) {
    if (menu.getCurIndex() != wanted_.tab) updateTab(menu.getCurIndex(), wanted_.realm);
  };
}

// She stands on the pillar of her realm. Those above it are grey, those with a reward beat like a heart.
void RankLayer::buildRealms() {
  const std::vector<int> due = GameDataMgr::getDueRealms();
  for (int realm = 1; realm <= kRealms; ++realm) {
    const std::string number = std::to_string(realm);
    Button& button = UIUtil::bindTouchEvent_CCBUTTON(page_, "bg4_node/h" + number,
                                                     [this, realm] { updateTab(wanted_.tab, realm); });
    Text& name = UIUtil::bindWidget<Text>(page_, "bg4_node/name" + number);
    name.setText(nameOf(realm));
    if (realm > level_) Util::grayCascade(&button), name.setColor(kGrey);
    if (std::ranges::find(due, realm) == due.end()) continue;
    // The beat never ends by itself; showGiftBox() stops it once the reward is claimed.
    for (Node* part : {static_cast<Node*>(&button), static_cast<Node*>(&name)})
      part->run(forever(sequence(scaleTo(0.5, 1.1f), scaleTo(0.5, 1))));
  }
  Node& she = UIUtil::bindWidget(page_, "she");
  const Vec2 top = UIUtil::bindWidget(page_, "bg4_node/h" + std::to_string(level_)).position();
  she.setPosition(top.x, top.y + 56);
  // The scale falls from 0.845 in realm 1 to 0.515 in realm 7.
  UIUtil::showRole(she, {0, 0}, true, false, 0.9f - 0.055f * float(level_));  // the higher, the farther
}

void RankLayer::addShine() {
  constexpr const char* kSheet = "animateframes/ui/RankListEffect_1.plist";
  pictures().loadSheet(kSheet);
  Sprite& shine = UIUtil::bindWidget(page_, "ui_paihang_kuang").add<Sprite>();
  const Size frame = shine.parent()->size();
  shine.setPosition(frame.width / 2, frame.height - 16);
  shine.setScale(1.4f, 0.16f);  // along the edge
  const Frames frames = Frames::numbered("RankingListEffect1Export_%03d.png", 0, 10, 1.0 / 12);
  // The random pause is drawn once, as the action is built, and then stays the same from round to
  // round.
  shine.run(forever(sequence(show(), animate(frames), hide(), delay(3 + 2 * dice().real()))));
}

void RankLayer::onEnter() {
  ModeLayer::onEnter();
  UIUtil::toastsAt(*this, kSky);
  GameDataMgr::setCurBulletScreenId("rank");
  UIUtil::requestScreenDataFromServer(*this);
  // Someone has been liked: the rows bring their buttons up to date in place, without asking for
  // the list again.
  gameAddListener("UPDATE_RANKLISTTHUMBS", *this, [this](const Value&) {
    list_.inner().walk([](Node& node) {
      if (auto* item = dynamic_cast<RankLayerItem*>(&node)) item->refreshState();
    });
  });
  tabs_.select(1);
  // The service hears of her once a minute: what she has forged since counts here, too.
  nf::uploadRankData(*this, [this](const Value& answer) {
    // Asks for whatever page she has turned to by then, not for the first one. The new number
    // voids a question still under way.
    if (answer["error_code"].integer() == 1) updateTab(wanted_.tab, wanted_.realm);
  });
  // Until this runs box_ is null, and showGiftBox() gives nothing.
  after(0.5, [this] {
    box_ = &UIUtil::bindWidget(page_, "box").add<Figure>("ui2/effect/spine/xiangzi", kChest);
    box_->setOpacity(0);
    box_->run(fadeIn(0.2));
    press("btn_box", [this] {
      // The hint names the next realm, so it is left out in realm 7, which has none above it, and
      // while a reward is waiting to be shown.
      if (inBox_.empty() && level_ < kRealms) UIUtil::toast("达到" + nameOf(level_ + 1) + "可领取");
    });
    showGiftBox();
  });
}

void RankLayer::onExit() {
  // The loading sign was put up by itemDetailHandler(), whose answer may come too late to take it
  // down.
  if (isLookingUp_) UIUtil::hideLoading();
  // inBox_ holds something here only if she leaves between the claim and openPrize(), which
  // empties it.
  combineRewards(GameDataMgr::session().arrived, inBox_);  // the hub shows them
  ModeLayer::onExit();
}

void RankLayer::closeByTop() {
  if (input_) input_->removeFromParent();
}

// --- the lists

void RankLayer::updateTab(int index, int fightIndex) {
  turnTo({std::clamp(index, 1, int(std::size(kRankings))), std::clamp(fightIndex, 1, kRealms)});
  Node& ring = UIUtil::bindWidget(page_, "loading");
  // The ring's actions are not stopped here: its endless turning, begun in the constructor, is one
  // of them.
  ring.setVisible(true);
  ring.setOpacity(0);
  ring.run(sequence(delay(0.15), fadeIn(0.15)));  // most answers are there by then
  // The number is taken as the question is put. After two quick taps the first answer carries 1,
  // finds asked_ at 2 and is dropped, whichever comes first.
  nf::getRankResultData(
      *this,
      [this, number = ++asked_](const HttpClient::Reply& answer) {
        if (number != asked_) return;
        UIUtil::bindWidget(page_, "loading").setVisible(false);
        answer["error_code"].integer() == 1 ? initListView(answer) : showFailure();
      },
      wanted_.tab, wanted_.realm);
}

void RankLayer::turnTo(Page page) {
  // Must come before select(): the tab's callback compares with wanted_.tab and would otherwise
  // ask the service again. The tab has to be 1 to 6, as it picks from kRankings below.
  wanted_ = page;
  tabs_.select(page.tab);
  write("txt_index3", kRankings[page.tab - 1].column);
  Sprite& mark = UIUtil::bindWidget<Sprite>(page_, "bg2_node/line");
  mark.setPicture(picture("ranklightline", page.realm));
  mark.setPosition(UIUtil::bindWidget(page_, "bg4_node/h" + std::to_string(page.realm)).position());
}

void RankLayer::writeTitle(int realm) {
  UIUtil::bindWidget<Sprite>(page_, "ui_paihang_title_4").setPicture(picture("ui_paihang_title_", realm));
}

// The old list stays, and what stands over it is its own again.
void RankLayer::showFailure() {
  UIUtil::toast("获取排行榜信息失败!");
  // shown_.tab is 0 until a first list has arrived. Going back also resets wanted_, so a tap on
  // the tab that failed asks anew. The title needs no undoing, since it changes only with a list
  // that has come.
  if (shown_.tab) return turnTo(shown_);
  UIUtil::bindWidget(page_, "noinfo_tips").setVisible(true);
  write("noinfo_tips/words", "江湖消息一时不通");
  write("noinfo_tips/hint", "点一处境界，再打听一回");
}

void RankLayer::initListView(const Value& answer) {
  // Comes first, because the rows take their type from shown_. wanted_ is still the page of this
  // answer, as older answers never get here.
  shown_ = wanted_;
  writeTitle(shown_.realm);
  const auto row = [this](RankEntry entry, bool isSelf) {
    return Node::make<RankLayerItem>(
        RankLayerItem::Settings{.type = shown_.tab,
                                .data = std::move(entry),
                                .isSelf = isSelf,
                                .callback = [this](RankLayerItem& item) { itemDetailHandler(item); }});
  };
  Node& self = UIUtil::bindWidget(page_, "self");
  self.removeChildren();
  // Her own row comes as a list of one. An empty list gives a value that is no map, and so no row.
  const Value& own = answer["resultSelf"].items().empty() ? Value() : answer["resultSelf"].items()[0];
  if (own.isMap()) self.addChild(row(RankEntry::read(own), true));

  // Without her own row there is room for one more.
  const float foot = self.y() + (own.isMap() ? kRow + 15 : 14), top = list_.box().top();
  // With "self" at a height of 100 the list begins at 178 above her row, or at 114 without it. Its
  // top was read before this move and stays where it was.
  list_.setY(foot);
  list_.setSize({list_.width(), top - foot});
  list_.removeAll();
  // Entries without a positive value are passed over and take up none of the hundred rows.
  for (const Value& entry : answer["result"].items())
    if (entry["value"].number() > 0 && list_.count() < kMost)
      list_.append(row(RankEntry::read(entry), false));
  list_.jumpToTop();

  Node& nobody = UIUtil::bindWidget(page_, "noinfo_tips");
  nobody.setVisible(list_.count() == 0);
  // A fade from the list before may still be running and would work against the new one.
  nobody.stopActions();
  nobody.setOpacity(0);
  nobody.run(sequence(delay(0.15), fadeIn(0.15)));  // her own name may be on its way
  // Written each time, as showFailure() may have left its own words here.
  write("noinfo_tips/words", nameOf(shown_.realm) + "尚无人留名");
  write("noinfo_tips/hint", "云上清静，只等来人");
}

void RankLayer::itemDetailHandler(const RankLayerItem& item) {
  // The type is copied, because the row may have been replaced by a new list when the answer
  // arrives.
  const auto open = [this, type = item.cfg.type](const Value& record) {
    ScreenArguments with{{"index", type}};
    if (record.isMap()) with.data.set("userdata", record);
    Screens::openOn(*parent(), z(), "app.layer.ShowUserInfoDlg", with);
  };
  // Her own card opens at once and without "userdata", also from her place among the others.
  if (item.cfg.isSelf || item.cfg.data.uuid == GameDataMgr::record().userId) return open({});
  isLookingUp_ = true;
  UIUtil::showLoading();
  nf::getUserDataByUserId(
      *this,
      [this, open](const Value& answer) {
        isLookingUp_ = false;
        UIUtil::hideLoading();
        if (answer["error_code"].integer() != 1) return;
        // A record that cannot be unpacked opens nothing.
        if (const auto record = nf::unpack(answer["data"].text())) open(*record);
      },
      item.cfg.data.uuid);
}

// --- the chest

// Given before it opens: whoever leaves meanwhile loses nothing.
bool RankLayer::showGiftBox() {
  const std::vector<int> due = GameDataMgr::getDueRealms();
  // One reward at a time: while inBox_ still holds the last one, the next has to wait.
  if (due.empty() || !box_ || !inBox_.empty()) return false;
  const int realm = due.front();
  const auto outcome = GameDataMgr::claimRealm(realm);
  if (!outcome) return false;
  inBox_ = outcome.got;
  for (const char* part : {"h", "name"}) {
    Node& node = UIUtil::bindWidget(page_, "bg4_node/" + (part + std::to_string(realm)));
    // The beat may stop halfway, say at 1.06, so the size is set back by hand.
    node.stopActions();
    node.setScale(1);
  }
  UIUtil::checkJinJieReward();
  box_->setAnimation("BeforeOpenLoop", true);
  // The name is checked because the waiting loop can report its end here, too, and must not open
  // the prize.
  box_->onComplete([this, realm](const std::string& animation) {
    if (animation == "Open") openPrize(realm);
  });
  after(0.5, [this] { box_->setAnimation("Open", false); });
  return true;
}

// Not below the words that she is writing: they lie above all else.
void RankLayer::openPrize(int realm) {
  // Tries again every 0.2 seconds. The reward stays in inBox_ meanwhile, so onExit() can still
  // pass it on.
  if (input_) return void(after(0.2, [this, realm] { openPrize(realm); }));
  ScreenArguments with{{"titlestr", "战力" + nameOf(realm) + "榜排名奖励"},
                       {"btnstr", "确定"},
                       {"bottomstr", " "},
                       {"prizedata", toValue(std::exchange(inBox_, {}))}};
  // inBox_ was emptied just above, so this next call is not held back by the reward she has
  // confirmed.
  with.on("surefunc", guarded(*this, [this] { after(0.2, [this] { showGiftBox(); }); }));
  Screens::openAbove(depth::kDetail, "app.layer.GuidePrizeDlg3", with);
}

}  // namespace game
