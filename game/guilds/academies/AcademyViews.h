#pragma once

#include <cstdint>
#include <optional>

#include "game/guilds/academies/Academies.h"
#include "game/shell/binding/GuildProperties.h"

namespace Zemlo {

enum class AcademiesPanelType { GuildForAcademySearch, MissingAcademy };

class AcademyModelProperty : public AlwaysChangedProperty<std::optional<Academy>> {};

// A guild in a list about academies. A tap opens the guild's preview.
class GuildAcademySlot : public Component {
 public:
  // `academy` is empty for a guild that is neither an academy nor invited.
  void Setup(std::int64_t guildId, const std::optional<Academy>& academy);
  void ShowPreview();

 private:
  friend struct GuildAcademySlotType;

  void OnEnable() override;

  Ref<GuildIdProperty> _guildId;
  Ref<AcademyModelProperty> _academyProperty;
  bool _isInvitation = false;  // to the player's own guild, which counts as seen once it is shown
};

}  // namespace Zemlo
