#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "game/flow/Actions.h"

namespace Zemlo {

// What concerns the server itself: its configuration, its addresses, and whether it is there.
class ServerActions : public Actions {
 public:
  using Actions::Actions;

  Promise<> Ping();
  bool IsStaticDataUpToDate() const;
  Promise<> DownloadStaticData();  // unless it is up to date
  void AfterDownloaded();
  Promise<> DownloadStaticDataAb();
  Promise<> BackgroundRestore();  // what has changed since the game went to sleep

  void GetClientStrings(const std::string& lang, Done onFinish);
  void DownloadGraphics(const std::string& version, const std::string& platform, std::int32_t quality,
                        Finished onFinished);
  void CheckLatestVersion(Finished onFinish);
  void VoidMessage();  // its answer refreshes the player
  void SendAppsFlyerData(const std::string& appsflyerId, Finished onFinish);

  // The game starts again once the maintenance has ended.
  void CheckForMaintenance();
  void CheckForIsServerDown();

  std::string GetServerUrl() const;                         // empty when there is no such server
  std::optional<std::string> GetGraphicsServerUrl() const;  // none until the server has told it

  // For developers.
  Promise<> ExecuteServerCommand(const std::string& command);
  void ExecuteServerCommand(const std::string& command, Finished onFinish);
  void GetServerCommands();
};

}  // namespace Zemlo
