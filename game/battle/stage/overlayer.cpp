/*
 * Shows how a story stage ended and leads away from it. The constructor reads the result, and
 * showWin() or showLoss() loads the page and sets page_, on which the other methods look up their
 * widgets. The buttons go through bind(), where canPressBtn lets one press through at a time; an
 * action returns true when it has taken over and false when she stays on the page. Leaving is
 * handed to the battle's ending, and onExit() saves the game.
 */
#include "game/battle/stage/overlayer.h"

#include "engine/base/random.h"
#include "engine/draw/sprite.h"
#include "engine/system/files.h"
#include "engine/widget/scroll.h"
#include "game/battle/stage/basescene.h"
#include "game/battle/stage/still.h"
#include "game/battle/stage/storymode.h"
#include "game/core/audio.h"
#include "game/core/constants.h"
#include "game/core/nodeeffects.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/stages.h"
#include "game/core/texts.h"
#include "game/online/dataeye.h"
#include "game/online/netfunctions.h"
#include "game/player/achieve.h"
#include "game/player/bag.h"
#include "game/player/currency.h"
#include "game/player/forgework.h"
#include "game/player/lessonmarks.h"
#include "game/player/playerlevel.h"
#include "game/player/profile.h"
#include "game/player/session.h"
#include "game/player/skills.h"
#include "game/player/stages.h"
#include "game/player/unlocks.h"
#include "game/ui/colors.h"
#include "game/ui/csbloader.h"
#include "game/ui/depths.h"
#include "game/ui/lessontable.h"
#include "game/ui/rolefigure.h"
#include "game/ui/squareicon.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

constexpr double kComes = 0.3;
constexpr double kScored = 1.9;     // by then the score is counted up
constexpr Vec2 kBelowHer{330, 60};  // neither page has words there
constexpr const char* kLost[] = {"留得一口气，就有下一剑。", "输一场不丢人，不敢再来才丢人。"};
constexpr const char* kTrain = "武学也要练。阵前一碗面的钱，够一式长上一层。";
constexpr const char* kBeginner = "头几顿饭不收钱，饿了就吃。";  // in a lesson
// What would help, and the place that must be open for it: the first that fits.
constexpr struct {
  Forge::Step step;
  const char *place, *words;
} kAdvice[] = {
    {Forge::Step::Wear, "", "背包里有更好的行头，换上再来。"},
    {Forge::Step::Advance, "", "行头练到了顶，料也齐了。找老秦进阶，再来讨这笔账。"},
    {Forge::Step::Strengthen, "", "磨石攒了一兜，行头还旧着。回去磨一磨，再来讨这笔账。"},
    {Forge::Step::FindCopper, "sl_tongqian", "老秦不赊账。缺钱，去铜钱试炼走一趟。"},
    {Forge::Step::FindMaterial, "sl_cailiao", "要进阶，还差几样料。材料试炼里，箱箱都是。"},
    {Forge::Step::FindStones, "QHT", "磨石用尽了？通天塔里有。旧兵器也别卖，老秦能化进新的里头。"},
    {Forge::Step::FindStones, "", "旧兵器、旧衣裳别急着卖，老秦能化进新的里头。"},
};

bool canTrain() {
  // The price of the next meal, or all her coins if she has fewer. With a meal at 50 and 30 coins,
  // a skill at 40 doesn't count as within reach.
  const int64_t bowl = std::min(GameDataMgr::getAddHpCost(), int64_t(GameDataMgr::getCoin()));
  return std::ranges::any_of(GameDataMgr::getCurSkills(), [&](const std::string& skill) {
    const Reward price = Forge::skillCost(skill);
    return price.num > 0 && price.num <= bowl;
  });
}

