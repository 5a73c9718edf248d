#pragma once

#include <memory>

#include "engine/scene/Component.h"
#include "game/model/guilds/GuildRecruitment.h"

namespace Engine {
class Label;
}

namespace Halvik {
class MultiSwitch;
class TextSetter;
}  // namespace Halvik

namespace Zemlo {

class GuildIdProperty;
class UserAvatar;

// An invitation to a guild, with the template GuildInviteSlot.
class GuildInviteSlot : public Component {
 public:
  void Setup(const std::shared_ptr<GuildInvitation>& invitation);

  void Accept();
  void Reject();

 private:
  friend struct GuildInviteSlotType;

  Ref<UserAvatar> _avatar;  // of the sender
  Ref<TextSetter> _description;
  Ref<Label> _message;
  Ref<MultiSwitch> _messageActiveSwitch;
  Ref<GuildIdProperty> _guildId;

  std::shared_ptr<GuildInvitation> _invitation;
};

}  // namespace Zemlo
