/*
 * Exercises file storage on a real folder: saving and loading, streams, moving and copying, path
 * limits and a full disk. Where the storage's own answer is not enough, as for permissions, the
 * tests ask the system directly. The log and an event show how failures are reported.
 */
#include <sys/stat.h>

#include "framework/core/files/DiskIsFullEventData.h"
#include "framework/core/files/FileStorage.h"
#include "framework/core/files/FileStorageExtensions.h"
#include "tests/framework/core/CoreFixture.h"

namespace Halvik {
namespace {

class FileStorageTest : public CoreTest {
 protected:
  std::string Load(const std::string& path) {
    // The error is dropped, so a failed load shows up as "none".
    std::exception_ptr error;
    return LoadFile(*Storage, path, error).value_or("none");
  }
};

TEST_F(FileStorageTest, SavesAndLoadsFilesWithOwnerOnlyPermissions) {
  EXPECT_TRUE(SaveFile(*Storage, "new/sub/file.txt", "text"));
  EXPECT_EQ(Load("new/sub/file.txt"), "text");
  EXPECT_EQ(Storage->GetFileSize("new/sub/file.txt"), 4);
  EXPECT_EQ(Storage->GetAllFilesInDirectory("new", true, "*.txt"), std::vector<std::string>{"new/sub/file.txt"});
  EXPECT_EQ(Storage->GetAllDirectories("new", false), std::vector<std::string>{"new/sub"});
  EXPECT_EQ(Storage->GetAllFilesInDirectory("missing", false), std::vector<std::string>());
  struct stat facts{};
  stat((Folder / "new/sub").c_str(), &facts);
  EXPECT_EQ(facts.st_mode & 0777, 0700u);
  stat((Folder / "new/sub/file.txt").c_str(), &facts);
  EXPECT_EQ(facts.st_mode & 0777, 0600u);
}

TEST_F(FileStorageTest, ReadsFromTheStartAndWritesAtTheEnd) {
  const auto stream = Storage->GetFileStream("file", FileMode::OpenOrCreate, FileAccess::ReadWrite);
  const std::vector<std::string> lines = {"a", "", "b"};
  IFileStream::Flusher flusher;
  EXPECT_TRUE(stream->Write(lines, false, &flusher));
  // The write was not flushed, so a read finds nothing until the flusher runs. The empty line is
  // left out of the text.
  EXPECT_EQ(stream->ReadString(), "");
  flusher->Flush();
  EXPECT_EQ(stream->ReadString(), "a\nb\n");
  stream->Write("c\r\nd\re", true);
  // CR LF and a lone CR separate lines just as LF does. Reading starts at the beginning again,
  // although writes go to the end.
  EXPECT_EQ(stream->ReadLines(), (std::vector<std::string>{"a", "b", "c", "d", "e"}));
  EXPECT_EQ(stream->ReadLines(1, 2), (std::vector<std::string>{"b", "c"}));
  stream->Dispose();
  EXPECT_EQ(stream->ReadString(), std::nullopt);
  EXPECT_FALSE(stream->Write("f", true));
}

TEST_F(FileStorageTest, MovesAndCopiesWithoutEverLosingTheTarget) {
  SaveFile(*Storage, "a", "A");
  SaveFile(*Storage, "b", "B");
  EXPECT_FALSE(Storage->MoveFile("a", "b", false));
  // Another spelling of the same file: copying it onto itself must not empty it.
  EXPECT_TRUE(Storage->CopyFile("a", "./a", true));
  EXPECT_EQ(Load("a") + Load("b"), "AB");
  EXPECT_TRUE(Storage->CopyFile("a", "b", true));
  EXPECT_TRUE(Storage->MoveFile("a", "deep/c", true));
  EXPECT_FALSE(Storage->FileExists("a"));
  EXPECT_EQ(Load("b") + Load("deep/c"), "AA");
}

TEST_F(FileStorageTest, NeverLeavesTheDataFolder) {
  SaveFile(*Storage, "inside", "text");
  EXPECT_EQ(Load(Folder / "inside"), "text");
  EXPECT_EQ(Storage->GetAbsolutePath("", "a", "", "b/c"), Folder / "a/b/c");
  EXPECT_THROW(Storage->GetAbsolutePath("a", "/etc"), std::invalid_argument);
  // The sibling's name begins with the data folder's own name, so a plain comparison of path
  // prefixes would let it through.
  const std::string sibling = std::filesystem::path(Folder.Path()).filename().string() + "-other/file";
  // The explicit length 4 keeps the zero byte and the x in the string. Without it the path would
  // be just "..".
  for (const std::string& path : {std::string("../outside"), std::string("a/../../outside"), std::string("/etc/passwd"),
                                  std::string("..\0x", 4), "../" + sibling}) {
    // These calls report a bad path as false, while GetAbsolutePath throws.
    EXPECT_FALSE(SaveFile(*Storage, path, "text")) << path;
    EXPECT_FALSE(Storage->FileExists(path)) << path;
    EXPECT_FALSE(Storage->MoveFile("inside", path, true)) << path;
    EXPECT_THROW(Storage->GetAbsolutePath(path), std::invalid_argument) << path;
  }
}

TEST_F(FileStorageTest, ReportsAFullDiskOnceUntilAWriteSucceeds) {
  struct Listener : Tracked, IEventListener<DiskIsFullEventData> {
    void OnEvent(DiskIsFullEventData&) override { ++Count; }
    int Count = 0;
  } listener;
  Core->EventsHub->Subscribe<DiskIsFullEventData>(&listener);
  SaveFile(*Storage, "settings", "old");
  auto saveOnFullDisk = [&] {
    // Saving writes to the .new file first, and writes to /dev/full fail for lack of space.
    // Creating the link a second time would throw if the failed save had left it behind.
    std::filesystem::create_symlink("/dev/full", Folder / "settings.new");
    return SaveFile(*Storage, "settings", "new");
  };
  Logged();
  EXPECT_FALSE(saveOnFullDisk());
  EXPECT_FALSE(saveOnFullDisk());
  Core->Tick();
  // Two failures give one event. The successful save below makes the next failure count again.
  EXPECT_EQ(listener.Count, 1);
  EXPECT_EQ(Load("settings"), "old");
  EXPECT_EQ(Logged(), "");

  EXPECT_TRUE(SaveFile(*Storage, "settings", "new"));
  EXPECT_FALSE(saveOnFullDisk());
  Core->Tick();
  EXPECT_EQ(listener.Count, 2);
}

TEST_F(FileStorageTest, LogsOpenFailures) {
  // The callback would return true, so the false comes from the failed open.
  EXPECT_FALSE(Storage->OpenFile("missing", FileMode::Open, FileAccess::Read, [](IFileStream&) { return true; }));
  EXPECT_EQ(Logged(), "[EXCEPTION] std.system_error: " + (Folder / "missing") + ": No such file or directory" +
                          "\nWARNING INFO: missing\nWARNING INFO: Open Read\n"
                          "[WARNING] OpenFile IFileStream is null\n");
}

}  // namespace
}  // namespace Halvik