std::string wordsForLoss() {
  const Forge::Step step = Forge::nextStep();
  // The comparison leans on the order of Forge::Step: from FindCopper on, an affordable skill is
  // the better advice. Steps before it keep their own words.
  if (step >= Forge::Step::FindCopper && canTrain()) return kTrain;
  const auto fits = [step](const auto& advice) {
    return advice.step == step && (!*advice.place || !GameDataMgr::getJhUnlockInfo(advice.place).isLock);
  };
  // The order of the rows matters. FindStones names the tower while that is open, and falls to the
  // row without a place when it's locked. A step that no row fits gets one of kLost by chance.
  const auto advice = std::ranges::find_if(kAdvice, fits);
  return advice != std::end(kAdvice) ? advice->words : kLost[size_t(dice().whole(0, std::ssize(kLost) - 1))];
}

constexpr int kCutScene = 5;  // behind the second chapter

void appear(Node& node, double when) {
  node.setOpacity(0);
  node.run(sequence(delay(when), fadeIn(0.2)));
}

}  // namespace

// A battle has to be running, since its scene is dereferenced here and used by the buttons to the
// end.
OverLayer::OverLayer(const ScreenArguments& arguments)
    : battle_(*BaseScene::running()),
      main_(int(arguments["main"].integer())),
      sub_(int(arguments["sub"].integer())),
      isWon_(arguments["result"].truth()) {
  listenTouch({});
  // First of all that touches the page, because page_ is set in there.
  isWon_ ? showWin(arguments) : showLoss();
  if (!battle_.child("app.layer.ReliveLayer")) {  // which fades into the page that tells of her defeat
    setOpacity(0);
    run(fadeIn(kComes));
  }
  audio::playMusic(isWon_ ? "sound/bg/win" : "sound/bg/lose", false, false);
  Results::endStage(battle_.relieveTimesCount);
  UIUtil::toastsAt(*this, kBelowHer);
  UIUtil::popAchievement(nullptr, this, isWon_ ? UIUtil::Place::Won : UIUtil::Place::Lost);
  const bool isFresh = !GameDataMgr::allGuideOver();
  // A newcomer's steps are told for the first three stages, later players' for the first four,
  // under names of their own.
  if (main_ == 1 && sub_ >= 1 && sub_ <= (isFresh ? 3 : 4))
    DataEye::remainsStat((isFresh ? "fresh_lvl_1_" : "normal_lvl_1_") + std::to_string(sub_));
  // Below this line is nothing but the red dot on the way home. What both pages need in any case
  // belongs above it.
  if (!UIUtil::checkHintStateAll()) return;
  Button& home = UIUtil::bindWidget<Button>(*page_, "btn_back");
  home.add<Sprite>("#dot-red.png").setPosition(home.width() - 8, home.height() - 8);
}

void OverLayer::onExit() {
  GameDataMgr::save();
  BaseLayer::onExit();
}

// --- won

void OverLayer::showWin(const ScreenArguments& arguments) {
  // Added before the page, so that it lies behind it.
  addBlurredFight(*this);
  page_ = &addChild(CsbLoader::createNode("ui2/result_win_vk2.csb"));
  // The cast holds only for a battle whose mode is a StoryMode. The grade in the result feeds the
  // score below, and firstWin is kept for gonext().
  const Results::StageEnd& end = static_cast<StoryMode&>(*battle_.mode).settle();
  firstWin = end.firstWin;
  if (firstWin && GameDataMgr::getUnlockInfoByLvl(main_, sub_)) GameDataMgr::session().hasNews = true;

  showPicture();
  showConditions(arguments);
  showScore(end);
  // In a lesson it's what the town will give her.
  showDrops(battle_.isGuiding() ? GuideData::gifts(std::min(sub_, 3)) : battle_.dropsGet);
  // Where a stage leads back to the town, again() would do no more than go home, so the button
  // isn't offered.
  UIUtil::bindWidget(*page_, "btn_replay").setVisible(!leadsBack());
  for (const char* name : {"btn_back", "btn_replay", "btn_go"}) {
    Node& button = UIUtil::bindWidget(*page_, name);
    const Vec2 home = button.position();
    // The buttons wait 200 below their places and spring up after 1.2 seconds. Their places are
    // read from the page first, so the layout file can move them freely.
    button.setY(home.y - 200);
    button.run(sequence(delay(1.2), ease(Ease::BackOut, engine::moveTo(0.25, home))));
  }
  bind("btn_back", [this] { return backHome(); });
  bind("btn_replay", [this] { return again(); });
  bind("btn_go", [this] { return gonext(); });
  canPressBtn = true;
}

