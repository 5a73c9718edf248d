#pragma once

#include <chrono>
#include <map>
#include <string>
#include <utility>
#include <vector>

namespace Walks {

// Follows a device's log while every answer of the server is late. Finds requests that are sent again before the first
// answer, and answers that open a panel over another screen than the one they were asked from.
class LateAnswers {
 public:
  using Time = std::chrono::microseconds;
  static constexpr Time Delay = std::chrono::seconds(2);

  void OnInput(Time now);   // what opens now may have been tapped
  void OnPlayerMayLeave();  // the screen takes input before the answers
  void ReadLog(const std::string& text, Time now);

  int Requests() const { return _requests; }        // made so far
  int PanelsShown() const { return _panelsShown; }  // so far
  bool IsWaiting() const { return !_waiting.empty() || !_sent.empty(); }
  bool IsChangeWaiting() const;    // an unanswered request changes something, such as a purchase
  bool IsDataWaiting() const;      // an unanswered request may bring what a screen shows
  std::string Unanswered() const;  // the tasks
  const std::string& TopPanel() const { return _topPanel; }
  std::string TakeProblems() { return std::exchange(_problems, {}); }  // one a line

 private:
  struct Request {
    std::string Task;
    std::string Panel;  // on top when it was made
    Time MadeAt{};
    bool IsRepeated = false;  // made while the same task was unanswered
    std::string Parameters;
    bool MayLeave = false;  // the player could have gone to another screen meanwhile
  };

  void OnStackChanged(const std::string& topPanel, Time now);
  void OnScheduled(const std::string& task, Time now);
  void OnSent(const std::string& body);
  void OnAnswered(const std::string& id, Time now);
  void OnPanelShown(const std::string& panel, Time now);
  bool IsAnyWaiting(bool (*isMeant)(const std::string& task)) const;

  int _requests = 0;
  int _panelsShown = 0;
  std::vector<Request> _waiting;                       // in the order in which they were made
  std::map<std::string, Request> _sent;                // by request id
  std::map<std::string, std::string> _lastParameters;  // by task
  std::string _topPanel;
  Request _answered;  // the last one
  Time _answeredAt{};
  Time _inputAt{};
  bool _isHomePopupNext = false;  // the next panel opens by itself, not through an answer
  std::string _panelAtAnswer;     // on top when it arrived
  std::string _problems;
};

}  // namespace Walks
