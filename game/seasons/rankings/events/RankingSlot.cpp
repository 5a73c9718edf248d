/*
 * Fills one entry of a ranking from a RankingSlotConfig and opens a tooltip that lists its
 * rewards. RankingSlot sets its own switches and texts, then hands the same config to its
 * extensions, so player or guild views can be added without RankingSlot knowing them. OpenTooltip
 * works from the rewards and the flag that the last Setup stored.
 */
#include "game/seasons/rankings/events/RankingSlot.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/graphic/Image.h"
#include "framework/core/FindService.h"
#include "game/seasons/rankings/PlayerLabels.h"
#include "game/shell/binding/GuildProperties.h"
#include "game/shell/identity/UserAvatar.h"
#include "parts/view/tooltips/TooltipsManager.h"

namespace Zemlo {

TYPE(RankingSlotExtension, Component) {}
TYPE(RankingSlot, Component) {
  Field("_isMyRankingId", &RankingSlot::_isMyRankingId);
  Field("_hasReward", &RankingSlot::_hasReward);
  Field("_place", &RankingSlot::_place);
  Field("_score", &RankingSlot::_score).Optional();
  Field("_placeLabel", &RankingSlot::_placeLabel).Optional();
  Field("_itemsTooltipSpawnPosition", &RankingSlot::_itemsTooltipSpawnPosition).Optional();
  Field("_itemsTooltipAlignment", &RankingSlot::_itemsTooltipAlignment).Optional();
  Field("_extensions", &RankingSlot::_extensions);
  Handler("OpenTooltip", &RankingSlot::OpenTooltip);
}

const InRangeOrDefaultResolver RankingSlot::Medals(1, 2);

void RankingSlot::Setup(const RankingSlotConfig& config) {
  _place = config.Place;
  _rewards = config.Rewards;
  // The spawn position is optional. A slot without one counts as having no reward, even if the
  // config lists some.
  _hasReward = _itemsTooltipSpawnPosition && !_rewards.empty();
  _isMyRankingId = config.IsMyRankingEntryId;
  if (_score) _score->SetText(config.Score);
  if (_placeLabel) _placeLabel->SetText(config.Place);
  for (const auto& extension : _extensions) {
    if (extension) extension->Setup(config);
  }
}

void RankingSlot::OpenTooltip() {
  auto* tooltips = FindService<TooltipsManager>();
  // _hasReward also vouches for _itemsTooltipSpawnPosition, which is dereferenced below without a
  // check of its own.
  if (!_hasReward || tooltips == nullptr) return;
  tooltips->ItemsTooltipOpener()->OpenTooltipAtCurrentPanel(_itemsTooltipSpawnPosition->Rect().WorldPosition(),
                                                            _rewards, _itemsTooltipAlignment.Get());
}

// Shows a player's name, avatar and flag.
class PlayerRankingSlotExtension : public RankingSlotExtension {
  friend struct PlayerRankingSlotExtensionType;

  void Setup(const RankingSlotConfig& config) override {
    // The entry id is taken for a player id, so this extension fits only rankings whose entries
    // are players.
    const std::int64_t id = config.RankingEntryId;
    // The flag has its own image in this extension, so the avatar is told to leave it out.
    _avatar->Setup(UserAvatarConfig(id, /*showLevel=*/true, /*showOnline=*/false, /*showCountryFlag=*/false));
    ShowNameAndCountry(id, _playerName, _countryFlag);
  }

  Ref<Label> _playerName;
  Ref<Image> _countryFlag;
  Ref<UserAvatar> _avatar;
};

TYPE(PlayerRankingSlotExtension, RankingSlotExtension) {
  Field("_playerName", &PlayerRankingSlotExtension::_playerName);
  Field("_countryFlag", &PlayerRankingSlotExtension::_countryFlag);
  Field("_avatar", &PlayerRankingSlotExtension::_avatar);
}

// Passes the id on to views that are bound to a guild.
class GuildIdRankingSlotExtension : public RankingSlotExtension {
  friend struct GuildIdRankingSlotExtensionType;

  // Takes the entry id for a guild id, so it fits only rankings whose entries are guilds.
  void Setup(const RankingSlotConfig& config) override { _guildIdProperty->SetValue(config.RankingEntryId); }

  Ref<GuildIdProperty> _guildIdProperty;
};

TYPE(GuildIdRankingSlotExtension, RankingSlotExtension) {
  Field("_guildIdProperty", &GuildIdRankingSlotExtension::_guildIdProperty);
}

}  // namespace Zemlo
