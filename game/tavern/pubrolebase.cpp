/*
 * The body, look and voice of somebody in the tavern, and what happens when the player comes near
 * or taps him. A PubNpcDecision sets his direction and speed, and update() turns them into steps
 * within the floor's limits. Coming near can begin an event through PubEventManager, for which he
 * is the host and makes the dialog; a tap leads to his job, mostly a panel opened over the floor.
 * Whatever would begin asks mayBegin() first. PubNpcBuilder decides at the end who appears at all.
 */
#include "game/tavern/pubrolebase.h"

#include <algorithm>

#include "engine/base/random.h"
#include "engine/widget/widget.h"
#include "game/core/audio.h"
#include "game/core/nodeeffects.h"
#include "game/core/switches.h"
#include "game/core/tables/cfg_mgr.h"
#include "game/core/tables/fighters.h"
#include "game/player/kongfu.h"
#include "game/player/pubevents.h"
#include "game/player/session.h"
#include "game/tavern/pubeventdlg.h"
#include "game/tavern/pubscene.h"
#include "game/tavern/pubscenemanager.h"
#include "game/tavern/pubtriggers.h"
#include "game/ui/colors.h"
#include "game/ui/depths.h"
#include "game/ui/softly.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

constexpr double kPace = 2, kSpeed = 1.3;
constexpr double kIcon = 0.3, kOpens = 0.6, kTalks = 3, kFade = 0.5;
constexpr float kHears = 220;  // his voice
constexpr float kSole = 10;    // a touch on his shoes is one, too
constexpr int kWordsZ = 2000;  // before everybody's head and sign
constexpr int kDialogZ = 20;
// Where the words of his large picture hang, from its feet. The sage looks over his book.
constexpr std::pair<const char*, Vec2> kLarge[] = {
    {"seller", {-50, 440}}, {"singer", {-50, 440}}, {"sage", {-150, 570}}};

const Character& lookOf(const ItemId& model) {
  // An unknown model gets empty names, and play() passes over those. It is static because a
  // reference to it is returned.
  static const Character none;
  const Character* row = CfgMgr::getCharacter().find(model);
  return row ? *row : none;
}

}  // namespace

PubRoleBase::PubRoleBase(const PubNpc& data, Vec2 pos)
    : data(data),
      id(int(Value(data.id).integer())),
      mXSpeed(kPace * data.movespeed),
      mGSpeed(mXSpeed),
      mWidth(float(data.width)),
      mHeight(float(data.height)),
      scale(float(data.scale)) {
  mTag = TAG_CHARACTER;
  setName("npc" + data.id);
  setPosition(pos);
}

void PubRoleBase::init() {
  CollisionBaseEx::init();
  SetUpdateMode(UPDATE_MODE_BODY_TO_NODE);
  setGroundPos(y());
  addLook();
  addFurniture();
  // After addLook(), since his first orders already need the figure and its animations.
  mDecision = std::make_unique<PubNpcDecision>(*this);
  play(stay_, true);
}

// Her body never meets his: they walk past one another.
BodyRef PubRoleBase::onCreateBody() { return floatingBox({0, 2}, {mWidth / 4, 2}, kind::enemy, position()); }

void PubRoleBase::addLook() {
  const Character& look = lookOf(data.modelId);
  stay_ = look.anistay, run_ = look.anirun;
  // Left empty when both are the same. Otherwise each round of the looping first animation would
  // count as the second one's end and call onIdled().
  if (look.aniprejump != stay_) stay2_ = look.aniprejump;
  auto& shadow = add<Sprite>("shadow.png");
  shadow.setOpacity(150);
  // A width of 140 at scale 0.5 gives a shadow of full width and 0.3 of its height.
  const float size = mWidth / 70 * scale;
  shadow.setScale(size, 0.3f * size);
  holder_ = &add<Node>();
  figure_ = &holder_->add<Figure>(look.spine);
  figure_->setScale(scale);
  figure_->setTimeScale(kSpeed);
  figure_->onComplete([this](const std::string& animation) {
    if (mActive && !mMoving && animation == stay2_) mDecision->onIdled();
  });
  after(kIcon, [this] {
    if (!hasJob()) return;
    // Hangs on him and not on holder_, so the sign isn't mirrored when he turns.
    auto& plate = add<Sprite>("ui2/pub/job.png");
    icon_ = plate;
    plate.setPosition(0, (mHeight + 30) * scale);
    plate.add<Sprite>("ui2/pub/" + data.occupation + ".png")
        .setPosition(plate.width() / 2, plate.height() / 2 + 4);
    plate.run(Util::toAndFro(moveBy(0.9, {0, 6}), moveBy(0.9, {0, -6})));
  });
}

