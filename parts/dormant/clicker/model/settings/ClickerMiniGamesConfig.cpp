/*
 * Describes the fields of the settings asset and answers which stages an item gets. A lookup goes
 * from the entry lists to a list of stages, and from each stage to the block that its type
 * selects. An empty optional means that nothing usable was found, and the top-level lookup takes
 * it as the signal to try the next source. The configurations are handed out as shared pointers to
 * the asset's own blocks, not as copies.
 */
#include "parts/dormant/clicker/model/settings/ClickerMiniGamesConfig.h"

#include "engine/base/Type.h"

namespace Parts::ClickerMiniGames::ModelSettingsAssets {

// The fields are private, and the friend declarations in the header let these descriptions reach
// them. A new field needs its own line here.
TYPE(StageConfig, void) {
  Member("_type", &StageConfig::_type);
  Member("_repeatingClick", &StageConfig::_repeatingClick);
  Member("_oneClick", &StageConfig::_oneClick);
  Member("_tapAndHold", &StageConfig::_tapAndHold);
  Member("_repeatingClickZones", &StageConfig::_repeatingClickZones);
  Member("_oneClickZones", &StageConfig::_oneClickZones);
}
TYPE(ListOfStageConfigs, void) {
  Member("_stages", &ListOfStageConfigs::_stages);
}
// The stages are covered by the description of the base class named here, so only the key is
// added.
TYPE(ListOfStageConfigsWithId, ListOfStageConfigs) {
  Member("_id", &ListOfStageConfigsWithId::_id);
}
TYPE(ListOfStageConfigsWithQuality, ListOfStageConfigs) {
  Member("_quality", &ListOfStageConfigsWithQuality::_quality);
}
TYPE(ListOfStagesPerId, void) {
  Member("_perId", &ListOfStagesPerId::_perId);
}
TYPE(ListOfStagesPerQuality, void) {
  Member("_perQuality", &ListOfStagesPerQuality::_perQuality);
}
TYPE(ClickerMiniGamesConfig, void) {
  Member("_defaultStages", &ClickerMiniGamesConfig::_defaultStages);
  Member("_stagesPerQuality", &ClickerMiniGamesConfig::_stagesPerQuality);
  Member("_stagesPerId", &ClickerMiniGamesConfig::_stagesPerId);
}

namespace {

// The first entry with the key decides, even if it has no usable stage; a later entry with the
// same key is not tried. Null entries are skipped.
template <class TEntry, class TKey>
std::optional<StageConfigs> FindStages(const std::vector<std::shared_ptr<TEntry>>& entries,
                                       TKey (TEntry::*keyOf)() const, TKey key) {
  const auto found =
      std::ranges::find_if(entries, [&](const auto& entry) { return entry && (*entry.*keyOf)() == key; });
  return found == entries.end() ? std::nullopt : (*found)->Get();
}

// Unlike the search, this keeps entries with equal keys, and also those without usable stages,
// which appear with an empty optional.
template <class TEntry, class TKey>
std::vector<std::pair<TKey, std::optional<StageConfigs>>> AllStages(const std::vector<std::shared_ptr<TEntry>>& entries,
                                                                    TKey (TEntry::*keyOf)() const) {
  std::vector<std::pair<TKey, std::optional<StageConfigs>>> all;
  for (const auto& entry : entries) {
    if (entry) all.emplace_back((*entry.*keyOf)(), entry->Get());
  }
  return all;
}

}  // namespace

std::optional<StageConfigs> ListOfStageConfigs::Get() const {
  StageConfigs configs;
  for (const auto& stage : _stages) {
    if (auto config = Get(stage.get())) configs.push_back(std::move(config));
  }
  // An empty list becomes nullopt, so that an entry with nothing but unusable stages counts as
  // missing for the fallback.
  return configs.empty() ? std::nullopt : std::optional(std::move(configs));
}

std::shared_ptr<const IStageConfigBase> ListOfStageConfigs::Get(const StageConfig* config) {
  // A null stage is treated as type Null, so the cases below can use the pointer without a test.
  switch (config == nullptr ? StageType::Null : config->Type()) {
    case StageType::RepeatingClick:
      return config->RepeatingClick();
    case StageType::OneClick:
      return config->OneClick();
    case StageType::TapAndHold:
      return config->TapAndHold();
    case StageType::RepeatingClickZones:
      return config->RepeatingClickZones();
    case StageType::StageOneClickZones:
      return config->OneClickZones();
    default:
      return nullptr;
  }
}

std::optional<StageConfigs> ListOfStagesPerId::Get(std::uint64_t id) const {
  return FindStages(_perId, &ListOfStageConfigsWithId::Id, id);
}
std::vector<std::pair<std::uint64_t, std::optional<StageConfigs>>> ListOfStagesPerId::GetAll() const {
  return AllStages(_perId, &ListOfStageConfigsWithId::Id);
}

std::optional<StageConfigs> ListOfStagesPerQuality::Get(std::int32_t quality) const {
  return FindStages(_perQuality, &ListOfStageConfigsWithQuality::Quality, quality);
}
std::vector<std::pair<std::int32_t, std::optional<StageConfigs>>> ListOfStagesPerQuality::GetAll() const {
  return AllStages(_perQuality, &ListOfStageConfigsWithQuality::Quality);
}

std::optional<StageConfigs> ClickerMiniGamesConfig::Get(std::uint64_t id, std::int32_t quality) const {
  // For an item with id 7 and quality 2, an entry for 7 whose stages are all of type Null does not
  // stop the search: the stages of quality 2 are used, and failing those the defaults, which may
  // be missing as well.
  if (auto stages = _stagesPerId.Get(id)) return stages;
  if (auto stages = _stagesPerQuality.Get(quality)) return stages;
  return _defaultStages.Get();
}

}  // namespace Parts::ClickerMiniGames::ModelSettingsAssets
