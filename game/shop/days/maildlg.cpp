/*
 * Shows the letters in three views of which one is visible: 1 the list, 2 the word that there are
 * none, 3 an open letter. A tap on a row goes through showDetail, which reports the reading, to
 * openMail, which picks between the letter view and the gift window. Answers come late, so letters
 * are passed on by id and looked up again at each step, and the window is held weakly. Changes are
 * made to the stored letters first and then drawn by refreshList and refreshView.
 */
#include "game/shop/days/maildlg.h"

#include "engine/widget/layout.h"
#include "game/core/audio.h"
#include "game/online/netfunctions.h"
#include "game/shop/days/giftrewarddlg.h"
#include "game/shop/days/mailclaim.h"
#include "game/shop/days/mailitem.h"
#include "game/ui/colors.h"
#include "game/ui/depths.h"
#include "game/ui/keeper.h"
#include "game/ui/squareicon.h"
#include "game/ui/uiutil.h"

namespace game {
using namespace engine;
using GameDataMgr::findMail;
using GameDataMgr::Mail;
namespace {

constexpr Size kCell{760, 90};
// Two rows of four; what goes beyond is not drawn.
constexpr size_t kMostIcons = 8;
constexpr float kMiddle = 640;

std::string viewName(int view) { return "view_" + std::to_string(view); }

// How far from the middle the gifts of one row lie; an odd row has its first in the middle.
std::vector<float> rowOf(size_t count, float gap) {
  if (count == 1) return {0};
  // The gap counts from the middle, so a pair with gap 100 stands 200 apart.
  if (count == 2) return {-gap, gap};
  if (count == 3) return {0, -gap, gap};
  // Four have fixed places 130 apart, whatever the gap.
  return {-195, -65, 65, 195};
}

// The service hears of it first; then the letters here change. What she didn't ask for may fail unsaid.
std::function<void(bool)> afterService(std::function<void()> change, bool isAsked = true) {
  // The loading sign appears when the callback is made, not when it runs. Each callback made here
  // must therefore be called once, or the sign stays.
  UIUtil::showLoading();
  return [change = std::move(change), isAsked](bool good) {
    UIUtil::hideLoading();
    if (!good && isAsked) UIUtil::toast("处理邮件失败!请检查你的网络!");
    if (!good) return;
    change();
    GameDataMgr::saveMailData();
    UIUtil::checkMailData();
  };
}

}  // namespace

MailDlg::MailDlg() : BaseDlg("ui2/MailDlg_1.csb"), wnode_(&UIUtil::bindWidget(*contentnode, "view_3/wnode")) {
  UIUtil::bindTouchEvent_CCBUTTON(*contentnode, "btn_close", [this] { exit(); });
  listenBack([this] {  // out of a letter to the others first
    const bool isReading = UIUtil::bindWidget(*contentnode, viewName(3)).isVisible();
    // Back clicks the button itself, so the key and the button share one handler. The one in the
    // letter is made by showDetailView.
    UIUtil::bindWidget<Button>(*contentnode, isReading ? "view_3/wnode/btn_back_list" : "btn_close").click();
  });
  standKeeper(UIUtil::bindWidget(*contentnode, "rider"), {}, {.skeleton = "spine/yizu", .size = 1.72f})
      .setTimeScale(0);  // he holds out the pigeon
  Node& horse = UIUtil::bindWidget(*contentnode, "horse");
  horse.run(forever(sequence(delay(2.5), ease(Ease::SineInOut, rotateTo(0.5, 2)),
                             ease(Ease::SineInOut, rotateTo(0.7, 0)))));
  UIUtil::fetchMails(guarded(*this, [this](bool good) {
    if (!good) return;
    refreshList();
    refreshView();
  }));
}

// --- the list

void MailDlg::refreshList() {
  // The list is built anew each time, so its scroll position is read before the old one goes and
  // put back at the end.
  std::optional<Vec2> place;
  if (list_) {
    place = list_->innerPosition();
    list_->removeFromParent();
  }
  list_ = &UIUtil::bindWidget(*contentnode, "view_1").add<ListView>();
  list_->setName("list");
  list_->setPosition(414, 48);
  list_->setSize({760, 480});
  list_->setClips(true);
  const auto& mails = GameDataMgr::getMailData();
  list_->setRows(mails.size(), kCell, [this](size_t index) {
    auto cell = Node::make<Node>();
    cell->setSize(kCell);
    const auto& mails = GameDataMgr::getMailData();
    // The number of rows was fixed when the list was built. A row asked for after letters were
    // removed gets an empty cell.
    if (index >= mails.size()) return cell;
    Sprite& shelf = cell->add<Sprite>("ui/mail/mail-shelf.png");
    shelf.setPosition(kCell.width / 2, 6);
    // The item holds a copy of the letter, so only the id is passed on and the stored letter is
    // the one that changes.
    cell->add<MailItem>(
            mails[index], [this](const Mail& mail) { showDetail(mail.id); },
            [this](const Mail& mail) { delMail(mail.id); })
        .setPosition(3, 10);
    return cell;
  });
  // Only a list that scrolls gets its old place back. With 90 for a row, five letters make 450 and
  // fit into 480; six make 540.
  if (place && list_->innerSize().height > list_->height()) list_->setInnerPosition(*place);
}

void MailDlg::showView(int view) {
  for (int i = 1; i <= 3; ++i) UIUtil::bindWidget(*contentnode, viewName(i)).setVisible(i == view);
}

void MailDlg::refreshView() {
  showView(GameDataMgr::getMailData().empty() ? 2 : 1);
  UIUtil::checkMailData();
}

void MailDlg::delMail(const std::string& id, bool isAsked) {
  const Mail* mail = findMail(id);
  if (!mail) return;
  // The letter is erased and saved even when the window was closed while the service answered;
  // only the redrawing needs the window.
  const auto forget = [self = Weak<MailDlg>(this), id] {
    std::erase_if(GameDataMgr::getMailData(), [&](const Mail& m) { return m.id == id; });
    GameDataMgr::saveMailData();
    if (!self) return;
    self->refreshList();
    self->refreshView();
  };
  // With status_delete already set the service isn't asked again, and the letter goes at once
  // without the loading sign.
  mail->status_delete == 0 ? dropMail(*mail, afterService(forget, isAsked)) : forget();
}

// --- one letter

void MailDlg::showDetail(const std::string& id) {
  const Mail* mail = findMail(id);
  if (!mail) return;
  // A letter read before opens at once. A new one opens only after the service took note; if that
  // fails it stays closed and unread.
  if (mail->status_read) return openMail(id);
  const auto done = afterService([self = Weak<MailDlg>(this), id] {
    if (Mail* read = findMail(id)) read->status_read = 1;
    if (self) self->openMail(id);
  });
  nf::handleMailData(
      kForever, [done](const Value& answer) { done(answer["error_code"].integer() == 1); }, id, true, false,
      false);
}

void MailDlg::openMail(const std::string& id) {
  // The rows are rebuilt now so that the list already shows the letter as read when the player
  // goes back to it.
  refreshList();
  const Mail* mail = findMail(id);
  if (!mail) return;
  // View 3 isn't shown in this case: the gift window opens above the list.
  if (giftKindOf(*mail) != GiftKind::None && mail->status_get == 0) return openGift(*mail);
  showView(3);
  showDetailView(*mail);
}

void MailDlg::showDetailView(const Mail& mail) {
  audio::playSound(AudioUtil::sound.at(34));
  // Takes away the back button, the gifts and the claim button of the letter opened before.
  wnode_->removeChildren();
  const bool hasGift = mail.hasGift();
  auto& text = UIUtil::bindWidget<ScrollView>(*contentnode, "view_3/msglist");
  // Both layouts share their upper edge: 352 + 176 and 122 + 406 are 528. With a gift, the text
  // gives up the lower part to the icons.
  text.setPosition(392, hasGift ? 352 : 122);
  text.setSize({526, hasGift ? 176.f : 406.f});
  text.inner().removeChildren();
  Label& msg = text.inner().add<Label>("", 26.f);
  msg.setName("msg");
  msg.setColor(kInk);
  msg.setBox(520);
  msg.setLineHeight(44);
  msg.setText(mail.content);
  // The order matters: the label knows its height once the text is set, the inner area takes its
  // size from that, and the text then hangs from the top of the area.
  text.setInnerSize({526, msg.height()});
  msg.setAnchor(0, 1);
  msg.setPosition(0, text.innerSize().height);
  text.jumpToTop();

  auto back = styled<Button>("back");
  back->setName("btn_back_list");
  back->setPosition(382, 98);
  // Switching the view is enough, as openMail rebuilt the list before the letter was shown.
  back->onClick([this] { showView(1); });
  wnode_->addChild(std::move(back));
  if (!hasGift) return;

  Sprite& rule = wnode_->add<Sprite>("#divider.png");
  rule.setScale(0.92f);
  rule.setPosition(kMiddle, 334);
  const GiftKind kind = giftKindOf(mail);
  // Letters with a fixed gift come here only after it was taken, since openMail sends the others
  // to openGift. Their data names just a token, so the goods themselves are looked up.
  layoutIcons(kind == GiftKind::None ? parseItemStr(mail.exchange_data) : fixedGift(kind));
  // A gift already taken is still shown, but without a button.
  if (mail.status_get) return;
  auto take = styled<Button>("red");
  take->setName("btn_claim");
  take->setSize({230, 60});
  take->setText("领取奖励");
  take->setPosition(kMiddle, 100);
  take->onClick([this, id = mail.id] { claim(id); });
  wnode_->addChild(std::move(take));
}

void MailDlg::layoutIcons(const Rewards& rewards) {
  // One entry without an id or a positive number leaves the whole gift undrawn, not only that
  // entry.
  for (const Reward& reward : rewards)
    if (reward.id.empty() || reward.num <= 0) return;
  // Up to four stay in one row, 5 and 6 put three above, 7 and 8 put four above. Five gifts thus
  // give 3 + 2, and the lower two lie at 640 - 75 = 565 and 640 + 75 = 715.
  const size_t count = std::min(rewards.size(), kMostIcons), upper = count <= 4 ? count : count >= 7 ? 4 : 3;
  for (size_t i = 0; i < count; ++i) {
    const bool isLower = i >= upper;
    const float x = isLower ? rowOf(count - upper, count == 5   ? 75
                                                   : count == 7 ? 130
                                                                : 150)[i - upper]
                            : rowOf(upper, upper == 2 ? 100 : 150)[i];
    const bool isOneRow = count <= kMostIcons / 2;
    Node& icon =
        wnode_->addChild(UIUtil::createIconItem(rewards[i].id, rewards[i].num, {.noname = !isOneRow}));
    icon.setScale(isOneRow ? 0.9f : 0.72f);
    icon.setPosition(kMiddle + x, isOneRow ? 248.f : isLower ? 182.f : 282.f);
  }
}

void MailDlg::claim(const std::string& id) {
  const Mail* mail = findMail(id);
  if (!mail) return;
  auto* button = wnode_->find<Button>("btn_claim");
  // Off while the service is asked, so that a second tap doesn't start another claim.
  if (button) button->setEnabled(false);
  UIUtil::showLoading();
  claimMail(*mail,
            [self = Weak<MailDlg>(this), button = Weak<Button>(button)](Claim end, const Rewards& things) {
              UIUtil::hideLoading();
              // After a refusal the button stays off until the letter is opened again, which makes
              // a new one.
              if (button && end != Claim::Refused) button->setEnabled(true);
              if (end == Claim::NoAnswer) return UIUtil::toast("领取奖励失败!请检查你的网络!");
              if (end == Claim::Refused) return UIUtil::toast("领取奖励出现错误!");
              if (end == Claim::NoRoom) return;
              if (self) {
                self->refreshList();
                self->refreshView();  // other letters may hold gifts as well
                Node& pigeon = UIUtil::bindWidget(*self->contentnode, "pigeon");
                pigeon.run(jumpBy(0.4, {}, 18, 2));
              }
              // Outside the check for the window: the goods have been granted by now and are shown
              // even if the player closed the letters.
              if (!things.empty()) UIUtil::showObtains(things);
            });
}

// Gifts of friends and of the family have a window of their own.
void MailDlg::openGift(const Mail& mail) {
  Scene* scene = director().running();
  if (!scene) return;
  auto sure = [self = Weak<MailDlg>(this), id = mail.id](GiftRewardDlg& dialog) {
    // The gift window may stand open for a while, so the letter is looked up again when the player
    // agrees. Without a letter or a network nothing is sent and the window stays.
    const Mail* mail = findMail(id);
    if (!mail || !UIUtil::checkNetwork()) return;
    UIUtil::showLoading();
    claimMail(*mail, [self, id, dialog = Weak<GiftRewardDlg>(dialog)](Claim end, const Rewards& things) {
      UIUtil::hideLoading();
      if (end == Claim::NoAnswer) return UIUtil::toast("领取奖励失败!请检查你的网络!");
      if (end == Claim::Refused) return UIUtil::toast("你已领取过该奖励");
      if (end == Claim::NoRoom) return;
      // Only a gift that was given closes the window; the returns above leave it open for another
      // try.
      if (dialog) dialog->removeFromParent();
      if (!things.empty()) UIUtil::showObtains(things);
      if (!self) return;
      self->refreshList();  // it may stay for now
      // The player didn't ask for this, so a failure is not announced. The letter then stays in
      // the list with a basket, by which it can be removed later.
      self->delMail(id, false);
    });
  };
  scene->addChild(Node::make<GiftRewardDlg>(giftKindOf(mail), std::move(sure)), depth::kLevelUp);
}

}  // namespace game
