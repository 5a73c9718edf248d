/*
 * Compares the events hub with a plain queue of closures behind a mutex. In both cases
 * FromAllThreads lets four threads raise numbers, waits for them and then delivers on the calling
 * thread. The hub side passes events to a listener when the dispatcher ticks, while the other side
 * empties its queue by hand. A run therefore includes starting the threads, raising a million
 * events and handling them.
 */
#include <deque>
#include <functional>
#include <mutex>
#include <thread>

#include "benchmarks/Bench.h"
#include "framework/core/EventsHub.h"
#include "framework/core/threads/Dispatcher.h"

namespace Halvik {
namespace {

constexpr int Threads = 4;
constexpr int EventsOfAThread = 250'000;

struct Number : IEventData {
  explicit Number(int value) : Value(value) {}
  int Value;
};

struct Sum : Tracked, IEventListener<Number> {
  void OnEvent(Number& number) override { Total += number.Value; }
  // One run adds 4 * 31,249,875,000 = 124,999,500,000, far more than 32 bits hold.
  long long Total = 0;
};

void FromAllThreads(const std::function<void(int)>& raise, const std::function<void()>& deliver) {
  std::vector<std::thread> threads;
  for (int thread = 0; thread < Threads; ++thread) {
    threads.emplace_back([&] {
      for (int event = 0; event < EventsOfAThread; ++event) raise(event);
    });
  }
  // Joining comes before delivery, so the delivery finds the events of all threads and no thread
  // raises more meanwhile.
  for (std::thread& thread : threads) thread.join();
  deliver();
}

BENCH(Hub, "hub") {
  auto dispatcher = std::make_shared<Dispatcher>(nullptr);
  EventsHub hub(nullptr, dispatcher);
  Sum sum;
  hub.Subscribe<Number>(&sum);

  std::mutex lock;
  std::deque<std::function<void()>> queue;
  long long total = 0;

  Bench::Compare(name,
                 [&] {
                   FromAllThreads([&](int value) { hub.Rise(std::make_shared<Number>(value)); },
                                  [&] { dispatcher->Tick(); });
                 },
                 {{"locked-queue-of-closures", [&] {
                     FromAllThreads(
                         [&](int value) {
                           // The event is allocated before the lock is taken, which keeps the
                           // other threads waiting for a shorter time.
                           auto number = std::make_shared<Number>(value);
                           std::lock_guard guard(lock);
                           queue.push_back([&total, number] { total += number->Value; });
                         },
                         [&] {
                           // The queue is checked without the lock, which works because the
                           // raising threads have been joined by now.
                           while (!queue.empty()) {
                             std::function<void()> next;
                             {
                               std::lock_guard guard(lock);
                               // The closure is moved out under the lock and called after it is
                               // released, so the lock is not held while the event is handled.
                               next = std::move(queue.front());
                               queue.pop_front();
                             }
                             next();
                           }
                         });
                   }}});
  // Using both sums keeps the compiler from dropping the work that produced them.
  Bench::Use(total + sum.Total);
}

}  // namespace
}  // namespace Halvik
