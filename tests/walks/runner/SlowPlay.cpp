#include <algorithm>
#include <cctype>
#include <set>
#include <sstream>

#include "tests/walks/runner/WalkRunner.h"

// Playing on a slow network.

namespace Walks {
namespace {

using namespace std::chrono_literals;

constexpr WalkTime OpeningDelay = 15ms;  // one frame, because a new panel opens in the third one
constexpr WalkTime ImpatientAfter = 500ms;
constexpr WalkTime SpinnerDelay = 1s;   // a blocked screen shows its spinner by then
constexpr WalkTime LongestWait = 1min;  // for a chain of answers
constexpr std::size_t MostShown = 5;
constexpr std::size_t FewTexts = 1;  // may come with the news that the server sends by itself

// The names that templates give to a Spinner.
const std::set<std::string, std::less<>> BusySigns = {"blocked", "busy",    "loading", "sending",
                                                      "spinner", "waiting", "wait"};

// Counters and times change by themselves.
std::string WithoutDigits(std::string text) {
  std::erase_if(text, [](unsigned char character) { return std::isdigit(character) != 0; });
  return text;
}

// Reads the lines of `survey`: the panel, a path, the kind and the contents, with tabs between them.
bool HasControl(const std::string& survey, const std::string& panel) {
  std::istringstream lines(survey);
  for (std::string line; std::getline(lines, line);) {
    const bool isControl = line.find("\tcontrol\t") != line.npos || line.ends_with("\tcontrol");
    if (isControl && line.starts_with(panel + '\t')) return true;
  }
  return false;
}

}  // namespace

void WalkRunner::ExecuteOnSlowNetwork(const WalkLine& line) {
  static const std::set<std::string> ChangesServer = {"console", "try", "as", "push", "player"};
  const std::string& name = line.Words.front();
  const bool isTap = name == "tap" || name == "doubletap";
  LateAnswers& answers = _lateAnswers[_device->Name()];
  const bool isPause = name == "wait" && line.Words.size() == 2;  // usually for the effect of what was tapped
  if (name == "fault" || name == "network") _isAnswerLost = line.Words[1] == "unanswered";
  if ((isPause || name == "skip") && _device->IsRunning() && !_isAnswerLost) AwaitAnswers();
  if (isTap) RunOnDevice({"wait", "object", Substitute(line.Words[1])});
  const int requests = answers.Requests();
  const int panels = answers.PanelsShown();
  const std::string panel = answers.TopPanel();
  const std::string look = isTap ? Look() : "";
  answers.OnInput(_simulation.Now());
  Execute(line);
  std::string problems = std::exchange(_screenProblems, {});
  if (ChangesServer.contains(name) && _device->IsRunning()) Wait(LateAnswers::Delay + 200ms);
  if (isTap && _device->IsRunning()) {
    Wait(OpeningDelay);
    if (answers.PanelsShown() > panels) {
      problems += FindEarlyScreen();
    } else if (answers.Requests() > requests && answers.IsChangeWaiting() && answers.TopPanel() == panel) {
      problems += TapImpatiently(Substitute(line.Words[1]), look);
    }
  }
  _screenProblems = problems + answers.TakeProblems();
}

void WalkRunner::AwaitAnswers() {
  const LateAnswers& answers = _lateAnswers[_device->Name()];
  for (const WalkTime end = _simulation.Now() + LongestWait; answers.IsWaiting() && _simulation.Now() < end;) {
    Wait(100ms);
  }
}

// Taps the same place again. Returns a problem if the player cannot see that the game is busy: the screen looks as
// before the first tap until the answer changes it.
std::string WalkRunner::TapImpatiently(const std::string& path, const std::string& lookBefore) {
  LateAnswers& answers = _lateAnswers[_device->Name()];
  Wait(ImpatientAfter);
  RunOnDevice({"retap", path});
  Wait(SpinnerDelay - ImpatientAfter);
  if (!_device->IsRunning() || !answers.IsChangeWaiting() || _isAnswerLost) return "";
  const std::string tasks = answers.Unanswered();
  RunOnDevice({"survey"});
  if (HasControl(_device->Status().CommandText, answers.TopPanel())) answers.OnPlayerMayLeave();
  if (Look() != lookBefore) return "";
  AwaitAnswers();
  Wait(300ms);
  return Look() == lookBefore ? "" : "nothing shows that the player waits for" + tasks + "\n";
}

// What can be seen and touched, without numbers.
std::string WalkRunner::Look() {
  RunOnDevice({"survey"});
  const std::string survey = _device->Status().CommandText;
  RunOnDevice({"dimmed"});
  return WithoutDigits(survey + _device->Status().CommandText);
}

// Compares the top panel just before the answer with the same one after it. What comes with the answer must have been
// announced by a sign that something is loading.
std::string WalkRunner::FindEarlyScreen() {
  const LateAnswers& answers = _lateAnswers[_device->Name()];
  Wait(LateAnswers::Delay - 300ms);
  if (!answers.IsDataWaiting()) return "";
  const std::string panel = answers.TopPanel();
  const std::string tasks = answers.Unanswered();
  const std::optional<std::set<std::string>> early = TextsOf(panel);
  RunOnDevice({"snapshot", "early-" + std::to_string(++_earlyPictures) + "-" + panel});
  AwaitAnswers();
  Wait(300ms);
  if (!early || answers.TopPanel() != panel) return "";
  std::string added;
  std::size_t count = 0;
  for (const std::string& text : TextsOf(panel).value_or(std::set<std::string>())) {
    if (!early->contains(text) && ++count <= MostShown) added += (added.empty() ? "" : ", ") + text;
  }
  return count <= FewTexts ? "" : panel + " looks ready before the answer to" + tasks + ", which adds " + added + "\n";
}

// Returns nothing while a sign says that the screen is not ready.
std::optional<std::set<std::string>> WalkRunner::TextsOf(const std::string& panel) {
  RunOnDevice({"objects"});
  std::set<std::string> texts;
  std::istringstream lines(_device->Status().CommandText);
  for (std::string line; std::getline(lines, line);) {  // "NAME[INDEX] in PANEL: TEXT"
    const std::size_t colon = line.find(": ");
    if (BusySigns.contains(line.substr(0, line.find('[')))) return {};
    if (colon == line.npos || !line.substr(0, colon).ends_with(" in " + panel)) continue;
    const std::string text = WithoutDigits(line.substr(colon + 2));
    if (std::ranges::any_of(text, [](unsigned char character) { return std::isalpha(character) != 0; })) {
      texts.insert('"' + text + '"');
    }
  }
  return texts;
}

}  // namespace Walks
