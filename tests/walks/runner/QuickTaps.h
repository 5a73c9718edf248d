#pragma once

#include <chrono>
#include <optional>
#include <set>
#include <string>

namespace Walks {

// Follows a device's log during the command `fingers`. Finds requests that cost something, or end something for good,
// that the player did not intend: the tap hit something that had only just appeared, or repeated the last one.
class QuickTaps {
 public:
  using Time = std::chrono::microseconds;

  void ReadLog(const std::string& text, Time now);
  // Throws if there was such a request since the last call.
  void CheckRequests();

 private:
  void OnTap(const std::string& description, Time now);
  void OnRequest(const std::string& task);

  bool _isTapping = false;  // what is requested now comes from the last tap
  std::string _target;
  Time _tappedAt{};
  std::optional<double> _newFor;  // seconds in sight, if it was not there before the first tap
  bool _isRepeated = false;       // an earlier one of these taps was on the same target
  std::set<std::string> _tapped;
  std::string _problem;
};

}  // namespace Walks
