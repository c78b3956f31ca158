/*
 * Builds a row of icons, one for each id in the list and in its order. The distance between places
 * is the first icon's width plus a gap of 3.
 */
#include "game/battle/world/jyskillview.h"

#include "engine/draw/sprite.h"
#include "game/ui/util/placing.h"

namespace game {
using namespace engine;

JYSkillView::JYSkillView(const std::vector<int>& list) : iconList(list) {
  constexpr float kGap = 3;
  std::vector<Sprite*> icons;
  for (const int id : list) icons.push_back(&add<Sprite>("icons/jyskills/" + std::to_string(id) + ".png"));
  // An empty list leaves an empty node; front() below needs at least one icon.
  if (icons.empty()) return;
  const std::vector<float> places = UIUtil::layoutPos(int(icons.size()), 0, icons.front()->width() + kGap);
  for (size_t i = 0; i < icons.size(); ++i) icons[i]->setX(places[i]);
}

}  // namespace game
