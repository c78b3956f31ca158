/*
 * Registers a maker for each of these screens under the name by which Screens is asked for it.
 * Most names stand for one class that is built from the arguments alone. The task item and the two
 * gift dialogs need a maker of their own, as they take single values out of the arguments.
 */
#include "game/shop/days/dayscreens.h"

#include "game/shop/days/flywordsinputdlg.h"
#include "game/shop/days/giftrewarddlg.h"
#include "game/shop/days/invitedlg.h"
#include "game/shop/days/logingiftdlg.h"
#include "game/shop/days/lotterylayer.h"
#include "game/shop/days/maildlg.h"
#include "game/shop/days/signindlg.h"
#include "game/shop/days/taskdlg.h"
#include "game/shop/days/taskitem.h"
#include "game/ui/screens.h"

namespace game {

void addDayScreens() {
  Screens::add<LotteryLayer>("app.layer.LotteryLayer");
  Screens::add<SignInDlg>("app.layer.SignInDlg");
  Screens::add<TaskDlg>("app.layer.TasKDlg");
  Screens::add<MailDlg>("app.layer.MailDlg");
  Screens::add<LoginGiftDlg>("app.layer.LoginGiftDlg");
  Screens::add<InviteDlg>("app.layer.InviteDlg");
  Screens::add<FlyWordsInputDlg>("app.layer.FlyWordsInputDlg");
  Screens::add("app.item.TaskItem", [](const ScreenArguments& arguments) {
    auto item = engine::Node::make<TaskItem>(arguments["id"].text());
    item->setPosition(360, 300);
    return item;
  });
  // Makes one maker for each kind of gift. The kind is captured by value, because the maker runs
  // long after this call has ended.
  const auto gift = [](GiftKind kind) {
    return [kind](const ScreenArguments& arguments) {
      return engine::Node::make<GiftRewardDlg>(kind, nullptr, arguments.callback("canclefunc"));
    };
  };
  Screens::add("app.layer.FriendRewardDlg", gift(GiftKind::Friend));
  Screens::add("app.layer.FamilyRewardDlg", gift(GiftKind::Family));
}

}  // namespace game
