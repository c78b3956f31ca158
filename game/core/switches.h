// How this build was made and where it runs: fixed at boot, read everywhere.
//
// Linux has a row of its own: it plays as a phone does, with keyboard and mouse besides. What opens every
// door for a developer hangs on DEBUG_USER, never on the platform.
#pragma once
#include <string>
#include <string_view>

namespace game {

struct Switches {
  int DEBUG = 0;
  bool DEBUG_USER = false;        // everything unlocked, purchases without a pay desk
  bool DEBUG_STAGEMGR = false;    // every stage and hard mode open
  bool DEBUG_SKILL = false;       // every skill of every school
  bool DEBUG_INVINCIBLE = false;  // the player's camp takes no damage
  bool STARTS_IN_TOWN = false;    // a new player passes over the first stage
  bool DEBUG_FPS = false;         // pictures a second, as with --stats
  bool DEBUG_BOX2D = false;       // draws the physics world
  bool isPC = false;              // a small button of the ultimate above the fight, for who plays with keys
  bool IS_NOSDK_PACK = false;
  bool IS_SDK_TEST = false;
  bool CONFIG_GOV_REVIEW = false;
  std::string AUDIO_SUFFIX = ".mp3";
  std::string CONFIG_CODEVERSION = "2.0.2";

  // Set by boot() from the platform and the flags above.
  bool CONFIG_HOTUPDATE = false;
  bool USE_DATAEYE = false;
  bool USE_UMENG = false;
  std::string CONFIG_SERVER_MAIN_ADDRESS;  // given by the update download

  std::string platform = "linux";  // "android", "ios", "windows", "mac" or "linux"

  bool isPhone() const { return platform == "android" || platform == "ios"; }

  void boot();
  void openAll();  // for whoever tries the game by hand: every stage, skill and feature, and nothing to pay
};

Switches& switches();

// What the build wrote into "settings.json": "tableKey", "apiKey", "apiSecret", "recordKey", which seals what
// lies on this device for the player, and addresses that only the operators know. Empty when it isn't set.
std::string buildSetting(std::string_view name);

// Developer builds only; every debug line of the game goes through it.
void debugLog(const std::string& text);

}  // namespace game
