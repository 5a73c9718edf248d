#include "game/home/profile/PlayerNameCheck.h"

#include "game/flow/Gameplay.h"
#include "game/flow/player/PlayerActions.h"

namespace Zemlo {

void PlayerNameCheck::Ask(const std::string& name) {
  _name = name;
  const Gameplay* game = GameServices::Game();
  if (name.empty() || game == nullptr) return;
  ++_unanswered;
  game->PlayerActions->CheckPlayerName(name);
}

void PlayerNameCheck::AskAgain() {
  _unanswered = 0;
  Ask(_name);
}

const CheckName& PlayerNameCheck::Answer() {
  static const CheckName none;
  const Root* root = GameServices::Data();
  return root == nullptr ? none : root->CheckName;
}

}  // namespace Zemlo
