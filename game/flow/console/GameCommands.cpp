/*
 * Registers the developer console commands under the "game." prefix and connects them to static
 * functions. Each function looks up the running game anew when called, so the commands can be
 * registered before a game exists and stay valid after a restart.
 */
#include "engine/base/Command.h"
#include "engine/base/Format.h"
#include "framework/core/FindService.h"
#include "framework/net/ConnectionDebugger.h"
#include "framework/net/WebSocketsDevTools.h"
#include "game/flow/Game.h"
#include "game/model/Root.h"

namespace Zemlo {

// Developer console commands. They do nothing if no game is running.
struct GameCommands {
  static std::string PrintDataRoot() {
    const Game* game = Game::Instance();
    // The whole live data is written out as JSON, and its secrets are masked before the text
    // reaches the console.
    return game ? MaskSecrets(ToJson(game->DataProvider->Root)) : "";
  }
  static void ClearPlayer() {
    if (const Game* game = Game::Instance()) game->LocalData->ClearPlayer();
  }
  static void ClearAll() {
    if (const Game* game = Game::Instance()) game->LocalData->ClearAll();
  }
  static void ShowBattleUtils(bool isShown) {
    if (const Game* game = Game::Instance()) game->LocalData->BattleUtilsEnabled->Set(isShown);
  }
  static void ChooseServer() {
    // Just stores a flag in the local data; the running session goes on unchanged.
    if (const Game* game = Game::Instance()) game->LocalData->ChangeServer->Set(true);
  }
  static void Reconnect() {
    if (Game* game = Game::Instance()) game->NetworkClient().RecreateClient("console command");
  }
  static std::string Delay(std::int32_t milliseconds) {
    auto* tools = Game::Instance() ? FindService<WebSocketsDevTools>() : nullptr;
    if (tools) tools->SetDelayMilliseconds(milliseconds);
    // The delay is read back from the tools rather than echoed from the argument, so the text
    // shows the value in force. Without a game or the tools the number is left blank.
    return Format("current delay: {0} [ms]", tools ? std::to_string(tools->DelayMilliseconds()) : "");
  }
};

COMMANDS("game.") {
  Command("data_root.print", &GameCommands::PrintDataRoot, "prints the live data");
  Command("local_data.clear-player", &GameCommands::ClearPlayer, "clears the player's local data");
  Command("local_data.clear-all", &GameCommands::ClearAll, "clears all local data");
  Command("local_data.battle-utils", &GameCommands::ShowBattleUtils, "shows the choice of the next roll's result",
          {"shown"});
  Command("local_data.choose-server", &GameCommands::ChooseServer,
          "asks for the server at the next start without a login");
  Command("reconnect", &GameCommands::Reconnect, "reconnects to the server");
  Command("ws.delay", &GameCommands::Delay, "delays each request", {"milliseconds"});
}

}  // namespace Zemlo
