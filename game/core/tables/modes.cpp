/*
 * Reads the rows of bounties, treasure maps, trials and the tower into their records, each column
 * into the field of the same name. Rewards and nodes of enemies stay plain text here, unlike the
 * rewards of the level tables, which become lists as they are read; whoever uses them gets the
 * bare text.
 */
#include "game/core/tables/modes.h"

namespace game {

void read(const Row& row, Offer& o) {
  row.read("title", o.title).read("desc", o.desc).read("target_desc", o.target_desc).read("icon", o.icon);
  row.read("scene", o.scene).read("type", o.type).read("time", o.time).read("condition", o.condition);
  row.read("enemy_node", o.enemy_node).read("reward", o.reward);
}

void read(const Row& row, OfferCondition& c) {
  row.read("name", c.name).read("desc", c.desc).read("short_desc", c.short_desc);
}

// The three numbered nodes are single texts while random_node is a list of texts, so the field's
// type decides the conversion.
void read(const Row& row, TreasureMap& m) {
  row.read("desc", m.desc).read("target_desc", m.target_desc).read("scene", m.scene).read("type", m.type);
  row.read("time", m.time).read("nandu", m.nandu).read("enemy_node1", m.enemy_node1);
  row.read("enemy_node2", m.enemy_node2)
      .read("enemy_node3", m.enemy_node3)
      .read("random_node", m.random_node);
  row.read("reward", m.reward);
}

void read(const Row& row, TimeLimitMap& m) {
  row.read("name", m.name).read("desc", m.desc).read("target_desc", m.target_desc).read("scene", m.scene);
  row.read("bgm", m.bgm).read("icon", m.icon).read("type", m.type).read("time", m.time).read("per", m.per);
  row.read("enemy_node", m.enemy_node).read("reward", m.reward);
}

void read(const Row& row, TowerTime& t) { row.read("time", t.time); }
void read(const Row& row, TowerRatio& t) { row.read("lvloffset", t.lvloffset).read("ratio", t.ratio); }

}  // namespace game