// The sage sits on his books.
void PubRoleBase::addFurniture() {
  if (id != PUB_ROLE_ID_SAGE) return;
  holder_->setY(70);
  // The books are a child of the raised holder_, so they rise and turn with him; -1 puts them
  // behind his figure.
  auto& books = holder_->addChild(Node::make<Sprite>("map/scenejiuguan/2/jiuguan_yii7.png"), -1);
  books.setPosition({163, 33});
}

void PubRoleBase::onEnter() {
  const float height = float(data.eventarea_height);
  // The area is his sibling and doesn't move along by itself, so update() carries it after him.
  // Without a width in the table it is three times as wide as he is: 240 for 80.
  auto area =
      Node::make<PubNpcBaseTrigger>(Size{float(data.eventarea_width.value_or(data.width * 3)), height});
  area->setContactBeginEvent([this] { comesNear(); });
  area->setContactEndEvent([this] { goesAway(); });
  triggerArea = parent()->addChild(std::move(area));
  // A tap goes straight to his job. Only speak() looks for an event first.
  listenTouch({.ended = [this](const Touch&) {
    if (mayBegin()) doJob();
  }});
}

bool PubRoleBase::hits(Vec2 local) const {
  // The origin is between his feet. With a width of 100 and a height of 200, x counts from -50 to
  // 50 and y from -10 to 200, the borders left out.
  return std::abs(local.x) < mWidth / 2 && local.y > -kSole && local.y < mHeight;
}

void PubRoleBase::update(double seconds) {
  CollisionBaseEx::update(seconds);
  if (triggerArea)
    triggerArea->setPosition(position() + Vec2{float(data.eventarea_offsetX),
                                               float(data.eventarea_offsetY - data.eventarea_height / 2)});
  // Before the step, so that a new direction or a stop already holds for this frame.
  mDecision->update();
  const Field& place = field();
  Vec2 at = position();
  if (mMoving) {
    // Makes the pace independent of the frame rate: with mXSpeed 2, a frame of 1/30 second counts
    // as two and moves him by 4.
    const double frames = seconds * 60;
    at = at + Vec2{float(moveLR * mXSpeed * frames), float(moveUD * mGSpeed * frames)};
    at.y = std::clamp(at.y, place.limitAreaBeginY, place.limitAreaEndY);
  }
  // While the width is still 0, this would push him to the left edge.
  if (place.sceneWidth > 0) at.x = std::clamp(at.x, 0.f, place.sceneWidth);
  // Body and node get the same place, so that contacts happen where he is seen. His words follow
  // last, from the new position.
  setBodyPosition(at);
  setPosition(at);
  setGroundPos(at.y);
  placeWords();
}

void PubRoleBase::onContactBegin(Contact&, CollisionBaseEx* other) {
  // Only notes the wall. The turn itself comes from the decision's update(), at most one in a
  // second for the whole tavern.
  if (other && (other->mTag == TAG_PRISON || other->mTag == TAG_EDGEGROUND)) mDecision->turnDirectionBegin();
}

void PubRoleBase::onContactEnd(Contact&, CollisionBaseEx* other) {
  if (other && (other->mTag == TAG_PRISON || other->mTag == TAG_EDGEGROUND)) mDecision->turnDirectionEnd();
}

// --- what he does

void PubRoleBase::play(const std::string& animation, bool loop) {
  if (animation.empty()) return;
  // What the last animation did to the figure's parts would otherwise remain in the next one.
  figure_->clearTracks();
  figure_->setToSetupPose();
  figure_->setAnimation(animation, loop);
}

void PubRoleBase::setRight(bool right) {
  mIsRight = right;
  holder_->setScaleX(right ? -1 : 1);  // all are drawn looking left
  placeWords();
}

void PubRoleBase::doStay() {
  moveLR = moveUD = 0;
  mMoving = false;
  if (hasBody()) body()->setVelocity({});
  play(stay_, true);
}

void PubRoleBase::doRun(bool right) {
  setRight(right);
  // Started only when he stood before, so a turn in the middle of a walk doesn't make his steps
  // begin again.
  if (!std::exchange(mMoving, true)) play(run_, true);
}

void PubRoleBase::doStayAnimation2() {
  // Nothing comes of it without a second animation; then onIdled() isn't called either, and he
  // goes on with the first.
  if (!stay2_.empty() && !mMoving) play(stay2_, false);
}

