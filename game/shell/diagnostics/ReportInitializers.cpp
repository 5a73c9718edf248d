/*
 * Supplies the framework's error logger and bug reporter with the player's identity, the server
 * address and the permission to report. Both initializers build their address with ReportAddress;
 * the error logger takes the player id from the local settings, the bug reporter from the player
 * model. A missing service leads to an empty value or null.
 */
#include "engine/base/Type.h"
#include "framework/core/FindService.h"
#include "framework/diagnostics/bugreporter/BugReporterScreen.h"
#include "framework/diagnostics/errors/ErrorLoggerInitializer.h"
#include "framework/net/ConnectionSettings.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/model/DataProvider.h"
#include "game/model/Root.h"
#include "game/model/player/Player.h"

namespace Zemlo {

namespace {

// The paths passed here have no leading slash, so the base URL has to end with one. Without
// network settings the bare path is returned.
std::string ReportAddress(std::string_view path) {
  auto* network = FindService<INetworkSettingsProvider>();
  return (network != nullptr ? network->GetHttpUrl() : "") + std::string(path);
}

// Null without a DataProvider and also while the model holds no player, so callers check the
// result.
std::shared_ptr<Player> ReportingPlayer() {
  const auto* provider = FindService<DataProvider>();
  return provider != nullptr ? provider->Root->Player : nullptr;
}

}  // namespace

class ErrorLoggerInitializer : public ErrorLogger::ErrorLoggerInitializer {
  std::string GetPlayerId() override {
    auto* localData = FindService<LocalDataManager>();
    return localData != nullptr ? std::to_string(localData->PlayerId->Get()) : "";
  }
  std::string GetBackendUri() override { return ReportAddress("client/logerror/"); }
};

TYPE(ErrorLoggerInitializer, ErrorLogger::ErrorLoggerInitializer) {}

class BugReporterInitializer : public BugReporting::BugReporterInitializer {
  // The server can allow single players to report from a production build.
  bool Enabled() override {
    const auto player = ReportingPlayer();
    return BugReporting::BugReporterInitializer::Enabled() || (player && player->CanUseBugReporterProd.Value());
  }
  BugData GetBugData() override {
    auto* localData = FindService<LocalDataManager>();
    const auto player = ReportingPlayer();
    // An id of 0 is sent as an empty string, just like a missing player.
    return {{"token", localData != nullptr ? localData->Token->Get() : ""},
            {"player_id", player && player->GetId() != 0 ? std::to_string(player->GetId()) : ""}};
  }
  std::string ServerUrl() override { return ReportAddress("client/createjira/"); }
  BugReporting::ScreenshotType GetScreenshotType() override { return BugReporting::ScreenshotType::Portrait; }
};

TYPE(BugReporterInitializer, BugReporting::BugReporterInitializer) {}

}  // namespace Zemlo
