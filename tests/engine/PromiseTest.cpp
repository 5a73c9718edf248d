/*
 * Checks when the continuations of a Promise run, how values and errors pass along a chain, and
 * how Ref and Promise react when a tracked object ends. Most tests collect what happened in a
 * string or a counter, so both the order and the number of calls are checked. Continuations run
 * inside the call that settles the promise, and no frame or loop is needed.
 */
#include <gtest/gtest.h>

#include "engine/base/Console.h"
#include "engine/base/Promise.h"

namespace Engine {

TEST(Promise, ContinuationsRunInOrderOnSettlementOrImmediatelyAfterwards) {
  std::string trace;
  Promise<int> promise;
  promise.Then([&](int value) { trace += "a" + std::to_string(value); });
  promise.Then([&](int) { trace += "b"; });
  EXPECT_EQ(trace, "");
  promise.Resolve(7);
  // The first settlement counts: the second value and the late rejection change nothing.
  promise.Resolve(8);
  promise.Reject("too late");
  EXPECT_EQ(trace, "a7b");
  promise.Then([&](int value) { trace += "c" + std::to_string(value); });
  EXPECT_EQ(trace, "a7bc7");
}

TEST(Promise, ChainsPropagateValuesPromisesAndErrors) {
  std::string trace;
  Promise<int> inner;
  // The values go from 2 to 3.0, and the trace gets 3. The next step returns inner, so the chain
  // stops there until inner is resolved below, after the handlers have been attached.
  auto end = Promise<int>::Resolved(2)
                 .Then([](int value) { return value * 1.5; })
                 .Then([&](double value) {
                   trace += std::to_string(static_cast<int>(value));
                   return inner;
                 })
                 .Then([](int) { throw std::runtime_error("broke"); });
  // A rejection passes over Then and reaches Catch, so the word never must not appear.
  end.Then([&] { trace += "never"; }).Catch([&](std::exception_ptr error) { trace += DescribeException(error); });
  // Finally also runs after an error and passes it on, so the empty Catch is there to take it.
  end.Finally([&] { trace += "!"; }).Catch([] {});
  inner.Resolve(1);
  EXPECT_EQ(trace, "3std.runtime_error: broke!");
}

TEST(Promise, SkipsContinuationsOfADestroyedOwner) {
  struct Owner : Tracked {};
  auto owner = std::make_unique<Owner>();
  int calls = 0;
  Promise<> promise;
  promise.Then(owner.get(), [&] { ++calls; });
  promise.Finally(owner.get(), [&] { ++calls; });
  promise.Catch(owner.get(), [&] { ++calls; });
  // Destroyed before the promise settles. With a living owner, Resolve would run both Then and
  // Finally.
  owner.reset();
  promise.Resolve();
  EXPECT_EQ(calls, 0);
}

TEST(Promise, LogsUncaughtExceptions) {
  std::string written;
  Console::SetListeners([&](const ConsoleMessage& message) { written += message.Text; }, {});
  Promise<>::Resolved().Then([] { throw std::runtime_error("lost"); });
  Promise<>::Rejected("an unobserved rejection is not logged");
  // The listener refers to a local string, so it must be removed before the test ends.
  Console::SetListeners({}, {});
  EXPECT_EQ(written, "uncaught exception in a promise continuation: std.runtime_error: lost");
}

TEST(Ref, BecomesNullWhenItsObjectEnds) {
  struct Thing : Tracked {
    int Number = 5;
    using Tracked::EndLife;
  };
  auto thing = std::make_unique<Thing>();
  Ref<Thing> ref = thing.get();
  Ref<const Thing> copy = ref;
  EXPECT_EQ(copy->Number, 5);
  // References become null at this call, while the memory is still there until reset. Access
  // through one then throws instead of reaching the object.
  thing->EndLife();
  EXPECT_FALSE(ref);
  EXPECT_EQ(copy.Get(), nullptr);
  EXPECT_THROW(ref->Number = 6, std::logic_error);
  thing.reset();
  EXPECT_EQ(ref, nullptr);
}

TEST(Promise, ItsValueMayBeIgnored) {
  const Promise<int> resolved, rejected;
  // A promise without a value can be made from one that has a value. It follows the source: it is
  // pending now, and settles with it or takes over its error.
  const Promise<> afterResolved = resolved, afterRejected = rejected;
  const Promise<int> next = resolved.Then([] { return 2; });
  EXPECT_TRUE(afterResolved.IsPending());
  resolved.Resolve(1);
  rejected.Reject("no");
  EXPECT_TRUE(afterResolved.IsResolved());
  EXPECT_EQ(afterRejected.Error(), rejected.Error());
  EXPECT_EQ(next.Get(), 2);
}

}  // namespace Engine
