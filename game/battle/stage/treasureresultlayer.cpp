/*
 * Shows a shut chest that rocks until it is tapped, then drops it, opens it and lets the rewards
 * fly out into a row. The constructor builds the page and both buttons; openBox() starts the
 * timers, showRewards() ends them and reveals the button that closes the layer. The steps hang on
 * delays counted from the tap: the chest lands at 0.3 s, the icons start at 1.3 s, and the closing
 * button comes at 2.1 s.
 */
#include "game/battle/stage/treasureresultlayer.h"

#include "engine/draw/sprite.h"
#include "game/core/audio.h"
#include "game/ui/csbloader.h"
#include "game/ui/rolefigure.h"
#include "game/ui/softly.h"
#include "game/ui/squareicon.h"
#include "game/ui/util/bind.h"
#include "game/ui/util/keys.h"

namespace game {
using namespace engine;
namespace {

constexpr float kPitch = 130, kIcon = 0.9f, kDrop = 100;
constexpr Vec2 kChest{640, 130};

}  // namespace

TreasureResultLayer::TreasureResultLayer(const ScreenArguments& arguments)
    : arguments_(arguments), page_(addChild(CsbLoader::createNode("ui2/xbwb_dlg.csb"))) {
  addChild(Node::make<ColorLayer>(Color{0, 0, 0, 255}, 100), -1);
  AudioUtil::playSoundList({std::string(AudioUtil::UIEffect.at("openLayer"))});
  for (const char* name : {"lvlup_5", "lvlup_6", "lvlup_7", "lvlup_8"}) {
    Node& part = UIUtil::bindWidget(page_, name);
    // The resting place must be read before setX() moves the part to the middle, or the slide
    // would end where it began.
    const Vec2 home = part.position();
    part.setX(kScreen.width / 2);
    part.run(ease(Ease::ExpoOut, engine::moveTo(0.8, home)));
  }
  RoleFigure& she = UIUtil::showRole(UIUtil::bindWidget(page_, "role_node"), {}, true, false, 1.7f);
  she.playAnimation("shengli", false);
  she.addAnimation(she.anistay, true);

  chest_ = &page_.add<Node>();
  chest_->setPosition(kChest + Vec2{0, kDrop});
  chest_->add<Sprite>("ui/stage/chest-shut.png").setPosition(0, 90);
  chest_->run(forever(sequence(rotateTo(0.06, 2), rotateTo(0.12, -2), rotateTo(0.06, 0), delay(1.2))));

  Button& box = UIUtil::bindTouchEvent_CCBUTTON(page_, "btn_box", [this] { openBox(); });
  box.setOpacity(0);
  // Held by the button's own lambda until she closes the page; it may be empty, hence the test
  // before the call.
  const auto done = arguments.callback("callback");
  Button& sure = UIUtil::bindTouchEvent_CCBUTTON(page_, "btn_sure", [this, done] {
    closeSoftly(*this);
    if (done) done();
  });
  UIUtil::onlyWayOn(*this, [&box, &sure] { box.click(), sure.click(); });  // only one answers at a time
}

void TreasureResultLayer::openBox() {
  // A second call ends here; otherwise the timers would run twice and lay out two rows of icons.
  if (std::exchange(isOpen_, true)) return;
  UIUtil::bindWidget(page_, "info_bottom").setVisible(false);
  UIUtil::bindWidget<Button>(page_, "btn_box").setEnabled(false);
  // The rocking never ends by itself and may be caught at a slant, so the angle is set back before
  // the fall.
  chest_->stopActions();
  chest_->setRotation(0);
  chest_->run(sequence(ease(Ease::In, engine::moveTo(0.3, kChest)), call([this] {
                         chest_->removeChildren();
                         Sprite& luck = chest_->add<Sprite>("ui/stage/luck.png");
                         luck.setPosition(0, 160);
                         luck.setScale(0.92f);
                         luck.setOpacity(0);
                         luck.run(fadeIn(0.4));
                         chest_->add<Sprite>("ui/stage/chest-open.png").setPosition(0, 105);
                         chest_->add<Sprite>("ui/stage/chest-gold.png").setPosition(0, 115);
                         chest_->add<Sprite>("ui/stage/toad.png").setPosition(26, 172);
                       })));
  after(0.25, [] { audio::playSound(AudioUtil::UIEffect.at("kaijiang")); });
  after(1.3, [this] { showRewards(); });
}

Vec2 TreasureResultLayer::place(size_t k, size_t n) {
  // Centres the row: for n = 3 the icons stand at -130, 0 and +130 from the middle; for n = 4 the
  // first is 1.5 pitches to the left, which gives -195, -65, +65 and +195.
  const float half = float(n / 2);
  const float first = kScreen.width / 2 - (n % 2 ? half : half - 0.5f) * kPitch;
  return {first + float(k) * kPitch, kScreen.height / 2 + 100};
}

void TreasureResultLayer::showRewards() {
  const Rewards rewards = toRewards(arguments_["data"]);
  for (size_t k = 0; k < rewards.size(); ++k) {
    Node& icon = page_.addChild(UIUtil::createIconItem(rewards[k].id, rewards[k].num));
    icon.setPosition(chest_->position());
    icon.setScale(0);
    icon.run(together(engine::moveTo(0.3, place(k, rewards.size())), scaleTo(0.3, kIcon)));
  }
  after(0.8, [this] { UIUtil::bindWidget(page_, "btn_sure").setVisible(true); });
}

}  // namespace game
