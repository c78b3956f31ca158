// Orders for real money. An order is written down before the shell is asked for the payment, and what was
// paid for is delivered exactly once: also when the notice comes after a restart, as soon as the player's
// record is loaded.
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
  enum class State { Started, Paid, Failed } state = State::Started;
};

class Purchases {
 public:
  // What the flow needs of the rooms above; each is optional.
  struct Ports {
    std::function<std::string()> userId;
    std::function<bool()> isRecordReady;
    // Grants the goods and stores the record. False: not now, asked again later.
    std::function<bool(const Order&)> deliver;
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
  bool doOnlinePay(std::string_view goodsId, double price, std::string_view description);

  // The shell's notices.
  void onBuyBegin();
  void onBuySuccess(std::string_view orderId);
  void onBuyFail(std::string_view orderId);
  void onBuyEnd();
  void onResumeBuy(std::string_view payCode);  // bought once, on another device

  void deliverPaid();  // after the record was loaded
  std::vector<Order> orders() const;

 private:
  void store(const std::vector<Order>& orders) const;
  void tell(std::string_view text) const;
  void wait(bool on) const;
  std::string userId() const;
  Ports ports_;
  std::vector<std::pair<std::string, std::string>> codes_;  // pay code, goods id
};

Purchases& purchases();

}  // namespace game
