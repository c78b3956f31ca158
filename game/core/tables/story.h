// What is said, what is heard, and the named numbers and texts of the game.
#pragma once
#include "game/core/tables/table.h"

namespace game {

struct DialogueLine {
  std::string body, name, face;  // portrait, plate, expression
  std::string area;              // "1" left, "2" right
  std::string content, sound;
  std::string cmds;       // orders to people on the field: "id*word*phase*arg*arg#..."
  std::string disappear;  // "1": the listener stays, dimmed
};

struct Dialogue {
  std::string id;
  std::vector<DialogueLine> items;
  std::string npc;  // skeleton of the person that tells it on the field
  int trriger = 1;  // 0: can't be talked to
  int disappear = 1;
  std::string enemy;  // waves that come when it ends
};

struct RoleSpeak {  // by chapter
  std::string id;
  std::vector<std::string> lines;
};

struct Music {
  std::string id;  // place in the list; the track's own id is `track`
  std::string track, name = "no name", res;
  int duration = 0;
};

struct Constant {
  std::string id;
  double num = 0;
  std::optional<double> time;  // seconds
};

struct Setting {
  std::string id, text;
};

struct OnlineParm {
  std::string id;
  int is_on = 0;
  std::vector<std::pair<std::string, double>> fields;
};

struct StatNode {
  std::string id;
  int lvl = 0;
  std::string info, umId;
};

void read(const Row&, DialogueLine&);
void read(const Row&, Dialogue&);
void read(const Row&, RoleSpeak&);
void read(const Row&, Music&);
void read(const Row&, Constant&);
void read(const Row&, Setting&);
void read(const Row&, OnlineParm&);
void read(const Row&, StatNode&);

}  // namespace game
