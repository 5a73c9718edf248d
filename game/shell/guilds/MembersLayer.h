#pragma once

#include <cstdint>

#include "engine/scene/Component.h"

namespace Halvik {
class MultiSwitch;
}

namespace Zemlo {

class GuildMember;

// A section of a guild's member list. The list first puts every member into the main layer, and then into the first
// other layer whose requirements the member meets.
class MembersLayer : public Component {
 public:
  virtual bool IsMain() const { return false; }
  virtual void Setup(std::int64_t guildId) = 0;
  virtual bool AreMetRequirements(const GuildMember& member) const = 0;

  SceneObject* Parent() const { return _parent.Get(); }  // of the members' rows

 protected:
  Ref<MultiSwitch> Switch;  // on while the layer is shown

 private:
  friend struct MembersLayerType;

  Ref<SceneObject> _parent;
};

}  // namespace Zemlo
