/*
 * Runs queued functions one at a time on a single thread, started by the first call that needs it.
 * Callers and that thread share only the queue, and one mutex guards it.
 */
#include "engine/system/worker.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <stop_token>
#include <thread>

#include "engine/base/clock.h"

namespace engine {
namespace {

class Worker {
 public:
  Worker() : thread_([this](const std::stop_token& stop) { run(stop); }) {}

  void add(std::function<void()> work) {
    {
      const std::scoped_lock lock(mutex_);
      work_.push_back(std::move(work));
    }
    wake_.notify_one();
  }

 private:
  void run(const std::stop_token& stop) {
    while (true) {
      std::function<void()> work;
      {
        std::unique_lock lock(mutex_);
        // False only when a stop is asked for and the queue is empty, so work already queued still
        // runs before the thread ends.
        if (!wake_.wait(lock, stop, [this] { return !work_.empty(); })) return;
        work = std::move(work_.front());
        work_.pop_front();
      }
      // Outside the lock, so work may itself queue more.
      work();
    }
  }

  std::mutex mutex_;
  std::condition_variable_any wake_;
  std::deque<std::function<void()>> work_;
  std::jthread thread_;  // last: ends before what it uses
};

}  // namespace

void inBackground(std::function<void()> work) {
  if (clock().isByHand()) return work();
  static Worker worker;
  worker.add(std::move(work));
}

}  // namespace engine
