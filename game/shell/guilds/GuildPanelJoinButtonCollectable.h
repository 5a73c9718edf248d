#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "framework/core/IEventListener.h"
#include "game/flow/RefreshedOn.h"
#include "game/model/guilds/Guilds.h"
#include "game/shell/binding/GuildProperties.h"

namespace Halvik {
class MultiSwitch;
}

namespace Zemlo {

// The buttons with which a player joins a guild or applies to it, for the guild's preview.
class GuildPanelJoinButtonCollectable : public RefreshedAfter<Collectable, Guilds> {
 public:
  // The state of `_buttonsSwitch`. Undefined: neither is possible.
  enum class ButtonState { Undefined, CanJoin, CanApply, Applied, Invited };

  void Refresh() override;

  void JoinGuild();
  void ApplyToGuild();

 protected:
  virtual void OnPropertyChanged(Ref<GuildPanelConfigProperty> property);
  // Returns the reason of a refusal, or an empty text.
  virtual std::string CheckRequirements(std::int64_t guildId, std::int32_t maxGuildSize, bool apply);
  virtual void SetupButtons(const std::shared_ptr<Guild>& guild);

  void OnEnable() override;

 private:
  friend struct GuildPanelJoinButtonCollectableType;

  ButtonState StateFor(const Guild* guild) const;
  bool IsOpenedBySearch() const;
  void SendApplication(const std::string& message);
  static void CannotJoinToGuild(const std::string& failReason, std::int64_t guildId, bool apply);

  Ref<MultiSwitch> _buttonsSwitch;
  Ref<MultiSwitch> _buttonEnabledSwitch;
  Event<> _onGuildJoined;

  std::int64_t _guildId = 0;
  bool _joinEnabled = false;
  bool _showConfirmationPopup = false;
  std::int64_t _appliedTo = 0;  // the guild whose answer is awaited
};

}  // namespace Zemlo
