#include "gallery/gallery.h"

namespace gallery {

Shows actions();
Shows bodies();
Shows figures();
Shows input();
Shows scenes();

const std::vector<Topic>& topics() {
  static const std::vector<Topic> all = {
      {"Actions", actions},
      {"Figures", figures},
      {"Bodies", bodies},
      {"Input", input},
      {"Scenes", scenes},
  };
  return all;
}

}  // namespace gallery
