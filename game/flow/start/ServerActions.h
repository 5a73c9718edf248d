#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "game/flow/Actions.h"

namespace Zemlo {

// Requests for static data, server addresses and server availability.
class ServerActions : public Actions {
 public:
  using Actions::Actions;

  Promise<> Ping();
  bool IsStaticDataUpToDate() const;
  Promise<> DownloadStaticData();  // skipped if up to date
  void AfterDownloaded();
  Promise<> DownloadStaticDataAb();
  Promise<> BackgroundRestore();  // requests changes since the app was suspended

  void GetClientStrings(const std::string& lang, Done onFinish);
  void DownloadGraphics(const std::string& version, const std::string& platform, std::int32_t quality,
                        Finished onFinished);
  void CheckLatestVersion(Finished onFinish);
  void VoidMessage();  // the response refreshes the player
  void SendAppsFlyerData(const std::string& appsflyerId, Finished onFinish);

  // Restarts the game if maintenance has ended.
  void CheckForMaintenance();
  void CheckForIsServerDown();

  std::string GetServerUrl() const;                         // empty if the server is not known yet
  std::optional<std::string> GetGraphicsServerUrl() const;  // nullopt until received from the server

  // Developer tools.
  Promise<ServerAnswer> ExecuteServerCommand(const std::string& command);
  void ExecuteServerCommand(const std::string& command, Finished onFinish);
  void GetServerCommands();
};

}  // namespace Zemlo
