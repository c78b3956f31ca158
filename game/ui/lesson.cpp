#include "game/ui/lesson.h"

#include <algorithm>
#include <cstdio>

#include "engine/app/finder.h"
#include "engine/draw/clip.h"
#include "engine/draw/label.h"
#include "engine/draw/sprite.h"
#include "engine/figure/figure.h"
#include "engine/scene/director.h"
#include "engine/widget/layout.h"
#include "engine/widget/widget.h"
#include "game/core/audio.h"
#include "game/core/notification.h"
#include "game/core/switches.h"
#include "game/online/dataeye.h"
#include "game/player/lessonmarks.h"
#include "game/ui/baselayer.h"
#include "game/ui/colors.h"
#include "game/ui/depths.h"
#include "game/ui/npclayer.h"
#include "game/ui/util/keys.h"
#include "game/ui/util/newcomer.h"

namespace game {
using namespace engine;
using GuideData::Hole;
using GuideData::Step;
namespace {

constexpr double kFade = 0.5, kAppear = 0.2, kPatience = 3;
constexpr const char* kName = "app.layer.Guide";

// How far new players get: told when the guide comes to a step.
constexpr struct {
  int guide, step;
  const char* name;
} kFunnel[] = {{1002, 3, "role_equipslot_click"},
               {1002, 6, "role_equip_change_click"},
               {1003, 1, "role_equip_change_back_click"},
               {2002, 1, "mainscene_strength_click"},
               {2002, 3, "mainscene_strength_weapon_click"},
               {2002, 8, "mainscene_strength_add_click"},
               {2002, 9, "strength_done_guide"},
               {2003, 1, "mainscene_strength_handler_click"},
               {2004, 1, "stength_done_back_click"},
               {3001, 2, "start_embed_guide"},
               {3002, 1, "main_embed_btn_click"},
               {3002, 2, "main_strength_embed_btn_click"},
               {3002, 12, "main_strength_jinjie_btn_click"},
               {3002, 13, "main_strength_jinjie_weapon_click"},
               {3003, 1, "main_strength_jinjie_done_click"},
               {3003, 3, "name_58"},
               {3003, 4, "name_59"}};

// Not while a scroll still unrolls over it.
bool canBeSeen(const Node& button) {
  const Vec2 middle = button.worldBox().center();
  for (const Node* n = button.parent(); n; n = n->parent())
    if (n->clips() && !n->worldBox().contains(middle)) return false;
  return button.isSeen();
}

Rect boxOf(const Hole& hole) {
  return {hole.at.x - hole.size.width / 2, hole.at.y - hole.size.height / 2, hole.size.width,
          hole.size.height};
}

}  // namespace

// 阿萝 stands on the far side, points at the hole and says what it is for.
class Guide::Companion : public Node {
 public:
  void init() override {
    girl_ = &add<Figure>("spine/aluo");
    girl_->setAnimation("point", true);
    bubble_ = &add<Node>();
    sheet_ = &bubble_->add<Sprite>("ui/lesson/guide-say.png");
    text_ = &bubble_->add<Label>("", 32.f, Label::kTextFont);
    remark_ = &bubble_->add<Label>("", 22.f, Label::kTextFont);
    text_->setColor(kInk);
    remark_->setColor(kGrey);
    setOpacity(0);
  }

