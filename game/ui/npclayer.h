// A dialogue of the story over the running scene: who speaks stands large at his side, before a ring in his
// colour, and his words are written on a scroll. A tap completes the line, the next one goes on. Lines may
// send people on the field about.
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/node.h"
#include "game/core/audio.h"
#include "game/core/tables/story.h"

namespace game {

class TypeFont;

class NPCLayer : public engine::Layer {
 public:
  struct Options {
    std::string id;                      // of the dialogue
    std::function<void()> endFunc = {};  // once, when the last word was said or it was skipped
    bool nomask = false;                 // doesn't dim what lies below
    bool staysDark = false;              // what follows dims it anew at once
    bool canskip = false;                // heard before
    bool noremove = false;               // stays, unseen, until its owner removes it
    std::function<void()> flyword = {};  // gives the button for other players' words
  };
  explicit NPCLayer(Options options);
  void init() override;
  void onExit() override;

 private:
  struct Person;
  struct Hush;
  void lowerMusic();
  void opened();
  void nextStep();
  void changeInfo();
  void typeFinish(bool on);
  void dialogEnd();
  void speak(const std::string& sound);
  void command(bool atStart);
  void stat(const char* which) const;
  const DialogueLine& line() const { return lines_[index_]; }

  const Options options_;
  std::vector<DialogueLine> lines_;
  size_t index_ = 0;
  bool isOpen_ = false, isEnded_ = false;
  engine::Node *behind_ = nullptr, *band_ = nullptr, *above_ = nullptr, *prompt_ = nullptr, *pen_ = nullptr,
               *window_ = nullptr, *mask_ = nullptr;
  TypeFont* text_ = nullptr;
  std::shared_ptr<Person> left_, right_;
  audio::Id voice_ = 0;
  std::shared_ptr<Hush> hush_;
};

}  // namespace game
