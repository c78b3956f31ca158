// The singer's corner: her pieces are strings that end in her lute, a carp swims along the one that she
// plays. The tavern's own music waits meanwhile.
#pragma once
#include <vector>

#include "game/core/audio.h"
#include "game/ui/pubbaselayer.h"

namespace game {

struct Music;

class MusicEnjoyLayer : public PubBaseLayer {
 public:
  MusicEnjoyLayer();
  void onEnter() override;
  void onExit() override;

 private:
  struct Row {
    const Music* track;
    engine::Node* node;
  };
  void addLife();
  void refreshMusicList();
  void handlerPlay(size_t index);
  void playMusic(size_t index);
  void stopMusic();
  void follow();                                       // the piece, each frame
  void alignRows();                                    // each of them at the end of a string
  void setProg(size_t index, double cur, double all);  // seconds
  void refresh();                                      // which one plays
  void btn_back_handler();

  std::vector<Row> rows_;
  int playing_ = -1;
  audio::Id sound_ = 0;
  double began_ = 0, length_ = 0;
};

}  // namespace game
