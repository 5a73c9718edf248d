/*
 * Sends requests for static data, background changes and server state. What a request has to
 * report is gathered from the model under Root(), and the callbacks look there again for the
 * result once the answer is in. The static data download also announces its stages as game states,
 * so that other code can follow it without holding the promise.
 */
#include "game/flow/start/ServerActions.h"

#include "engine/base/Format.h"
#include "framework/core/FindService.h"
#include "framework/diagnostics/console/CommandsStorage.h"
#include "framework/net/ConnectionSettings.h"
#include "game/config/StaticData.h"
#include "game/flow/Game.h"
#include "game/flow/GameStates.h"
#include "game/model/Root.h"
#include "game/model/battle/Battle.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/session/Setup.h"
#include "game/net/PlayerRequests.h"
#include "game/net/StartRequests.h"
#include "parts/core/controller/PlayerConsoleMessage.h"

namespace Zemlo {

// Static data.

Promise<> ServerActions::Ping() {
  return SendRequest<Messages::NoopMessage>();
}

bool ServerActions::IsStaticDataUpToDate() const {
  // A server timestamp of 0 counts as up to date. Otherwise the two must match exactly: 1600
  // installed and 1500 on the server also leads to a download.
  const std::int64_t ofServer = Root().StaticDataTs.Value();
  return ofServer == 0 || ofServer == Game.DataProvider->StaticData->CurrentStaticDataTimestamp();
}

Promise<> ServerActions::DownloadStaticData() {
  if (IsStaticDataUpToDate()) {
    LogInfo("static data download: skipping, data is up to date");
    return Promise<>::Resolved();
  }
  const std::int64_t installed = Game.DataProvider->StaticData->CurrentStaticDataTimestamp();
  LogInfo(Format("static data download: need update\nserver: {0}\nlocal: {1}", Root().StaticDataTs.Value(), installed));
  EnterGameState<GameStateStaticDataDownloading>();
  const auto answer = SendRequest<Messages::GetStaticDataMessage>(installed);
  // A side branch that only announces the failure. The returned promise also comes from `answer`,
  // so the caller still has to handle the error.
  answer.Catch(this, [] { EnterGameState<GameStateStaticDataDownloadFailed>(); });
  return answer.Then(this, [this] { AfterDownloaded(); });
}

void ServerActions::AfterDownloaded() {
  EnterGameState<GameStateStaticDataDownloaded>();
}

Promise<> ServerActions::DownloadStaticDataAb() {
  return SendRequest<Messages::GetStaticDataAbMessage>();
}

Promise<> ServerActions::BackgroundRestore() {
  std::vector<std::int64_t> battles;  // pairs of battle id and last received message id
  if (Root().BattleLog) {
    for (const auto& battle : Root().BattleLog->GetAllBattles()) {
      if (battle) battles.insert(battles.end(), {battle->Id, battle->MessageId.Value()});
    }
  }
  std::string ids;
  // The first id gets no comma. Battle 7 with message 40 and battle 9 with message 52 give
  // "7,40,9,52"; without battles the string stays empty.
  for (std::int64_t id : battles) (ids.empty() ? ids : ids += ',') += std::to_string(id);

  // Stays unset if the player's guild is not found, which keeps that case apart from an empty
  // member list.
  std::optional<std::string> members;
  if (Root().Guilds && Root().Player) {
    if (const auto guild = Root().Guilds->GetGuild(Root().Player->GuildId.Value())) members = guild->GetMembersCsv();
  }
  return SendRequest<Messages::BackgroundRestoreMessage>(ids, members);
}

void ServerActions::GetClientStrings(const std::string& lang, Done onFinish) {
  AttachCallback(SendRequest<Messages::GetClientStringsMessage>(lang), std::move(onFinish));
}

void ServerActions::DownloadGraphics(const std::string& version, const std::string& platform, std::int32_t quality,
                                     Finished onFinished) {
  AttachCallback(SendRequest<Messages::GetFilesInfoMessage>(version, platform, quality), std::move(onFinished));
}

void ServerActions::CheckLatestVersion(Finished onFinish) {
  AttachCallback(SendRequest<Messages::CheckLatestVersion>(), std::move(onFinish));
}

void ServerActions::VoidMessage() {
  SendRequest<Messages::PlayerVoidMessage>();
}

void ServerActions::SendAppsFlyerData(const std::string& appsflyerId, Finished onFinish) {
  AttachCallback(SendRequest<Messages::PlayerSendAppsFlyerDataMessage>(appsflyerId), std::move(onFinish));
}

// Server availability.

void ServerActions::CheckForMaintenance() {
  Root().MaintenanceOn.BeginCheck();
  AttachCallback(SendRequest<Messages::CheckForMaintenanceMessage>(), [this] {
    // Looked up in the callback, after the answer. A value of 0 restarts the game, while 1 or more
    // only logs that maintenance goes on.
    if (Root().MaintenanceOn.Value() < 1) {
      Game.Restart();
      return;
    }
    Services::Log()->Info("maintenance still in progress");
  });
}

void ServerActions::CheckForIsServerDown() {
  Root().MaintenanceOn.BeginCheck();
  // Restarts at once, where CheckForMaintenance waits for an answer first.
  Game.Restart();
}

std::string ServerActions::GetServerUrl() const {
  auto* network = FindService<INetworkSettingsProvider>();  // missing until the game connects
  return network != nullptr ? network->GetHttpUrl() : "";
}

std::optional<std::string> ServerActions::GetGraphicsServerUrl() const {
  const auto& setup = Root().Setup;
  // IsSent decides, not the content, so an empty address that was sent is returned as it is.
  // Without a setup the result is nullopt.
  return setup && setup->AssetsUrl.IsSent() ? std::optional(setup->AssetsUrl.Value()) : std::nullopt;
}

// Developer tools.

Promise<ServerAnswer> ServerActions::ExecuteServerCommand(const std::string& command) {
  return SendRequest<PlayerConsoleMessage>(command);
}

void ServerActions::ExecuteServerCommand(const std::string& command, Finished onFinish) {
  AttachCallback(ExecuteServerCommand(command), std::move(onFinish));
}

void ServerActions::GetServerCommands() {
  AttachCallback(SendRequest<PlayerConsoleMessage>("help"), [this] {
    const auto& console = Root().Console;
    // The shell may have closed while the request was under way, so it is checked here and not
    // before sending.
    auto* commands = Game.CommandShell.expired() ? nullptr : DevConsole::CommandsStorage::Get();
    if (commands) commands->AddServerCommands(console ? console->Response.Value() : "");
    // Cleared even when no shell was there to use it, so the help text does not linger in the
    // model. The steps below run in that case too.
    if (console) console->ClearResponse();
    Game.ConnectConsoleOutput();
    Gameplay.ServerCommandsAdded = true;
  });
}

}  // namespace Zemlo