void PubRoleBase::setActive(bool on) {
  mActive = on;
  if (!on) doStay();
}

void PubRoleBase::doYap() {
  if (data.yap.empty()) return;
  // The old words go before the icon is hidden below, because their exit shows it again. The other
  // way round, the sign would hang in the new words.
  if (mTalkNode) mTalkNode->removeFromParent();
  auto& talk = parent()->addChild(Node::make<TalkFrame>(data.yap), kWordsZ);
  mTalkNode = talk;
  placeWords();
  talk.setOpacity(0);
  talk.run(sequence(fadeIn(kFade), delay(kTalks), removeSelf()));
  // Behind a panel it would hang over whoever stands before that.
  talk.endUnheard();
  if (icon_) {  // his words hang there now
    icon_->setVisible(false);
    talk.atExit([icon = icon_] {
      if (icon) icon->setVisible(true);
    });
  }
  const Actor* her = field().role.get();
  // Only the distance along x counts: at 219 she hears him, at 220 she doesn't. The words are
  // shown in both cases.
  if (!data.speak.empty() && her && std::abs(her->getPosition().x - x()) < kHears)
    audio::playSound("sound/jiuguan/" + data.speak);
}

bool PubRoleBase::hearsAnother() const {
  constexpr float kBeside = 320;
  const PubScene* there = floor();
  return there && std::ranges::any_of(there->npcs(), [this](const PubRoleBase* other) {
           return other != this && other->mTalkNode && std::abs(other->x() - x()) < kBeside;
         });
}

void PubRoleBase::placeWords() {
  if (!mTalkNode) return;
  // At the height of his head, on the side he looks to. Width 100, height 200 and scale 0.8,
  // looking left, give (-40, 160) from his feet.
  mTalkNode->setPosition(position() + Vec2{mWidth / 2 * (mIsRight ? 1 : -1), mHeight} * scale);
  mTalkNode->setRight(mIsRight);
}

// Null unless he belongs to the running floor. On a floor that is being left, mayBegin() is
// therefore false and no panel opens.
PubScene* PubRoleBase::floor() const {
  PubScene* running = PubScene::running();
  return running && std::ranges::count(running->npcs(), this) ? running : nullptr;
}

// --- she comes and goes

// One thing at a time, also for who taps two people, or slides off the button: that asks again and again.
bool PubRoleBase::mayBegin() const {
  PubScene* there = floor();
  return there && there->isFree();
}

void PubRoleBase::comesNear() {
  isNear_ = true;
  // The mark is set even when nothing may begin now. Nothing here tries the event again until she
  // leaves and comes back.
  if (mayBegin()) PubEventManager::onEventTriggerBegin(Weak<PubHost>(this), PUB_EVENT_ACTIVE_TYPE_INAREA);
}

void PubRoleBase::goesAway() {
  isNear_ = false;
  // Also without a talk: if he was walking, her leaving makes him stand.
  mDecision->onChatEnd();
}

bool PubRoleBase::hasToSay() const {
  return PubEventManager::isEventCanActive(*this, PUB_EVENT_ACTIVE_TYPE_INTOUCH) || hasJob();
}

void PubRoleBase::speak() {
  if (!mayBegin()) return;
  if (PubEventManager::isEventCanActive(*this, PUB_EVENT_ACTIVE_TYPE_INTOUCH))
    PubEventManager::onEventTriggerBegin(Weak<PubHost>(this), PUB_EVENT_ACTIVE_TYPE_INTOUCH);
  else
    doJob();
}

Node& PubRoleBase::createChatFrame(PubSaying saying, PubChoice chosen) {
  // Before the dialog is made, since that keeps a copy of the saying and loads the speaker's
  // picture by this name.
  saying.npcModelId = data.modelId.text();
  auto& dialog = director().running()->addChild(Node::make<PubEventDlg>(saying), kDialogZ);
  dialog.setTouchEvent(std::move(chosen));
  return dialog;
}

// --- his job

bool PubRoleBase::hasJob() const {
  // These two open no layer by name, so getJobLayerName() knows nothing of them, and they are
  // answered here.
  if (id == PUB_ROLE_ID_STORYTELLER) return true;
  if (id == PUB_ROLE_ID_YUNDUOGIRL) return !GameDataMgr::isAndroidChannelPack();
  if (id == PUB_ROLE_ID_SINGER) return !switches().CONFIG_GOV_REVIEW;  // whether she can is asked later
  return !getJobLayerName().empty();
}

