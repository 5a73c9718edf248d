/*
 * Registers the guild properties and defines when two banner configs, trophies or member rows
 * count as the same, which decides whether a write reaches the child views.
 */
#include "game/shell/binding/GuildProperties.h"

#include "game/model/guilds/GuildsHistory.h"
#include "game/shell/contracts/configs/GuildBannerCreatorPanelConfig.h"

namespace Zemlo {

TYPE(GuildIdProperty, PropertyBase) {}
TYPE(GuildPanelConfigProperty, PropertyBase) {}
TYPE(BannerCreatorConfigProperty, PropertyBase) {}
TYPE(GuildHistoryTrophyProperty, PropertyBase) {}
TYPE(GuildMemberSlotProperty, PropertyBase) {}

// A write judged the same is dropped whole, so the old config stays stored even if its other
// fields differ.
bool BannerCreatorConfigProperty::IsSame(const Config& first, const Config& second) const {
  if (!first || !second) return first == second;
  const auto keyOf = [](const Config& config) {
    // A missing look gives an empty key, so two configs without a look match.
    return config->BannerLook ? std::optional(config->BannerLook->GetKey()) : std::nullopt;
  };
  return first->CreateGuildMode == second->CreateGuildMode && keyOf(first) == keyOf(second);
}

bool GuildHistoryTrophyProperty::IsSame(const Trophy& first, const Trophy& second) const {
  return first && second ? first->Index == second->Index : first == second;
}

bool GuildMemberSlotProperty::IsSame(const Config& first, const Config& second) const {
  if (!first || !second) return !first && !second;
  const auto idOf = [](const Config& config) {
    return config->GuildMember ? std::optional(config->GuildMember->Id) : std::nullopt;
  };
  // The same member moved from row 3 to row 4 counts as a change.
  return first->No == second->No && idOf(first) == idOf(second);
}

}  // namespace Zemlo
