#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "framework/core/IEventData.h"
#include "framework/core/files/IFileStorage.h"

namespace Halvik::Data {

class StaticData;

// The time of the last server frame that is stored here, in its digits.
inline const std::string SentTimestampFile = "halvik/static_data/staticdata_sent_ts.txt";

// The preference that tells which game version's configuration is installed.
inline constexpr std::string_view InstalledVersionKey = "Halvik-StaticDataStorage__installed_version";
void ForgetInstalledVersion();  // the next start installs anew

// Published when a group does not have as many entries as the server says.
struct StaticDataCountError : IEventData {
  StaticDataCountError(std::string group, std::int32_t local, std::int32_t remote)
      : Group(std::move(group)), Local(local), Remote(remote) {}

  std::string Group;
  std::int32_t Local;
  std::int32_t Remote;
};

// Puts the server's changes into the stored files and into the loaded groups (none after the game quit):
//
//   ###STATICDATA###1766736000
//   +static_items|2|109
//   101,1,ChestKey,{"q":1}
//   102,del
//
// False when something is wrong; then the files hold what was finished before, and the server will be asked again, as
// the frame's time is stored last. Main thread only.
bool MergeData(std::string_view rawData, IFileStorage& fileStorage, StaticData* staticData);

// The same form for an A/B test, behind "###STATICDATA_AB###": changes the loaded groups until they are loaded again.
void ApplyAbTest(std::string_view data, StaticData& staticData);

}  // namespace Halvik::Data
