/*
 * Sets up a fight without an aim: entered places the chosen enemies and writes her values, begin
 * fills her gas and sends the thief. Victory and defeat both lead straight home, with no result
 * shown.
 */
#include "game/battle/stage/trainmode.h"

#include "engine/draw/label.h"
#include "game/battle/fighter/enemy.h"
#include "game/battle/stage/basescene.h"

namespace game {
using namespace engine;
namespace {

constexpr double kLife = 1e6;
constexpr int kNever = 1000000;  // so many fall in no training: the field is never cleared
constexpr Vec2 kPlace{800, 70};
constexpr int kInfo = 9999;
constexpr float kLine = 27;

}  // namespace

// Marks the scene already while the mode is built, so the flag stands before entered or begin.
TrainMode::TrainMode(BaseScene& scene) : BattleMode(scene) { scene.mIsTrain = true; }

int TrainMode::countEnemies() const { return kNever; }

void TrainMode::entered() {
  for (const std::string& id : scene.cfg.emids) addEnemy(id);
  addInfoLayer();
}

void TrainMode::addEnemy(const std::string& id) {
  // An id without a row is passed over, and the others still come.
  const Enemy* row = RoleBuilder::enemyData(id);
  if (!row) return;
  // A copy, so that the huge life and the missing words don't get into the table that real battles
  // read.
  Enemy tough = *row;
  tough.hp = kLife;
  tough.bdlg.clear(), tough.edlg.clear();  // he tells no story here
  scene.addEnemy(Node::make<EnemyRole>(Placement{.pos = kPlace, .camp = CAMP_ENEMY}, std::move(tough)));
}

// Her values as she came in.
void TrainMode::addInfoLayer() {
  // Read once: the labels don't follow later changes of her values.
  const Player& she = *scene.player;
  const struct {
    const char* name;
    double value;
  } lines[] = {{"攻击力", she.getDamage()},
               {"减伤", she.stats.mDefense},
               {"暴击伤害", she.getCrit()},
               {"暴击率", she.getCritPer()}};
  Node& info = scene.ctrlLayer->addChild(Node::make<Node>(), kInfo);
  info.setName("info");
  // The four lines stand 130, 157, 184 and 211 below the top edge.
  float y = kScreen.height - 130;
  for (const auto& line : lines) {
    auto& label =
        info.add<Label>(std::string(line.name) + ":" + Value(line.value).text(), 20.f, Label::kTextFont);
    label.setAnchor(0, 0.5f);
    label.setOutline();
    label.setPosition(50, y);
    y -= kLine;
  }
}

void TrainMode::begin() {
  // Here rather than in entered, so it happens when the fight starts.
  scene.player->addGas(100);
  scene.waves.addThief();
}

void TrainMode::lost() { scene.ending.backHome(); }

}  // namespace game
