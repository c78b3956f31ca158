/*
 * Shows the player's invite code, sends a friend's code to the service and lists invited friends
 * with their tier prizes. The window opens with the entry field shown and asks for the data at
 * once; the answer redraws the hints, the count and the list. A code that is accepted, or refused
 * because the player was invited before, leads to the same request again. Answers may arrive after
 * the window has closed, so what belongs to the player is handled before the window is touched.
 */
#include "game/shop/days/invitedlg.h"

#include "engine/widget/layout.h"
#include "game/core/switches.h"
#include "game/core/texts.h"
#include "game/online/netfunctions.h"
#include "game/player/session.h"
#include "game/shop/days/friendfigure.h"
#include "game/ui/colors.h"
#include "game/ui/goodscard.h"
#include "game/ui/squareicon.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
namespace {

constexpr Size kRow{771, 186};
constexpr const char* kNobody = "你还未邀请过好友~";
constexpr int kGrown = 15;  // a friend of that level has found his way

// Booked by the service, so it is the player's whatever became of the window that asked.
void grantWelcome() {
  // An empty result means that there is nothing to grant, and nothing is shown.
  if (const auto gift = Invites::takeWelcome()) UIUtil::showObtains(*gift);
}

}  // namespace

InviteDlg::InviteDlg() : BaseDlg("ui2/InviteGiftDlg.csb") {
  using namespace UIUtil;
  // Bound before showEntry, which uses the pointer unchecked.
  input_ = &bindWidget<TextField>(*contentnode, "freindkey_input");
  setText(*contentnode, "mykey_txt", GameDataMgr::getLocalInviteId());
  bindTouchEvent_CCBUTTON(*contentnode, "btn_close", [this] { exit(); });
  bindTouchEvent_CCBUTTON(*contentnode, "btn_copy", [] {
    copyStr2Sys(GameDataMgr::getLocalInviteId());
    toast("已复制到粘贴板");
  });
  bindTouchEvent_CCBUTTON(*contentnode, "btn_share", [] {
    shareText("我发现了一款好玩的游戏，快来和我携手共闯江湖！输入邀请码，一起拿奖励!\n" +
              GameDataMgr::getLocalInviteId());
  });
  bindTouchEvent_CCBUTTON(*contentnode, "btn_invite", [this] { invite(); });
  addToast(bindWidget(*contentnode, "street/friend_1"), true, 1.24f);
  addToast(bindWidget(*contentnode, "street/friend_2"), false, 1.24f, kFriendsClothes[0]);
  // Until the service has answered, the player counts as not yet invited.
  showEntry(true);
  requestData();
}

void InviteDlg::requestData() {
  const auto tell = [this](const char* text) {
    Text& hint = UIUtil::bindWidget<Text>(*contentnode, "noinvite_hint");
    hint.setVisible(true);
    hint.setText(text);
  };
  if (switches().CONFIG_GOV_REVIEW) return tell(kNobody);  // nobody would answer
  UIUtil::showLoading();
  // The window is held weakly, because it can close while the request runs. tell keeps a plain
  // this, so it may be called only after the check of self.
  nf::getInviteInfo(kForever, [self = Weak<InviteDlg>(this), tell](const Value& answer) {
    UIUtil::hideLoading();
    const auto info = Invites::read(answer);
    if (info && info->isInvited) grantWelcome();
    // The code from the service fills an empty record only; one already stored is kept. This
    // stands before the check of self so that the code is saved even when the window is gone.
    std::string& own = GameDataMgr::record().invite_code;
    if (own.empty() && info && !info->invite_code.empty()) {
      own = info->invite_code;
      GameDataMgr::save();
    }
    if (!self) return;
    UIUtil::setText(*self->contentnode, "mykey_txt", own);
    info ? self->updateUI(*info) : tell("没有网络，暂时看不到好友");
  });
}

void InviteDlg::showEntry(bool on) {
  for (const char* name : {"freindkey_bg", "freindkey_input", "btn_invite"})
    UIUtil::bindWidget(*contentnode, name).setVisible(on);
  input_->setEnabled(on);
}

void InviteDlg::updateUI(const Invites::Info& info) {
  const int friends = int(info.friends.size());
  // An invited player has no more use for the field, and a full list of friends closes it as well.
  showEntry(!info.isInvited && friends < Invites::kMostFriends);
  Text& hint = UIUtil::bindWidget<Text>(*contentnode, "invited_hint");
  hint.setVisible(info.isInvited);
  hint.setText("你已被" + info.inviter + "邀请");
  if (info.isInvited) {  // the halves of the tally snap together
    Node& half = UIUtil::bindWidget(*contentnode, "tally_2");
    // Only y changes, to 136, and x stays as laid out. A later refresh starts from there, so the
    // half merely shakes again.
    half.run(sequence(ease(Ease::In, engine::moveTo(0.15, {half.x(), 136})), shake(0.2, 3, 3)));
  }
  UIUtil::setText(*contentnode, "remiansnum_txt",
                  std::to_string(std::max(0, Invites::kMostFriends - friends)) + "/10");
  Text& none = UIUtil::bindWidget<Text>(*contentnode, "noinvite_hint");
  none.setVisible(friends == 0);
  none.setText(kNobody);
  createListView(info.friends);
}

// --- friends

void InviteDlg::createListView(const std::vector<Invites::Friend>& friends) {
  // The list is built anew on each refresh, so the old one has to go first or the two would
  // overlap.
  UIUtil::bindWidget(*contentnode, "waiting").setVisible(friends.empty());
  if (list_) list_->removeFromParent();
  auto made = Node::make<ListView>();
  made->setName("list");
  made->setPosition(422, 46);
  made->setSize({775, 520});
  made->setClips(true);
  list_ = &contentnode->addChild(std::move(made), 1);
  // The row maker keeps its own copy of the friends, as the info they came from ends with the
  // answer.
  list_->setRows(friends.size(), kRow,
                 [this, friends](size_t index) { return createListItem(friends[index]); });
}

