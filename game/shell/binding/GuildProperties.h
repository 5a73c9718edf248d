#pragma once

#include <cstdint>
#include <memory>
#include <optional>

#include "game/shell/binding/Property.h"
#include "game/shell/contracts/configs/GuildMemberSlotConfig.h"

namespace Zemlo {

class GuildHistoryTrophy;
struct GuildBannerCreatorPanelConfig;
struct GuildPreviewPanelConfig;

class GuildIdProperty : public ComparedProperty<std::int64_t> {};
class GuildPanelConfigProperty : public AlwaysChangedProperty<std::shared_ptr<const GuildPreviewPanelConfig>> {};

// Compares the mode and the key of the banner's look.
class BannerCreatorConfigProperty : public Property<std::shared_ptr<const GuildBannerCreatorPanelConfig>> {
 protected:
  using Config = std::shared_ptr<const GuildBannerCreatorPanelConfig>;
  bool IsSame(const Config& first, const Config& second) const override;
};

// Compares the position in the guild's history.
class GuildHistoryTrophyProperty : public Property<std::shared_ptr<const GuildHistoryTrophy>> {
 protected:
  using Trophy = std::shared_ptr<const GuildHistoryTrophy>;
  bool IsSame(const Trophy& first, const Trophy& second) const override;
};

// Compares the member's id and the number of the row.
class GuildMemberSlotProperty : public Property<std::optional<GuildMemberSlotConfig>> {
 protected:
  using Config = std::optional<GuildMemberSlotConfig>;
  bool IsSame(const Config& first, const Config& second) const override;
};

}  // namespace Zemlo
