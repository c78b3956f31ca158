/*
 * Opens an SQLite file, sets up its tables and runs statements with bound values, handing rows
 * back as maps from column name to value. first and Change go through run, and a statement that
 * fails there is thrown as a runtime_error. A Change is rolled back when it goes out of scope
 * without done having succeeded. lastId and changes speak of the latest write on this connection,
 * so they have to be asked before the next one.
 */
#include "tools/webservice/database.h"

#include <sqlite3.h>

#include <chrono>
#include <cmath>
#include <memory>
#include <stdexcept>
#include <thread>

namespace webservice {
namespace {

// Runs each time a file is opened, so every statement must bear repeating. IF NOT EXISTS leaves an
// old table as it is: a column added here doesn't reach files made before. foreign_keys holds for
// one connection only and must be switched on each time. The ranking index contains all four
// columns of ranks, so a list sorted by value can be read from it alone.
constexpr const char* kTables = R"(
PRAGMA journal_mode = WAL;
PRAGMA foreign_keys = ON;
CREATE TABLE IF NOT EXISTS players (
  uuid INTEGER PRIMARY KEY AUTOINCREMENT,
  channel TEXT NOT NULL, account_id TEXT NOT NULL UNIQUE, device_id TEXT NOT NULL,
  salt TEXT NOT NULL DEFAULT '', password TEXT NOT NULL DEFAULT '',
  tel TEXT UNIQUE, nickname TEXT UNIQUE, level INTEGER NOT NULL DEFAULT 1,
  invited_by INTEGER REFERENCES players, blocked INTEGER NOT NULL DEFAULT 0, since REAL NOT NULL);
CREATE TABLE IF NOT EXISTS saves (uuid INTEGER PRIMARY KEY REFERENCES players, data TEXT NOT NULL, at REAL NOT NULL);
CREATE TABLE IF NOT EXISTS ranks (
  uuid INTEGER REFERENCES players, kind INTEGER, level INTEGER, value REAL, PRIMARY KEY (uuid, kind)) WITHOUT ROWID;
DROP INDEX IF EXISTS best;
CREATE INDEX IF NOT EXISTS ranking ON ranks (kind, value DESC, uuid, level);
CREATE TABLE IF NOT EXISTS mails (
  mail_id INTEGER PRIMARY KEY, date TEXT, content TEXT, foruuid INTEGER REFERENCES players, status_read INTEGER DEFAULT 0,
  status_get INTEGER DEFAULT 0, status_delete INTEGER DEFAULT 0, exchange_code TEXT, exchange_data TEXT);
CREATE TABLE IF NOT EXISTS codes (code TEXT PRIMARY KEY, type TEXT, pack_data TEXT, foruuid INTEGER);
CREATE TABLE IF NOT EXISTS signs (uuid INTEGER, month TEXT, signdata TEXT, PRIMARY KEY (uuid, month)) WITHOUT ROWID;
CREATE TABLE IF NOT EXISTS bullets (
  sid INTEGER PRIMARY KEY, screen TEXT, uuid INTEGER, level TEXT, msg TEXT, relative_time REAL);
CREATE TABLE IF NOT EXISTS votes (
  uuid INTEGER, commentedid INTEGER, rankid INTEGER, day TEXT, PRIMARY KEY (uuid, commentedid, rankid, day)) WITHOUT ROWID;
CREATE TABLE IF NOT EXISTS complaints (uuid INTEGER, msg TEXT, at REAL);
CREATE TABLE IF NOT EXISTS events (
  event TEXT, device TEXT, times INTEGER DEFAULT 1, PRIMARY KEY (event, device)) WITHOUT ROWID;
CREATE TABLE IF NOT EXISTS devices (
  uid TEXT PRIMARY KEY, name TEXT NOT NULL, data TEXT, jjc INTEGER DEFAULT 0, tower INTEGER DEFAULT 0) WITHOUT ROWID;
CREATE TABLE IF NOT EXISTS settings (name TEXT PRIMARY KEY, value TEXT) WITHOUT ROWID;
CREATE TABLE IF NOT EXISTS checkcodes (tel TEXT PRIMARY KEY, code TEXT, at REAL, tries INTEGER DEFAULT 0);
)";

// Lets a unique_ptr finalize the statement on every way out of run, exceptions included.
struct Finalize {
  void operator()(sqlite3_stmt* s) const { sqlite3_finalize(s); }
};

}  // namespace

