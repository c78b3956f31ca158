/*
 * Copies the columns of the stage tables into plain structs, one reader for each row type, without
 * checking columns against each other. Ids aren't read here: Table sets each one from the row's
 * key before it calls the reader.
 */
#include "game/core/tables/stages.h"

namespace game {

void read(const Row& row, Stage& s) {
  row.read("name", s.name).read("desc", s.desc);
  row.read("v_desc1", s.v_desc1).read("v_desc2", s.v_desc2).read("v_desc3", s.v_desc3);
  // "friend" is a keyword in C++, so that column goes into companion.
  row.read("para2", s.para2).read("para3", s.para3).read("mode", s.mode).read("friend", s.companion);
  row.read("fnums", s.fnums).read("bdlg", s.bdlg).read("edlg", s.edlg).read("nsd", s.nsd).read("esd", s.esd);
}

void read(const Row& row, StageGrade& g) {
  row.read("c1", g.c1).read("c2", g.c2).read("c3", g.c3).read("c4", g.c4).read("c5", g.c5);
  row.read("d1", g.d1).read("d3", g.d3).read("d5", g.d5).read("d6", g.d6);
  row.read("g1", g.g1).read("g2", g.g2).read("g3", g.g3);
  // Keeps the name of every column in the row, even one that has no field here; the values aren't
  // needed for this.
  for (const auto& [column, value] : row.value().entries()) g.columns.push_back(column);
}

void read(const Row& row, Star& s) { row.read("g1", s.g1).read("g2", s.g2).read("g3", s.g3); }

// A row without cnum keeps the struct's cost of 5, which is not the same as a written 0.
void read(const Row& row, VitCost& c) { row.read("mid", c.mid).read("cnum", c.cnum); }

void read(const Row& row, LoadingText& t) {
  row.read("mainid", t.mainid).read("subid", t.subid).read("data", t.data);
}

void read(const Row& row, Tip& t) { row.read("desc", t.desc); }

void read(const Row& row, Unlock& u) {
  row.read("main", u.main).read("sub", u.sub).read("name", u.name).read("icon", u.icon).read("desc", u.desc);
  row.read("main_tips", u.main_tips).read("unlock_tips", u.unlock_tips);
}

void read(const Row& row, Obstacle& o) {
  row.read("img", o.img).read("life", o.life).read("width", o.width).read("height", o.height);
}

void read(const Row& row, SceneAnimate& a) {
  row.read("filename", a.filename).read("texturefile", a.texturefile).read("animate", a.animate);
}

}  // namespace game
