/*
 * Sends HTTP requests with libcurl and brings the answers back on the game's thread. request()
 * gives each one a number, leaves its callbacks in waiting() and hands a Transfer that knows only
 * the number to the Line, whose own thread drives the transfers on one multi handle. A finished
 * answer is posted to the director, and deliver() looks the number up again, so a cancelled
 * request finds nobody. While the clock is driven by hand the Line is left out, and the whole
 * transfer runs inside a posted call.
 */
#include "engine/system/http.h"

#include <curl/curl.h>

#include <algorithm>
#include <map>
#include <memory>
#include <mutex>
#include <stop_token>
#include <thread>

#include "engine/base/clock.h"
#include "engine/scene/director.h"
#include "engine/system/files.h"

namespace engine {
namespace {

// One request on its way. Knows nothing of who waits for the answer.
class Transfer {
 public:
  Transfer(uint64_t id, HttpRequest request, std::function<void(uint64_t, uint64_t)> progress)
      : id_(id), request_(std::move(request)), progress_(std::move(progress)), easy_(curl_easy_init()) {
    // Options point into the member, since the parameter has been moved from by now. libcurl
    // copies the address and the method but not the body, so request_ has to stay unchanged while
    // the transfer runs.
    const auto& r = request_;
    set(CURLOPT_URL, r.address.c_str());
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    set(CURLOPT_FOLLOWLOCATION, 1L);
    set(CURLOPT_MAXREDIRS, 5L);
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_QUICK_EXIT, 1L);  // a name that is looked up for long doesn't hold the game
    // With silence 20 the connection must stand within 20 seconds, and the transfer ends once it
    // has stayed below one byte a second for 20 seconds. There is no limit on the whole.
    if (r.silence > 0) {
      set(CURLOPT_CONNECTTIMEOUT, long(r.silence));
      set(CURLOPT_LOW_SPEED_TIME, long(r.silence));
      set(CURLOPT_LOW_SPEED_LIMIT, 1L);
    } else {
      // libcurl takes 0 as no limit at all, so the least is one millisecond and the most a day:
      // 2.5 seconds become 2500, 0 becomes 1.
      const long milliseconds = long(std::clamp(r.seconds, 0.001, 24 * 3600.0) * 1000);
      set(CURLOPT_TIMEOUT_MS, milliseconds);
      set(CURLOPT_CONNECTTIMEOUT_MS, milliseconds);
    }
    if (r.method == "HEAD") {
      set(CURLOPT_NOBODY, 1L);
    } else if (!r.body.empty() || r.method == "POST") {
      set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(r.body.size()));
      set(CURLOPT_POSTFIELDS, r.body.data());
    }
    // POSTFIELDS has already made this a POST; this changes only the word that is sent, as for a
    // PUT with a body.
    if (r.method != "HEAD" && r.method != "GET") set(CURLOPT_CUSTOMREQUEST, r.method.c_str());
    headers_ = curl_slist_append(headers_, "Expect:");  // no second's wait for servers that don't know it
    for (const auto& [name, value] : r.headers) {
      // libcurl sends a header without a value only when it is written "Name;", while "Name:"
      // would take the header out.
      const std::string line = name + (value.empty() ? ";" : ": " + value);
      // A line break would begin another header, so such a pair is left out whole and the others
      // still go.
      if (line.find_first_of("\r\n") == std::string::npos)
        headers_ = curl_slist_append(headers_, line.c_str());
    }
    set(CURLOPT_HTTPHEADER, headers_);
    set(CURLOPT_WRITEFUNCTION, &Transfer::take);
    set(CURLOPT_WRITEDATA, this);
    set(CURLOPT_ERRORBUFFER, error_);
    set(CURLOPT_PRIVATE, this);
    if (progress_) {
      set(CURLOPT_NOPROGRESS, 0L);
      set(CURLOPT_XFERINFOFUNCTION, &Transfer::tell);
      set(CURLOPT_XFERINFODATA, this);
    }
  }
  // The handle holds this object's address and that of error_, so a Transfer stays where it was
  // made.
  Transfer(const Transfer&) = delete;
  Transfer& operator=(const Transfer&) = delete;
  ~Transfer() {
    // The handle goes first, because it still refers to the header list.
    curl_easy_cleanup(easy_);
    curl_slist_free_all(headers_);
  }

  uint64_t id() const { return id_; }
  CURL* easy() const { return easy_; }

