/*
 * Collects the log lines of the game and the server in one state behind a lock, since they can
 * come from several threads. Each line goes through TestLog::Add, which passes it to
 * ExpectedErrors and keeps the recent problems for failure messages. The lock is not recursive, so
 * these functions must not call each other while they hold it.
 */
#include "tests/game/flow/LogFixture.h"

#include <deque>
#include <mutex>
#include <string_view>

#include "framework/data/ServerDataScope.h"
#include "tests/support/ClientSources.h"
#include "tests/support/ExpectedErrors.h"

namespace Zemlo {

namespace {

struct LogState {
  std::mutex Lock;
  ExpectedErrors Errors;
  std::deque<std::string> Problems;
};

LogState& State() {
  static auto& state = *new LogState;  // threads of the game may outlive static objects
  return state;
}

// Set before any thread starts, and therefore for the whole run.
const bool isObserving = [] {
  Halvik::ServerDataScope::ReportInAllBuilds();
  Engine::Console::SetObserver(
      [](Engine::LogType type, std::string_view line) { TestLog::Add("game", type, std::string(line)); });
  return true;
}();

}  // namespace

void TestLog::Start() {
  const std::scoped_lock guard(State().Lock);
  // Also forgets the announced and tolerated texts, so ExpectError and TolerateError have to be
  // called after this.
  State().Errors = {};
  State().Problems.clear();
}

void TestLog::Add(const std::string& source, Engine::LogType type, const std::string& line) {
  constexpr std::size_t shownProblems = 12;
  // Refusals are kept whatever their log level, because they often explain why a test waits in
  // vain.
  const bool isRefusal = line.find("server message") != line.npos;
  const std::scoped_lock guard(State().Lock);
  State().Errors.Add(source, line, type >= Engine::LogType::Error);
  if (type < Engine::LogType::Warning && !isRefusal) return;
  State().Problems.push_back(source + ": " + line);
  // With 12 problems stored, a 13th pushes out the oldest.
  if (State().Problems.size() > shownProblems) State().Problems.pop_front();
}

std::string TestLog::TakeUnexpectedErrors() {
  const std::scoped_lock guard(State().Lock);
  return WithPlaces(State().Errors.TakeUnexpected());
}

std::string TestLog::FindMissingError() {
  const std::scoped_lock guard(State().Lock);
  return State().Errors.FindMissing();
}

std::string TestLog::Problems() {
  const std::scoped_lock guard(State().Lock);
  std::string text;
  for (const std::string& problem : State().Problems) text += "  " + problem + "\n";
  return WithPlaces(text);
}

void ExpectError(const std::string& text) {
  const std::scoped_lock guard(State().Lock);
  State().Errors.Announce(text);
}

void TolerateError(const std::string& text) {
  const std::scoped_lock guard(State().Lock);
  State().Errors.Tolerate(text);
}

}  // namespace Zemlo
