/*
 * Looks through a node tree for a name, a path or a text and tells whether a touch at the visible
 * middle of a match would reach it. The two find functions only bring the test; choose() collects
 * what fits and ranks it by what judge() says. An empty why also comes with a null node, so
 * callers ask isThere() first.
 */
#include "engine/app/finder.h"

#include <algorithm>
#include <cstdlib>

#include "engine/draw/label.h"
#include "engine/scene/director.h"
#include "engine/widget/field.h"
#include "engine/widget/widget.h"

namespace engine {
namespace {

// Boxes apart from each other give a negative width or height, which judge() takes as out of
// sight: 0 to 100 and 150 to 200 give left 150 and width -50.
Rect common(const Rect& a, const Rect& b) {
  const float left = std::max(a.x, b.x), low = std::max(a.y, b.y);
  return {left, low, std::min(a.right(), b.right()) - left, std::min(a.top(), b.top()) - low};
}

bool isAbove(const Node* above, const Node* node) {
  for (; node; node = node->parent())
    if (node == above) return true;
  return false;
}

std::string called(const Node& node) {
  for (const Node* n = &node; n; n = n->parent())
    if (!n->name().empty()) return n->name();
  return "something without a name";
}

Found judge(Node& node) {
  Found found{&node, {}, ""};
  if (!node.isSeen()) {
    found.why = "is hidden";
    return found;
  }
  Rect seen = common(node.worldBox(), {0, 0, kScreen.width, kScreen.height});
  for (const Node* n = node.parent(); n; n = n->parent())
    if (n->clips()) seen = common(seen, n->worldBox());
  // The middle of the visible part, not of the whole box: if a clipping parent shows just the
  // upper 20 units of a row, the point lies within those 20.
  found.point = seen.center();
  if (seen.width < 0 || seen.height < 0) {
    found.why = "lies outside of what can be seen";
    return found;
  }
  const auto* widget = dynamic_cast<Widget*>(&node);
  if (widget && !widget->isEnabled()) {
    found.why = "is disabled";
    return found;
  }
  // Only widgets, and handlers that ask nothing, are sure to take a touch.
  for (const Node* taker : director().touched(found.point)) {
    // Parents and children belong to the node itself; from the first of them on, nothing in the
    // list counts as a cover.
    if (isAbove(taker, &node) || isAbove(&node, taker)) break;
    const TouchHandler& h = *const_cast<Node*>(taker)->touch();
    if (!h.swallows || (h.began && !dynamic_cast<const Widget*>(taker))) continue;
    found.why = "is covered by " + called(*taker);
    break;
  }
  return found;
}

// The first that can be pressed, or else the first at all. A number picks one of those that can be seen.
template <class F>
Found choose(Node& root, int number, F fits) {
  Found first;
  int seen = 0;
  std::vector<Node*> all;
  root.walk([&](Node& n) {
    if (fits(n)) all.push_back(&n);
  });
  for (Node* n : all) {
    Found f = judge(*n);
    if (number) {
      // Hidden matches aren't counted, covered or disabled ones are: with the first of three
      // hidden, #2 gives the third. Past the last one the result has no node.
      if (!n->isSeen() || ++seen != number) continue;
      return f;
    }
    if (f.why.empty()) return f;
    if (!first.node || (first.why == "is hidden" && f.why != "is hidden")) first = std::move(f);
  }
  return first;
}

const std::string* ownText(Node& node) {
  if (auto* label = dynamic_cast<Label*>(&node)) return &label->text();
  if (auto* label = dynamic_cast<BitmapLabel*>(&node)) return &label->text();
  if (auto* field = dynamic_cast<TextField*>(&node)) return &field->text();
  return nullptr;
}

}  // namespace

Found findByName(Node& root, const std::string& name) {
  // btn_buy#2 splits into btn_buy and 2. If no number above zero follows, the # stays part of the
  // name.
  const size_t hash = name.rfind('#');
  const int number = hash == name.npos ? 0 : std::atoi(name.c_str() + hash + 1);
  const std::string path = name.substr(0, number > 0 ? hash : name.npos);
  std::vector<std::string> steps;
  for (size_t at = 0; at <= path.size();) {
    const size_t slash = std::min(path.find('/', at), path.size());
    steps.push_back(path.substr(at, slash - at));
    at = slash + 1;
  }
  return choose(root, std::max(number, 0), [&](const Node& node) {
    if (node.name() != steps.back()) return false;
    size_t left = steps.size() - 1;
    // Matches the path from its right end upwards and skips nodes in between, so dialog/btn_ok
    // also fits a button in a panel of dialog.
    for (const Node* n = node.parent(); n && left; n = n->parent())
      if (n->name() == steps[left - 1]) --left;
    return left == 0;
  });
}

Found findByText(Node& root, const std::string& text) {
  return choose(root, 0, [&](Node& node) {
    const std::string* own = ownText(node);
    return own && *own == text;
  });
}

std::vector<std::string> names(Node& root) {
  std::vector<std::string> all;
  root.walk([&](Node& n) {
    if (!n.name().empty() && n.isSeen()) all.push_back(n.name());
  });
  return all;
}

std::string textOn(Node& node) {
  const std::string* text = nullptr;
  node.walk([&](Node& n) {
    // Goes on past empty texts until one has something in it.
    if (!text || text->empty())
      if (const std::string* own = ownText(n)) text = own;
  });
  return text ? *text : "";
}

}  // namespace engine
