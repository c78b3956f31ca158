// The icons of an elite's special skills, in a row over his head.
#pragma once
#include <vector>

#include "engine/scene/node.h"

namespace game {

class JYSkillView : public engine::Node {
 public:
  explicit JYSkillView(const std::vector<int>& list);
  const std::vector<int> iconList;
};

}  // namespace game