New<Node> InviteDlg::createListItem(const Invites::Friend& who) {
  auto row = Node::make<Node>();
  row->setSize(kRow);
  Sprite& back = row->add<Sprite>("ui/invite/friend.png");
  back.setPosition(kRow.width / 2, kRow.height / 2);
  back.setZ(-2);
  // The clothes follow from the friend's uuid, so a row made again in the same run looks the same:
  // a hash of 10 gives 10 % 4 = 2, the third entry.
  addFriend(*row, true, 0.6f,
            kFriendsClothes[std::hash<std::string>()(who.uuid) % std::size(kFriendsClothes)])
      .setPosition(74, 52);
  UIUtil::narrow(UIUtil::write(*row, who.name, {78, 30}, 20, kInk), 140);
  if (who.lvl >= kGrown) {
    Sprite& done = row->add<Sprite>("#seal-blank.png");
    done.setName("flag_done");
    // Scales the seal to 34 wide, whatever the picture's size: a width of 68 gives 0.5. The lower
    // bound of 1 prevents a division by zero.
    done.setScale(34 / std::max(done.width(), 1.f));
    done.setPosition(34, 150);
    UIUtil::write(*row, "成", {34, 150}, 20, kCream);
  }
  for (size_t tier = 0; tier < std::size(Invites::kTiers); ++tier) addTier(*row, who, tier);
  return row;
}

// Builds one tier's cell, replacing the one of the same name if the row has it. That lets the
// button's handler redraw single tiers without making the whole row again.
void InviteDlg::addTier(Node& row, const Invites::Friend& who, size_t index) {
  using Invites::State;
  const Invites::Tier& tier = Invites::kTiers[index];
  const std::string name = "tier_" + who.uuid + "_" + std::to_string(tier.lvl);
  if (Node* old = row.child(name)) old->removeFromParent();
  Node& cell = row.add<Node>();
  cell.setName(name);
  // Cells stand 115 apart: index 0 at x 235, index 1 at 350.
  cell.setPosition(120 + 115 * float(index + 1), kRow.height / 2);
  const State state = Invites::stateOf(who, tier);

  // The cord leads from the tier before to this one and shows whether that earlier prize was
  // taken. The first tier has none before it, and index - 1 would wrap around there.
  if (index > 0) {
    const State before = Invites::stateOf(who, Invites::kTiers[index - 1]);
    if (Node* old = row.child("cord_" + name)) old->removeFromParent();
    Sprite& cord =
        row.add<Sprite>(before == State::Taken ? "ui/invite/cord-on.png" : "ui/invite/cord-off.png");
    cord.setName("cord_" + name);
    // About half the spacing of 115 to the left, midway between the two cells.
    cord.setPosition(cell.position() - Vec2{57, 0});
    cord.setZ(-1);
  }
  UIUtil::write(cell, std::to_string(tier.lvl) + "级", {0, 64}, 20, state == State::Open ? kJade : kInk);
  auto& icon = cell.addChild(UIUtil::createIconItem("92000", tier.money, {.noname = true}));
  icon.setScale(0.74f);
  if (state == State::Taken) icon.setEnabled(false);
  // Taken and unreached tiers end with a caption; the button below is for open ones.
  if (state != State::Open) {
    UIUtil::write(cell, state == State::Taken ? "已领取" : "未达成", {0, -68}, 20, kGrey);
    return;
  }
  icon.setChosen(true);
  auto take = styled<Button>("small-red");
  take->setName("btn_" + name);
  take->setSize({98, 38});
  take->setY(-68);
  take->setText("领取", 20);
  take->onClick([this, &row, who, index] {
    const auto prize = Invites::takeTier(who, Invites::kTiers[index]);
    if (!prize) return;
    // Taking a prize alters this tier's cell and the cord of the next, so both are redrawn: index
    // 0 redraws 0 and 1, the last tier itself alone.
    for (size_t each = index; each < std::min(index + 2, std::size(Invites::kTiers)); ++each)
      addTier(row, who, each);
    UIUtil::showObtains(*prize);
  });
  cell.addChild(std::move(take));
}

// --- a friend's code

void InviteDlg::invite() {
  // The checks that need no service come first, so an empty code or the player's own is turned
  // down without a request.
  const std::string code = Util::oneLine(input_->text());
  if (code.empty()) return UIUtil::toast("请填写邀请码");
  if (code == GameDataMgr::getLocalInviteId()) return UIUtil::toast("不能邀请自己");
  if (!UIUtil::checkNetwork()) return;
  nf::inviteFriend(
      kForever,
      [self = Weak<InviteDlg>(this)](const HttpClient::Reply& answer) {
        if (!answer.isFromService || !answer.has("errorcode")) return;  // he may try again
        constexpr const char* refusals[] = {"", "你已经被邀请过了~", "邀请失败请重试~", "最多只可邀请十人~"};
        // A value that is no integer becomes -1, which matches none of the branches below and so
        // changes nothing.
        const int64_t error = answer["errorcode"].integer(-1);
        // The bounds keep the index inside refusals; its slot 0 is a filler, as 0 means success.
        if (error >= 1 && error <= 3) UIUtil::toast(refusals[error]);
        if (error == 0) grantWelcome();
        // Code 1 says that the player was invited before, so the window is out of date and is
        // loaded again, as after a success.
        if (self && (error == 0 || error == 1)) self->requestData();
      },
      code);
}

}  // namespace game
