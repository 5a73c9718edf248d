#pragma once

#include <cstdint>
#include <memory>
#include <optional>

#include "framework/core/IEventListener.h"
#include "game/flow/RefreshedOn.h"
#include "game/model/guilds/Guilds.h"
#include "game/shell/binding/Property.h"

namespace Zemlo {

// The base of views that show something of one guild. The template wires them to the property that holds the guild's
// id:
//
//   <GuildIdProperty _onPropertyChanged="#name.OnPropertyChanged; #banner.OnPropertyChanged"/>
class GuildCollectable : public RefreshedOn<Collectable, Guilds> {
 public:
  void Refresh() override;

 protected:
  // Takes a GuildIdProperty, or a ChatTabConfigProperty for the guild of a chat.
  virtual void OnPropertyChanged(Ref<PropertyBase> property);
  // `guild` is null while it is unknown.
  virtual void Setup(const std::shared_ptr<Guild>& guild) = 0;

  std::int64_t GuildId() const { return _guildId.value_or(0); }

 private:
  friend struct GuildCollectableType;

  std::optional<std::int64_t> _guildId;
};

}  // namespace Zemlo
