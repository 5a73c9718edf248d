/*
 * Checks the containers built for use by several threads, mostly from a single one: their order,
 * their limits and what they return when empty. The lock has a test of its own, which uses a
 * second thread to show that an exception releases it.
 */
#include <thread>

#include <gtest/gtest.h>

#include "framework/core/util/threading/ConcurrentCircularBuffer.h"
#include "framework/core/util/threading/ConcurrentHashSet.h"
#include "framework/core/util/threading/ConcurrentList.h"
#include "framework/core/util/threading/ConcurrentQueue.h"

namespace Halvik {

using Texts = std::vector<std::string>;

// Keeps a view of the text, so wanted has to outlive the predicate. The tests pass literals.
static auto Is(std::string_view wanted) {
  return [wanted](const std::string& text) { return text == wanted; };
}

TEST(LockedObject, IsReentrantAndUnlocksAfterAnException) {
  LockedObject<int> number(1);
  EXPECT_THROW(number.Invoke([](int&) { throw std::runtime_error("no"); }), std::runtime_error);
  // This needs another thread: the lock can be taken again by its owner, so the test's own thread
  // would get in even if the exception had left it locked.
  std::thread([&] { number.Invoke([](int& held) { ++held; }); }).join();
  // The number is 2 by now, and the nested call reads it again under the same lock: 2 + 2 = 4.
  EXPECT_EQ(number.Invoke([&](int& held) { return held + number.Invoke([](int& same) { return same; }); }), 4);
}

TEST(ConcurrentQueue, InsertsItemsAheadOfOthers) {
  ConcurrentQueue<std::string> queue;
  const auto never = [](const std::string&) { return false; };
  queue.EnqueueBefore("a",
                      [](const std::string&) -> bool { throw std::logic_error("predicate called on an empty queue"); });
  queue.Enqueue("b");
  queue.Enqueue("c");
  queue.EnqueueFirst("x");
  queue.EnqueueBefore("y", Is("b"));
  queue.EnqueueBefore("z", never);
  EXPECT_EQ(queue.CopyToArray(), (Texts{"x", "a", "y", "b", "c", "z"}));
  EXPECT_THROW(queue.EnqueueBefore("w", [](auto&) -> bool { throw std::runtime_error("no"); }), std::runtime_error);
  // The predicate threw before w was added, so the queue still has its six items.
  EXPECT_EQ(queue.Count(), 6);
  EXPECT_EQ(queue.FirstOrDefault(Is("c")), "c");
  EXPECT_EQ(queue.FirstOrDefault(never), "");
}

TEST(ConcurrentQueue, DequeuesOnlyInOrder) {
  ConcurrentQueue<std::string> queue;
  EXPECT_EQ(queue.Dequeue(), "");
  EXPECT_THROW(queue.Peek(), std::out_of_range);
  queue.Enqueue("unfinished");
  queue.Enqueue("finished");
  // Looks at the first item alone: a match further back does not count.
  EXPECT_EQ(queue.TryDequeueIf(Is("finished")), std::nullopt);
  EXPECT_EQ(queue.Peek(), "unfinished");
  EXPECT_EQ(queue.TryDequeueIf(Is("unfinished")), "unfinished");
  EXPECT_EQ(queue.TryDequeue(), "finished");
  EXPECT_EQ(queue.TryDequeue(), std::nullopt);
}

TEST(ConcurrentList, ChecksEveryIndex) {
  ConcurrentList<std::string> list(Texts{"a", "b"});
  // Index 2 is the count here, so d is appended. The next call moves it to 3.
  list.Insert(2, "d");
  list.Insert(2, "c");
  list.Set(0, "A");
  EXPECT_EQ(list.Clone(), (Texts{"A", "b", "c", "d"}));
  EXPECT_EQ(list.IndexOf("c"), 2);
  EXPECT_FALSE(list.Remove("a"));
  EXPECT_TRUE(list.Remove("A"));
  EXPECT_THROW(list[3], std::out_of_range);
  EXPECT_THROW(list.Insert(4, ""), std::out_of_range);
  EXPECT_THROW(list.RemoveAt(-1), std::out_of_range);
  // 2 + INT32_MAX does not fit into an int, so the bounds check must not rely on that sum.
  EXPECT_THROW(list.RemoveRange(2, INT32_MAX), std::out_of_range);
  list.RemoveRange(0, list.Count());
  EXPECT_EQ(list.Count(), 0);
}

TEST(ConcurrentHashSet, AddAndRemoveReportWhetherTheSetChanged) {
  auto set = ToConcurrentHashSet(std::vector{1, 1, 2});
  EXPECT_EQ(set.Count(), 2);
  EXPECT_FALSE(set.Add(1));
  EXPECT_TRUE(set.Add(3));
  EXPECT_TRUE(set.Remove(2));
  EXPECT_FALSE(set.Remove(2));
  int sum = 0;
  // Contains is called from inside ForEach, so it must not block there. The items are 1 and 3,
  // which gives 4.
  set.ForEach([&](int item) { sum += set.Contains(item) ? item : 100; });
  EXPECT_EQ(sum, 4);
}

TEST(ConcurrentCircularBuffer, KeepsTheNewest) {
  ConcurrentCircularBuffer<std::string> buffer(3);
  for (const char* text : {"a", "b", "c", "d"}) buffer.Push(text);
  EXPECT_TRUE(buffer.IsFull());
  EXPECT_EQ(buffer.GetLast(), "d");
  EXPECT_EQ(buffer.Get(3), "");

  Texts seen;
  buffer.ForEach([&](const std::string& text) { seen.push_back(text); });
  buffer.ForEachReversed([&](const std::string& text) {
    seen.push_back(text);
    // Returning false ends the walk, but c itself has been visited by then.
    return text != "c";
  });
  EXPECT_EQ(seen, (Texts{"b", "c", "d", "d", "c"}));

  EXPECT_EQ(buffer.Pop(), "b");
  EXPECT_EQ(buffer.Count(), 2);
  buffer.Reset();
  EXPECT_FALSE(buffer.ContainsData());
  // The arrival of d pushed a out of the count but not out of its slot, and Reset makes that slot
  // the next one.
  EXPECT_EQ(buffer.GetNext(), "a") << "the slot keeps its item to be used again";
  buffer.Clear();
  EXPECT_EQ(buffer.GetNext(), "");

  // A buffer without room ignores what is pushed and gives the default value when popped.
  ConcurrentCircularBuffer<std::string> none(0);
  none.Push("a");
  EXPECT_EQ(none.Count(), 0);
  EXPECT_EQ(none.Pop(), "");
}

}  // namespace Halvik
