/*
 * Shows the result of a forge deed in a layout picked by type, and saves the game when it leaves
 * the scene. init() loads the layout and has fill() write the texts first, so that they are ready
 * whatever is hidden later. An advance then goes on to celebrate(), which hides the parts until
 * the furnace has played its opening and showFeast() brings them in; the other types just get a
 * pulsing light. All parts are found by name under content_, so the names here and in the layouts
 * must agree.
 */
#include "game/growth/forge/dlgstrengthend.h"

#include "engine/draw/sprite.h"
#include "engine/figure/figure.h"
#include "game/core/audio.h"
#include "game/core/nodeeffects.h"
#include "game/growth/forge/forgepage.h"
#include "game/player/bag.h"
#include "game/player/forge.h"
#include "game/ui/csbloader.h"
#include "game/ui/rolefigure.h"
#include "game/ui/softly.h"
#include "game/ui/squareicon.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace Bag = PackageDataManager;
namespace {

struct Kind {
  const char *file, *area;
};
// Indexed by the type, which counts from 1, hence the empty first entry: kBound is 4 and finds
// "area_qihun". A new type needs its row at the same place as in the enum.
constexpr Kind kKinds[] = {{},
                           {"ui2/DlgStrengthEnd_qianghua.csb", "area_qianghua"},
                           {"ui2/DlgStrengthEnd_jj.csb", "area_jinjie"},
                           {"ui2/DlgStrengthEnd_xq.csb", "area_xiangqian"},
                           {"ui2/DlgStrengthEnd_qihun.csb", "area_qihun"},
                           {"ui2/DlgStrengthEnd_hc.csb", "area_hecheng"}};
constexpr float kPiece = 2.95f, kStick = 28;

std::string of(int has, int most) { return std::to_string(has) + "/" + std::to_string(most); }

// Opacity goes to 0 at once and not after the delay; otherwise the node would stand there fully
// drawn for the time of the wait and then blink.
void appear(Node& node, double when) {
  node.setVisible(true);
  node.setOpacity(0);
  node.run(sequence(delay(when), fadeIn(0.25)));
}

}  // namespace

void DlgStrengthEnd::init() {
  const Kind& kind = kKinds[std::clamp(settings_.type, 1, 5)];
  layout_ = &addChild(CsbLoader::createNode(kind.file));
  content_ = &UIUtil::bindWidget(*layout_, "contentnode");
  if (settings_.pos) content_->setPosition(*settings_.pos);
  Widget& cover = UIUtil::bindTouchEvent(*layout_, "swallowlayer", [this] { closeSoftly(*this); });
  cover.setOpacity(0);
  cover.run(fadeIn(0.25));
  UIUtil::onlyWayOn(*this, [this] { closeSoftly(*this); });
  fill();
  // fill() has to come first, since celebrate() only hides and shows parts and writes no words.
  // Returning here also keeps the slow pulse below off "effectlight", which showFeast() sets
  // swinging between other scales.
  if (settings_.type == kAdvanced) return celebrate();
  Node& light = UIUtil::bindWidget(*content_, "effectlight");
  light.run(Util::toAndFro(scaleTo(2, 1.95f), scaleTo(2, 1.7f)));
}

void DlgStrengthEnd::onExit() { GameDataMgr::save(); }

