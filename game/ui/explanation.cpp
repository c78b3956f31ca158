/*
 * Covers the screen with one explanation, chosen by the number under "id", until the player has
 * understood it. The constructor picks showPage(), which sets a row of kPages on a sheet, or
 * showControls(), which puts notes at fixed places of the screen. Both finish with addButton(),
 * whose handler calls "closeback" and then fades the layer out.
 */
#include "game/ui/explanation.h"

#include "engine/draw/sprite.h"
#include "game/ui/colors.h"
#include "game/ui/util/keys.h"
#include "game/ui/util/placing.h"

namespace game {
using namespace engine;
namespace {

// showPage() makes a label from each of the three lines, so a page that can be shown needs all of
// them.
struct Page {
  const char *title, *picture;
  const char* lines[3];
};

constexpr int kControls = 1;
constexpr double kFade = 0.2;
// A row's place is its id, counted from 1. The first row stays blank because id 1 shows the
// controls; 强化 is 2 and 藏宝图 is 12. A row put in between shifts the ids after it, which callers
// pass as numbers.
constexpr Page kPages[] = {
    {"", "", {}},
    {"强化",
     "guide/ui_xinshouyindao_qianghua.png",
     {"选一件兵器，再添磨石。", "旧兵器也能熔进去。", "铜钱付工钱，老秦抡锤。"}},
    {"进阶",
     "guide/ui_xinshouyindao_jinjie_02.png",
     {"练到顶的兵器，能往上走一阶。", "材料在关卡和试炼里找。", "阶数越高，越沉，也越疼。"}},
    {"镶嵌",
     "guide/ui_xinshouyindao_xiangqian_02.png",
     {"先用打孔器开孔。", "再嵌一颗宝石进去。", "取下来要付钱，想好再嵌。"}},
    {"器魂",
     "guide/ui_xinshouyindao_qihun_02.png",
     {"器魂给兵器冰、火、雷之力。", "一件兵器只容得下一个。", "等它睡熟了，取下便不要钱。"}},
    {"合成",
     "guide/ui_xinshouyindao_hecheng_02.png",
     {"五颗同样的宝石，", "合成一颗更好的。", "最好的那颗，不必再合。"}},
    {"奥义",
     "guide/ui_kuangdian_back.png",
     {"气满了，奥义便醒了。", "放出来以后，快快连点屏幕！", "点得越快，出手越多。"}},
    {"经验试炼", "guide/ui_jinyan.png", {"伤敌越多，所悟越多。", "时间一到便收剑。", "别省力气。"}},
    {"铜钱试炼", "guide/ui_tongqian.png", {"击退来敌，遍地铜钱。", "躲开雷，捡起钱。", "钱不长脚，你长。"}},
    {"材料试炼", "guide/ui_vailiao.png", {"击退来敌，开启宝箱。", "箱子里是进阶的材料。", "越快越多。"}},
    {"器魂试炼", "guide/ui_qihun.png", {"镇住游魂，收作器魂。", "器魂能嵌在兵器上。", "它们怕光，不怕你。"}},
    {"藏宝图",
     "guide/ui_cbt.png",
     {"罗盘转得越急，宝藏越近。", "挖出三处宝藏，便算赢。", "守宝的不讲道理。"}}};

// What stands where in a fight, and what it does.
constexpr struct {
  // The face is drawn over the picture. Where there is no face or key the text is "" and not null,
  // since showControls() reads its first character.
  const char *picture, *face;
  Vec2 at;
  float scale;
  const char *text, *key;
  Vec2 words;
} kNotes[] = {
    {"#rocker_bg.png", "#rocker_stick.png", {160, 160}, 0.75f, "推着它走", "W A S D", {130, 282}},
    {"#zur-anniu-da.png", "", {1180, 100}, 1.1f, "连点出剑", "J", {1180, 196}},
    {"#zur-anniu-di.png", "#zur-tiao-1.png", {1210, 260}, 1, "跳", "空格", {1082, 268}},
    {"#zur-anniu-di.png", "icons/skill/41001.png", {1022, 72}, 0.8f, "武学", "K", {1000, 152}},
    {"ui/main/zur-gqxz-duoyongdi.png",
     "icons/skill/41009.png",
     {858, 92},
     1,
     "气满了，放奥义",
     "I",
     {800, 176}},
    {"#zur-anniu-di.png", "#zur-anniu-xuebao.png", {75, 390}, 1, "饿了就吃，回气血", "", {236, 392}},
};

}  // namespace

GuiderLayer::GuiderLayer(const ScreenArguments& options) : BaseLayer("", true), options_(options) {
  add<ColorLayer>(Color{0, 0, 0, 255}, 193.8);
  const int64_t id = options["id"].integer();
  // Ids outside the table show the controls too: 0, 1 and 13 end here, so showPage() gets 2 to 12.
  if (id == kControls || id < 1 || id > std::ssize(kPages))
    showControls();
  else
    showPage(int(id));
  setOpacity(0);
  run(fadeIn(kFade));
}

void GuiderLayer::showPage(int id) {
  const Page& page = kPages[id - 1];
  Panel& sheet = addChild(styled<Panel>("sheet"));
  sheet.setSize({860, 460});
  sheet.setAnchor(0.5f, 0.5f);
  sheet.setPosition(640, 366);
  auto& picture = sheet.add<Sprite>(page.picture);
  UIUtil::fitInto(picture, 280);
  picture.setPosition(214, 232);
  Sprite& plate = sheet.add<Sprite>("#title.png");
  plate.setPosition(430, 450);
  Label& title = sheet.add<Label>(page.title, 32.f, Label::kTextFont);
  title.setPosition(430, 451);
  title.setColor(kGold);
  // The lines stand at 322, 266 and 210.
  float y = 322;
  for (const char* line : page.lines) {
    Label& text = sheet.add<Label>(line, 28.f, Label::kTextFont);
    text.setAnchor(0, 0.5f);
    text.setPosition(390, y);
    text.setColor(kInk);
    y -= 56;
  }
  // The button hangs on the layer, not on the sheet, so this is a point of the layer. The sheet
  // reaches from 210 to 1070 across and from 136 to 596 upwards, which puts the button at its
  // lower right.
  addButton({884, 206});
}

void GuiderLayer::showControls() {
  pictures().loadSheet("control/controlUI.plist");
  for (const auto& note : kNotes) {
    Node& control = add<Node>();
    control.setPosition(note.at);
    control.setScale(note.scale);
    control.add<Sprite>(note.picture);
    if (*note.face) control.add<Sprite>(note.face);
    Label& text = add<Label>(note.text, 28.f, Label::kTextFont);
    text.setPosition(note.words);
    text.setColor(kCream);
    text.setOutline(3, kInk);
    if (!*note.key) continue;
    Label& key = add<Label>(note.key, 22.f, Label::kTextFont);
    key.setAnchor(0, 0.5f);
    // The key begins 10 to the right of the text, which is centred on its point: a text 100 wide
    // at x 130 ends at 180, and the key starts at 190.
    key.setPosition(note.words + Vec2{text.width() / 2 + 10, -2});
    key.setColor(kGold);
    key.setOutline(3, kInk);
  }
  Label& title = add<Label>("手脚放哪儿", 48.f, Label::kTextFont);
  title.setPosition(640, 520);
  title.setColor(kCream);
  addButton({640, 360});
}

void GuiderLayer::addButton(Vec2 at) {
  Button& button = addChild(styled<Button>("red"));
  button.setName("btn_understood");
  button.setText("明白了", 30);
  button.setSize({220, 72});
  button.setPosition(at);
  // Shared by the button and onlyWayOn(). The button's enabled state tells whether closing has
  // begun, so a second call by either way does nothing.
  const auto close = [this, &button] {
    if (!button.isEnabled()) return;
    button.setEnabled(false);
    button.setBright(true);
    // "closeback" may remove this layer. The weak reference tells so, and no member is touched
    // afterwards.
    const Weak<GuiderLayer> self(this);
    options_.call("closeback");
    if (!self) return;
    // Ends a fade-in that still runs if the player was quicker than 0.2 s; otherwise both fades
    // would set the opacity at once.
    stopActions();
    run(sequence(fadeOut(kFade), removeSelf()));
  };
  button.onClick(close);
  UIUtil::onlyWayOn(*this, close);
}

}  // namespace game
