// Paying and getting in one step. A transaction lists what is taken, what is given, which marks are set and
// what is counted; commit checks everything, applies everything in that order, saves once and then tells the
// listeners. Every shop, claim, draw and reward goes through one, so nothing is ever half paid. The second
// click of a double one pays nothing more.
//
//   Transaction("shop").cost(ID_YB, 60).give("31101", 5).mark([](SaveRecord& r) { ... }).commit()
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "game/player/deeds.h"
#include "game/player/record.h"

namespace game {

class Transaction {
 public:
  struct Outcome {
    bool ok = false;
    ItemId lacking = {};   // the first cost that could not be paid
    std::string why = {};  // the condition that did not hold
    Rewards got = {};      // what was given; pieces under their full ids
    explicit operator bool() const { return ok; }
  };

  // `source` and `from` only name the deal in the statistics.
  explicit Transaction(std::string source = "unkown", std::string from = "");

  Transaction& cost(const ItemId& id, int64_t num);
  Transaction& cost(const Rewards& items);
  // Entries without an id or with a count below 1 are left out with a line in the log.
  Transaction& give(const ItemId& id, int64_t num = 1);
  Transaction& give(const Rewards& items);
  Transaction& mark(std::function<void(SaveRecord&)> change);
  Transaction& count(Deed deed, int64_t times = 1);
  Transaction& need(bool holds, std::string why);  // a condition of the deal
  Transaction& room(int cells = 1);                // free cells in the bag, or it is refused
  Transaction& bought(double price, std::string currency = "铜钱");  // a purchase in the statistics
  Transaction& bought(const Reward& price);
  // Real money or a code was spent on it: on the disk and uploaded before commit returns.
  Transaction& paid();

  Outcome check() const;
  Outcome commit();

 private:
  void take(const Reward& cost);
  void put(const Reward& item, int64_t coin, int64_t money, Rewards& got);

  std::string source_, from_, currency_ = "铜钱";
  double price_ = 1;
  bool gives_ = false, bought_ = false, paid_ = false;
  int cells_ = 0;
  std::string refused_;
  Rewards costs_, goods_;
  std::vector<std::function<void(SaveRecord&)>> marks_;
  std::vector<std::pair<Deed, int64_t>> deeds_;
};

}  // namespace game
