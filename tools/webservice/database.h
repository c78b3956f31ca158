// The players' file. It is written through at once, so that killing the service costs nobody anything.
#pragma once
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/value.h"

struct sqlite3;

namespace webservice {

using engine::Value;

class Database {
 public:
  explicit Database(const std::string& file);  // throws std::runtime_error, as run() does
  ~Database();
  Database(const Database&) = delete;
  Database& operator=(const Database&) = delete;

  // Rows as maps by column. Values go in by "?", never into the text.
  std::vector<Value> run(std::string_view sql, std::initializer_list<Value> values = {});
  Value first(std::string_view sql,
              std::initializer_list<Value> values = {});  // the empty value without a row
  int64_t lastId() const;
  int changes() const;  // rows that the last statement touched

  // All or nothing: undone unless done() was reached.
  class Change {
   public:
    explicit Change(Database& database) : database_(database) { database_.run("BEGIN IMMEDIATE"); }
    ~Change();
    void done();

   private:
    Database& database_;
    bool done_ = false;
  };

 private:
  sqlite3* handle_ = nullptr;
};

}  // namespace webservice
