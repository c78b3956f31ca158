/*
 * Runs a small fight between two fighters on one layer. init() prepares skills, roles, sheets and
 * layers, then calls change(), which throws out the old pair and builds a new one; update() steps
 * the world and calls change() again with the same names once either fighter is gone. Keys reach
 * press() and letGo(), which send codes to the game's input for a player and drive any other
 * fighter directly. The layer owns the fighters: me_ and other_ are weak, and enemys holds bare
 * pointers that must be cleared along with it.
 */
#include "gallery/pit.h"

#include "game/battle/fighter/enemy.h"
#include "game/battle/role/inputdecision.h"
#include "game/battle/role/rolebuilder.h"
#include "game/battle/skill/spawn.h"
#include "game/player/preload.h"

namespace gallery {
using namespace engine;
using namespace game;

void Pit::init() {
  // change() writes weapons into the shared record, so a copy of what is worn is taken before the
  // first change and put back at the exit.
  atExit([worn = GameDataMgr::record().curWeapons] { GameDataMgr::record().curWeapons = worn; });
  SkillBook::addSkills();
  addRoles();
  for (const std::string& sheet : Util::getNeedFrames()) pictures().loadSheet(sheet);
  limitAreaBeginY = 200, limitAreaEndY = 290;
  useField(this);
  for (const float y : {limitAreaBeginY, limitAreaEndY}) {
    Sprite& rim = add<Sprite>("white.png");
    rim.setSize({sceneWidth, 2});
    rim.setPosition(sceneWidth / 2, y);
    rim.setColor({0, 0, 0});
    rim.setOpacity(40);
  }
  // The fighters get a node of their own, so that change() can remove them all and leave the rims
  // and the shapes standing.
  layer_ = &add<Node>();
  bodies_ = &addChild(make<DebugShapes>(), 10);
  bodies_->setVisible(false);
  listenKeys(
      {[this](const std::string& key) { press(key); }, [this](const std::string& key) { letGo(key); }});
  setUpdates(true);
  change("12001");
}

void Pit::update(double seconds) {
  world().step(seconds);
  if (!stands()) change(id_, foe_);  // one died
}

void Pit::change(const std::string& model, const std::string& foe) {
  // update() passes these very fields back in, so model and foe may refer to id_ and foe_
  // themselves. Clearing the fields before this line would lose the names.
  id_ = model, foe_ = foe;
  layer_->removeChildren();
  enemys.clear();
  // A heroine, or anyone given a foe, stands in the friendly camp. "12001" without a foe joins the
  // enemy camp instead, and the one who only stands there becomes the friend.
  const bool heroine = model.size() == 1, defends = heroine || !foe.empty();
  if (heroine) {
    constexpr const char* kWeapons[] = {"211050111-1", "212010111-1", "213010111-1", "214010111-1"};
    GameDataMgr::record().curWeapons = kWeapons[model[0] - '0'];
    me_ = &layer_->addChild(RoleBuilder::createPlayer({.pos = {330, 240}}));
  } else {
    me_ = put(model, 330, defends ? CAMP_FRIEND : CAMP_ENEMY);
  }
  if (defends) role = me_.get();
  for (const std::string& sheet : Util::getEnemySkillFiles({foe})) pictures().loadSheet(sheet);
  if (foe.empty())
    other_ = put("12005", 600, defends ? CAMP_ENEMY : CAMP_FRIEND);
  else
    other_ = asFighter(addEnemy(
        (foe == "1007" ? RoleBuilder::createSteal : RoleBuilder::createEnemy)(foe, {.pos = {980, 240}})));
  // addEnemy() lists an enemy by itself but put() lists nobody, so the one in the enemy camp is
  // entered by hand here.
  if (foe.empty()) enemys = {defends ? other_.get() : me_.get()};
  if (me_) me_->setRight(true);
}

Actor* Pit::addEnemy(New<Actor> fighter, int z) {
  Actor& added = layer_->addChild(std::move(fighter), z);
  if (added.getCamp() == CAMP_ENEMY) enemys.push_back(&added);
  return &added;
}

CharacterBase* Pit::put(const std::string& model, float x, Camp camp) {
  Enemy row;
  // For "12001" this tries "12001010" and then "1200110"; a later find overrides an earlier one.
  // With neither, the row keeps its defaults apart from the fields set below.
  for (const char* level : {"010", "10"})
    if (const Enemy* born = RoleBuilder::enemyData(model + level)) row = *born;
  row.model = ItemId(model);
  row.hp = 20000, row.ak = 60;
  return &layer_->add<EnemyRole>(Placement{.pos = {x, 240}, .camp = camp, .isWood = true}, row);
}

int controlOf(const std::string& key) {
  const std::map<std::string, int> codes = {{"left", EVENT_TOUCH_LEFT},  {"right", EVENT_TOUCH_RIGHT},
                                            {"up", EVENT_TOUCH_UP},      {"down", EVENT_TOUCH_DOWN},
                                            {"space", EVENT_TOUCH_JUMP}, {"j", EVENT_TOUCH_ATTACK}};
  const auto found = codes.find(key);
  return found == codes.end() ? 0 : found->second;
}

int Pit::codeOf(const std::string& key) const {
  return dynamic_cast<Player*>(me_.get()) ? controlOf(key) : 0;
}

void Pit::press(const std::string& key) {
  // Comes before the check, so the shapes can be switched even while a fighter is missing.
  if (key == "b") bodies_->setVisible(!bodies_->isVisible());
  if (!stands()) return;
  if (const int code = codeOf(key)) return void(InputDecision::current()->onButtonPressed(code));
  Motion& m = me_->motion;
  if (key == "left" || key == "right") m.moveLRTag = key == "left" ? Way::left : Way::right;
  if (key == "up" || key == "down") m.moveUDTag = key == "up" ? Way::up : Way::down;
  // With up or down alone moveLRTag may be none, and then the fighter runs facing the way it
  // already does.
  if (key == "left" || key == "right" || key == "up" || key == "down")
    me_->doRun(m.moveLRTag == Way::none ? me_->isRight() : m.moveLRTag == Way::right);
  if (key == "space") me_->doJump(true);
  if (key == "j" && !me_->mSkillList.empty()) me_->states.doAttack(me_->mSkillList[0], other_.get());
}

void Pit::letGo(const std::string& key) {
  if (!stands()) return;
  if (const int code = codeOf(key)) return InputDecision::current()->onButtonRelease(code);
  if (key == "space") me_->motion.stopFly();
  if (key == "left" || key == "right" || key == "up" || key == "down") me_->motion.doStay();
}

}  // namespace gallery