  // To be called once, after the transfer has ended, because it moves the body out. The status is
  // passed on even after a failure and is 0 when no response came.
  HttpAnswer answer(CURLcode code) {
    HttpAnswer a;
    long status = 0;
    curl_easy_getinfo(easy_, CURLINFO_RESPONSE_CODE, &status);
    a.status = int(status);
    a.completed = code == CURLE_OK;
    if (!a.completed) {
      // When take() stops a transfer libcurl reports only a write error, so the real reason comes
      // first, then the detailed text, then the general one.
      a.error = tooLong_ ? "the answer is too long" : *error_ ? error_ : curl_easy_strerror(code);
    } else if (!request_.toFile.empty() && status >= 200 && status < 300) {
      // Only a 2xx answer reaches the file; the page of a 404 goes into the body instead, and the
      // file isn't touched. The write happens on the thread that ran the transfer.
      a.completed = files().write(request_.toFile, body_);
      if (!a.completed) a.error = "can't write " + request_.toFile;
    } else {
      a.body = std::move(body_);
    }
    return a;
  }

 private:
  template <class T>
  void set(CURLoption option, T value) {
    curl_easy_setopt(easy_, option, value);
  }
  static size_t take(char* bytes, size_t, size_t count, void* self) {
    auto& t = *static_cast<Transfer*>(self);
    // An answer of exactly the permitted length still passes. Returning fewer bytes than were
    // given makes libcurl end the transfer.
    t.tooLong_ = t.body_.size() + count > t.request_.most;
    if (t.tooLong_) return 0;
    t.body_.append(bytes, count);
    return count;
  }
  static int tell(void* self, curl_off_t all, curl_off_t got, curl_off_t, curl_off_t) {
    auto& t = *static_cast<Transfer*>(self);
    // Reports come at each hundredth, but at least 16384 bytes apart: for 10,000,000 bytes the
    // step is 100,000. The last bytes are reported even if they make less than a step. The total
    // is 0 while the length is unknown.
    const curl_off_t step = std::max<curl_off_t>(all / 100, 16384);
    if (got >= t.told_ + step || (got > t.told_ && got == all)) {
      t.told_ = got;
      t.progress_(uint64_t(got), uint64_t(all));
    }
    return 0;
  }

  uint64_t id_;
  HttpRequest request_;
  std::function<void(uint64_t, uint64_t)> progress_;
  CURL* easy_;
  curl_slist* headers_ = nullptr;
  std::string body_;
  bool tooLong_ = false;
  curl_off_t told_ = 0;
  char error_[CURL_ERROR_SIZE] = "";
};

// Who waits for what: touched by the game's thread alone. An answer finds its request here or nobody.
struct Waiting {
  Owner owner;
  HttpDone done;
  std::function<void(uint64_t, uint64_t)> progress;
};

std::map<uint64_t, Waiting>& waiting() {
  static std::map<uint64_t, Waiting> all;
  return all;
}

void deliver(uint64_t id, const HttpAnswer& answer) {
  // The entry leaves the table before the callback runs, so that the callback may start or cancel
  // requests, and a second answer for this number would find nothing.
  auto node = waiting().extract(id);
  if (!node) return;
  const Waiting& w = node.mapped();
  if (w.done && w.owner.alive()) w.done(answer);
}

void deliverProgress(uint64_t id, uint64_t got, uint64_t all) {
  const auto it = waiting().find(id);
  if (it == waiting().end() || !it->second.owner.alive()) return;
  // A copy, because the callback may cancel its own request and so destroy the function in the
  // table while it runs.
  const auto f = it->second.progress;
  f(got, all);
}

// All transfers on one thread.
class Line {
 public:
  Line() {
    director();  // is to outlive this
    curl_global_init(CURL_GLOBAL_DEFAULT);
    multi_ = curl_multi_init();
    // Started last, since run() uses multi_ from its first round.
    thread_ = std::jthread([this](const std::stop_token& stop) { run(stop); });
  }
  ~Line() {
    // The wake-up cuts short a poll that may last a second. Only after the join may this thread
    // touch running_, and handles must leave the multi handle before they are cleaned up.
    thread_.request_stop();
    curl_multi_wakeup(multi_);
    thread_.join();
    for (const auto& [id, t] : running_) curl_multi_remove_handle(multi_, t->easy());
    running_.clear();
    curl_multi_cleanup(multi_);
    curl_global_cleanup();
  }

  void add(std::unique_ptr<Transfer> transfer) {
    // std::function needs something that can be copied, hence the shared pointer around the unique
    // one. The order itself runs on the Line's thread, which alone adds and removes handles while
    // it runs.
    order([this, t = std::make_shared<std::unique_ptr<Transfer>>(std::move(transfer))] {
      curl_multi_add_handle(multi_, (*t)->easy());
      const uint64_t id = (*t)->id();
      running_[id] = std::move(*t);
    });
  }
  void cancel(uint64_t id) {
    // Orders keep their sequence, so the transfer has been added by then; if it is already over,
    // end() finds nothing.
    order([this, id] { end(id); });
  }