  void say(const Step& step, const Rect& hole) {
    setVisible(!step.say.empty());
    if (step.say.empty()) return;
    run(fadeIn(kAppear));
    const float side = hole.center().x < kScreen.width / 2 ? 1 : -1;  // of the middle, on which she stands
    const float out = step.high ? 180 : 0;  // beside the open page, so that it can be read
    girl_->setPosition(kScreen.width / 2 + side * (210 + out), 104);
    girl_->setScale(side * 1.9f, 1.9f);  // drawn looking left
    text_->setText(step.say);
    remark_->setText(step.remark);
    const float width = std::max({text_->width(), remark_->width(), 140.f}) + 130;
    constexpr float kHeight = 150, kTipX = 14, kTipY = 62;  // the tail's end, from the right and from below
    sheet_->setSize({width, kHeight});
    sheet_->setAnchor(1 - kTipX / width, kTipY / kHeight);
    sheet_->setScaleX(side);
    const float middle = -side * (width / 2 + 3);
    text_->setPosition(middle, step.remark.empty() ? 22 : 38);
    remark_->setPosition(middle, -2);
    // Beside her head, or above the hole where it would cover that.
    constexpr float kHighest = kScreen.height - 84;
    Vec2 tip{kScreen.width / 2 + side * (154 + out), step.high ? kHighest : 465};
    const Rect sheet{side > 0 ? tip.x - width : tip.x, tip.y - 36, width, 116};
    if (sheet.intersects(hole)) tip.y = std::min(hole.top() + 54, kHighest);
    bubble_->setPosition(tip);
  }

