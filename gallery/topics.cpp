// All topics of the gallery. A new one is a file with one function, and its name twice here.
#include "gallery/gallery.h"

namespace gallery {

Shows actions();
Shows arena();
Shows attacks();
Shows battlefield();
Shows bodies();
Shows controls();
Shows drawing();
Shows fighters();
Shows figures();
Shows hubparts();
Shows input();
Shows items();
Shows layouts();
Shows lists();
Shows scenes();
Shows readymade();
Shows screens();
Shows sounds();
Shows widgets();

const std::vector<Topic>& topics() {
  static const std::vector<Topic> all = {
      {"Drawing", drawing},
      {"Actions", actions},
      {"Ready-made", readymade},
      {"Figures", figures},
      {"Bodies", bodies},
      {"Sound", sounds},
      {"Widgets", widgets},
      {"Lists", lists},
      {"Layouts", layouts},
      {"Input", input},
      {"Scenes", scenes},
      {"Screens", screens},
      {"Items", items},
      {"Fighters", fighters},
      {"Attacks", attacks},
      {"Arena", arena},
      {"Battlefield", battlefield},
      {"Controls", controls},
      {"Hub", hubparts},
  };
  return all;
}

}  // namespace gallery