std::string PubRoleBase::getJobLayerName() const {
  const bool isReview = switches().CONFIG_GOV_REVIEW;
  switch (id) {
    case PUB_ROLE_ID_WAITER:
      return "app.layer.PubEatLoverLayer";
    case PUB_ROLE_ID_DEBUGER:
      return "app.layer.PubFeedBackLayer";
    case PUB_ROLE_ID_BUSSMAN:
      return isReview ? "" : "app.layer.PubShopLayer";
    case PUB_ROLE_ID_SINGER:
      return !isReview && UIUtil::checkNetwork() ? "app.layer.MusicEnjoyLayer" : "";
    case PUB_ROLE_ID_SAGE:
      return "app.layer.PubBXSLayer";
    default:
      return "";
  }
}

void PubRoleBase::doJob() {
  if (id == PUB_ROLE_ID_STORYTELLER) return UIUtil::showReader();
  // Where she has no job, she falls through to the last line and finds no layer, so nothing
  // happens.
  if (id == PUB_ROLE_ID_YUNDUOGIRL && hasJob())  // without a comic she shows her clouds
    return CfgMgr::getConfig("comic").empty() ? doYap() : UIUtil::showComic();
  if (const std::string layer = getJobLayerName(); !layer.empty()) openPanel(layer);
}

// He has only begun when the panel comes: there his large picture says it to the end.
void PubRoleBase::sayOn(Node& panel) const {
  panel.walk([this](Node& node) {
    for (const auto& [name, overHead] : kLarge) {
      if (node.name() != name || data.yap.empty()) continue;
      auto& words = node.add<TalkFrame>(data.yap);
      words.setPosition(overHead);
      words.setScale(0.74f);
      words.run(sequence(delay(kTalks), fadeOut(kFade), removeSelf()));
    }
  });
}

void PubRoleBase::openPanel(const std::string& layer) {
  doYap();
  cantouch = false;
  // Holds him weakly, as he may be gone when the panel closes.
  const auto back = [me = Weak<PubRoleBase>(this)] {
    if (me) me->cantouch = true;
  };
  after(kOpens, [this, layer, back] {
    PubScene* there = floor();
    Node* panel = there ? Screens::openOn(*there, depth::kUILayer, layer) : nullptr;
    // Without a panel nobody would ever call back, and he would stay closed to touches.
    if (!panel) return back();
    sayOn(*panel);
    if (auto* scroll = dynamic_cast<PubBaseLayer*>(panel))
      scroll->setExitCallBack(back);
    else
      panel->atExit(back);
  });
}

// --- the guest from upstairs

void PubRoleGM::doJob() {
  constexpr const char* kQuestion = "floors";
  // The name marks the open question, so a second tap doesn't put another one over it.
  if (director().running()->child(kQuestion)) return;
  // "0" is no event's id, so the dialog takes the answers given here. The manager isn't involved,
  // which is why doJob calls onEventBegin() and onEventFinish() itself.
  PubSaying question{.id = "0", .content = data.yap};
  for (const char* floor : {"1", "2", "3"}) {
    PubEventOption& answer = question.answers.emplace_back();
    answer.id = floor;
    answer.select_content = "第" + answer.id + "层";
  }
  onEventBegin();
  createChatFrame(question, [this](const PubEventResult* chosen) {
    // Read first, because chosen points into the dialog's own answers. "2" becomes floor 2.
    const int64_t floor = Value(chosen->id).integer();
    closeSoftly(*director().running()->child(kQuestion));
    onEventFinish();
    // Last, since the change of floor can take him away too.
    PubSceneManager::changeFloorDirect(int(floor));
  }).setName(kQuestion);
}

// --- who is there

New<PubRoleBase> PubNpcBuilder::createPubNpc(const MapPlace& place) {
  // Null means that the place stays empty on this visit to the floor.
  const PubNpc* row = CfgMgr::getPubNpcInfo().find(place.id);
  if (!row || GameDataMgr::getPubNpcState(row->id) == PUB_NPC_STATE_FORBIDDEN) return nullptr;
  if (!PubEvents::isTime(place.after, place.until)) return nullptr;
  if (row->showtype == ROLE_TYPE_PUB_GM && !PubSceneManager::isLoadGM()) return nullptr;
  // The draw comes after the fixed conditions and concerns this type alone: 0.4 against a
  // showratio of 0.3 keeps him away.
  if (row->showtype == ROLE_TYPE_PUB_NPC2 && dice().real() > row->showratio) return nullptr;
  return row->showtype == ROLE_TYPE_PUB_GM ? Node::make<PubRoleGM>(*row, place.pos)
                                           : Node::make<PubRoleBase>(*row, place.pos);
}

}  // namespace game
