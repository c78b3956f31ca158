/*
 * Takes a purchase from the request to the granted goods and keeps the list of orders in a file,
 * so that it outlasts the run. doOnlinePay() stores a Started order and then asks the shell, whose
 * notices turn it Paid or Failed; deliver() hands paid ones to the bound port until confirm()
 * takes them off the list. A change reads the whole list, alters it and stores it under one file
 * lock. bind() and initPayCode() come first: without codes nothing can be ordered, and without a
 * deliver port paid orders just wait.
 */
#include "game/core/purchases.h"

#include <algorithm>

#include "engine/base/log.h"
#include "engine/system/files.h"
#include "engine/system/http.h"
#include "engine/system/saver.h"
#include "engine/system/shell.h"
#include "engine/system/store.h"
#include "game/core/switches.h"
#include "game/core/texts.h"

namespace game {
namespace {

using engine::Value;

constexpr const char* kOrders = "orders";
constexpr size_t kMostFinished = 20;  // failed orders kept for a late notice

// Indexed by Order::State, so the words follow the enum's order. They also stand in saved lists,
// where a changed word would read back as Started.
constexpr const char* kStates[] = {"started", "paid", "failed"};

engine::Saver file() { return {kOrders, buildSetting("recordKey")}; }

Value write(const Order& order) {
  Value v = Value::map();
  v.set("id", order.id);
  v.set("user", order.userId);
  v.set("goods", order.goodsId);
  v.set("code", order.payCode);
  v.set("price", order.price);
  v.set("paytype", order.payType);
  v.set("state", kStates[int(order.state)]);
  return v;
}

Order read(const Value& v) {
  Order order{v["id"].text(),       v["user"].text(),    v["goods"].text(),
              v["code"].text(),     v["price"].number(), int(v["paytype"].integer()),
              Order::State::Started};
  // A state that matches no word leaves the order Started, so a payment's notice can still
  // complete it.
  for (int i = 0; i < 3; ++i)
    if (v["state"].text() == kStates[i]) order.state = Order::State(i);
  return order;
}

Order* find(std::vector<Order>& orders, std::string_view id) {
  const auto it = std::find_if(orders.begin(), orders.end(), [&](const Order& o) { return o.id == id; });
  return it == orders.end() ? nullptr : &*it;
}

}  // namespace

Purchases& purchases() {
  static Purchases purchases;
  return purchases;
}

// Which channel sells what under which code.
void Purchases::initPayCode(std::string_view channelType) {
  using Codes = std::vector<std::pair<std::string, std::string>>;
  // Added to the tables of the three named channels under their own ids; the last table has them
  // as 13 to 16 and returns before that.
  const Codes packs = {{"2201", "2201"}, {"2202", "2202"}, {"2203", "2203"}, {"2204", "2204"}};
  if (channelType == "4399") {
    codes_ = {{"1", "1001"},  {"2", "1002"},  {"3", "1045"}, {"4", "1003"}, {"5", "1046"},
              {"6", "1004"},  {"7", "1005"},  {"8", "1047"}, {"9", "1013"}, {"10", "1014"},
              {"11", "1017"}, {"12", "1018"}, {"13", "1019"}};
  } else if (channelType == "oppo") {
    codes_ = {{"1", "1001"}, {"2", "1002"}, {"3", "1003"}, {"4", "1004"}, {"5", "1005"},
              {"6", "1013"}, {"7", "1014"}, {"8", "1017"}, {"9", "1018"}, {"10", "1019"}};
  } else if (channelType == "xiaomi") {
    codes_ = {{"x1", "1001"}, {"x2", "1002"}, {"x3", "1003"}, {"x4", "1004"}, {"x5", "1005"},
              {"x5", "1013"}, {"x6", "1014"}, {"x7", "1017"}, {"x5", "1018"}, {"x8", "1019"}};
  } else {
    codes_ = {{"1", "1001"},  {"2", "1002"},  {"3", "1045"},  {"4", "1003"},  {"5", "1046"},  {"6", "1004"},
              {"7", "1005"},  {"8", "1047"},  {"9", "1013"},  {"10", "1014"}, {"11", "1017"}, {"0", "1018"},
              {"12", "1019"}, {"13", "2201"}, {"14", "2202"}, {"15", "2203"}, {"16", "2204"}};
    return;
  }
  codes_.insert(codes_.end(), packs.begin(), packs.end());
}

// Empty when the channel doesn't sell the goods, such as 1045 on oppo; doOnlinePay() then stops
// before an order exists.
std::string Purchases::getPayCodeByItemId(std::string_view goodsId) const {
  for (const auto& [code, goods] : codes_)
    if (goods == goodsId) return code;
  return {};
}

std::string Purchases::getItemIdByPayCode(std::string_view payCode) const {
  for (const auto& [code, goods] : codes_)
    if (code == payCode) return goods;
  return {};
}

void Purchases::tell(std::string_view text) const {
  if (ports_.toast) ports_.toast(text);
}

std::string Purchases::userId() const { return ports_.userId ? ports_.userId() : "00000000"; }

void Purchases::wait(bool on) const {
  if (ports_.spinner) ports_.spinner(on);
}

std::vector<Order> Purchases::orders() const {
  std::vector<Order> orders;
  const auto parse = [](const std::string& list) { return Value::parse(list).value_or(Value()); };
  const Value sealed = parse(file().load().value_or("")), open = parse(engine::store().text(kOrders));
  for (const Value& v : sealed.items()) orders.push_back(read(v));
  // Once they stood among the settings, where anybody could write "paid": these wait for the payment's
  // notice.
  for (const Value& v : open.items()) {
    Order order = read(v);
    if (order.state == Order::State::Paid) order.state = Order::State::Started;
    // The sealed list was read first, so its version of an order wins, paid state included.
    if (!find(orders, order.id)) orders.push_back(std::move(order));
  }
  return orders;
}

bool Purchases::store(const std::vector<Order>& orders) const {
  Value list = Value::list();
  // With 23 unpaid orders the count runs 23, 22, 21 and skips three; from 20 down they are kept.
  // Started orders count here as well as failed ones.
  size_t unpaid = size_t(std::count_if(orders.begin(), orders.end(),
                                       [](const Order& o) { return o.state != Order::State::Paid; }));
  for (const auto& order : orders) {
    // The oldest unpaid ones go first; a paid one never does.
    if (order.state != Order::State::Paid && unpaid-- > kMostFinished) continue;
    list.push(write(order));
  }
  // The old entry goes only once the sealed file holds its orders; after a failed save it is still
  // there to be read again.
  if (!file().save(list.write())) return false;
  engine::store().erase(kOrders);
  return true;
}

bool Purchases::doOnlinePay(std::string_view goodsId, double price, std::string_view description,
                            int payType) {
  if (!engine::hasNetwork()) {
    tell("请检查网络连接~");
    return false;
  }
  const std::string code = getPayCodeByItemId(goodsId);
  if (code.empty()) {
    engine::logError("no pay code for goods " + std::string(goodsId));
    tell("支付失败，请重试");
    return false;
  }
  Order order;
  order.userId = userId();
  order.id = order.userId + code + Util::genID(8);
  order.goodsId = std::string(goodsId);
  order.payCode = code;
  order.price = price;
  order.payType = payType;
  {
    // Held from reading to storing, or a change made in between would be overwritten. The block
    // ends it before onBuySuccess() or onBuyFail(), which take the lock themselves.
    const engine::FileLock alone(kOrders);
    auto all = orders();
    all.push_back(order);
    if (!store(all)) return tell("支付失败，请重试"), false;  // nobody would know what was paid for
  }
  // Set before the shell is asked, so a notice that comes during pay() already counts as awaited.
  awaited_ = order.id;
  if (ports_.isFree && ports_.isFree()) return onBuySuccess(order.id), true;
  if (ports_.started) ports_.started(order);
  wait(true);
  // The price goes out in hundredths. Adding a half rounds it: 0.29 * 100 is a little below 29 in
  // a double and would be cut to 28.
  if (engine::shell().pay(order.id, code, int(price * 100 + 0.5), std::string(description))) return true;
  return onBuyFail(order.id), false;
}

int Purchases::getPayType(std::string_view orderId) const {
  auto all = orders();
  const Order* order = find(all, orderId);
  return order ? order->payType : 0;
}

void Purchases::onBuyBegin() {
  if (ports_.blocker) ports_.blocker(true);
}

void Purchases::onBuySuccess(std::string_view orderId) {
  wait(false);
  std::vector<Order> all;
  {
    const engine::FileLock alone(kOrders);
    all = orders();
    Order* order = find(all, orderId);
    // A repeated notice ends here, so it brings no second delivery. A Failed order passes, since
    // its payment may be reported late.
    if (!order || order->state == Order::State::Paid)
      return engine::logWarning("a payment for an order that isn't open: " + std::string(orderId));
    order->state = Order::State::Paid;
    store(all);
  }
  // Runs after the lock is released, so the port may come back to a method that takes it. Earlier
  // paid orders still on the list go along with this one.
  deliver(all, orderId == awaited_ ? orderId : "");
}

void Purchases::onBuyFail(std::string_view orderId) {
  wait(false);
  const engine::FileLock alone(kOrders);
  auto all = orders();
  // Only a Started order can fail: a failure reported after the payment leaves it Paid.
  if (Order* order = find(all, orderId); order && order->state == Order::State::Started) {
    order->state = Order::State::Failed;
    store(all);
  }
  tell("支付失败，请重试");
}

void Purchases::onBuyEnd() {
  wait(false);
  if (ports_.blocker) ports_.blocker(false);
}

void Purchases::onResumeBuy(std::string_view payCode) {
  const std::string goods = getItemIdByPayCode(payCode);
  if (ports_.restore && !goods.empty()) ports_.restore(goods);
  if (ports_.blocker) ports_.blocker(false);
}

void Purchases::deliverPaid() const { deliver(orders(), ""); }

void Purchases::deliver(const std::vector<Order>& orders, std::string_view awaited) const {
  // While the record isn't ready the orders stay Paid in the list, and deliverPaid() brings them
  // later.
  if (!ports_.deliver || (ports_.isRecordReady && !ports_.isRecordReady())) return;
  for (const Order& order : orders)
    if (order.state == Order::State::Paid && order.userId == userId())
      ports_.deliver(order, order.id == awaited);
}

// The one way a paid order leaves the sealed list, as store() drops only unpaid ones. When no id
// matches, nothing is written.
void Purchases::confirm(const std::vector<std::string>& delivered) const {
  if (delivered.empty()) return;
  const engine::FileLock alone(kOrders);
  auto all = orders();
  const auto isDone = [&](const Order& order) {
    return std::find(delivered.begin(), delivered.end(), order.id) != delivered.end();
  };
  if (std::erase_if(all, isDone) > 0) store(all);
}

void Util::orderConfirm() {
  static bool isDone = false;
  // The channel is tested first, so the flag is set only where the call is really made.
  if (engine::shell().channelType() == "nubia" && !std::exchange(isDone, true))
    engine::shell().confirmOrders();
}

}  // namespace game
