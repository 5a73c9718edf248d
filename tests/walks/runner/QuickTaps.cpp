#include "tests/walks/runner/QuickTaps.h"

#include <set>
#include <stdexcept>
#include <utility>

namespace Walks {
namespace {

using namespace std::chrono_literals;

// A finger that goes on tapping cannot stop sooner after something else has appeared.
constexpr double ReactionSeconds = 0.4;
// A tap after a longer pause is deliberate.
constexpr QuickTaps::Time LongestPause = 500ms;

// What costs gems, keys or cards, and what ends something or decides about somebody. Nothing takes these back.
const std::set<std::string, std::less<>> Final = {"logged/cards/exchangeduplicates",
                                                  "logged/cards/resetexchangetimer",
                                                  "logged/cards/sendrequesteditem",
                                                  "logged/friends/handleinvitation",
                                                  "logged/guild/academyconfim",
                                                  "logged/guild/academyremove",
                                                  "logged/guild/applicationhandle",
                                                  "logged/guild/giveowner",
                                                  "logged/guild/join",
                                                  "logged/guild/removemember",
                                                  "logged/guild/takeover",
                                                  "logged/player/deleteaccount",
                                                  "logged/player/openchest",
                                                  "logged/player/openlottery",
                                                  "logged/player/openwheel",
                                                  "logged/player/rejectinvitationtoguild",
                                                  "logged/player/shopbuy"};

}  // namespace

void QuickTaps::ReadLog(const std::string& text, Time now) {
  static const std::string tap = "[FINGERS] tap ";
  static const std::string request = "schedule message to send (client id: ";
  if (text.starts_with(tap)) {
    OnTap(text.substr(tap.size()), now);
  } else if (text == "[FINGERS] end") {
    _isTapping = false;
  } else if (const std::size_t at = text.find(request); at != text.npos) {
    OnRequest(text.substr(text.find("): ", at) + 3));
  }
}

void QuickTaps::CheckRequests() {
  _isTapping = false;  // the app may have quit before it said so
  if (const std::string problem = std::exchange(_problem, {}); !problem.empty()) throw std::runtime_error(problem);
}

// "at RIGHT UP on OBJECT", and ", new for SECONDS s" if it was not there before.
void QuickTaps::OnTap(const std::string& description, Time now) {
  static const std::string age = ", new for ";
  if (now > _tappedAt + LongestPause) _tapped.clear();
  _tappedAt = now;
  _isTapping = true;
  const std::size_t end = description.find(age);
  _target = description.substr(0, end);
  _isRepeated = !_tapped.insert(_target).second;
  _newFor.reset();
  if (end != description.npos) _newFor = std::stod(description.substr(end + age.size()));
}

void QuickTaps::OnRequest(const std::string& task) {
  if (!_isTapping || !Final.contains(task)) return;
  if (_newFor && *_newFor < ReactionSeconds) {
    _problem += "a tap " + _target + " sent " + task + " after " + std::to_string(*_newFor) + " s in sight\n";
  } else if (!_newFor && _isRepeated) {
    _problem += "a further quick tap " + _target + " sent " + task + "\n";
  }
}

}  // namespace Walks
