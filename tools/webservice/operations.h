// What the service answers: each operation has its path, the fields that its signature covers, and a
// function. Whoever can't sign gets nothing at all.
#pragma once
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

#include "tools/webservice/database.h"
#include "tools/webservice/httpserver.h"

namespace webservice {

struct Keys {
  std::string api, secret;
  bool sign(const Value& asked,
            const std::vector<std::string_view>& fields) const;  // whether it is signed well
};

// What an operation works with.
struct Desk {
  Database& players;
  double now = 0;
};

struct Operation {
  std::string_view path;                       // below /interface
  std::vector<std::string_view> signedFields;  // in this order, after the key and before the secret
  Value (*run)(Desk&, const Value& asked);
  bool isSigned = true;
};

// One list a family.
std::vector<Operation> accountOperations();
std::vector<Operation> recordOperations();
std::vector<Operation> messageOperations();
// What came to /interface itself.
Value answerFirstGeneration(Desk& desk, const Keys& keys, const Value& asked);

class Operations {
 public:
  Operations(const std::string& folder, Keys keys);
  Reply answer(std::string_view path, const std::string& body, double now);
  struct Step {
    std::string name;
    int64_t players;
  };
  std::vector<Step> funnel();  // how many players came how far in their first hours, in that order
  // For plays: a ban, a gift code, a switch, a notice, a mail, a friend, another device. Gives what was
  // wrong.
  std::string command(const std::string& name, const std::vector<std::string>& words, double now);

 private:
  std::mutex mutex_;
  Database players_;
  Keys keys_;
  std::vector<Operation> all_;
};

Value code(int errorCode);  // {"error_code": …}
// A player's; the empty value when there is none that can be read.
Value heldRecord(Database& players, const Value& uuid);
// With a gift for her alone. The same code writes no second one, whatever became of the first.
void writeLetter(Desk& desk, const Value& uuid, const std::string& code, const std::string& gift,
                 const std::string& words);
void writeFromFriends(Desk& desk, const Value& uuid);  // what her victories have earned, and then a letter a day

}  // namespace webservice
