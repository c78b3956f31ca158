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

// One thing that happens in a cut scene. The next waits until it is over, unless it goes on alongside.
struct CutStep {
  std::string who;  // of the map's people, by character; 1000 is the heroine

  std::vector<double> walk;       // to x, and into a depth when it isn't his own
  std::vector<std::string> play;  // movements, once each …
  std::string loop;               // … and the one that he goes on with
  bool queued = false;            // after what he does now
  std::string face;               // "left", "right"
  std::string until;              // waits for this event of his movement
  std::string say;                // a dialogue …
  double aside = 0;               // … while the camera stands so far right of the field's first screen
  std::vector<std::string> sounds;
  std::string particles;        // somewhere on the sky
  double wait = 0;              // seconds
  bool along = false;           // the next begins at once
  std::vector<CutStep> repeat;  // these go on alongside, over and over
};

bool take(const engine::Value&, CutStep&);

// A scene without a fight. Ways lead to "cut 2", "stage 1-4", "tavern" or "hub".
struct CutStory {
  std::string id, title, music;
  std::vector<int> gate;       // chapter and stage: who has won it may skip
  std::vector<CutStep> poses;  // from the start
  std::vector<CutStep> steps;  // when the title has gone
  std::string next, skip;
  std::string stat;  // told when it has been seen to its end
};

struct RoleSpeak {  // by chapter; and what the tavern's cat says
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
void read(const Row&, CutStory&);
void read(const Row&, RoleSpeak&);
void read(const Row&, Music&);
void read(const Row&, Constant&);
void read(const Row&, Setting&);
void read(const Row&, OnlineParm&);
void read(const Row&, StatNode&);

}  // namespace game
