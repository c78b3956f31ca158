// Orders for real money. An order is written down before the shell is asked for the payment. Once it is paid
// for it stays so until a later login finds it among the delivered ones in the service's record: should that
// record be lost, or another device's take its place, it is delivered again. The list is sealed as the record
// is.
#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/value.h"

namespace game {

struct Order {
  std::string id;      // transaction id
  std::string userId;  // who ordered: others who log in here get nothing of it
  std::string goodsId;
  std::string payCode;
  double price = 0;
  int payType = 0;  // 21 Alipay, 22 WeChat Pay; 0: the store's own way
  enum class State { Started, Paid, Failed } state = State::Started;
};

class Purchases {
 public:
  // What the flow needs of the rooms above; each is optional.
  struct Ports {
    std::function<std::string()> userId;
    std::function<bool()> isRecordReady;
    // Grants the goods and stores the record, unless that lists the order already. `isAwaited`: it was
    // ordered just now, and who sold it shows what comes.
    std::function<void(const Order&, bool isAwaited)> deliver;
    std::function<void(std::string_view goodsId)> restore;  // grants it unless the player has it
    std::function<bool()> isFree;                           // no pay desk: developers, test packages
    std::function<void(const Order&)> started;              // for the statistics
    std::function<void(bool on)> spinner;
    std::function<void(bool on)> blocker;  // covers the screen while the shell's own dialog is open
    std::function<void(std::string_view)> toast;
  };
  void bind(Ports ports) { ports_ = std::move(ports); }

  void initPayCode(std::string_view channelType);
  std::string getPayCodeByItemId(std::string_view goodsId) const;
  // The first goods of that code: a hint only, an order names its own goods.
  std::string getItemIdByPayCode(std::string_view payCode) const;

  // False when nothing was started; the player has been told why.
  bool doOnlinePay(std::string_view goodsId, double price, std::string_view description, int payType = 0);
  int getPayType(std::string_view orderId) const;

  // The shell's notices.
  void onBuyBegin();
  void onBuySuccess(std::string_view orderId);
  void onBuyFail(std::string_view orderId);
  void onBuyEnd();
  void onResumeBuy(std::string_view payCode);  // bought once, on another device

  void deliverPaid() const;  // after the record was loaded
  // A login found a record on the service that lists these as delivered.
  void confirm(const std::vector<std::string>& delivered) const;
  std::vector<Order> orders() const;

 private:
  bool store(const std::vector<Order>& orders) const;
  void deliver(const std::vector<Order>& orders, std::string_view awaited) const;
  void tell(std::string_view text) const;
  void wait(bool on) const;
  std::string userId() const;
  Ports ports_;
  std::string awaited_;                                     // the newest order of this run
  std::vector<std::pair<std::string, std::string>> codes_;  // pay code, goods id
};

Purchases& purchases();

namespace Util {
void orderConfirm();  // once a run, for the one store that asks for it
}

}  // namespace game