// The sun rises, the clouds close in behind it, and she raises her blade. At the story's end all lamps burn.
void OverLayer::showPicture() {
  const auto part = [this](const char* name) -> Node& { return UIUtil::bindWidget(*page_, name); };
  const struct {
    const char* name;
    float from;
    double sway;
  } clouds[] = {{"wisp_1", -300, 7}, {"cloud_2", -400, 8},  {"wisp_3", -300, 6.5},
                {"wisp_2", 300, 9},  {"cloud_1", 400, 7.5}, {"cloud_3", 400, 8.5}};
  for (const auto& cloud : clouds) {
    Node& node = part(cloud.name);
    const Vec2 home = node.position();
    node.setX(home.x + cloud.from);
    // The swaying starts when the slide has ended, so that the two moves don't pull at the same
    // node at once. The sway is copied, as the table is gone by then.
    node.run(sequence(ease(Ease::Out, engine::moveTo(0.6, home)), call([&node, sway = cloud.sway] {
                        node.run(Util::toAndFro(moveBy(sway / 2, {8, 0}), moveBy(sway / 2, {-8, 0})));
                      })));
  }
  Node& sun = part("sun");
  const Vec2 home = sun.position();
  sun.setY(home.y - 160);
  sun.setOpacity(0);
  sun.run(together(fadeIn(0.3), ease(Ease::Out, engine::moveTo(0.6, home))));
  appear(part("banner"), 0.7);
  // Light is set to the lamps at the story's end alone; otherwise the next line hides them.
  if (isStoryOver()) Lamps(part("lamps")).light(1.4);
  part("lamps").setVisible(isStoryOver());

  Node& place = part("role_node");
  appear(place, 0.5);
  // She is made when her place begins to fade in. Made earlier, her gesture would be partly over
  // before she can be seen.
  place.after(0.5, [&place] {
    RoleFigure& she = UIUtil::showRole(place, {}, true, false, 1.9f);
    she.playAnimation("triumph", false);
    she.after(1.0, [&she] { she.body().setTimeScale(0); });  // and stays so
  });
}

void OverLayer::showConditions(const ScreenArguments& arguments) {
  const Stage* row = battle_.row;
  UIUtil::setText(*page_, "sheet/stage_name", row ? row->name : "");
  Text& number = UIUtil::bindWidget<Text>(*page_, "sheet/stage_number");
  number.setText(std::to_string(main_) + "-" + std::to_string(sub_));
  // The number follows the name, so the name must be set before its width is read: a name 120 wide
  // puts the number at 196.
  number.setX(58 + UIUtil::bindWidget(*page_, "sheet/stage_name").width() + 18);

  // The first condition is the victory itself and so holds on this page. Without a row the texts
  // are empty and the lines stay hidden.
  const struct {
    std::string text;
    bool holds;
  } lines[] = {{row ? row->v_desc1 : "", true},
               {row ? row->v_desc2 : "", arguments["quick"].truth()},
               {row ? row->v_desc3 : "", arguments["whole"].truth()}};
  for (int i = 0; i < 3; ++i) {
    Node& line = UIUtil::bindWidget(*page_, "sheet/node_condition" + std::to_string(i + 1));
    line.setVisible(!lines[i].text.empty());
    Sprite& eye = line.add<Sprite>(lines[i].holds ? "ui2/eye_1.png" : "ui2/eye_0.png");
    eye.setScale(30 / std::max(eye.height(), 1.f));
    UIUtil::write(line, lines[i].text, {26, 0}, 24, lines[i].holds ? kInk : kGrey, 0);
    // The lines come one after another, at 1.1, 1.3 and 1.5 seconds.
    appear(line, 1.1 + 0.2 * i);
  }
}

