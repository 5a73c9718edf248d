/*
 * Ties the players' campaign sets to the data root and collects the ids of the active ones on
 * demand.
 */
#include "game/cards/core/model/CampaignCollectibleSets.h"

#include "framework/data/RootMembers.h"

namespace Zemlo {

TYPE(CampaignCollectibleSet, Bridge) {
  Member("id", &CampaignCollectibleSet::Id);
  Member("a", &CampaignCollectibleSet::IsActive);
}

static const Data::RootMember<PlayersCampaignCollectibleSets> CampaignSetsMember("campaign_deck_ids");

const std::unordered_set<std::uint64_t>& PlayerCampaignCollectibleSets::ActiveSets() const {
  // The flag is reset as it is read, so later calls reuse the ids until the next OnUpdate.
  if (std::exchange(_isDirty, false)) {
    _activeSets.clear();
    for (const auto& set : Value()) {
      if (set && set->IsActive.Value()) _activeSets.insert(set->Id.Value());
    }
  }
  return _activeSets;
}

}  // namespace Zemlo
