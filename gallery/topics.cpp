#include "gallery/gallery.h"

namespace gallery {

Shows actions();
Shows input();
Shows scenes();

const std::vector<Topic>& topics() {
  static const std::vector<Topic> all = {
      {"Actions", actions},
      {"Input", input},
      {"Scenes", scenes},
  };
  return all;
}

}  // namespace gallery
