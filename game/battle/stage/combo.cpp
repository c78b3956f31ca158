/*
 * Counts blows and shows how many came in a row. hit() raises the count, passes it to the
 * equipment skills and the offer check, and has show() start the display's fade afresh. That fade
 * is also the clock: after 0.1 + 0.4 + 1 = 1.5 seconds without a counted blow, fade() ends the
 * row.
 */
#include "game/battle/stage/combo.h"

#include <algorithm>

#include "engine/draw/sprite.h"
#include "game/battle/role/eqskill.h"
#include "game/battle/stage/basescene.h"
#include "game/core/switches.h"

namespace game {
using namespace engine;
namespace {

constexpr Vec2 kPlace{1150, 470};

}  // namespace

void Combo::hit(int attackid) {
  // Only the latest id is remembered: 7, 7, 8, 7 counts three times.
  if (attackid && attackid == last_) return;
  last_ = attackid;
  ++comboTimes;
  maxComboTimes = std::max(maxComboTimes, comboTimes);
  EQSkill::combo(*scene.player, comboTimes);
  EQSkill::checkChanyi(*scene.player, comboTimes);
  OfferManager::checkCombo(maxComboTimes);
  show();
}

void Combo::show() {
  if (!display_) {
    display_ = &scene.addChild(Node::make<Node>(), 1);
    auto& back = display_->add<Sprite>("ui/game/combo/zur-combo-2.png");
    back.setOpacity(128);
    display_
        ->add<Sprite>(switches().CONFIG_GOV_REVIEW ? "ui/game/combo/zur-combo_r.png"
                                                   : "ui/game/combo/zur-combo.png")
        .setX(50);
    number_ = &display_->add<BitmapLabel>("", "ui/game/combo/combo.fnt");
    number_->setSpacing(-20);
    number_->setX(-50);
  }
  const float size = comboTimes > 99 ? 0.9f : 1;
  number_->setText(std::to_string(comboTimes));
  // The next blow may cut a pulse short, so the scale is set back before it grows again.
  number_->stopActions();
  number_->setScale(size);
  number_->run(sequence(scaleTo(0.05, 1.4f * size), scaleTo(0.05, size)));
  display_->stopActions();
  display_->setPosition(kPlace);
  display_->setOpacity(255);
  // A single blow stays unseen, but its fade is started all the same.
  display_->setVisible(comboTimes > 1);
  display_->run(sequence(shake(0.1, 5, 5), delay(0.4), fadeOut(1), call([this] { fade(); })));
}

void Combo::hold(bool on) {
  if (display_) on ? display_->pauseBelow() : display_->resumeBelow();
}

void Combo::fade() {
  // With eq->cy set the count outlives the fade.
  if (!scene.player->eq || !scene.player->eq->cy) comboTimes = 0;
  EQSkill::combo(*scene.player, comboTimes);
}

}  // namespace game
