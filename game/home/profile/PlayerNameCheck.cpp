/*
 * Sends the latest name for checking and tracks which name the pending question was about.
 */
#include "game/home/profile/PlayerNameCheck.h"

#include "game/flow/Gameplay.h"
#include "game/flow/player/PlayerActions.h"

namespace Zemlo {

void PlayerNameCheck::Ask(const std::string& name) {
  _name = name;
  if (!_isAsking) Send();
}

void PlayerNameCheck::OnAnswered() {
  _isAsking = false;
  // Typing "Ann", "Anna" and "Ann" again during one question needs no second one, as the answer
  // still fits.
  if (_name != _askedName) Send();
}

void PlayerNameCheck::AskAgain() {
  _isAsking = false;
  Send();
}

void PlayerNameCheck::Send() {
  // Returns before _isAsking is set, or an empty name would wait for an answer that never comes.
  if (_name.empty()) return;
  _askedName = _name;
  _isAsking = true;
  GameServices::Game()->PlayerActions->CheckPlayerName(_name);
}

const CheckName& PlayerNameCheck::Answer() {
  return Live().CheckName;
}

}  // namespace Zemlo
