/*
 * Feeds cut and randomly damaged frames through DataParser into a GameDataWarehouse. Each frame is
 * parsed, handed over and applied by Tick, the same path that an intact frame takes at the end to
 * show that the warehouse still works.
 */
#include <random>

#include "tests/framework/net/NetFixture.h"

namespace Halvik {
namespace {

using DamagedFramesTest = NetTest;

// Only counts errors; real logging would dominate the run time.
struct NoLog : ILogger, std::enable_shared_from_this<NoLog> {
  void Info(std::string_view, const Object*) override {}
  void Warning(std::string_view, LogLines, const Object*) override {}
  void Error(std::string_view, LogLines, const Object*) override { ++Errors; }
  void Exception(std::exception_ptr, LogLines, const Object*) override { ++Errors; }
  void Debug(std::string_view, const Object*) override {}
  void DebugWarning(std::string_view, LogLines, const Object*) override {}
  // Handing out itself makes errors reported through a wrapper count in the same Errors. It
  // requires the logger to be owned by a shared_ptr.
  std::shared_ptr<ILogger> GetWrapper(std::string_view) override { return shared_from_this(); }
  int Errors = 0;
};

TEST_F(DamagedFramesTest, NeverCrashAndAreRejectedWhenTruncated) {
  const std::string whole = std::string(R"({"req_id":7,"ts":1700000000,"player":{"id":1,"gems":5},"chat":)") +
                            R"({"_1":{"p":1,"msg":"a \"b\" ż"},"_2":{"del":1}},"x":[1,2.5,null]})" +
                            std::string(DataParser::SEPARATOR) +
                            R"({"battle_log":{"11":{"fighters":{"0":[{"id":1}]}}}})";
  auto log = std::make_shared<NoLog>();
  DataParser parser(log, [](std::string_view json) {
    std::shared_ptr<SampleRoot> root;
    FromJson(json, root, [](std::string_view, std::string_view) {});
    return root;
  });
  GameDataWarehouse warehouse;
  auto live = std::make_shared<SampleRoot>();
  warehouse.Initialize(log, [](auto&) {}, {}, live);

  // Stops before the separator, so each prefix lacks at least the last brace of the first
  // document.
  for (std::size_t length = 1; length < whole.find('\0'); ++length) {
    EXPECT_TRUE(parser.Parse(std::string_view(whole).substr(0, length))->Messages.empty()) << length;
  }
  // The fixed seed repeats the same damage in every run, so a failure can be reproduced.
  std::minstd_rand random(3);
  for (int frame = 0; frame < 100'000; ++frame) {
    std::string damaged = whole;
    // Makes 0 to 3 errors, so about a quarter of the frames stay intact. Roughly one error in
    // three removes up to 19 bytes, the others overwrite one.
    for (unsigned errors = random() % 4; errors > 0; --errors) {
      std::size_t at = random() % damaged.size();
      if (random() % 3 == 0) {
        damaged.erase(at, random() % 20);
      } else {
        damaged[at] = static_cast<char>(random());
      }
      // An empty frame would make the next modulo divide by zero.
      if (damaged.empty()) break;
    }
    warehouse.OnNetworkDataReceived(parser.Parse(damaged));
    warehouse.Tick();
    if (frame % 100 == 0) Core->Tick();
  }
  EXPECT_GT(log->Errors, 1000);
  warehouse.OnNetworkDataReceived(parser.Parse(whole));
  warehouse.Tick();
  EXPECT_EQ(live->Player->Gems.Value(), 5);
}

}  // namespace
}  // namespace Halvik