Database::Database(const std::string& file) {
  // Two games may start at once, each with a service of its own on the same file. Who finds it just being
  // made is refused at once, whatever his patience.
  int end = sqlite3_open(file.c_str(), &handle_);
  // Lets SQLite wait up to three seconds for a lock held by another connection before it reports
  // SQLITE_BUSY.
  if (end == SQLITE_OK) end = sqlite3_busy_timeout(handle_, 3000);
  for (int tries = 0; tries < 100; ++tries) {
    if (end == SQLITE_OK) end = sqlite3_exec(handle_, kTables, nullptr, nullptr, nullptr);
    if (end != SQLITE_BUSY) break;
    std::this_thread::sleep_for(std::chrono::milliseconds(30));
    end = SQLITE_OK;
  }
  if (end != SQLITE_OK) {
    // The message belongs to the handle and must be copied before closing. The handle is closed
    // here because a constructor that throws gets no destructor call.
    const std::string why = sqlite3_errmsg(handle_);
    sqlite3_close(handle_);
    throw std::runtime_error(file + ": " + why);
  }
}

Database::~Database() { sqlite3_close(handle_); }

// Prepares, binds and steps one statement. SQLite compiles only the first one in the text, which
// is why kTables goes through sqlite3_exec instead.
std::vector<Value> Database::run(std::string_view sql, std::initializer_list<Value> values) {
  sqlite3_stmt* prepared = nullptr;
  if (sqlite3_prepare_v2(handle_, sql.data(), int(sql.size()), &prepared, nullptr) != SQLITE_OK)
    throw std::runtime_error(sqlite3_errmsg(handle_));
  const std::unique_ptr<sqlite3_stmt, Finalize> statement(prepared);
  int place = 0;
  for (const Value& v : values) {
    // SQLite counts places from 1. A value meant for ?1 is given once, however often ?1 appears.
    ++place;
    if (v.isNone()) {
      sqlite3_bind_null(prepared, place);
    } else if (v.isText()) {
      const std::string text = v.text();
      // SQLITE_TRANSIENT makes SQLite copy the text, which is gone by the time the statement is
      // stepped.
      sqlite3_bind_text(prepared, place, text.data(), int(text.size()), SQLITE_TRANSIENT);
    } else if (const double n = v.number(); n == std::floor(n) && std::abs(n) < 1e15) {
      // Whole numbers go in as integers, so that 3.0 put into a TEXT column reads "3" and not
      // "3.0", while 2.5 stays a real. Below 1e15 a double holds every whole number exactly.
      sqlite3_bind_int64(prepared, place, int64_t(n));
    } else {
      sqlite3_bind_double(prepared, place, n);
    }
  }
  std::vector<Value> rows;
  int state = 0;
  while ((state = sqlite3_step(prepared)) == SQLITE_ROW) {
    Value row = Value::map();
    for (int i = 0; i < sqlite3_column_count(prepared); ++i) {
      Value cell;
      if (const int type = sqlite3_column_type(prepared, i); type == SQLITE_TEXT)
        cell = std::string(reinterpret_cast<const char*>(sqlite3_column_text(prepared, i)),
                           size_t(sqlite3_column_bytes(prepared, i)));
      else if (type != SQLITE_NULL)
        cell = sqlite3_column_double(prepared, i);
      // A NULL column leaves its cell an empty Value, and integers come back as doubles, exact up
      // to 2^53.
      row.set(sqlite3_column_name(prepared, i), std::move(cell));
    }
    rows.push_back(std::move(row));
  }
  // Anything but SQLITE_DONE is a failure, such as a broken UNIQUE rule, and the rows read so far
  // are dropped.
  if (state != SQLITE_DONE) throw std::runtime_error(sqlite3_errmsg(handle_));
  return rows;
}

// Runs the statement to its end and keeps one row. Without any it gives an empty Value, which
// callers tell from a row by isMap().
Value Database::first(std::string_view sql, std::initializer_list<Value> values) {
  std::vector<Value> rows = run(sql, values);
  return rows.empty() ? Value() : std::move(rows.front());
}

int64_t Database::lastId() const { return sqlite3_last_insert_rowid(handle_); }
// Counts the rows of the last INSERT, UPDATE or DELETE; a SELECT in between leaves the number as
// it was.
int Database::changes() const { return sqlite3_changes(handle_); }

void Database::Change::done() {
  database_.run("COMMIT");
  // Set only after COMMIT went through. If that throws, the destructor still rolls back.
  done_ = true;
}

Database::Change::~Change() {
  if (done_) return;
  // A destructor must not let an exception out: while another one is under way, that would end the
  // program.
  try {
    database_.run("ROLLBACK");
  } catch (const std::exception&) {  // the fault that led here has ended it already
  }
}

}  // namespace webservice
