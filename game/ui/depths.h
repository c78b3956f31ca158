// How high things lie on the running scene, from low to high. Whatever is between two of these takes the
// lower one and is added later.
#pragma once

namespace game::depth {

enum Depth : int {
  kPrompt = 99999,  // questions within their parent, result pop-ups
  kTouchHalo = 100000,
  kDamage = 200000,   // damage numbers
  kUILayer = 999999,  // screens opened by name, charge prompts
  kPicToast = 9999999,
  kTopBar = 11111111,     // the hub's, above its menus; the dialog for the name
  kGuideGift = 99999998,  // guide gifts, two-choice questions
  kLevelUp = 99999999,    // level-up and unlock dialogs
  kDetail = 999999999,    // detail pop-ups, the reward pop-up, hints
  kExit = 1000000001,     // the question whether to leave the game
  kToast = 1000000002,    // also the bag offer and flying words
  kCover = 1000001000,    // nothing below one can be touched
};

}  // namespace game::depth
