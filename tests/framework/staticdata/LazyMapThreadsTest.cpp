#include <thread>

#include "tests/framework/staticdata/StaticDataFixture.h"

namespace Halvik {

// Defined here because only this file is part of every test build.
TYPE(Hat, Bridge) {
  Member("n", &Hat::Name);
  Member("pr", &Hat::Price);
}

using LazyMapThreads = StaticDataTest;

// The main thread patches, loads and reads during concurrent lookups. Each lookup sees the old or the new entry.
TEST_F(LazyMapThreads, AllowsLookupsFromAnyThread) {
  constexpr std::string_view first = "|2|2\n7,1,TOP,{\"n\":\"a\",\"pr\":1}\n8,1,BOW,{\"n\":\"a\",\"pr\":1}";
  Store("hats", first);
  auto map = std::make_shared<Hats>("hats");
  map->Load();
  std::atomic<bool> isOver = false;
  std::atomic<int> wrong = 0, reads = 0;
  std::vector<std::jthread> readers;
  for (int number = 0; number < 3; ++number) {
    readers.emplace_back([&] {
      while (!isOver) {
        std::shared_ptr<Hat> hat;
        map->TryGetValue(7, hat);
        wrong += hat && !hat->Name.Value().empty() && hat->Name.Value() != (hat->Price.Value() == 1 ? "a" : "b");
        reads += map->DataCount() > 0;
      }
    });
  }
  for (int round = 0; round < 300 || reads < 300; ++round) {
    map->Get(7);
    map->ProcessLine(round % 2 ? "7,1,TOP,{\"n\":\"a\",\"pr\":1}" : "7,1,TOP,{\"n\":\"b\",\"pr\":2}");
    if (round % 50 == 0) map->Load();
    if (round % 70 == 0) map->ProcessLine("7,del");
  }
  isOver = true;
  readers.clear();
  EXPECT_EQ(wrong, 0);

  std::shared_ptr<Hat> copy;
  std::jthread([&] { map->TryGetValue(8, copy); }).join();
  ASSERT_TRUE(copy);
  EXPECT_EQ(copy->Name.Value(), "a");
  EXPECT_NE(copy, map->Get(8));
}

}  // namespace Halvik
