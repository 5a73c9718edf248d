#include "engine/base/Type.h"
#include "engine/scene/Component.h"
#include "engine/ui/Sprites.h"

namespace Zemlo {

// Keeps a built-in atlas loaded for as long as it lives.
class SpriteAtlasHolder : public Component {
  friend struct SpriteAtlasHolderType;

  void Awake() override { _atlas = Sprites::FindAtlas(_atlasName); }

  std::string _atlasName;
  std::shared_ptr<SpriteAtlas> _atlas;
};

TYPE(SpriteAtlasHolder, Component) {
  Field("_atlasName", &SpriteAtlasHolder::_atlasName);
}

}  // namespace Zemlo
