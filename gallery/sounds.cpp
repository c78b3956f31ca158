// Short sounds by a touch, music that fades into the next piece, and what pausing leaves silent.
#include <array>

#include "engine/sound/audio.h"
#include "engine/widget/widget.h"
#include "gallery/gallery.h"

namespace gallery {
using namespace engine;
namespace {

// Lays out a grid of buttons that each play one sound, with a single caption reporting on them
// all. The handlers keep the caption by reference, which holds because the caption and the buttons
// hang on the same root.
New<Node> effects() {
  auto root = Node::make<Node>();
  Label& told = caption(*root, "", {465, 60});
  int i = 0;
  for (const auto& [name, file] :
       std::initializer_list<std::pair<const char*, const char*>>{{"click", "s/8"},
                                                                  {"back", "s/9"},
                                                                  {"page", "s/10"},
                                                                  {"locked", "s/5001"},
                                                                  {"coins", "s/14"},
                                                                  {"reward", "s/5"},
                                                                  {"forge", "s/Y001"},
                                                                  {"gem", "s/xiangqian"},
                                                                  {"level up", "s/levelup"},
                                                                  {"prizes", "s/kaijiang"},
                                                                  {"low chime", "s/b1"},
                                                                  {"high chime", "s/b7"},
                                                                  {"sword", "s/huijian1"},
                                                                  {"blade", "s/huidao3"},
                                                                  {"spear", "s/huiqiang2"},
                                                                  {"bow", "s/fangxian1"},
                                                                  {"sword hits", "s/zhongjian"},
                                                                  {"spear hits", "s/zhongqiang"},
                                                                  {"last blow", "s/zhongda"},
                                                                  {"hammer hits", "s/zhongchui"},
                                                                  {"arrow hits", "s/zhongshi"},
                                                                  {"gathers", "s/xushi"},
                                                                  {"hurt", "s/tongnan1"},
                                                                  {"steps", "s/bu"},
                                                                  {"landing", "s/luodi"},
                                                                  {"rock", "s/20010"},
                                                                  {"plank breaks", "s/71114"},
                                                                  {"thunder", "s/lei"},
                                                                  {"wave", "2/11"},
                                                                  {"pause", "s/tingjian"}}) {
    // Five to a row: i = 7 gives column 2 and row 1, so x = 120 + 2 * 172 = 464 and y = 500 - 78 =
    // 422.
    button(
        *root, name, {float(120 + i % 5 * 172), float(500 - i / 5 * 78)},
        [&told, name = std::string(name), file = std::string(file)] {
          // The id stands for this one playing of the file, so the end reported below belongs to
          // this tap and not to an earlier one.
          const Audio::Id id = audio().play("sound/" + file + ".mp3");
          told.setText(name + " sounds");
          // With several sounds running the caption shows whatever was reported last, so a short
          // sound's end can replace the name of a longer one.
          audio().onEnd(id, told, [&told, name] { told.setText(name + " has ended"); });
        },
        164);
    ++i;
  }
  return root;
}

// Two seconds out, two seconds in, as the game does it between its scenes.
class Music : public Node {
 public:
  void init() override {
    now_ = &caption(*this, "", {465, 90});
    int i = 0;
    for (const char* name : {"UpdateScene",     "MainEnterScene",
                             "PubScene",        "ShanCun_Day",
                             "ZhuHai",          "YeXing",
                             "LuHua",           "DuKou",
                             "ShanZhai",        "GuanWai",
                             "GuiMian",         "DengShi",
                             "ShouLing",        "JJC",
                             "QHT_tower",       "ShiLian",
                             "shenmi",          "juqing_yundian",
                             "juqing_xingkong", "GameAllComplete"}) {
      // A press just notes the wish, and update() does the changing. A second press during the
      // fade replaces the first, whose piece is then never started. The names are literals, so
      // keeping the bare pointer is fine.
      button(
          *this, name, {float(120 + i % 5 * 172), float(500 - i / 5 * 78)}, [this, name] { next_ = name; },
          164);
      ++i;
    }
    button(*this, "pause all", {380, 180}, [] { audio().pauseAll(); });
    // Reads playing_ at the press, so it means the piece that is current then.
    button(*this, "resume", {550, 180}, [this] { audio().resumeAll(), audio().resume(playing_); });
    // The fading, the change of pieces and the caption all hang on update().
    setUpdates(true);
  }
  void update(double seconds) override {
    // Half the elapsed time, so the whole range takes two seconds: from 1.0 with a wish waiting,
    // 0.5 s lead to 0.75.
    volume_ += (next_.empty() ? seconds : -seconds) / 2;
    // Without a current piece there is nothing to fade out, so the first one starts at the first
    // update.
    if (!next_.empty() && (volume_ <= 0 || !playing_)) {
      audio().stop(playing_);
      // Takes the name and empties next_ in one step. From the next update on the volume therefore
      // rises again, and a piece that can't be played isn't tried over and over.
      playing_ = audio().playMusic("sound/bg/" + std::exchange(next_, "") + ".mp3", true, 0);
      // The fade may have overshot to a little below zero, or the volume may have risen with
      // nothing playing; the new piece begins at silence either way.
      volume_ = 0;
    }
    // Without the upper bound the volume would go on growing during a long piece, and the next
    // fade out would first have to work that off unheard.
    volume_ = std::clamp(volume_, 0.0, 1.0);
    audio().setVolume(playing_, volume_);
    if (playing_) {
      now_->setText(std::to_string(int(audio().position(playing_))) + " of " +
                    std::to_string(int(audio().length(playing_))) + " s, volume " +
                    std::to_string(int(volume_ * 100)) + "%");
    }
  }
  // The audio doesn't belong to this node, so the piece has to be stopped by hand when the node
  // leaves.
  void onExit() override { audio().stop(playing_); }

 private:
  // The wish for the next piece, empty when there is none. Its first value makes music start
  // without a press.
  std::string next_ = "MainEnterScene";
  // 0 as long as nothing has been started.
  Audio::Id playing_ = 0;
  double volume_ = 0;
  // Set in init() and used unchecked in update(), so init() has to come first.
  Label* now_ = nullptr;
};

}  // namespace

Shows sounds() {
  return {{"Sounds", "Each tells when it has ended, also on a machine without sound.", effects},
          {"Music", "One piece fades out before the next fades in.", [] { return Node::make<Music>(); }}};
}

}  // namespace gallery
