#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "engine/scene/Component.h"
#include "game/model/guilds/Guilds.h"

namespace Engine {
class Image;
class Label;
class LayoutElement;
}  // namespace Engine

namespace Halvik {
class AssetImage;
class MultiSwitch;
class TextSetter;
}  // namespace Halvik

namespace Zemlo {

class GuildCountryFlag;
class GuildIdProperty;

namespace Abstracts {
class GuildBanner;
}

// A guild in a list of guilds to join, with the template GuildSlot.
class GuildSlot : public Component {
 public:
  using Action = std::function<void()>;

  // `info` may be null. Without a limit, `maxGuildSize` is 0.
  void Setup(const std::shared_ptr<Guild>& info, bool isMyGuild, std::int32_t maxGuildSize,
             Action onTooltipStateChanged);

  void ShowPowerTooltip() { ToggleTooltip(_powerTooltip); }
  void ShowMembersTooltip() { ToggleTooltip(_membersTooltip); }
  void ShowLevelTooltip() { ToggleTooltip(_levelTooltip); }
  bool IsAnyTooltipActive() const;
  void ChangeTooltipsVisibility(bool isVisible, bool notify);

  void Join();             // opens the guild's preview
  void JoinImmediately();  // goes on to the join panel if the player meets the requirements

 protected:
  void OnEnable() override;

 private:
  friend struct GuildSlotType;

  void ShowDescription(const std::string& description);
  void ResizeDescription();
  Sequence ResizeDescriptionAfterLayout();
  void ToggleTooltip(const Ref<MultiSwitch>& tooltip);

  Ref<Label> _name;
  Ref<TextSetter> _counter;  // members and their limit
  Ref<TextSetter> _power;
  Ref<MultiSwitch> _isMyGuild;
  Ref<Abstracts::GuildBanner> _guildBanner;
  Ref<GuildCountryFlag> _countryFlag;
  float _maxDescriptionLayoutHeight = 39.61f;
  Ref<Label> _description;
  Ref<MultiSwitch> _descriptionSpaceSwitch;
  Ref<LayoutElement> _descriptionLayout;
  Ref<MultiSwitch> _powerTooltip;
  Ref<MultiSwitch> _membersTooltip;
  Ref<MultiSwitch> _levelTooltip;
  Ref<MultiSwitch> _guildType;  // takes a GuildType; a full guild counts as closed
  Ref<TextSetter> _membersFromMyCountryCount;
  Ref<Image> _myCountryFlag;
  Ref<AssetImage> _divisionIcon;
  Ref<MultiSwitch> _membersVisibilitySwitch;
  Ref<TextSetter> _requiredLevel;
  Ref<GuildIdProperty> _guildId;

  std::int32_t _maxGuildSize = 0;
  Action _onTooltipStateChanged;
};

// Opens the join panel. In a build without one, the player joins at once.
void ShowGuildJoin(std::int64_t guildId, std::optional<std::int64_t> invitationId = {});
// Joins at once, and then leads to the home screen.
void JoinGuild(std::int64_t guildId, std::optional<std::int64_t> invitationId);

std::int32_t MaxGuildSize();  // 0 if it is not known
std::string MyCountryCode();

}  // namespace Zemlo
