/*
 * Loads and shows the preview of a skin, and keeps it in step with what a player wears.
 * SkinPreviewController turns a hero id into a skin and hands it to SkinPreviewLoader, which finds
 * the bundle through GetFileId and passes the skin on to the SkinPreview in it, whose HeroFigure
 * draws it. Animation and greyness are kept in the loader, so they can be set before a bundle is
 * there. MultiSwitchSkinPreview sets both by its state.
 */
#include "game/shell/heroes/SkinPreview.h"

#include "engine/animation/Animator.h"
#include "engine/ui/graphic/Graphic.h"
#include "game/config/items/StaticSkins.h"
#include "game/model/battle/Battle.h"
#include "game/model/guilds/Guilds.h"
#include "game/shell/heroes/HeroFigure.h"
#include "game/shell/heroes/SkinsLogic.h"

namespace Zemlo {

TYPE(SkinPreview, Component) {
  Field("_hero", &SkinPreview::_hero);
  Field("_animation", &SkinPreview::_animation).Optional();
  Event("_onSkinChanged", &SkinPreview::_onSkinChanged);
}
TYPE(SkinPreviewLoader, ObjectLoader) {
  Field("_animate", &SkinPreviewLoader::_animate);
  Field("_grayscale", &SkinPreviewLoader::_grayscale);
}
TYPE(SkinPreviewController, Collectable) {
  Field("_loader", &SkinPreviewController::_loader).OrOnSameObject();
  Handler("OnPropertyChanged", &SkinPreviewController::OnPropertyChanged);
}
TYPE(SkinPreviewSettings, void) {
  Field("Grayscale", &SkinPreviewSettings::Grayscale);
  Field("Animate", &SkinPreviewSettings::Animate);
}
TYPE(MultiSwitchSkinPreview, BasicMultiSwitch) {
  Field("_skinPreviewLoader", &MultiSwitchSkinPreview::_skinPreviewLoader);
  Field("_settings", &MultiSwitchSkinPreview::_settings);
}

void SkinPreview::ShowSkin(std::uint64_t skinId) {
  const std::uint64_t before = std::exchange(_skinId, skinId);
  // Showing the same skin again neither reloads the figure nor raises the event.
  if (before == skinId) return;
  _hero->ShowSkin(skinId);
  if (before != 0) _onSkinChanged.Invoke();
}

void SkinPreview::EnableAnimation(bool isEnabled) {
  if (_animation) _animation->SetEnabled(isEnabled);
}

void SkinPreview::SetGrayscale(bool isGrey) {
  for (Graphic* graphic : Host().GetComponentsInChildren<Graphic>(true)) graphic->SetGrey(isGrey);
}

void SkinPreviewLoader::SetAnimate(bool isAnimated) {
  _animate = isAnimated;
  Apply();
}

void SkinPreviewLoader::SetGrayscale(bool isGrey) {
  _grayscale = isGrey;
  Apply();
}

std::uint64_t SkinPreviewLoader::GetFileId(const SkinModelData& skin) const {
  const auto known = SkinsLogic::Find(skin.SkinId);
  // An unknown skin has no bundle, which is told by a file id of 0.
  return known ? known->PreviewAssetId : 0;
}

void SkinPreviewLoader::SetupBundle(const std::shared_ptr<const SkinModelData>& skin, SkinPreview& preview) {
  preview.ShowSkin(skin->SkinId);
  // The flags may have been set before this preview existed, when Apply had nothing to set them
  // on.
  Apply();
}

void SkinPreviewLoader::Apply() {
  const Ref<SkinPreview>& preview = ItemInstance();
  // Nothing is loaded yet; the fields keep the values until SetupBundle applies them.
  if (!preview) return;
  preview->EnableAnimation(_animate);
  preview->SetGrayscale(_grayscale);
}

void SkinPreviewController::OnPropertyChanged(Ref<HeroIdProperty> property) {
  if (!property) return;
  _heroId = property->Value();
  Refresh();
}

void SkinPreviewController::OnEnable() {
  SubscribeAll(this);
  // Changes that came while this was disabled were not heard, so look again.
  Refresh();
}

void SkinPreviewController::Refresh() {
  if (_heroId == 0) return;
  const std::uint64_t skin = SkinsLogic::GetSkinId(_heroId);
  // Many events lead here, but only a changed skin starts a load. _shownSkin begins as 0, so a
  // first answer of 0, as when the static data is missing, loads nothing.
  if (std::exchange(_shownSkin, skin) == skin) return;
  SkinPreviewLoader* loader = _loader ? _loader.Get() : Host().GetComponent<SkinPreviewLoader>();
  loader->LoadBundleAsync(std::make_shared<const SkinModelData>(skin));
}

void MultiSwitchSkinPreview::SetStateInternal(int /*oldValue*/, int newValue, MultiSwitchAnimationMode) {
  // A state without settings leaves the preview as it is: with two settings, 0 and 1 count, while
  // -1 and 2 are ignored.
  if (newValue < 0 || newValue >= std::ssize(_settings)) return;
  const SkinPreviewSettings& settings = _settings[static_cast<std::size_t>(newValue)];
  _skinPreviewLoader->SetGrayscale(settings.Grayscale);
  _skinPreviewLoader->SetAnimate(settings.Animate);
}

}  // namespace Zemlo