void DlgStrengthEnd::fill() {
  Node& area = UIUtil::bindWidget(*content_, kKinds[settings_.type].area);
  const auto text = [&](const char* name, const std::string& words) { UIUtil::setText(area, name, words); };
  const ItemId& soul = settings_.subId;
  Node& icon = UIUtil::bindWidget(*content_, "iconmain");
  switch (settings_.type) {
    case kInlaid:
      text("baseinfo1", settings_.info);
      break;
    case kBound: {
      text("spinfo", UIUtil::getDescById(soul));
      text("infolevel", of(Bag::getSoulLevel(soul), GameDataMgr::getSoulMaxLevel()));
      text("baseinfo1", UIUtil::getSoulAttrDesc(soul));
      UIUtil::bindWidget<LoadingBar>(area, "pro_level").setPercent(GameDataMgr::getSoulExpPercent(soul));
      Sprite& picture = UIUtil::bindWidget<Sprite>(*content_, "iconex");
      picture.setPicture(UIUtil::getPackageItemIconById(soul));
      // Binding a soul shows the soul's picture in "iconex" in place of "iconmain". The return on
      // the next line therefore also skips the square icon that the other cases get at the end.
      picture.setVisible(true);
      return icon.setVisible(false);
    }
    case kCombined:
      text("spinfo", UIUtil::getDescById(settings_.id));
      // The last two digits of the id are the gem's level: 31101 % 100 is 1.
      text("infolevel", std::to_string(settings_.id.number() % 100));
      text("baseinfo1", UIUtil::getMatAttrDesc(settings_.id));
      break;
    // Strengthening and advancing both come here; fillPiece() tells them apart itself.
    default:
      fillPiece(area);
  }
  // After an advance "iconmain" stays empty here, because showFeast() puts a larger moving sprite
  // into it.
  if (settings_.type != kAdvanced) icon.add<SquareIcon>(settings_.id).setScale(1.6f);
}

void DlgStrengthEnd::fillPiece(Node& area) {
  const ItemId& id = settings_.id;
  const bool isSoul = id.isSoul();
  const int level = isSoul ? Bag::getSoulLevel(id) : Bag::getEquipLevel(id);
  // Hands back the text node, so that a caller can narrow it to its space after the words are set;
  // the width can only be judged then.
  const auto text = [&](const char* name, const std::string& words) -> Text& {
    Text& made = UIUtil::bindWidget<Text>(area, name);
    made.setText(words);
    return made;
  };
  text("infolevel", of(level, GameDataMgr::getEquipMaxLevel(id)));
  UIUtil::bindWidget<LoadingBar>(area, "pro_level")
      .setPercent(isSoul ? GameDataMgr::getSoulExpPercent(id) : GameDataMgr::getEquipExpPercent(id));
  UIUtil::narrow(text("baseinfo1", isSoul ? UIUtil::getSoulAttrDesc(id) : UIUtil::getEquipAttrDesc(id)), 262);
  text("spinfo", UIUtil::getEquipBuffDesc(id));
  // What follows exists for the advance alone: the name, the grade and its sticks.
  if (settings_.type != kAdvanced) return;
  const int grade = Bag::getPJ(id), limit = Bag::getEquipLimitPJById(id);
  UIUtil::narrow(text("name", UIUtil::getNameById(id)), 190);
  text("pj_info", of(grade, limit));
  Node& sticks = UIUtil::bindWidget(area, "pj_node");
  showSticks(sticks, grade, limit, kStick);
  // The new one comes in larger than the others.
  if (Node* gained = sticks.child("jieping_stick_" + std::to_string(grade))) {
    // Sticks are named by grade, so grade 3 finds "jieping_stick_3", the last coloured one. Grade
    // 0, or one above the sticks drawn, finds nothing and is passed over. The scale starts at 0,
    // and the delay of 2.7 seconds runs from fill(), so it has to outlast the furnace's opening if
    // the growth is to be seen.
    gained->setScale(0);
    gained->run(sequence(delay(2.7), ease(Ease::BackOut, scaleTo(0.3, 1.35f))));
  }
}

// The furnace shakes and opens; then come the piece and the light, and half a second later what it is now.
void DlgStrengthEnd::celebrate() {
  audio::playSound(AudioUtil::UIEffect.at("jinjie"));
  // The other direct children stay hidden until showFeast() asks for them by name; one that it
  // does not ask for is not seen in the feast at all.
  for (Node* part : content_->children())
    if (part->name() != "furnace") part->setVisible(false);
  Node& place = UIUtil::bindWidget(*content_, "furnace");
  Figure& furnace = place.add<Figure>("ui2/effect/spine/luzi");
  furnace.setAnimation("1", false);
  furnace.onComplete([this, &place, &furnace](const std::string& animation) {
    // "2" is looped and may report its own completions. Without this test each of them would start
    // the feast once more and add its figures again.
    if (animation != "1") return;
    furnace.setAnimation("2", true);
    place.setVisible(false);
    showFeast();
  });
}

