#pragma once

#include <string>

#include "game/flow/GameServices.h"
#include "game/model/session/Answers.h"

namespace Zemlo {

// Asks the server whether a name is free while the player is typing it. What is typed before an answer arrives is asked
// at once afterwards, because questions that wait in line would take seconds on a slow connection.
class PlayerNameCheck {
 public:
  void Reset() { *this = {}; }
  void Ask(const std::string& name);  // an empty name is not sent
  void OnAnswered();
  // After the connection was lost, earlier questions stay unanswered.
  void AskAgain();

  bool IsAnswered() const { return !_name.empty() && !_isAsking; }
  // Both are false until the latest name has been answered.
  bool IsAvailable() const { return IsAnswered() && Answer().IsLastNameAvailable(); }
  bool IsRefused() const { return IsAnswered() && !Answer().IsLastNameAvailable(); }
  // The server's latest answer.
  static const CheckName& Answer();

 private:
  void Send();

  std::string _name;
  std::string _askedName;
  bool _isAsking = false;
};

}  // namespace Zemlo
