#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "framework/core/IEventData.h"
#include "framework/core/files/IFileStorage.h"

namespace Halvik::Data {

class StaticData;

// Holds the timestamp of the last stored server frame, as decimal text.
inline const std::string SentTimestampFile = "halvik/static_data/staticdata_sent_ts.txt";

// The preference that records which game version's configuration is installed.
inline constexpr std::string_view InstalledVersionKey = "Halvik-StaticDataStorage__installed_version";
void ForgetInstalledVersion();  // forces a reinstall on the next start

// Published when a group does not have as many entries as the server says.
struct StaticDataCountError : IEventData {
  StaticDataCountError(std::string group, std::int32_t local, std::int32_t remote)
      : Group(std::move(group)), Local(local), Remote(remote) {}

  std::string Group;
  std::int32_t Local;
  std::int32_t Remote;
};

// Applies the server's changes to the stored files and the loaded groups (`staticData` is null after quit):
//
//   ###STATICDATA###1766736000
//   +static_items|2|109
//   101,1,ChestKey,{"q":1}
//   102,del
//
// Returns false on error. Completed groups stay saved, but the timestamp is written last, so the changes are requested
// again. Main thread only.
//
// A file that cannot be written does not stop the merge: the loaded groups still get the whole frame and are published,
// so the game can run on a full disk.
bool MergeData(std::string_view rawData, IFileStorage& fileStorage, StaticData* staticData);

// Applies A/B test data, in the same format after "###STATICDATA_AB###", to the loaded groups and publishes them. It is
// not saved.
void ApplyAbTest(std::string_view data, StaticData& staticData);

}  // namespace Halvik::Data