void OverLayer::showScore(const Results::StageEnd& end) {
  Sprite& stamp = UIUtil::bindWidget<Sprite>(*page_, "grade");
  // The number of stars is the last digit of the file name: three stars take resultwin_13.png.
  stamp.setPicture("ui2/resultwin/resultwin_1" + std::to_string(end.grade.star) + ".png");
  const Vec2 home = stamp.position();
  stamp.setOpacity(0);
  stamp.setScale(2);
  stamp.setPosition(home + Vec2{0, 20});
  // The stamp comes down from twice its size and 20 above its place, lands after 1.92 seconds, and
  // the field shakes at that moment.
  stamp.run(sequence(delay(1.7), fadeIn(0.02),
                     ease(Ease::In, together(scaleTo(0.2, 1), engine::moveTo(0.2, home))),
                     call([this] { battle_.shakeScene(0.1, 5); })));

  const int level = PlayerDataManager::getPlayerLvl();
  UIUtil::setText(*page_, "sheet/level", Util::getCNNumber(level) + "级");
  // At least 1, so that a level that needs nothing doesn't divide by zero. With 150 of 600 the bar
  // runs to 25.
  const double needed = std::max(PlayerDataManager::getLvlExp(level), 1.0);
  UIUtil::progressTo(&UIUtil::bindWidget<LoadingBar>(*page_, "sheet/exp_bar"), 0.8,
                     double(PlayerDataManager::getPlayerExp()) / needed * 100);

  Text& score = UIUtil::bindWidget<Text>(*page_, "sheet/score");
  score.setText("0");
  after(1.4, [&score, value = end.grade.score] { UIUtil::rollLabel(&score.label(), value); });

  // The service keeps the best of all players. Without it her own stands alone.
  const int64_t now = end.grade.score;
  // Chapter and stage make one number, so stage 3-4 has list 34 and is sent under "value34". The
  // same number asks for the ranking afterwards.
  const int list = main_ * 10 + sub_;
  for (const char* row : {"sheet/record_own", "sheet/record_best"})
    appear(UIUtil::bindWidget(*page_, row), kScored);
  // Her own record is shown at once; a best of 0 leaves the other row empty until the ranking is
  // there.
  showRecords(now, 0, "");
  const Value best =
      Value::Map{{"value" + std::to_string(list), StageMgr::getStarAndScore(main_, sub_).score}};
  // The ranking is asked for in the answer to the upload, so that her score can already count in
  // it. If either answer has an error_code other than 1, or the list is empty, the page stays as
  // it was first drawn.
  nf::uploadRankData(
      *this,
      [this, list, now](const HttpClient::Reply& sent) {
        if (sent["error_code"].integer() != 1) return;
        nf::getRankResultData(
            *this,
            [this, now](const HttpClient::Reply& ranking) {
              if (ranking["error_code"].integer() != 1) return;
              const Value::List& all = ranking["resultAll"].items();
              if (!all.empty()) showRecords(now, all[0]["value"].integer(), all[0]["name"].text());
            },
            list);
      },
      best);
}

void OverLayer::showRecords(int64_t now, int64_t best, const std::string& holder) {
  const auto show = [this](const char* name, const std::string& text, bool isNew) {
    Node& row = UIUtil::bindWidget(*page_, name);
    // The rows are filled a second time when the ranking comes, so what the first call wrote has
    // to go.
    row.removeChildren();
    Label& label = UIUtil::write(row, text, {}, 22, isNew ? kInk : kGrey, 0);
    UIUtil::narrow(label, 258);  // to the paper's edge
    if (!isNew) return;
    Sprite& flag = row.add<Sprite>("#tag-red.png");
    flag.setScale(28 / std::max(flag.height(), 1.f));
    flag.setX(label.width() + 46);
    Label& word = UIUtil::write(row, "新高", {flag.x() - 2, 0}, 18, kCream);
    for (Node* part : {static_cast<Node*>(&flag), static_cast<Node*>(&word)})
      part->run(sequence(delay(kScored), blink(3, 10)));
  };
  const int64_t own = GameDataMgr::getPlayerScoreHigiestByLvl(main_, sub_);  // this one counts already
  // The stored record already includes this fight, so equal means new: after 900 before and 1200
  // now, it reads 1200. Reaching the old record again is flagged as well.
  show("sheet/record_own", "个人最高 " + std::to_string(own), own <= now);
  // If the ranking says 1000 and she has 1200, her own 1200 is shown and no holder is named. With
  // 1500 the row stays grey and names who holds it.
  const bool isBest = best <= now;
  if (best > 0)
    show("sheet/record_best",
         "本关魁首 " + std::to_string(isBest ? now : best) + (isBest ? "" : " " + holder), isBest);
}