 private:
  void order(std::function<void()> f) {
    {
      const std::scoped_lock lock(mutex_);
      orders_.push_back(std::move(f));
    }
    curl_multi_wakeup(multi_);
  }
  void end(uint64_t id) {
    const auto it = running_.find(id);
    if (it == running_.end()) return;
    curl_multi_remove_handle(multi_, it->second->easy());
    running_.erase(it);
  }
  void run(const std::stop_token& stop) {
    while (!stop.stop_requested()) {
      std::vector<std::function<void()>> now;
      {
        const std::scoped_lock lock(mutex_);
        // Taken out in one go, so that the orders run without the lock and the game's thread
        // hardly waits.
        now.swap(orders_);
      }
      for (const auto& f : now) f();
      int left = 0;
      curl_multi_perform(multi_, &left);
      while (const CURLMsg* message = curl_multi_info_read(multi_, &left)) {
        if (message->msg != CURLMSG_DONE) continue;
        Transfer* transfer = nullptr;
        // Result and number are copied out first: the message is no longer valid once end()
        // removes its handle.
        const CURLcode code = message->data.result;
        curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
        const uint64_t id = transfer->id();
        director().post([id, answer = transfer->answer(code)] { deliver(id, answer); });
        end(id);
      }
      // A wake-up that comes before the poll makes it return at once, so an order given since the
      // swap doesn't wait out the second.
      curl_multi_poll(multi_, nullptr, 0, 1000, nullptr);
    }
  }

  CURLM* multi_ = nullptr;
  std::map<uint64_t, std::unique_ptr<Transfer>> running_;
  std::mutex mutex_;
  std::vector<std::function<void()>> orders_;
  std::jthread thread_;
};

Line& line() {
  static Line line;
  return line;
}

}  // namespace

HttpRequest HttpRequest::json(std::string address, std::string body, double seconds) {
  HttpRequest r;
  r.method = "POST";
  r.address = std::move(address);
  r.headers = {{"Content-Type", "application/json;charset=utf-8"}};
  r.body = std::move(body);
  r.seconds = seconds;
  return r;
}

HttpRequest HttpRequest::form(std::string address,
                              const std::vector<std::pair<std::string, std::string>>& fields,
                              double seconds) {
  HttpRequest r;
  r.method = "POST";
  r.address = std::move(address);
  r.seconds = seconds;
  for (const auto& [name, value] : fields) {
    // Gives "a=1&b=x%20y" for the pairs a, 1 and b, "x y". No content type is set, as libcurl adds
    // the one for forms to a POST by itself.
    r.body += (r.body.empty() ? "" : "&") + urlEncode(name) + "=" + urlEncode(value);
  }
  return r;
}

uint64_t request(HttpRequest request, Owner owner, HttpDone done) {
  static uint64_t last = 0;
  const uint64_t id = ++last;
  // Entered before the transfer starts, so that its answer has somewhere to go. Numbers begin at
  // 1.
  waiting().emplace(id, Waiting{std::move(owner), std::move(done), std::move(request.progress)});
  std::function<void(uint64_t, uint64_t)> progress;
  const bool asked = waiting().at(id).progress != nullptr;
  if (clock().isByHand()) {
    // A scripted run waits for the answer, so that it comes in the same frame every time.
    if (asked) progress = [id](uint64_t got, uint64_t all) { deliverProgress(id, got, all); };
    auto t = std::make_shared<Transfer>(id, std::move(request), std::move(progress));
    director().post([id, t] {
      if (waiting().contains(id)) deliver(id, t->answer(curl_easy_perform(t->easy())));
    });
    return id;
  }
  if (asked) {
    // Called on the Line's thread, so it only posts; waiting() belongs to the game's thread.
    progress = [id](uint64_t got, uint64_t all) { director().post([=] { deliverProgress(id, got, all); }); };
  }
  line().add(std::make_unique<Transfer>(id, std::move(request), std::move(progress)));
  return id;
}

void cancelRequest(uint64_t id) {
  // An unknown or finished number does nothing, and without the Line the posted call sees for
  // itself that the entry is gone.
  if (waiting().erase(id) && !clock().isByHand()) line().cancel(id);
}

std::string urlEncode(std::string_view text) {
  constexpr char kDigits[] = "0123456789ABCDEF";
  std::string out;
  for (const char c : text) {
    // Unsigned, so that bytes from 0x80 shift to an index of 0 to 15: the byte 0xC3 becomes "%C3".
    const auto byte = static_cast<unsigned char>(c);
    const bool plain = (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') ||
                       c == '-' || c == '_' || c == '.' || c == '~';
    if (plain) {
      out += c;
    } else {
      out += '%', out += kDigits[byte >> 4], out += kDigits[byte & 15];
    }
  }
  return out;
}

}  // namespace engine
