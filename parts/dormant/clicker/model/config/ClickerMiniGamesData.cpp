/*
 * Maps one stage entry of an item's mini-game to its keys in the static data.
 */
#include "parts/dormant/clicker/model/config/ClickerMiniGamesData.h"

namespace Parts::ClickerMiniGames {

TYPE(ClickerMiniGameData, Bridge) {
  Member("__index", &ClickerMiniGameData::Index);
  Member("cfg", &ClickerMiniGameData::ConfigId);
  Member("vis", &ClickerMiniGameData::VisualizationType);
}

}  // namespace Parts::ClickerMiniGames
