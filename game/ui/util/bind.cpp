#include "game/ui/util/bind.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "engine/base/random.h"
#include "engine/base/value.h"
#include "game/ui/moneyinfo.h"
#include "game/ui/vtext.h"

namespace game::UIUtil {
using namespace engine;
namespace {

constexpr int kMarkTag = 1, kRollTag = 0x726f;

// Whole numbers on the way from here to there, the last one exactly the target.
template <class F>
Action count(double from, double target, double duration, F show) {
  return tween(std::max(duration, 1e-3), [=](Node& node, float t) {
    show(node, from + std::floor((target - from) * double(t) + 0.5));
  });
}

double sign(Random& luck) { return luck.whole(0, 1) ? 1 : -1; }

}  // namespace

Button& bindTouchEvent_CCBUTTON(Node& root, std::string_view path, std::function<void()> handler) {
  Button& button = bindWidget<Button>(root, path);
  button.onClick(std::move(handler));
  return button;
}

void setEnabled_CCBUTTON(Button* button, bool state) {
  if (button) button->setEnabled(state);
}

void setVisible_CCBUTTON(Button* button, bool state) {
  if (!button) return;
  button->setVisible(state);
  button->setEnabled(state);
}

void outline(Label& label, float spacing, float width, Color color) {
  label.setOutline(width, color);
  label.setSpacing(spacing);
}

void rollLabel(Label* label, int64_t target, double duration) {
  if (!label) return;
  label->stopActions(kRollTag);
  label->run(count(std::atof(label->text().c_str()), double(target), duration,
                   [](Node& node, double now) { static_cast<Label&>(node).setText(numberText(now)); }),
             kRollTag);
}

void progressTo(LoadingBar* bar, double duration, double target) {
  if (!bar) return;
  bar->stopActions(kRollTag);
  bar->run(count(bar->percent(), std::clamp(target, 0.0, 100.0), duration,
                 [](Node& node, double now) { static_cast<LoadingBar&>(node).setPercent(now); }),
           kRollTag);
}

std::vector<AttrRow> parseAttr(const Attr& attr) {
  std::vector<AttrRow> rows = {{"伤害", attr.gj}, {"防御", attr.fx}, {"暴击", attr.bj}, {"生命", attr.qx}};
  std::erase_if(rows, [](const AttrRow& row) { return row.val <= 0; });
  return rows;
}

std::vector<float> layoutPos(int count, float centerX, float gap) {
  std::vector<float> places;
  for (int i = 0; i < count; ++i) places.push_back(centerX + (float(i) - float(count - 1) / 2) * gap);
  return places;
}

void mid2Node(Node& left, Node& right, const Node& middle) {
  const float half = (left.width() * left.scaleX() + right.width() * right.scaleX()) / 2;
  left.setAnchor(0, 0.5f);
  right.setAnchor(1, 0.5f);
  left.setPosition(middle.x() - half, middle.y());
  right.setPosition(middle.x() + half, middle.y());
}

void left2Node(Node& first, Node& second, const Node& start) {
  first.setAnchor(0, 0.5f);
  second.setAnchor(0, 0.5f);
  first.setPosition(start.position());
  second.setPosition(start.x() + first.width() * first.scaleX() + 2, start.y());
}

Node& addMark(Node& node) {
  constexpr float kCorner = 0.85f, kSmall = 60;  // on small icons it is small, too
  if (Node* mark = node.child(kMarkTag)) return *mark;
  auto made = Node::make<Sprite>("#dot-red.png");
  made->setName("mark");
  made->setPosition(node.width() * kCorner, node.height() * kCorner);
  Sprite& mark = node.addChild(std::move(made), 10, kMarkTag);
  mark.setScale(0);
  mark.run(ease(Ease::BackOut, scaleTo(0.25, node.width() < kSmall ? 0.7f : 1.f)));
  return mark;
}

void removeMark(Node& node) {
  if (Node* mark = node.child(kMarkTag)) mark->removeFromParent();
}

MoneyInfo& addCoinMoney(Node& parent, Vec2 at) {
  MoneyInfo& info = parent.add<MoneyInfo>();
  info.setPosition(at);
  return info;
}

Node& addVerticalText(Node& parent, Vec2 at, const VerticalText& settings) {
  VText& text = parent.add<VText>(VText::Settings{.content = settings.text,
                                                  .fontsize = settings.fontsize,
                                                  .fontname = Label::kTextFont,
                                                  .gap = settings.gap,
                                                  .direction = VText::RIGHT_TO_LEFT,
                                                  .color = settings.color,
                                                  .height = settings.height});
  text.setPosition(at);
  return text;
}

void dlgPopupAnimation(Node& node) {
  node.setAnchor(0.5f, 0.5f);
  node.setPosition(kScreen.width / 2, kScreen.height / 2);
  node.setScale(0);
  node.run(ease(Ease::SineOut, scaleTo(0.3, 1)));
}

void follow(Node& node, Node& destination, double duration, std::function<void()> done) {
  constexpr int kFollowTag = 0x666f;
  static Random luck(7);  // its own: what is only seen must not move the game's dice
  node.stopActions(kFollowTag);
  const Vec2 start = node.position();
  const Vec2 first = start + Vec2{float(sign(luck) * double(luck.whole(400, 1000))),
                                  float(sign(luck) * double(luck.whole(500, 1000)))};
  const Vec2 second = start + Vec2{float(sign(luck) * double(luck.whole(600, 1000))),
                                   float(sign(luck) * double(luck.whole(500, 1000)))};
  const auto fly = [=, target = Weak<Node>(destination), end = start](Node& flying, float t) mutable {
    if (target && flying.parent()) end = flying.parent()->toLocal(target->worldBox().center());
    const float u = 1 - t;
    const Vec2 at =
        start * (u * u * u) + first * (3 * u * u * t) + second * (3 * u * t * t) + end * (t * t * t);
    const Vec2 way = at - flying.position();
    if (way.length() > 0) flying.setRotation(float(-std::atan2(way.y, way.x) * 180 / M_PI) - 90);
    flying.setPosition(at);
  };
  node.run(sequence(tween(std::max(duration, 1e-3), fly), call([done = std::move(done)] {
                      if (done) done();
                    })),
           kFollowTag);
}

}  // namespace game::UIUtil
