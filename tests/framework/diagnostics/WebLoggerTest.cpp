/*
 * Runs a web logger against a test HTTP peer and checks what it uploads as the clock is stepped.
 * NextSecond advances the clock, pumps frames until no sequence is running and returns the bodies
 * received; FallsSilent repeats this until a second brings nothing. The peer's handler and the
 * test share the list of bodies under a lock.
 */
#include "framework/diagnostics/WebLogger.h"
#include "tests/framework/core/engine/SceneCoreFixture.h"
#include "tests/framework/net/Peer.h"

namespace Halvik {
namespace {

class WebLoggerTest : public SceneCoreTest {
 protected:
  WebLoggerTest() {
    _collector.OnHttp = [this](const Peer::Request& request, Peer::Response& response) {
      std::scoped_lock guard(_lock);
      // Stored even when the answer is an error, so tests can also see rejected uploads.
      _received.push_back(request.body());
      if (_isBroken) response.result(500);
    };
  }
  // Destroys the logger's object while the peer and the members its handler uses still exist.
  ~WebLoggerTest() override { SceneTree::DestroyAll(); }

  void StartLogger(const std::string& uri) {
    while (Core->LogReader->ReadCurrent().value_or("").find("created\n") == std::string::npos) {
      std::this_thread::yield();  // the log file is written by a background thread
    }
    // Created inactive, so that Setup has run before the component becomes active.
    SceneObject& object = SceneObject::Create("web log", nullptr, false);
    object.AddComponent<WebLogger>().Setup(uri, "dice");
    object.SetActive(true);
  }
  // Advances one second and returns what was uploaded.
  std::string NextSecond() {
    Clock->Step(1);
    // At least one frame must run before the count is checked, as the logger needs a chance to
    // notice the new second.
    do {
      Core->Tick();
      FrameLoop::Step(0.01);
      std::this_thread::yield();
    } while (Sequences::Count() > 0);
    std::scoped_lock guard(_lock);
    std::string all;
    for (const std::string& body : std::exchange(_received, {})) all += body;
    return all;
  }

  // Allows a few more lines from background threads.
  bool FallsSilent() {
    int seconds = 0;
    while (seconds < 10 && !NextSecond().empty()) ++seconds;
    return seconds < 10;
  }

  std::atomic<bool> _isBroken{false};
  Peer _collector;

 private:
  std::mutex _lock;
  std::vector<std::string> _received;
};

TEST_F(WebLoggerTest, SendsTheExistingLogThenNewLinesEachSecond) {
  StartLogger(_collector.Url("http"));
  const std::string first = NextSecond();
  EXPECT_TRUE(first.starts_with("project_name=dice&logs=")) << first;
  EXPECT_NE(first.find("Halvik%20Core%20Service%20Locator%20created"), first.npos) << first;
  EXPECT_TRUE(FallsSilent());
  Core->Logger->Info("one");
  Core->Logger->Info("two");
  const std::string next = NextSecond();
  EXPECT_LT(next.find("one"), next.find("two")) << next;
}

TEST_F(WebLoggerTest, LogsRepeatedFailuresOnce) {
  _isBroken = true;
  StartLogger(_collector.Url("http"));
  // The rejected upload is logged, and that line is itself uploaded a second later. If each
  // failure logged again, the logger would feed itself and never fall silent.
  EXPECT_NE(NextSecond(), "");
  EXPECT_NE(NextSecond().find("WEB_LOGGER"), std::string::npos);
  EXPECT_TRUE(FallsSilent());
}

TEST_F(WebLoggerTest, RequiresAUri) {
  StartLogger("");
  NextSecond();
  EXPECT_NE(Logged().find("[ERROR] WebLogger uri is empty\n"), std::string::npos);
}

}  // namespace
}  // namespace Halvik