// --- lost

void OverLayer::showLoss() {
  addGreyFight(*this);
  page_ = &addChild(CsbLoader::createNode("ui2/result_lose_vk2.csb"));
  FallenView(*page_, false, !battle_.child("app.layer.ReliveLayer"));
  Text& tip = UIUtil::bindWidget<Text>(*page_, "Text_1");
  tip.setText(battle_.isGuiding() ? kBeginner : wordsForLoss());
  tip.setOpacity(0);
  tip.run(sequence(delay(0.8), fadeIn(1)));
  Node& title = UIUtil::bindWidget(*page_, "title");
  // Lifted by as much as the next move brings it down, so it ends where the layout has it.
  title.setY(title.y() + 150);
  title.run(ease(Ease::BounceOut, moveBy(0.8, {0, -150})));
  showDrops(battle_.dropsGet);
  Button& back = UIUtil::bindWidget<Button>(*page_, "btn_back");
  back.setOpacity(0);
  // canPressBtn is set when the button has faded in, after 1.5 seconds. Until then bind() drops a
  // press, so she can't leave before she sees the way out.
  back.run(sequence(delay(1), fadeIn(0.5), call([this] { canPressBtn = true; })));
  bind("btn_back", [this] { return backHome(); });
  UIUtil::onlyWayOn(*this, [&back] { back.click(); });
  // Who has bought one of these may like the third.
  constexpr const char* kOffer = "app.layer.Onsale48Dlg";
  const auto has = PlayerDataManager::getOnsaleStatus;
  if ((has("2202") || has("2204")) && !has("2203")) Screens::openOn(battle_, depth::kLevelUp, kOffer);
}

// --- both

void OverLayer::showDrops(const Rewards& drops) {
  const char* folder = isWon_ ? "sheet/listget_bg" : "listget_bg";
  Node& shelf = UIUtil::bindWidget(*page_, folder);
  appear(shelf, isWon_ ? 1.0 : 1.5);
  // An empty shelf is hidden, which overrules the fading in begun above.
  if (drops.empty()) return shelf.setVisible(false);
  ListView& list = UIUtil::bindWidget<ListView>(shelf, "listget");
  for (const Reward& drop : drops) {
    // The list lines up holders of one size, and the icon is scaled inside its holder. Scaling
    // what the list itself arranges would leave the spacing to the icon's own size.
    auto holder = Node::make<Widget>();
    holder->setSize({100, 104});
    Node& icon = holder->addChild(UIUtil::createIconItem(drop.id, drop.num, {.noname = true}));
    icon.setScale(0.76f);
    icon.setPosition(50, 52);
    list.append(std::move(holder));
  }
}

void OverLayer::bind(const char* button, std::function<bool()> go) {
  UIUtil::bindTouchEvent_CCBUTTON(*page_, button, [this, go = std::move(go)] {
    if (battle_.topWindow() != this) return;  // pressed before a feast came up, let go below it
    // Taken before anything else is done, so a second press finds it gone. At the story's end it
    // isn't given back, as the way home is already under way; otherwise it returns when go() says
    // that she stays.
    if (!std::exchange(canPressBtn, false)) return;
    if (showAuthor()) return;
    canPressBtn = !go();
  });
}

// A lesson waits in the town, or something new has opened there.
bool OverLayer::leadsBack() const {
  // The stages of the first chapter after which she is sent to the town. The replay button,
  // again() and gonext() all ask here, so a change keeps them in step.
  return battle_.isGuiding() || (main_ == 1 && (sub_ == 4 || sub_ == 5 || sub_ == 7 || sub_ == 9));
}

