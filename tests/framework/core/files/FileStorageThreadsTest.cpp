/*
 * Lets several threads use one file or one stream at once and checks that readers see complete
 * contents and complete lines.
 */
#include <thread>

#include "framework/core/files/FileStorageExtensions.h"
#include "tests/framework/core/CoreFixture.h"

namespace Halvik {
namespace {

using FileStorageThreads = CoreTest;

TEST_F(FileStorageThreads, ReadsWholeFilesDuringConcurrentReplaceAndCopy) {
  const std::string contents[] = {std::string(5000, 'a'), std::string(9000, 'b')};
  SaveFile(*Storage, "shared", contents[0]);
  // Declared after contents, whose strings the threads refer to, so the threads are joined before
  // the strings go, even if an assertion returns early.
  std::vector<std::jthread> writers;
  for (const std::string& content : contents) {
    writers.emplace_back([&] {
      for (int i = 0; i < 100; ++i) {
        SaveFile(*Storage, "shared", content);
        Storage->CopyFile("shared", "copy", true);
        Storage->GetAllFilesInDirectory("", true);
      }
    });
  }
  for (int i = 0; i < 100; ++i) {
    std::exception_ptr error;
    const std::string text = LoadFile(*Storage, "shared", error).value_or("none");
    ASSERT_TRUE(text == contents[0] || text == contents[1]) << text.size();
  }
}

TEST_F(FileStorageThreads, SharesAStreamBetweenThreads) {
  const auto stream = Storage->GetFileStream("lines", FileMode::OpenOrCreate, FileAccess::ReadWrite);
  {
    std::vector<std::jthread> writers;
    for (int thread = 0; thread < 4; ++thread) {
      writers.emplace_back([&] {
        for (int i = 0; i < 200; ++i) stream->Write("line\n", i % 2 == 0);
      });
    }
    // A line cut in two by another thread's write would not equal "line".
    for (int i = 0; i < 20; ++i) stream->ProcessLines([](std::string_view line) { EXPECT_EQ(line, "line"); });
  }
  // Flushes what the unflushed half of the writes may have left, which makes 4 * 200 + 1 = 801
  // lines. The writers were joined at the end of the block.
  stream->Write("line\n", true);
  EXPECT_EQ(stream->ReadLines().size(), 801u);
}

}  // namespace
}  // namespace Halvik
