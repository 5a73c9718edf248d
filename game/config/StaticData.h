/*
 * Declares the holder of the shared configuration groups, which are created together in the
 * constructor and passed to the base class by CacheEntries. The pointers are const, so a group
 * can't be swapped later, though its contents can change.
 */
#pragma once

#include <memory>

#include "framework/staticdata/StaticData.h"

namespace Halvik {
class GraphicFiles;
namespace ErrorLogger {
class SuppressErrors;
}
}  // namespace Halvik

namespace Zemlo {

// Forward declarations are enough for the shared pointers below. Code that reads a group has to
// include that group's own header.
class ClientStrings;
class DailyLoginRewards;
class DivisionBattleRewards;
class DivisionSettings;
class PlayerRankingRewards;
class StaticGameSettings;
class StaticItems;
class StaticLeagueRewards;
class StaticSeasonPass;
class StaticSeasons;
class StaticShops;
class StaticTrophies;

// The configuration shared by all features. Feature-specific groups register themselves.
class StaticData : public Data::StaticData {
 public:
  StaticData();

  const std::shared_ptr<Halvik::GraphicFiles> GraphicFiles;
  const std::shared_ptr<StaticGameSettings> GameSettings;
  // The class name is qualified because the member hides it from here on.
  const std::shared_ptr<Zemlo::DivisionBattleRewards> DivisionBattleRewards;
  const std::shared_ptr<Zemlo::DivisionSettings> DivisionSettings;
  const std::shared_ptr<Zemlo::PlayerRankingRewards> PlayerRankingRewards;
  const std::shared_ptr<Zemlo::StaticItems> StaticItems;
  const std::shared_ptr<Zemlo::StaticSeasonPass> StaticSeasonPass;
  const std::shared_ptr<Zemlo::StaticShops> StaticShops;
  const std::shared_ptr<Zemlo::DailyLoginRewards> DailyLoginRewards;
  const std::shared_ptr<Zemlo::ClientStrings> ClientStrings;
  const std::shared_ptr<Zemlo::StaticLeagueRewards> StaticLeagueRewards;
  const std::shared_ptr<Zemlo::StaticSeasons> StaticSeasons;
  const std::shared_ptr<Zemlo::StaticTrophies> StaticTrophies;
  const std::shared_ptr<ErrorLogger::SuppressErrors> SuppressErrors;

 protected:
  Groups CacheEntries() override;
};

}  // namespace Zemlo
