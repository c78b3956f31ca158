// What the game's screens are made of, on its real tables and a new player's record.
#include "engine/base/random.h"
#include "engine/widget/layout.h"
#include "engine/widget/widget.h"
#include "gallery/board.h"
#include "game/core/gametime.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/player/currency.h"
#include "game/ui/circlemenu.h"
#include "game/ui/colors.h"
#include "game/ui/countdown.h"
#include "game/ui/country.h"
#include "game/ui/depths.h"
#include "game/ui/moneyinfo.h"
#include "game/ui/mylistview.h"
#include "game/ui/numselectdlg.h"
#include "game/ui/pricerow.h"
#include "game/ui/progressbar.h"
#include "game/ui/radiomenu.h"
#include "game/ui/richlabel.h"
#include "game/ui/typefont.h"
#include "game/ui/uiutil.h"

namespace gallery {
using namespace engine;
using namespace game;
namespace {

// Looks up the running scene at each call. The handlers below call it when pressed and keep no
// scene of their own, so they can't hold on to one that has been replaced. A scene must be
// running.
Scene& scene() { return *director().running(); }
void told(const char* what) { UIUtil::toastNoSound(what); }

// Hands board() its entries, each a name, a label and what a press does. The handlers capture
// nothing, so they depend only on the running scene and the game's shared state at the moment of
// the press.
New<Node> questions() {
  return board({
      {"ask_plain", "普通询问",
       [] {
         UIUtil::ask({.content = "夜深了，前面的客栈还亮着灯。要进去歇一晚吗？",
                      .surefunc = [] { told("歇脚"); },
                      .nofunc = [] { told("赶路"); }});
       }},
      {"ask_price", "开孔",
       [] {
         UIUtil::promptUnlockXQ(scene(), 60, GameDataMgr::record().curWeapons, 1, [] { told("开孔完成"); });
       }},
      {"ask_entry", "参赛次数", [] { UIUtil::promptBuyCompetitionCount(scene(), [] {}); }},
      {"ask_inlay", "镶嵌", [] { UIUtil::promptSureXQ(scene(), [] { told("镶嵌"); }); }},
      {"ask_unlock", "提前解锁", [] { UIUtil::promptJieSuo(scene(), 300, [] { told("解锁"); }); }},
      {"ask_login", "游客登录", [] { UIUtil::promptLogin(scene(), [] { told("登录"); }); }},
      {"ask_drill", "打孔器",
       [] { UIUtil::promptBuyDigHoleMaterial(scene(), "92000", 1200000, 5, "35001", [] {}); }},
      {"ask_temp", "临时增加", [] { UIUtil::promptTempCharge(scene(), "92000", 100, [] {}); }},
      {"ask_charge", "充值", [] { UIUtil::askCharge("92000"); }},
      {"ask_two", "二选一", [] { UIUtil::skipGuideDlg([] { told("继续"); }, [] { told("跳过"); }); }},
      {"ask_exit", "退出游戏", [] { UIUtil::promptExit(scene()); }},
      {"ask_exit_late", "奖励迟到",  // comes while the question is open, and lies below it
       [] {
         UIUtil::promptExit(scene());
         UIUtil::showObtains(Rewards(6, {"31101", 2}));
       }},
      {"ask_bag", "背包扩容", [] { UIUtil::askUpgradePackage([] { told("背包扩容"); }); }},
      {"ask_bag1", "背包已满", [] { UIUtil::askUpgradePackage1(); }},
  });
}

New<Node> messages() {
  return board({
      {"say_short", "短句", [] { UIUtil::toast("消耗体力 5"); }},
      {"say_long", "长句", [] { UIUtil::toast("绑定账号后，换了机器也能接着走江湖，行囊里的东西一件不少"); }},
      {"say_picture", "图片", [] { UIUtil::picToast("icons/92000.png"); }},
      {"say_achieve", "成就",
       [] {
         // Both are pushed before the single pop, so the second is already in line when the first
         // is called for.
         UIUtil::pushAchievement("101");
         UIUtil::pushAchievement("103");
         UIUtil::popAchievement();
       }},
      {"cover_fade", "黑幕", [] { UIUtil::transitionFade([] { told("幕后"); }); }},
      {"cover_loading", "等待",
       [] {
         // No work is being waited for: a timer on the scene that runs at the press takes the
         // cover away after 1.5 s.
         UIUtil::showLoading();
         scene().after(1.5, [] { UIUtil::hideLoading(); });
       }},
      {"unknown", "敬请期待", [] { Screens::open("app.layer.Nowhere"); }},
      {"upload", "上传提示", [] { UIUtil::showUploadHint(); }},
      {"finger", "手指", [] { UIUtil::showFinger(scene(), 760, 260); }},
  });
}

New<Node> dialogs() {
  return board({
      {"open_setting", "设置", [] { Screens::open("app.layer.SettingDlg"); }},
      {"open_number", "选择数量",
       [] {
         // The dialog gets the first of the goods on page 4 of shop 1, looked up at the press.
         // That page must exist and hold at least one entry, since begin() is followed at once.
         scene().addChild(Node::make<NumSelectDlg>(NumSelectDlg::Settings{
                              .shop = 1, .page = 4, .id = CfgMgr::getShopPage(1, 4)->goods.begin()->id}),
                          depth::kUILayer);
       }},
  });
}

New<Node> numbers() {
  auto show = playerStage();
  show->add<MoneyInfo>().setPosition(465, 520);
  const struct {
    Reward price;
    Vec2 at;
  } prices[] = {{{"91000", 300}, {120, 396}},
                {{"92000", 99999999}, {330, 396}},
                {{"93000", 5}, {530, 396}},
                {{"94000", 12}, {690, 396}}};
  for (const auto& price : prices) show->add<PriceRow>(price.price).setPosition(price.at);
  Countdown& countdown = show->add<Countdown>();
  countdown.setPosition(120, 336);
  countdown.setColor(kInk);
  // runTo() is given the moment of the end and not a length, so 65 s are added to the game's
  // current time.
  countdown.runTo(Util::getCurTime() + 65, "剩余 ", [] { told("时辰到"); });

  auto& bar = show->add<ProgressBar>(ProgressBar::Settings{.dir = 1, .bg = "#bar-back.png"});
  bar.setName("bar");
  bar.setPosition(465, 336);
  auto lower = styled<Button>("small-dark");
  lower->setName("btn_hit");
  lower->setText("受击");
  lower->setPosition(730, 336);
  // From 100 the hits give 75, 50, 25 and 0, and the next one fills the bar again. 25 is still
  // above 20, so the last step lands on 0 exactly.
  lower->onClick([&bar] { bar.setpercent(bar.getpercent() > 20 ? bar.getpercent() - 25 : 100); });
  show->addChild(std::move(lower));

  auto& skill = show->add<ControlButton>(ControlButton::Settings{
      .background = "#btn-round.png", .scale = 0.95f, .cd = 3, .cdimage = "#act-skill.png"});
  skill.setName("btn_skill");
  skill.setPosition(120, 200);
  skill.onButtonPressed([](ControlButton&) { return true; });
  UIUtil::addMark(skill);
  auto& edge = show->add<Panel>();  // of the screen, behind which it slides away
  edge.setSize(kStage);
  edge.setClips(true);
  // Must be a child of edge and not of show, because the clipping holds for what lies inside the
  // panel.
  auto& pocket = edge.add<MoneyInfo2>();
  pocket.setName("pocket");
  pocket.setPosition(0, 456);
  pocket.hide();
  auto find = styled<Button>("small-red");
  find->setName("btn_find");
  find->setText("拾钱");
  find->setPosition(730, 270);
  find->onClick([&pocket] {
    // This adds 100 to 900 coins to the player's record itself, not just to the display. It comes
    // before show(), so the new sum is already there when the pocket comes out.
    GameDataMgr::addCoin(dice().whole(100, 900));
    pocket.show();
  });
  show->addChild(std::move(find));
  auto& upright = show->add<ProgressBar>(
      ProgressBar::Settings{.reverse = true, .progress = "#bar-jade.png", .bg = "#bar-back.png"});
  upright.setPosition(540, 160);
  upright.setpercent(70);
  Country& place = show->add<Country>(1);
  place.setName("place");
  place.setPosition(330, 200);
  // Each click turns the choice over, and the number passed in isn't needed. The callback is a
  // member of the very place it refers to, so the reference doesn't outlast it.
  place.onClicked = [&place](int) { place.setSelected(!place.isSelected()); };
  return show;
}

New<Node> texts() {
  auto show = playerStage();
  // Each run of text closes its colour and size before the next one opens, and the picture is a
  // run of its own between two of them; nothing is nested.
  auto& rich = show->add<RichLabel>(RichLabel::Settings{
      .text = "[fontColor=1c1a19 fontSize=28]青石渡口，[/fontColor][fontColor=c23a22 "
              "fontSize=34]青岚[/fontColor][fontColor=1c1a19 "
              "fontSize=28]付了[/fontColor][image=icons/91000.png scale=0.8][/image][fontColor=8c2618 "
              "fontSize=28]三百文[/fontColor][fontColor=1c1a19 "
              "fontSize=28]，牵马上船。船家把竹篙一点，雾里便只剩水声。[/fontColor]",
      .dimensions = {520, 0}});
  rich.setName("rich");
  rich.setPosition(40, 530);
  rich.playFadeInAnim();
  auto& typed =
      show->add<TypeFont>(TypeFont::Settings{.text = "“客官，这雨一时停不了。不如进来，喝碗热的再走。”",
                                             .time = 0.02,
                                             .callback = [] { told("说完了"); },
                                             .size = 26,
                                             .color = kInk,
                                             .dimensions = {520, 90}});
  typed.setName("typed");
  typed.setPosition(300, 300);
  Label& letter = caption(*show, "见字如面。船在渡口，灯在船上，\n人在路上。", {300, 150}, 24);
  letter.setLineHeight(44);
  // Takes the same 44 as the line height above; with another figure the lines would drift away
  // from the rows of text.
  UIUtil::setSubline(letter, 44);
  UIUtil::addVerticalText(
      *show, {740, 380},
      {.text = "十步杀一人#千里不留行", .gap = 44, .fontsize = 32, .color = kInk, .height = 260});
  return show;
}

New<Node> choices() {
  auto show = playerStage();
  Label& label = caption(*show, "…", {300, 420}, 24);
  auto& tabs = show->add<RadioMenu>();
  tabs.setPosition(30, 480);
  // Set before any tab exists, so the select(1) below can already report through it. It asks the
  // menu for the index and leaves the two tabs unused.
  tabs.onSelectedCallback = [&label](RadioMenu& menu, RadioMenu::Tab&, RadioMenu::Tab&) {
    label.setText("第" + std::to_string(menu.getCurIndex()) + "页");
  };
  tabs.addTabs({"全部", "兵器", "衣物", "杂物"});
  tabs.select(1);

  // The wheel takes over the images, so they are gathered as owners and moved in; items is not to
  // be used after that.
  std::vector<New<Widget>> items;
  for (const char* picture :
       {"#frame-1.png", "#frame-2.png", "#frame-3.png", "#frame-4.png", "#frame-5.png", "#frame-6.png"})
    items.push_back(Node::make<Image>(picture));
  auto wheel = Node::make<CircleMenu>(Vec2{300, 220}, 130.f, std::move(items));
  // Shares the point given to the wheel and goes with it as its child. The reference survives the
  // move into show, as only the owning pointer moves and the node stays where it is.
  Label& focus = caption(*wheel, "1", {300, 220}, 30);
  wheel->setName("wheel");
  wheel->onFocusCallback = [&focus](Node&, int index) { focus.setText(std::to_string(index)); };
  show->addChild(std::move(wheel));

  auto& list = show->add<MyListView>();
  list.setName("rows");
  list.setPosition(620, 40);
  list.setSize({290, 400});
  list.setMargin(8);
  for (int i = 1; i <= 8; ++i) {
    auto row = styled<Button>("paper");
    row->setSize({280, 68});
    row->setText("取走第" + std::to_string(i) + "件", 22);
    // row.get() is read while the outer row still owns the button; the append below moves that
    // ownership into the list.
    row->onClick([&list, row = row.get()] {
      // Later rows move up when one is taken, so the index is looked up at the press: once the
      // first is gone, the third has index 1. A row no longer in the list gives no index, and
      // nothing happens. Removing comes last, since the handler belongs to the row it removes.
      if (const auto index = list.indexOf(*row)) list.removeItem(*index);
    });
    list.append(std::move(row));
  }
  return show;
}

}  // namespace

// The builders are passed as functions and not called here, so listing the shows builds none of
// them.
Shows screens() {
  return {{"Prompts", "Every question of the game; some pay by themselves.", questions},
          {"Messages", "They float, follow each other and go.", messages},
          {"Dialogs", "Whole screens of the game.", dialogs},
          {"Numbers", "Money, prices, times and a skill that cools down.", numbers},
          {"Texts", "Mixed, typed and downwards.", texts},
          {"Choices", "Tabs, a wheel to spin, a list to take from.", choices}};
}

}  // namespace gallery
