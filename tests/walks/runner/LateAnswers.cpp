/*
 * Follows each request through the log in three stages: it stands in _waiting once scheduled,
 * moves to _sent under its id when it goes out, and ends in _answered, which holds just the latest
 * one. Repeated requests are judged at sending, when their parameters are known, and misplaced
 * panels when a panel is shown. Both judgements rest on order and short spans of time, so input
 * and log lines must be passed on in the order in which they happened, with times from one clock.
 */
#include "tests/walks/runner/LateAnswers.h"

#include <algorithm>
#include <ranges>
#include <regex>
#include <sstream>

namespace Walks {
namespace {

// An answer's callbacks and events have run by then.
constexpr LateAnswers::Time EffectTime = std::chrono::milliseconds(100);
// A tap may have to load the screen that it opens.
constexpr LateAnswers::Time TapTime = std::chrono::milliseconds(500);

// Requests that only read or report something may be made twice. The console belongs to development builds.
bool IsHarmless(const std::string& task) {
  // Without an anchor at the end, a word also matches the beginning of a longer one: "/getprofile"
  // is harmless because of "/get".
  static const std::regex harmless(
      "/(get|check|console|nop|search|void|bi|set|leftlist|savetutorial|markread|playersinfo|guildsinfo|"
      "joinpopupstatus)");
  return std::regex_search(task, harmless);
}

// The client sends these by itself, and no screen shows their answers.
bool BringsData(const std::string& task) {
  // The "$" makes the whole last part of the task count, unlike in IsHarmless.
  static const std::regex report("/(console|getlatestclientversion|sendappsflyerdata|setnotificationtoken)$");
  return !std::regex_search(task, report);
}

std::string TextAfter(const std::string& text, std::string_view mark) {
  const std::size_t at = text.find(mark);
  return at == text.npos ? "" : text.substr(at + mark.size());
}

// The last enabled panel of "STACK:" and its lines "NAME enabled: True ...".
std::string TopOfStack(const std::string& stack) {
  // Each enabled panel replaces the one before, so the last remains. It stays empty if none is
  // enabled.
  std::string top;
  std::istringstream lines(stack);
  for (std::string line; std::getline(lines, line);) {
    if (const std::size_t at = line.find(" enabled: True"); at != line.npos) top = line.substr(0, at);
  }
  return top;
}

}  // namespace

void LateAnswers::ReadLog(const std::string& text, Time now) {
  if (text.starts_with("[PANELS] STACK:")) {
    OnStackChanged(TopOfStack(text), now);
  } else if (text.starts_with("[PANELS] showing panel ")) {
    OnPanelShown(TextAfter(text, "showing panel "), now);
  } else if (text.starts_with("PopupOpenerManager: OPENED")) {
    _isHomePopupNext = true;
  } else if (text.find("[NET_CLIENT]") == text.npos) {
    // The marks below are only looked for in lines of the network client.
    return;
  } else if (text.find("schedule message to send") != text.npos) {
    OnScheduled(TextAfter(text, "): "), now);
  } else if (text.find("sending binary message") != text.npos) {
    OnSent(TextAfter(text, "/: "));
  } else if (const std::string found = TextAfter(text, "waiting message found: \"req_id\":"); !found.empty()) {
    OnAnswered(found.substr(0, found.find(' ')), now);
  } else if (text.find("clearing on responses") != text.npos) {
    // Nothing answers these requests any more. Left here, they would count as waiting and make the
    // next request of the same task look repeated.
    _waiting.clear();
    _sent.clear();
  }
}

void LateAnswers::OnInput(Time now) {
  // A time of zero closes the span after the last answer, so a panel that opens from now on is not
  // blamed on it.
  _answeredAt = {};
  _inputAt = now;
}

void LateAnswers::OnPlayerMayLeave() {
  for (Request& request : _waiting) request.MayLeave = true;
  for (Request& request : _sent | std::views::values) request.MayLeave = true;
}

void LateAnswers::OnStackChanged(const std::string& topPanel, Time now) {
  _topPanel = topPanel;
  // A popup may close with the tap that made the request.
  const auto follow = [&](Request& request) {
    // A request made at 3.00 s takes over a new top panel at 3.05 s, but keeps its own at 3.20 s.
    if (now < request.MadeAt + EffectTime) request.Panel = topPanel;
  };
  std::ranges::for_each(_waiting, follow);
  std::ranges::for_each(_sent | std::views::values, follow);
}

void LateAnswers::OnScheduled(const std::string& task, Time now) {
  const auto isSame = [&](const auto& request) { return request.Task == task; };
  const auto isSameSent = [&](const auto& entry) { return entry.second.Task == task; };
  // Must be found out before the request is added, or it would match itself.
  const bool isRepeated = std::ranges::any_of(_waiting, isSame) || std::ranges::any_of(_sent, isSameSent);
  ++_requests;
  _waiting.push_back({.Task = task, .Panel = _topPanel, .MadeAt = now, .IsRepeated = isRepeated, .Parameters = {}});
}

void LateAnswers::OnSent(const std::string& body) {
  static const std::regex id(R"re("req_id":(\d+),)re");
  static const std::regex ownNumbers(R"re("(req_id|launch_time)":\d+,)re");
  std::smatch match;
  const auto isThis = [&](const Request& request) {
    return body.find("\"task\":\"" + request.Task + "\"") != body.npos;
  };
  // Takes the oldest request of this task, since _waiting keeps the order of scheduling.
  const auto found = std::ranges::find_if(_waiting, isThis);
  if (found == _waiting.end() || !std::regex_search(body, match, id)) return;
  Request request = std::move(*found);
  _waiting.erase(found);
  // The id and launch time are cut out, so that two requests which ask for the same thing compare
  // equal.
  request.Parameters = std::regex_replace(body, ownNumbers, "");
  std::string& last = _lastParameters[request.Task];
  if (request.IsRepeated && last == request.Parameters && !IsHarmless(request.Task)) {
    _problems += request.Task + " is sent again before it was answered\n";
  }
  last = request.Parameters;
  _sent[match[1]] = std::move(request);
}

void LateAnswers::OnAnswered(const std::string& id, Time now) {
  const auto found = _sent.find(id);
  if (found == _sent.end()) return;
  _answered = std::move(found->second);
  _answeredAt = now;
  // Kept apart from _topPanel, which may change before the answer's panel is reported.
  _panelAtAnswer = _topPanel;
  _sent.erase(found);
}

void LateAnswers::OnPanelShown(const std::string& panel, Time now) {
  ++_panelsShown;
  // The flag excuses one panel only, which still counts as shown.
  if (std::exchange(_isHomePopupNext, false)) return;
  if (now < _answeredAt + EffectTime && _answered.MayLeave && panel != _answered.Panel) {
    _problems += "the player may leave " + _answered.Panel + " before the answer to " + _answered.Task + " opens " +
                 panel + "\n";
  }
  const bool hasLeft = !_panelAtAnswer.empty() && _panelAtAnswer != _answered.Panel;  // empty: the game restarts
  // With an answer at 10.00 s, a panel at 10.05 s is blamed on it, but not if the last input was
  // at 9.70 s, since the tap may have opened it until 10.20 s.
  if (now >= _answeredAt + EffectTime || now < _inputAt + TapTime || !hasLeft || panel == _answered.Panel) return;
  _problems += "the answer to " + _answered.Task + ", asked from " + _answered.Panel + ", opens " + panel + " over " +
               _panelAtAnswer + "\n";
}

bool LateAnswers::IsAnyWaiting(bool (*isMeant)(const std::string& task)) const {
  const auto isThis = [&](const Request& request) { return isMeant(request.Task); };
  return std::ranges::any_of(_waiting, isThis) || std::ranges::any_of(_sent | std::views::values, isThis);
}

bool LateAnswers::IsChangeWaiting() const {
  return IsAnyWaiting([](const std::string& task) { return !IsHarmless(task); });
}

bool LateAnswers::IsDataWaiting() const {
  return IsAnyWaiting(BringsData);
}

std::string LateAnswers::Unanswered() const {
  std::string tasks;
  for (const auto& [id, request] : _sent) tasks += " " + request.Task;
  for (const Request& request : _waiting) tasks += " " + request.Task;
  return tasks;
}

}  // namespace Walks
