/*
 * Tests helpers for sequences, tables and bits. Sequences are collected into vectors for
 * comparison. A call counter shows when a predicate runs, and a repeated walk shows that no state
 * is left over from the first.
 */
#include <gtest/gtest.h>

#include "framework/core/util/BitwiseUtils.h"
#include "framework/core/util/CollectionExtensions.h"

namespace Halvik {

template <class TSequence>
static auto Listed(const TSequence& sequence) {
  std::vector<std::decay_t<decltype(*sequence.begin())>> result;
  for (const auto& element : sequence) result.push_back(element);
  return result;
}

TEST(CollectionExtensions, TakeUntilInclusiveEndsWithTheFirstMatch) {
  using Numbers = std::vector<int>;
  const Numbers numbers = {1, 2, 3, 4};
  int asked = 0;
  const auto until = [&](int last) {
    // The comma counts the call and then returns the comparison.
    return TakeUntilInclusive(numbers, [&asked, last](int number) { return ++asked, number == last; });
  };
  EXPECT_EQ(Listed(until(2)), (Numbers{1, 2}));
  EXPECT_EQ(Listed(until(1)), (Numbers{1}));
  EXPECT_EQ(Listed(until(9)), numbers);
  EXPECT_EQ(Listed(TakeUntilInclusive(Numbers(), [](int) { return true; })), Numbers());
  asked = 0;
  for (int first : until(1)) {
    EXPECT_EQ(first, 1);
    // The loop ends before it advances, so the predicate has not been asked even though 1 is a
    // match.
    break;
  }
  EXPECT_EQ(asked, 0) << "the predicate runs only when advancing";
}

TEST(CollectionExtensions, DistinctByKeepsTheFirstOfEachKeyOnEveryIteration) {
  using Pairs = std::vector<std::pair<char, int>>;
  // The vector is a temporary, so the result must keep the elements alive by itself. Keys already
  // seen must be forgotten between walks, or the second one would come out empty.
  const auto distinct = DistinctBy(Pairs{{'a', 1}, {'b', 1}, {'c', 2}, {'d', 1}}, &std::pair<char, int>::second);
  for (int walk = 0; walk < 2; ++walk) EXPECT_EQ(Listed(distinct), (Pairs{{'a', 1}, {'c', 2}}));

  const auto lastDigit = [](int number) { return static_cast<std::size_t>(number % 10); };
  // Hash and equality go together: numbers that count as equal must have the same hash, as 1 and
  // 11 do, so 11 is dropped.
  const auto sameDigit = [](int a, int b) { return a % 10 == b % 10; };
  const std::vector<int> numbers = {1, 11, 2};
  EXPECT_EQ(Listed(DistinctBy(numbers, std::identity(), lastDigit, sameDigit)), (std::vector<int>{1, 2}));
}

TEST(CollectionExtensions, LooksUpAndRemoves) {
  const std::vector<int> numbers = {5, 6, 6};
  EXPECT_EQ(GetOrDefault(numbers, 0), 5);
  EXPECT_EQ(GetOrDefault(numbers, 3), 0);
  EXPECT_EQ(GetOrDefault(numbers, -1), 0);
  EXPECT_EQ(IndexOf(numbers, [](int number) { return number == 6; }), 1);
  EXPECT_EQ(IndexOf(numbers, [](int number) { return number == 7; }), -1);

  std::unordered_map<int, std::string> table = {{1, "a"}, {2, "b"}, {3, "a"}};
  RemoveAll(table, [](int key, const std::string& value) { return key == 2 || value == "b" || key == 3; });
  EXPECT_EQ(table, (std::unordered_map<int, std::string>{{1, "a"}}));
}

TEST(BitwiseUtils, IndexesFromTheLowestBitAndWraps) {
  using namespace BitwiseUtils;
  EXPECT_TRUE(GetBit(5, 2));
  EXPECT_FALSE(GetBit(5, 1));
  EXPECT_TRUE(GetBit(std::int64_t{1} << 40, 40));
  EXPECT_TRUE(GetBit(-1, 31));
  // Index 33 wraps to 33 % 32 = 1, and bit 1 has the value 2.
  EXPECT_EQ(SetBit(0, 33, true), 2);
  // Bit 31 is the sign bit of a 32-bit number.
  EXPECT_EQ(SetBit(0, 31, true), INT32_MIN);
  // 7 is 111 in binary. Without bit 1 it is 101, which is 5.
  EXPECT_EQ(SetBit(std::uint64_t{7}, 1, false), 5u);
  EXPECT_EQ(MaxBits(0u), 32);
  EXPECT_EQ(MaxBits(std::int64_t{0}), 64);
  EXPECT_EQ(GetMostSignificantSetBitIndex(12), 2);
  EXPECT_EQ(GetMostSignificantSetBitIndex(0), INT32_MIN);
  EXPECT_EQ(GetMostSignificantSetBitIndex(INT32_MIN), 0);
}

}  // namespace Halvik