 private:
  Figure* girl_ = nullptr;
  Node* bubble_ = nullptr;
  Sprite* sheet_ = nullptr;
  Label *text_ = nullptr, *remark_ = nullptr;
};

Guide::Guide(const ScreenArguments& options)
    : id_(int(options["id"].integer())),
      closeback_(options.callback("closeback")),
      steps_(GuideData::steps(id_)) {
  setName(kName);
  setTag(id_);
}

void Guide::init() {
  setUpdates(true);
  listenTouch({.began = [this](const Touch& touch) { return began(touch); },
               .ended = [this](const Touch& touch) { ended(touch); }});
  // Who strikes on after a talk hasn't seen yet what there is to tap.
  UIUtil::goOnByKeys(
      *this, [this] { tapFirst(); }, UIUtil::Keys::Rested);
}

// Dialogs come first. Menus don't count: they are what it leads through.
bool Guide::isFree() const {
  Scene* scene = director().running();
  if (!scene || director().isChanging()) return false;
  const Node* top = scene->topWindow();
  return !top || top == scene || dynamic_cast<const MainEnterSceneLayer*>(top);
}

void Guide::update(double seconds) {
  if (!isShown_) dark_ = 0;
  if (curIndex_ > 0) return place(seconds);
  if (!isFree()) {
    hasWaited_ = true;
    return;
  }
  listenBack({});
  showNext();
}

void Guide::showNext() {
  ++curIndex_;
  for (const auto& [guide, index, name] : kFunnel)
    if (guide == id_ && index == curIndex_) DataEye::remainsStat(name);
  if (curIndex_ <= int(steps_.size())) return createView();
  curIndex_ = int(steps_.size());
  if (id_ == 1002) DataEye::remainsStat("changeequip_done");
  if (id_ == 3002) DataEye::remainsStat("unlvl_done");
  close();
}

void Guide::onAnyKeyContinue() {
  if (curIndex_ >= int(steps_.size())) return close();
  removeOneLayer();
  if (!step().dlg.empty()) dark_ = 160;  // as dark as the talk was
  showNext();
}

// --- a step

void Guide::createView() {
  const Step& now = step();
  // A pause at the beginning is for what has just been shown: the player has seen it.
  if (curIndex_ == 1 && hasWaited_ && now.delay > 0) return showNext();
  holes_ = now.holes;
  buttons_.assign(holes_.size(), {});
  missing_ = 0;
  isShown_ = false;
  start_.reset();
  if (companion_) companion_->setVisible(false);  // until there is something to point at
  if (now.hide) return close();
  if (!now.additem.empty()) GameDataMgr::takeLessonGift(id_, now.additem);
  if (now.delay > 0)
    after(now.delay, [this, index = curIndex_] {
      if (index == curIndex_) onAnyKeyContinue();
    });
  if (!now.dlg.empty()) {
    if (companion_) companion_->setOpacity(0);
    addChild(Node::make<NPCLayer>(NPCLayer::Options{
                 .id = now.dlg, .endFunc = [this] { onAnyKeyContinue(); }, .staysDark = true}),
             2);  // seen to go before the dark of the next step
    return;
  }
  place(0);
}

// The rest of the screen darkens; until it has, no tap counts.
void Guide::darken() {
  isShown_ = refuses_ = true;
  view_ = &addChild(Node::make<ClipHoles>(), 1);
  auto& black = view_->add<ColorLayer>(Color{0, 0, 0, 255}, dark_);
  black.run(fadeTo(kFade, step().bgcolor));
  after(kFade, [this] { refuses_ = false; });
  for (const Hole& hole : holes_) {
    view_->stencil().add<Sprite>(hole.kind == Hole::Picture  ? hole.path
                                 : hole.kind == Hole::Circle ? "guide/circle.png"
                                                             : "guide/rect.png");
    mark(hole);
  }
  if (switches().DEBUG_USER) addTools();
  if (holes_.empty()) return;
  if (!companion_) companion_ = &addChild(Node::make<Companion>(), 2);
  companion_->say(step(), boxOf(holes_.front()));
}

// For whoever writes guides: steps on without the tap, and tells where the holes are.
void Guide::addTools() {
  Button& next = view_->addChild(styled<Button>("dark"));
  next.setText("下一步");
  next.setSize({140, 56});
  next.setPosition(640, 690);
  next.onClick([this] { onAnyKeyContinue(); });
  if (holes_.empty()) return;
  char place[40];
  std::snprintf(place, sizeof place, "(%.2f, %.2f)", holes_.front().at.x, holes_.front().at.y);
  Label& text = view_->add<Label>(place, 20.f, Label::kTextFont);
  text.setAnchor(0, 0.5f);
  text.setPosition(730, 690);
}

void Guide::mark(const Hole& hole) {
  if (!pointer_) pointer_ = &addChild(Node::make<Node>(), 3);
  Node& place = pointer_->add<Node>();
  place.after(kFade, [&place, name = "guide_" + hole.click] { place.setName(name); });  // plays wait for it
  const bool isRound = hole.kind == Hole::Circle;
  auto& ring = place.add<Sprite>(isRound ? "ui/lesson/guide-ring.png" : "ui/lesson/guide-frame.png");
  constexpr float kRing = 264, kFrame = 66;  // across what it leaves free; both edges together
  if (isRound)
    ring.setScale(hole.size.width / kRing);
  else
    ring.setSize({hole.size.width + kFrame, hole.size.height + kFrame});
  place.setOpacity(0);
  place.run(fadeIn(kFade));
  if (&hole != &holes_.front()) return;
  Node& hand = place.add<Node>();
  constexpr float kLow = 130;  // there the hand comes from above
  hand.setRotation(hole.at.y < kLow ? -90 : 0);
  UIUtil::showFinger(hand, 0, 0);
}

void Guide::place(double seconds) {
  for (size_t i = 0; i < holes_.size(); ++i) {
    Hole& hole = holes_[i];
    if (hole.button.empty()) continue;
    if (!buttons_[i] || !buttons_[i]->isSeen()) {
      const Found found = findByName(*director().running(), hole.button);
      if (found.isThere() && found.node->isSeen()) buttons_[i] = *found.node;
    }
    const Rect box = buttons_[i] && canBeSeen(*buttons_[i]) ? buttons_[i]->worldBox() : Rect{-1, -1, 0, 0};
    if (!Rect{0, 0, kScreen.width, kScreen.height}.contains(box.center())) {
      missing_ += seconds;
      if (missing_ > kPatience) skip();
      return;
    }
    hole.at = box.center();
    constexpr float kMargin = 12, kWide = 1.5f;  // a wide button gets a hole in its own shape
    if (hole.kind == Hole::Circle && box.width < kWide * box.height) continue;
    hole.kind = Hole::Rect;
    hole.size = {box.width + kMargin, box.height + kMargin};
  }
  missing_ = 0;
  if (!isShown_ && step().dlg.empty()) darken();
  if (holes_.empty() || !isShown_) return;
  const std::vector<Node*>& cuts = view_->stencil().children();
  for (size_t i = 0; i < holes_.size(); ++i) {
    const Hole& hole = holes_[i];
    cuts[i]->setPosition(hole.at);
    pointer_->children()[i]->setPosition(hole.at);
    if (hole.kind != Hole::Picture) cuts[i]->setScale(hole.size.width / 100, hole.size.height / 100);
  }
}

// What she has done by herself before leaves nothing to tap: it goes on where there is.
void Guide::skip() {
  const auto next = std::find_if(steps_.begin() + curIndex_, steps_.end(), [](const Step& step) {
    if (step.holes.empty()) return false;
    const Found found = findByName(*director().running(), step.holes.front().button);
    return found.isThere() && canBeSeen(*found.node);
  });
  if (next == steps_.end()) return close();
  curIndex_ = int(next - steps_.begin());
  removeOneLayer();
  showNext();
}

void Guide::removeOneLayer() {
  dark_ = 0;
  if (view_ && parent()) {  // it goes as that of the next step comes, or of the next lesson
    view_->moveTo(*parent());
    view_->setZ(z() - 1);
    for (Node* hole : view_->stencil().children()) hole->run(scaleTo(kAppear, 0));
    view_->run(sequence(fadeOut(kFade), removeSelf()));
  }
  if (pointer_) pointer_->removeFromParent();
  view_ = nullptr;
  pointer_ = nullptr;
  holes_.clear();
}

void Guide::close() {
  removeOneLayer();
  const Weak<Guide> self(this);
  if (closeback_) closeback_();
  if (!self) return;
  if (!steps_.empty() && steps_.back().save) GameDataMgr::setGuide(id_, true);
  removeFromParent();
}

// --- taps

bool Guide::checkInArea(const Hole& area, Vec2 point) {
  return area.kind == Hole::Circle ? (point - area.at).length() < area.size.width / 2
                                   : boxOf(area).contains(point);
}

const Hole* Guide::holeAt(Vec2 point) const {
  const auto found = std::ranges::find_if(
      holes_, [&](const Hole& hole) { return !hole.noclick && checkInArea(hole, point); });
  return found == holes_.end() ? nullptr : &*found;
}

bool Guide::began(const Touch& touch) {
  if (curIndex_ == 0) return isFree();  // about to begin: no tap slips through before
  this->touch()->swallows = true;
  if (refuses_ || !isShown_) return true;
  const Hole* hole = holeAt(touch.point);
  if (hole || step().anywhere) start_ = touch.finger;
  if (hole && hole->click.empty() && !step().anywhere) this->touch()->swallows = false;
  return true;
}

void Guide::ended(const Touch& touch) {
  if (start_ != touch.finger) return;
  start_.reset();
  if (step().anywhere) return onAnyKeyContinue();
  if (const Hole* hole = holeAt(touch.point)) take(*hole);
}

// For whoever plays by keys.
void Guide::tapFirst() {
  if (curIndex_ == 0 || refuses_ || !isShown_) return;
  if (step().anywhere) return onAnyKeyContinue();
  const auto hole =
      std::ranges::find_if(holes_, [](const Hole& h) { return !h.noclick && !h.click.empty(); });
  if (hole != holes_.end()) take(*hole);
}

void Guide::take(const Hole& hole) {
  const std::string click = hole.click;
  const Weak<Guide> self(this);
  if (!click.empty()) AudioUtil::press([&click] { Notification::postNotification(click); });
  if (!self) return;  // the scene has changed
  removeOneLayer();
  showNext();
}

// --- openers

void UIUtil::showGuide(int id, std::function<void()> closeback) {
  Scene* scene = director().running();
  if (!scene || scene->child(id)) return;  // never twice
  ScreenArguments options{{"id", id}};
  if (closeback) options.on("closeback", std::move(closeback));
  Screens::openOn(*scene, depth::kLevelUp, kName, options);
}

bool UIUtil::isGuideShown() {
  const Scene* scene = director().running();
  return scene && scene->child(kName);
}

}  // namespace game
