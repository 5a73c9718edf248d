#include "game/home/profile/PlayerNameCheck.h"

#include "game/flow/Gameplay.h"
#include "game/flow/player/PlayerActions.h"

namespace Zemlo {

void PlayerNameCheck::Ask(const std::string& name) {
  _name = name;
  if (name.empty()) return;
  ++_unanswered;
  GameServices::Game()->PlayerActions->CheckPlayerName(name);
}

void PlayerNameCheck::AskAgain() {
  _unanswered = 0;
  Ask(_name);
}

const CheckName& PlayerNameCheck::Answer() {
  return Live().CheckName;
}

}  // namespace Zemlo
