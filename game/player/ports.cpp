/*
 * Holds the one set of ports and the queue of messages: dispatch and post deliver at once while no
 * Later holds, and otherwise the message waits. The last holder decides, since its send delivers
 * what waits in order of arrival, and its end without send drops it.
 */
#include "game/player/ports.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "game/core/notification.h"
#include "game/player/tell.h"

namespace game {

PlayerPorts& ports() {
  static PlayerPorts ports;
  return ports;
}

namespace tell {
namespace {

struct Message {
  bool posted = false;
  std::string name;
  engine::Value data;
  friend bool operator==(const Message&, const Message&) = default;
};

struct Waiting {
  int holders = 0;
  std::vector<Message> messages;
};

Waiting& waiting() {
  static Waiting waiting;
  return waiting;
}

void send(const Message& m) {
  if (m.posted)
    Notification::postNotification(m.name, m.data);
  else
    gameDispatcher(m.name, m.data);
}

void say(Message m) {
  Waiting& w = waiting();
  if (w.holders == 0) return send(m);
  // An equal message already waiting keeps its place and this one is dropped; the same name with
  // other data still joins the queue.
  if (std::find(w.messages.begin(), w.messages.end(), m) == w.messages.end())
    w.messages.push_back(std::move(m));
}

}  // namespace

void dispatch(std::string_view name, engine::Value data) { say({false, std::string(name), std::move(data)}); }
void post(std::string_view name, engine::Value data) { say({true, std::string(name), std::move(data)}); }

Later::Later() { ++waiting().holders; }

Later::~Later() {
  if (holds_ && --waiting().holders == 0) waiting().messages.clear();
}

void Later::send() {
  holds_ = false;
  if (--waiting().holders > 0) return;
  // The queue is emptied before the first delivery, so a listener that opens a new Later can't
  // disturb the list being walked.
  for (const Message& m : std::exchange(waiting().messages, {})) tell::send(m);
}

}  // namespace tell
}  // namespace game