void DlgStrengthEnd::showFeast() {
  const auto part = [this](const char* name) -> Node& {
    Node& node = UIUtil::bindWidget(*content_, name);
    node.setVisible(true);
    return node;
  };
  Node& sun = part("sun");
  // Kept because the clouds below start from the sun's x.
  const Vec2 middle = sun.position();
  sun.setScale(0.6f);
  sun.run(ease(Ease::BackOut, scaleTo(0.4, 0.94f)));
  Node& glow = part("effectlight");
  glow.run(Util::toAndFro(scaleTo(2, 1.04f), scaleTo(2, 0.96f)));
  const struct {
    const char* name;
    float sway;
    double time;
  } clouds[] = {{"wisp_1", 6, 8},  {"wisp_2", 6, 7},   {"wisp_3", 5, 7.5}, {"cloud_1", 8, 6},
                {"cloud_2", 8, 7}, {"cloud_3", 12, 5}, {"cloud_4", 12, 6}};
  for (const auto& cloud : clouds) {
    Node& node = part(cloud.name);
    const Vec2 home = node.position();
    node.setPosition(middle.x, home.y);
    // Each cloud starts behind the sun at its own height, glides home in half a second and only
    // then begins to sway, so that the two movements do not fight over its position. For "cloud_3"
    // that is 12 to the right in 2.5 seconds and 12 back in the next 2.5. The entry is captured by
    // value, since the array is gone when the call runs.
    node.run(sequence(ease(Ease::Out, engine::moveTo(0.5, home)), call([&node, cloud] {
                        node.run(Util::toAndFro(moveBy(cloud.time / 2, {cloud.sway, 0}),
                                                moveBy(cloud.time / 2, {-cloud.sway, 0})));
                      })));
  }
  Node& blaze = part("blaze");
  // With the anchor at its foot the flame stretches upward and does not grow below its base. The
  // next line lowers it by 0.55 of its height, so one 100 high goes down by 55.
  blaze.setAnchor(0.5f, 0);
  blaze.setY(blaze.y() - blaze.height() * 0.55f);
  blaze.run(Util::toAndFro(scaleTo(0.35, 1.1f, 1.2f), scaleTo(0.45, 1.1f, 1.04f)));

  Sprite& piece = part("iconmain").add<Sprite>(UIUtil::getPackageItemIconById(settings_.id));
  piece.setRotation(settings_.id.kind() == Bag::TYPE_WEAPON ? -45 : 0);
  piece.setScale(0.5f);
  // The bobbing begins after the piece has reached its full size, and goes 8 up and 8 down again,
  // so it ends each round where it began.
  piece.run(sequence(ease(Ease::BackOut, scaleTo(0.4, kPiece)),
                     Util::toAndFro(moveBy(1.4, {0, 8}), moveBy(1.4, {0, -8}))));

  Node& people = part("people");
  RoleFigure& she = UIUtil::showRole(people, {292, 134}, true, false, 1.8f);
  she.playAnimation("shengli", false);
  she.after(0.9, [&she] { she.body().setTimeScale(0); });  // the blade stays up
  Figure& smith = people.add<Figure>("spine/tiejiang");
  smith.setPosition(980, 134);
  smith.setScale(1.42f);
  smith.setAnimation("forge", true);

  // part() makes the node visible, but appear() sets its opacity to 0 in the same step, so nothing
  // flashes up before the half second is over.
  for (const char* name : {"fontpic", "area_jinjie", "hint"}) appear(part(name), 0.5);
}

}  // namespace game
