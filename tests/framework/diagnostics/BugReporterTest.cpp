/*
 * Sends bug reports to a test HTTP peer and checks the form that arrives, the log output and the
 * choice of log files. Post passes a report to Send, which ticks the core until the reporter's
 * callback answers, and then returns the body that the peer's handler stored. The reporter gets
 * its address through a callback, so a test can redirect it by assigning Url before sending.
 */
#include "framework/core/device/DeviceInfo.h"
#include "framework/core/files/FileStorageExtensions.h"
#include "framework/diagnostics/bugreporter/BugReporter.h"
#include "tests/framework/core/engine/SceneCoreFixture.h"
#include "tests/framework/net/Peer.h"

namespace Halvik::BugReporting {
namespace {

class BugReporterTest : public SceneCoreTest {
 protected:
  BugReporterTest() {
    // The handler and Post take the same lock, so the body may be written and read on different
    // threads.
    Tracker.OnHttp = [this](const Peer::Request& request, Peer::Response&) {
      const std::scoped_lock lock(_lock);
      _body = request.body();
    };
  }

  bool Send(const BugReport& report) {
    std::optional<bool> isSent;
    // The callback writes to a local variable, so this method must not return before it has run.
    Reporter.SendBugReport(report, [&](bool success) { isSent = success; });
    while (!isSent) {
      Core->Tick();
      std::this_thread::yield();
    }
    return *isSent;
  }

  // Returns the form as the tracker received it.
  std::string Post(const BugReport& report) {
    EXPECT_TRUE(Send(report));
    const std::scoped_lock lock(_lock);
    return _body;
  }

  // Returns the names of the form's fields and files, in order.
  static std::string Names(const std::string& form) {
    constexpr std::string_view Key = "name=\"";
    std::string names;
    // The key also matches the end of filename=", so a file part yields two entries: its field
    // name and then its file name, as in "files log_data.zip".
    for (std::size_t at = form.find(Key); at != form.npos; at = form.find(Key, at)) {
      at += Key.size();
      names += form.substr(at, form.find('"', at) - at) + " ";
    }
    return names;
  }

  // The declaration order matters: Url is initialised from Tracker.
  Peer Tracker;
  std::string Url = Tracker.Url("http");
  BugReporter Reporter{*Core, [this] { return Url; }};

 private:
  std::mutex _lock;
  std::string _body;
};

TEST_F(BugReporterTest, PostsTheFieldsInOrderWithTheTokenOnlyInItsOwn) {
  ASSERT_TRUE(SaveFile(*Storage, BugReporter::SCREEN_FILE_NAME, std::string("pixels")));
  const std::string form = Post({"the log", "Ala", "The dice stick", "Roll twice.", 4, "s3cret"});
  EXPECT_EQ(Names(form), "reporter title description priority files log_data.zip files screenshot.png token ");
  // A blank line ends the headers of a form part, so this finds a part whose whole value is 4.
  EXPECT_NE(form.find("\r\n\r\n4\r\n"), form.npos);
  EXPECT_NE(form.find("s3cret"), form.npos);
  // find returns the first occurrence, so the token appears in no part before its own.
  EXPECT_GT(form.find("s3cret"), form.find("name=\"token\""));
  EXPECT_EQ(Logged().find("s3cret"), std::string::npos);
}

TEST_F(BugReporterTest, KeepsTheTokenFromAnUnencryptedServer) {
  // Nothing takes this object as an argument; it acts by being constructed, so it must not be
  // removed as unused.
  const DeviceInfo production(false, {.IsProdBuild = true});
  Url = "http://192.0.2.1/";
  EXPECT_FALSE(Send({.Logs = "the log", .Token = "s3cret"}));
  EXPECT_NE(Logged().find("tokens may not be sent unencrypted"), std::string::npos);
}

TEST_F(BugReporterTest, ABlockerBeforeLoginHasNoPriorityAndNoToken) {
  // Priority 0 and an empty token leave out their fields, and without a saved screenshot there is
  // no second file.
  const std::string form = Post({"the log", "Ala", "No start", "", 0, ""});
  EXPECT_EQ(Names(form), "reporter title description files log_data.zip ");
}

TEST_F(BugReporterTest, CollectsTheTwoNewestLogsOldestFirst) {
  while (Core->LogReader->GetLogFilePaths().empty()) std::this_thread::yield();  // written by a background thread
  const std::filesystem::path folder = std::filesystem::path(Core->LogReader->GetLogFilePaths().front()).parent_path();
  // Written out of order, so the file name and not the time of writing must decide: 9000000001 is
  // written last but is left out as the oldest.
  for (const std::string start : {"9000000002", "9000000003", "9000000001"}) {
    ASSERT_TRUE(SaveFile(*Storage, (folder / start).string(), "run " + start));
  }
  const std::string separator = "----------------------- NEXT LOG -----------------------\n";
  EXPECT_EQ(Reporter.CollectLogs(), separator + "run 9000000002\n" + separator + "run 9000000003\n");
}

}  // namespace
}  // namespace Halvik::BugReporting
