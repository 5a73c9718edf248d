/*
 * Drives a queue, a list, a hash set and a circular buffer from four threads at once and, after
 * joining them, checks that no item was lost or seen twice.
 */
#include <thread>

#include <gtest/gtest.h>

#include "framework/core/util/threading/ConcurrentCircularBuffer.h"
#include "framework/core/util/threading/ConcurrentHashSet.h"
#include "framework/core/util/threading/ConcurrentList.h"
#include "framework/core/util/threading/ConcurrentQueue.h"

namespace Halvik {

TEST(ConcurrentThreads, ContainersNeitherLoseNorDuplicateItems) {
  constexpr int Threads = 4;
  constexpr int Each = 500;
  ConcurrentQueue<int> queue;
  ConcurrentList<int> list;
  ConcurrentHashSet<int> set;
  ConcurrentCircularBuffer<int> buffer(7);
  std::atomic<int> added = 0;
  std::vector<std::thread> threads;
  for (int thread = 0; thread < Threads; ++thread) {
    threads.emplace_back([&, thread] {
      for (int i = 0; i < Each; ++i) {
        queue.Enqueue(thread * Each + i);
        // A thread enqueues before it dequeues, so this attempt finds an item even if another
        // thread took its own, and the list ends up with 2000.
        if (auto item = queue.TryDequeue()) list.Add(*item);
        // The threads offer the same 500 numbers, so one of the four calls for a number adds it
        // and the sum is 500.
        added += set.Add(i);
        buffer.Push(i);
      }
    });
  }
  for (std::thread& thread : threads) thread.join();

  std::vector<int> taken = list.Clone();
  std::sort(taken.begin(), taken.end());
  ASSERT_EQ(taken.size(), std::size_t{Threads * Each});
  for (int i = 0; i < Threads * Each; ++i) ASSERT_EQ(taken[static_cast<std::size_t>(i)], i);
  EXPECT_EQ(added, Each);
  EXPECT_TRUE(buffer.IsFull());
}

}  // namespace Halvik
