/*
 * Binds the widgets of a ready-made layout and fills them from the player's record. Notices about
 * the role or a new level lead to updateUI, which reads level and experience afresh, while settiao
 * and settiaoNum take the stamina's bar and number from their caller. The pointers bound at the
 * start of init have to be there before any other method runs.
 */
#include "game/hub/mainroleinfo.h"

#include <algorithm>

#include "engine/base/utf8.h"
#include "game/core/gametime.h"
#include "game/core/notification.h"
#include "game/player/buffs.h"
#include "game/player/currency.h"
#include "game/player/playerlevel.h"
#include "game/player/profile.h"
#include "game/ui/csbloader.h"
#include "game/ui/outfit.h"
#include "game/ui/screens.h"
#include "game/ui/util/bind.h"
#include "game/ui/util/motion.h"
#include "game/ui/util/placing.h"

namespace game {
using namespace engine;
namespace {

constexpr const char* kDefaultName = "青岚";
constexpr size_t kNameBytes = 18;
constexpr float kNameWidth = 200;
// Parts that showHead switches together, found by their names in the layout.
constexpr const char* kHeadParts[] = {"iconBg",     "icon_zhujue", "heroinfo_4",
                                      "heroinfo_5", "plate_level", "txt_level"};

}  // namespace

void MainRoleInfo::init() {
  layout_ = &addChild(CsbLoader::createNode("ui2/MainEnterScene_RoleInfo.csb"));
  txt_level = &UIUtil::bindWidget<Text>(*layout_, "txt_level");
  txt_name = &UIUtil::bindWidget<Text>(*layout_, "txt_name");
  tiao = &UIUtil::bindWidget<LoadingBar>(*layout_, "tiao");
  tiaoNum = &UIUtil::bindWidget<Text>(*layout_, "tiaoNum");
  countdown = &UIUtil::bindWidget<Text>(*layout_, "countdown");
  ui_tili_back3 = &UIUtil::bindWidget(*layout_, "ui_tili_back3");

  // The cut counts bytes and can split a character: 18 bytes hold six Chinese ones of three bytes
  // each, but a mix with Latin letters may end inside one. Hence the pass through utf8::valid.
  showName(GameDataMgr::isRename() ? utf8::valid(GameDataMgr::record().nickName.substr(0, kNameBytes))
                                   : kDefaultName);
  UIUtil::bindWidget<Widget>(*layout_, "btn_tili").onTouch([](Widget&, Phase phase, const Touch&) {
    if (phase == Phase::Began) Screens::open("app.layer.TiliDlg");
  });
  full_ = CsbLoader::playCsbEffect(*tiao, "SelectLevel1_1_1/SelectLevel1_1_1.csb",
                                   Vec2{tiao->width() / 2 + 2, tiao->height() / 2}, {}, true);

  Node& holder = UIUtil::bindWidget(*layout_, "heroinfo_5");
  // The ring is a child of heroinfo_5, so showHead hides it along with that part.
  ring_ = &holder.add<ProgressSprite>("ui2/heroinfo/heroinfo_5.png");
  ring_->setPosition(holder.width() / 2, holder.height() / 2);
  ring_->setRotation(225);

  // The time stays for two seconds and fades in half a second. Then the empty callback ends tick,
  // which would otherwise go on writing a text that nobody sees.
  countdown->run(sequence(delay(2), fadeOut(0.5), call([this] { onFrame(nullptr); })));
  onFrame([this](double) { tick(); });
  settiaoNum(GameDataMgr::getVit());
  showHead();
  updateUI();
}

void MainRoleInfo::onEnter() {
  const auto update = [this](const Value&) { updateUI(); };
  Notification::addListener(*this, "UPDATE_ROLEINFO_UI", update);
  Notification::addListener(*this, "EVENT_PALYER_LVLUP", update);
}

void MainRoleInfo::tick() {
  if (GameDataMgr::getVit() >= GameDataMgr::getVitMax()) return countdown->setText("00:00");
  countdown->setText(Util::getTimeFormat(GameDataMgr::getVitRemains()));
}

void MainRoleInfo::updateUI() {
  const int level = PlayerDataManager::getPlayerLvl();
  const double needed = PlayerDataManager::getLvlExp(level);
  // A level that needs no experience leaves the ring empty instead of dividing by zero; 50 of 200
  // points give 25.
  ring_->setProgress(needed > 0 ? float(double(PlayerDataManager::getPlayerExp()) / needed * 100) : 0);
  txt_level->setText(std::to_string(level));
  widenSeal();
  showFreeStamina();
}

// More digits need a wider one; it grows to the left, away from the stamina.
void MainRoleInfo::widenSeal() {
  // Measures txt_level, so the new level has to be written first. A text 20 wide gives a seal of
  // 42 with its centre at 24, one 8 wide the least size of 30 with its centre at 30; both end at
  // 45.
  constexpr float kRight = 45, kSide = 30, kMargin = 11;
  Node& seal = UIUtil::bindWidget(*layout_, "plate_level");
  seal.setSize({std::max(kSide, txt_level->width() + 2 * kMargin), kSide});
  for (Node* node : {&seal, static_cast<Node*>(txt_level)}) node->setX(kRight - seal.width() / 2);
}

void MainRoleInfo::settiao(double percent) {
  UIUtil::progressTo(tiao, 0.2, percent);
  showFreeStamina();
}

void MainRoleInfo::settiaoNum(int64_t value) {
  tiaoNum->setText(std::to_string(value) + "/" + std::to_string(GameDataMgr::getVitMax()));
  // The glow goes by the stored stamina, not by the value passed in, which is only written out.
  if (full_) full_->setVisible(GameDataMgr::getVit() >= GameDataMgr::getVitMax());
}

void MainRoleInfo::showFreeStamina() {
  const bool free = PlayerBuffManager::isVitFree();
  tiaoNum->setVisible(!free);
  ui_tili_back3->setVisible(free);
}

void MainRoleInfo::showHead(bool on) {
  if (on)  // she may have changed her clothes meanwhile
    UIUtil::bindWidget<Sprite>(*layout_, "icon_zhujue").setPicture(Outfit().picture("icons/role.png"));
  for (const char* part : kHeadParts) UIUtil::bindWidget(*layout_, part).setVisible(on);
}

void MainRoleInfo::refreshView() {
  const std::string& name = GameDataMgr::record().nickName;
  showName(name.empty() ? kDefaultName : name);
}

// Long ones become smaller rather than run into the buttons.
void MainRoleInfo::showName(std::string_view name) {
  txt_name->setText(name);
  UIUtil::narrow(*txt_name, kNameWidth);
}

}  // namespace game
