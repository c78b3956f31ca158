/*
 * Draws one card of the bracket and, apart from the cards, finds a fighter's name and puts his
 * figure on the stage. A card is either empty and locked, or holds an id with a head that may be
 * greyed out as beaten; setId() and reset() each set the whole state, and the two effects end in
 * the same setters after an animation. The id "-1" stands for the player and takes its own path
 * everywhere, as the enemy tables are not asked for it.
 */
#include "game/modes/competitoritem.h"

#include "engine/figure/figure.h"
#include "game/battle/fighter/effects.h"
#include "game/core/nodeeffects.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/fighters.h"
#include "game/player/enemies.h"
#include "game/ui/csbloader.h"
#include "game/ui/rolefigure.h"
#include "game/ui/util/bind.h"

namespace game {
using namespace engine;
namespace {

constexpr const char *kFrame = "ui/main/zur-anniu-hei-1.png", *kBack = "ui/main/zur-anniu-hei-2.png",
                     *kOwnFrame = "ui/main/zur-anniu-hong-1.png", *kPlayer = "-1";

}  // namespace

// Every setter uses the parts found here, so none may be called before. The card takes the size of
// its frame and its anchor in the middle, which lets it shake and swell around its centre.
void CompetitorItem::init() {
  Node& root = addChild(CsbLoader::createNode("ui2/CompetitorItem_vk2.csb"));
  bg = &UIUtil::bindWidget<Image>(root, "bg");
  fg = &UIUtil::bindWidget<Image>(root, "fg");
  icon = &UIUtil::bindWidget<Sprite>(root, "icon");
  mask = &UIUtil::bindWidget(root, "mask");
  defeated_state = &UIUtil::bindWidget(root, "defeated_state");
  setSize(fg->size());
  setAnchor(0.5f, 0.5f);
  root.setPosition(width() / 2, height() / 2);
  reset();
}

// Also unlocks the card and takes back a defeat, so setDefeated() has to come after it, not
// before.
void CompetitorItem::setId(std::string_view id) {
  _id = id;
  const bool own = id == kPlayer;
  setIcon(own ? "icons/role.png" : "icons/" + DataManager::getEnemyModelId(id) + ".png");
  fg->setPicture(own ? kOwnFrame : kFrame);
  fg->setRotation(own ? -90 : 0);
  setLock(false);
  setDefeated(false);
}

void CompetitorItem::reset() {
  _id.clear();
  setLock(true);
  setDefeated(false);
  fg->setPicture(kFrame);
  fg->setRotation(0);
  bg->setPicture(kBack);
}

void CompetitorItem::setLock(bool lock) {
  mask->setVisible(lock);
  icon->setVisible(!lock);
}

// The mark and the grey head go together; clearing takes the grey away again when the card is used
// for the next fighter.
void CompetitorItem::setDefeated(bool is) {
  defeated_state->setVisible(is);
  is ? Util::graySprite(icon) : icon->clearEffect();
}

// Until the last step, after 0.5 + 0.2 + 0.1 + 0.05 = 0.85 seconds, id() still gives the old
// value. The id is copied into a string because the caller's text may be gone by then.
void CompetitorItem::winEffect(std::string_view id, float scale) {
  run(sequence(shake(0.5, 5, 5), scaleTo(0.2, scale), delay(0.1), scaleTo(0.05, 1),
               call([this, winner = std::string(id)] {
                 setId(winner);
                 Effect::onVictoryLight(*icon);
                 Effect::onCommonLight(*icon);
               })));
}

// Without animation the state changes at once. Otherwise it changes after the shake, and the mark
// then falls into place: it starts at twice its size and 20 lower, and reaches its own size and
// position in 0.3 seconds.
void CompetitorItem::loseEffect(bool needAnim, bool is) {
  if (!needAnim) return setDefeated(is);
  run(sequence(shake(0.5, 5, 5), call([this, is] {
                 setDefeated(is);
                 const Vec2 place = defeated_state->position();
                 const float size = defeated_state->scaleX();
                 defeated_state->setScale(2 * size);
                 defeated_state->setPosition(place - Vec2{0, 20});
                 defeated_state->run(
                     ease(Ease::Out, together(scaleTo(0.3, size), engine::moveTo(0.3, place))));
               })));
}

void CompetitorItem::setIcon(std::string_view picture) { icon->setPicture(picture); }

// An unknown id, or the empty one of a place without a fighter, gives an empty name.
std::string nameOfCompetitor(std::string_view id) {
  if (id == kPlayer) return "青岚";
  const Enemy* row = CfgMgr::getEnemyInfo().find(id);
  return row ? row->name : "";
}

// Gives nullptr and adds nothing when the id has no model or the model no figure, so callers must
// check before they use the result.
Node* showCompetitor(Node& place, std::string_view id, bool facesRight, float size) {
  if (id == kPlayer) return &UIUtil::showRole(place, {0, 0}, facesRight, false, size);
  const Character* model = CfgMgr::getCharacter().find(DataManager::getEnemyModelId(id));
  if (!model || model->spine.empty()) return nullptr;
  Figure& he = place.add<Figure>(model->spine, size);
  he.setScaleX(facesRight ? -1 : 1);  // drawn facing left
  he.setAnimation(model->anistay, true);
  return &he;
}

}  // namespace game
