#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <utility>
#include <vector>

#include "parts/dormant/clicker/model/settings/StageSettings.h"

// The settings asset for hosts that keep the stages there and not in their static data.
namespace Parts::ClickerMiniGames::ModelSettingsAssets {

// One stage. Only the block of its type counts.
class StageConfig {
 public:
  ClickerMiniGames::StageType Type() const { return _type; }
  const std::shared_ptr<StageRepeatingClickConfig>& RepeatingClick() const { return _repeatingClick; }
  const std::shared_ptr<StageOneClickConfig>& OneClick() const { return _oneClick; }
  const std::shared_ptr<StageTapAndHoldConfig>& TapAndHold() const { return _tapAndHold; }
  const std::shared_ptr<StageRepeatingClickZonesConfig>& RepeatingClickZones() const { return _repeatingClickZones; }
  const std::shared_ptr<StageOneClickZonesConfig>& OneClickZones() const { return _oneClickZones; }

 private:
  friend struct StageConfigType;

  ClickerMiniGames::StageType _type = ClickerMiniGames::StageType::RepeatingClick;
  std::shared_ptr<StageRepeatingClickConfig> _repeatingClick = std::make_shared<StageRepeatingClickConfig>();
  std::shared_ptr<StageOneClickConfig> _oneClick = std::make_shared<StageOneClickConfig>();
  std::shared_ptr<StageTapAndHoldConfig> _tapAndHold = std::make_shared<StageTapAndHoldConfig>();
  std::shared_ptr<StageRepeatingClickZonesConfig> _repeatingClickZones =
      std::make_shared<StageRepeatingClickZonesConfig>();
  std::shared_ptr<StageOneClickZonesConfig> _oneClickZones = std::make_shared<StageOneClickZonesConfig>();
};

using StageConfigs = std::vector<std::shared_ptr<const IStageConfigBase>>;

class ListOfStageConfigs {
 public:
  std::optional<StageConfigs> Get() const;                                        // nullopt if no stage is usable
  static std::shared_ptr<const IStageConfigBase> Get(const StageConfig* config);  // null if it has no usable block

 private:
  friend struct ListOfStageConfigsType;
  std::vector<std::shared_ptr<StageConfig>> _stages;
};

class ListOfStageConfigsWithId : public ListOfStageConfigs {
 public:
  std::uint64_t Id() const { return _id; }

 private:
  friend struct ListOfStageConfigsWithIdType;
  std::uint64_t _id = 0;
};

class ListOfStageConfigsWithQuality : public ListOfStageConfigs {
 public:
  std::int32_t Quality() const { return _quality; }

 private:
  friend struct ListOfStageConfigsWithQualityType;
  std::int32_t _quality = 0;
};

class ListOfStagesPerId {
 public:
  std::optional<StageConfigs> Get(std::uint64_t id) const;  // of the first entry with this id
  std::vector<std::pair<std::uint64_t, std::optional<StageConfigs>>> GetAll() const;

 private:
  friend struct ListOfStagesPerIdType;
  std::vector<std::shared_ptr<ListOfStageConfigsWithId>> _perId;
};

class ListOfStagesPerQuality {
 public:
  std::optional<StageConfigs> Get(std::int32_t quality) const;
  std::vector<std::pair<std::int32_t, std::optional<StageConfigs>>> GetAll() const;

 private:
  friend struct ListOfStagesPerQualityType;
  std::vector<std::shared_ptr<ListOfStageConfigsWithQuality>> _perQuality;
};

class ClickerMiniGamesConfig {
 public:
  // The stages for an item: those of its id, else those of its quality, else the default ones.
  std::optional<StageConfigs> Get(std::uint64_t id, std::int32_t quality) const;

 private:
  friend struct ClickerMiniGamesConfigType;

  ListOfStageConfigs _defaultStages;
  ListOfStagesPerQuality _stagesPerQuality;
  ListOfStagesPerId _stagesPerId;
};

}  // namespace Parts::ClickerMiniGames::ModelSettingsAssets
