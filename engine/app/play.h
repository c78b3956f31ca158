// A play: a script that plays the game in the words of a player, one step a line.
//
//   seed 7                         # at the start
//   date 2026-03-01 08:00
//   limit 60 10                    # seconds of game time, and how long a step may wait
//   wait scene hub                 # a scene by name; "wait btn_ok": a widget that can be seen and pressed
//   wait 1.5
//   tap btn_duanzao                # by name, by path (dialog/btn_ok), the second of a name (btn_buy#2)
//   tap 640 360                    # at a point; its height counts from the lower edge
//   tap "确定"                     # by the text on it
//   hold btn_attack 2              # seconds
//   press j                        # a key; "press d 0.5" holds it that long
//   down d                         # until "up d": other steps come between
//   drag 800 300 to 200 300 0.3
//   drag list_items by 0 -200
//   type "沈青舟"                  # into the field that has the keyboard
//   expect save.asset.91000 = 100  # =, !=, <, <=, >, >=, has; values by name, see addReader
//   expect btn_ok visible          # visible, hidden, enabled, disabled, text "…"
//   until save.asset.91000 > 5     # waits for it
//   print save.asset
//   shot forge                     # build/shots/forge.png
//   do pay.fail                    # a command that the game offers, see addCommand
//   include steps/guest.play       # those steps, in this place
//
// Steps that need a widget wait until it can be pressed.
// It ends with 1 at the first expectation that isn't met, naming its line and what was there instead.
#pragma once
#include <functional>
#include <memory>
#include <string>

#include "engine/base/value.h"

namespace engine {

class Renderer;

class Play {
 public:
  // "save" gives the values behind "save.asset.91000".
  static void addReader(std::string name, std::function<Value(const std::string& path)> read);
  static void addCommand(std::string name, std::function<void(const std::string& arguments)> run);

  Play(std::string file, Renderer& renderer, std::string pictures);
  ~Play();
  // Before each logic frame. False when it is over.
  bool step(double seconds);
  bool failed() const;
  bool isOver() const;
  void stopped();                      // the game ended before the play did
  const std::string& message() const;  // what failed, or how long it took

 private:
  struct Impl;
  std::unique_ptr<Impl> impl_;
};

}  // namespace engine
