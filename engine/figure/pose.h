// What one figure has for itself: time, pose, pictures and whom it tells.
#pragma once
#include <map>
#include <vector>

#include "engine/figure/figure.h"
#include "engine/figure/skeleton.h"

namespace engine {

template <class... A>
std::shared_ptr<const std::function<void(A...)>> share(std::function<void(A...)> f) {
  return f ? std::make_shared<const std::function<void(A...)>>(std::move(f)) : nullptr;
}

struct Figure::Pose {
  using Told = std::shared_ptr<const std::function<void(const std::string&)>>;

  SkeletonRef data;
  Track track;
  double timeScale = 1;
  float scale = 1;
  bool stale = false;  // the time has moved on, the bones have not

  std::vector<float> local;   // a row like those of the animation
  std::vector<Affine> world;  // from the figure's origin
  struct SlotState {
    int picture = -1;
    float alpha = 1;
    bool hidden = false;
    FrameRef exchanged;
  };
  std::vector<SlotState> slots;

  std::vector<std::shared_ptr<const Atlas>> atlases;
  std::vector<FrameRef> frames;  // by the skeleton's number of the picture

  std::map<std::pair<std::string, std::string>, double> fades;
  std::vector<float> fadeFrom;
  double fadeLength = 0, fadeLeft = 0;

  struct Hanging {
    Weak<Node> node;
    int bone;
    bool turns;
  };
  std::vector<Hanging> hanging;

  Told onStart, onComplete, onEnd;
  std::shared_ptr<const std::function<void(const std::string&, const std::string&)>> onEvent;

  const Animation* find(std::string_view name);  // complains once
  FrameRef look(std::string_view picture) const;
  void reset();
  double fadeTime(const std::string& from, const std::string& to) const;  // 0: at once
  void beginFade(const Animation& to);
  void advance(double seconds);
  void settle() {
    if (stale) pose();
  }
  void draw(Canvas& canvas);
  Node& hang(Figure& figure, int bone, bool turns);

 private:
  void pose();
  void fade();
  void place();  // world from local
  static void hangAt(Node& node, const Affine& m, bool turns);
};

}  // namespace engine
