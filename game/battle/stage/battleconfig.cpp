/*
 * Turns the arguments of a fight into a BattleConfig and back, and finds the way into a story
 * stage.
 */
#include "game/battle/stage/battleconfig.h"

#include "game/core/constants.h"
#include "game/core/tables/row.h"
#include "game/player/stages.h"
#include "game/ui/screens.h"

namespace game {
using engine::Value;

BattleConfig BattleConfig::read(const Value& v) {
  using Util::BattleType;
  BattleConfig c;
  const int type = int(v["type"].integer());
  // Zero, negative numbers and those beyond Last leave the type at None, a story's stage, so no
  // value outside the enum gets in.
  if (type > 0 && type <= int(BattleType::Last)) c.type = BattleType(type);
  c.main = int(v["main"].integer());
  c.sub = int(v["sub"].integer());
  c.offerid = v["offerid"].text();
  c.treasureId = v["treasureId"].text();
  c.timeLimitId = v["timeLimitId"].text();
  c.filename = v["filename"].text();
  c.desc = v["desc"].text();
  if (v.has("emids")) take(v["emids"], c.emids);
  c.bossId = v["bossId"].text();
  return c;
}

Value BattleConfig::write() const {
  Value v = Value::Map{{"main", main}, {"sub", sub}};
  // None and empty texts are left out; read falls back to the same defaults when a key is absent.
  if (type != Util::BattleType::None) v.set("type", int(type));
  // Pointers to the members, so the texts aren't copied just to be tested.
  const std::pair<const char*, const std::string*> texts[] = {{"offerid", &offerid},
                                                              {"treasureId", &treasureId},
                                                              {"timeLimitId", &timeLimitId},
                                                              {"filename", &filename},
                                                              {"desc", &desc}};
  for (const auto& [key, text] : texts)
    if (!text->empty()) v.set(key, *text);
  return v;
}

Value wayToStage(int main, int sub) {
  // Zero means there is no cut scene. If it gives 7, the way holds the cut scene's id 7 and
  // neither main nor sub.
  const int cut = StageMgr::cutSceneBefore(main, sub);
  return cut ? Value::Map{{"scene", SCENE_ID_CUT}, {"id", cut}}
             : Value::Map{{"scene", SCENE_ID_BATTLE}, {"main", main}, {"sub", sub}};
}

}  // namespace game
