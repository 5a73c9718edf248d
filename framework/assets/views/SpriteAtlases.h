#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Component.h"
#include "framework/core/ICustomService.h"

namespace Engine {
class Image;
class Sprite;
}  // namespace Engine

namespace Halvik {

class MultiSwitchSprite;
struct AssetsConfig;

// Offers the sprites of the runtime atlases in the asset settings. A service while it is enabled.
class SpriteAtlases : public Component, public ICustomService {
 public:
  // Returns null if no atlas has the sprite.
  std::shared_ptr<Sprite> GetSprite(std::string_view spriteName) const;

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  std::shared_ptr<const AssetsConfig> _config;
};

// Gives an image its sprite from the runtime atlases whenever it is enabled.
class AtlasSpriteGetter : public Component {
 protected:
  void OnEnable() override;

 private:
  friend struct AtlasSpriteGetterType;

  Ref<Image> _image;  // defaults to the one on the same object
  std::string _spriteName;
};

// Gives a sprite switch its sprites from the runtime atlases whenever it is enabled.
class MultiSwitchSpriteAtlasSpriteGetter : public Component {
 protected:
  void OnEnable() override;

 private:
  friend struct MultiSwitchSpriteAtlasSpriteGetterType;

  Ref<MultiSwitchSprite> _switch;         // defaults to the one on the same object
  std::vector<std::string> _spriteNames;  // one for each state
};

}  // namespace Halvik