bool OverLayer::isStoryOver() const {
  const int last = std::min(StageMgr::kLastChapter, StageMgr::getMainTotal());  // a review build tells less
  // All three must hold: a victory, the last chapter that can be played, and its last stage.
  return isWon_ && main_ == last && sub_ == StageMgr::getSubTotal();
}

bool OverLayer::showAuthor() {
  if (!isStoryOver()) return false;
  UIUtil::toast("恭喜通过全部剧情关卡!");
  battle_.ending.keepNews();
  after(1.5, [this] { battle_.ending.backHome(); });
  // Tells bind() that the press is dealt with, so whichever button was pressed, its own action is
  // skipped.
  return true;
}

bool OverLayer::backHome() {
  DataEye::remainsStat("overlayer_gohome_click", battle_.stageNumber());
  // Winning the last stage of the second chapter leads through a cut scene instead of straight
  // home.
  if (isWon_ && main_ == 2 && sub_ == StageMgr::getSubTotal())
    battle_.ending.leave(Value::Map{{"scene", SCENE_ID_CUT}, {"id", kCutScene}});
  else
    battle_.ending.backHome();
  return true;
}

// With a full bag she is asked before she fights on.
bool OverLayer::fightOn(std::function<bool()> go) {
  // With room in the bag the answer of go() is passed on, and a false gives the buttons back
  // through bind().
  if (!PackageDataManager::isNeedClearPkg()) return go();
  const auto open = [this] { canPressBtn = true; };
  // While the question is open the buttons stay locked, since true is returned below. So its own
  // answers must unlock them: closing does so at once, going on does so if go() fails.
  DialogSureLayer& question = UIUtil::ask({.content = "背包快满了，继续前进么？",
                                           .surefunc =
                                               [go = std::move(go), open] {
                                                 if (!go()) open();
                                               },
                                           .closefunc = open,
                                           .suretext = "前行"},
                                          this);
  question.addSecondButton("去清理", [this] {
    // Set before leaving, so that it is there when the town comes up.
    GameDataMgr::session().tidiesUp = true;
    backHome();
  });
  return true;
}

bool OverLayer::again() {
  if (leadsBack()) return backHome();
  return fightOn([this] {
    // Paid before anything changes. If she can't pay, false leaves her on the page with the
    // buttons working.
    if (!UIUtil::consumeVit(StageMgr::battleId(main_, sub_), "play_again")) return false;
    battle_.ending.keepNews();
    after(0.5, [this] { battle_.ending.replay(); });
    return true;
  });
}

// Straight on, unless the town has to be seen first.
bool OverLayer::gonext() {
  DataEye::remainsStat("overlayer_gonext_click", battle_.stageNumber());
  const bool isLast = sub_ >= StageMgr::getSubTotal();
  // isLast counts as 1 in the sum. With ten stages in a chapter, 3-4 leads to 3-5 and 3-10 to 4-1.
  const int main = main_ + isLast, sub = isLast ? 1 : sub_ + 1;
  // A new chapter's card unfolds in the town, and there she hears, and gets a gift, when a place has opened.
  if (leadsBack() || isLast || GameDataMgr::session().hasNews || StageMgr::isSubLock(main, sub)) {
    // False in one case: a first victory after which the chapter's last stage comes next, as after
    // stage 9 of ten.
    GameDataMgr::session().isNeedAutoSub = !(firstWin && sub == StageMgr::getSubTotal());
    return backHome();
  }
  // Looked up before fightOn(), so that nothing is paid for a stage that has no map.
  if (!files().exists(CfgMgr::sceneFile(main, sub))) {
    UIUtil::toast("本小关地图还未准备好,敬请期待哦!");
    return false;
  }
  return fightOn([this, main, sub] {
    if (!UIUtil::consumeVit(StageMgr::battleId(main, sub), "play_next")) return false;
    // The current stage changes after the payment has gone through; a refusal leaves it as it was.
    StageMgr::setCurrent(main, sub);
    battle_.ending.nextScene(main, sub);
    return true;
  });
}

}  // namespace game
