/*
 * Lets components fetch sprites by name from the runtime atlases. SpriteAtlases registers itself
 * as a scene service while enabled, and the two getters look it up in their own OnEnable. They
 * look once per enabling, so the service has to be enabled before them, or they set null sprites.
 */
#include "framework/assets/views/SpriteAtlases.h"

#include "engine/base/Type.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/graphic/Image.h"
#include "framework/assets/AssetsConfig.h"
#include "framework/core/ServiceLocator.h"
#include "framework/ui/switches/MultiSwitchSprite.h"

namespace Halvik {

TYPE(SpriteAtlases, Component) {}
TYPE(AtlasSpriteGetter, Component) {
  Field("_image", &AtlasSpriteGetter::_image).OrOnSameObject();
  Field("_spriteName", &AtlasSpriteGetter::_spriteName);
}
TYPE(MultiSwitchSpriteAtlasSpriteGetter, Component) {
  Field("_switch", &MultiSwitchSpriteAtlasSpriteGetter::_switch).OrOnSameObject();
  Field("_spriteNames", &MultiSwitchSpriteAtlasSpriteGetter::_spriteNames);
}

namespace {

const SpriteAtlases* GetAtlases() {
  return Services::Initialized() ? Services::Core()->GetService<SpriteAtlases>() : nullptr;
}

}  // namespace

std::shared_ptr<Sprite> SpriteAtlases::GetSprite(std::string_view spriteName) const {
  // The settings are read in OnEnable, so before that each name gives null.
  return _config ? _config->GetSpriteFromRuntimeAtlas(spriteName) : nullptr;
}

void SpriteAtlases::OnEnable() {
  if (!Services::Initialized()) return;
  _config = AssetsConfig::Get();
  Services::Core()->AddSceneService<SpriteAtlases>(this);
}

void SpriteAtlases::OnDisable() {
  // Another instance may have registered in the meantime. Only the current one removes itself, so
  // disabling an old one does not take the service away from its successor.
  if (Services::Initialized() && Services::Core()->TryGetService<SpriteAtlases>() == this) {
    Services::Core()->RemoveService(this);
  }
}

void AtlasSpriteGetter::OnEnable() {
  Image* image = _image ? _image.Get() : Host().GetComponent<Image>();
  if (image == nullptr) return;
  const SpriteAtlases* atlases = GetAtlases();
  image->SetSprite(atlases != nullptr ? atlases->GetSprite(_spriteName) : nullptr);
}

void MultiSwitchSpriteAtlasSpriteGetter::OnEnable() {
  MultiSwitchSprite* target = _switch ? _switch.Get() : Host().GetComponent<MultiSwitchSprite>();
  if (target == nullptr) return;
  const SpriteAtlases* atlases = GetAtlases();
  // The index of a name is the state it serves: three names fill states 0, 1 and 2, and further
  // states are not touched.
  for (std::size_t state = 0; state < _spriteNames.size(); ++state) {
    target->SetSprite(state, atlases != nullptr ? atlases->GetSprite(_spriteNames[state]) : nullptr);
  }
}

}  // namespace Halvik
