/*
 * Plays a boss's reactions and loads the boss that belongs to an event. The loader first fetches
 * the asset, then lets the bundle loader make the boss from it, and passes the result to the
 * caller. Its default boss is visible whenever there is no loaded one.
 */
#include "game/events/boss/scene/BattleBoss.h"

#include "engine/animation/Animator.h"
#include "framework/assets/AssetsLoader.h"
#include "framework/core/FindService.h"
#include "framework/ui/switches/SwitchStates.h"

namespace Zemlo {

TYPE(BattleBoss, Component) {
  Field("_animator", &BattleBoss::_animator);
  Field("_attackSpot", &BattleBoss::_attackSpot);
  Field("_isCritSwitch", &BattleBoss::_isCritSwitch).Optional();
  Field("_emotionSwitch", &BattleBoss::_emotionSwitch).Optional();
  Field("_getHitProperty", &BattleBoss::_getHitProperty);
}
static const SwitchStates battleBossEmotionSwitch(typeid(BattleBoss), "_emotionSwitch", StatesOf<BattleBossEmotion>());
TYPE(BattleBossLoaderBundle, ObjectLoader) {}
TYPE(BattleBossLoader, Component) {
  Field("_default", &BattleBossLoader::_default);
  Field("_bundleLoader", &BattleBossLoader::_bundleLoader);
}

void BattleBoss::GetHit(std::shared_ptr<const GetHitConfig> config) {
  // The config is set before the animation starts, and also when the animator is not running.
  _getHitProperty->SetValue(std::move(config));
  if (!_animator->IsRunning()) return;
  // Clears a trigger that an earlier blow left unused; otherwise it could start the animation once
  // more after the current one.
  _animator->ResetTrigger(HIT_STATE);
  if (!_animator->IsPlaying(HIT_STATE)) _animator->SetTrigger(HIT_STATE);
}

void BattleBoss::Setup(const BattleBossConfig& config) {
  SetStateSafe(_isCritSwitch, config.IsCrit);
  ChangeEmotion(config.Emotion);
}

void BattleBoss::ChangeEmotion(BattleBossEmotion emotion) {
  SetStateSafe(_emotionSwitch, emotion);
}

void BattleBoss::SetParent(SceneObject& parent) {
  // The local position, scale and rotation are reset after the change of parent, so the boss takes
  // exactly the place of its new parent.
  Host().SetParent(&parent);
  Host().Rect().SetLocalPosition({});
  Host().Rect().SetScale({1, 1});
  Host().Rect().SetRotation(0);
}

void BattleBossLoader::Load(const std::shared_ptr<StaticBossEvent>& event, OnLoaded onLoaded) {
  auto* assets = FindService<AssetsLoader>();
  const std::uint64_t fileId = event ? event->BossAssetId.Value() : 0;
  if (fileId == 0 || assets == nullptr) {
    // Lets go of the earlier request, then answers within this very call, so callers must be ready
    // for onLoaded before they call Load.
    _handle.Reset();
    Show(nullptr, onLoaded);
    return;
  }
  _handle = assets->LoadAssetAsync(fileId);
  const auto show = [this, event, onLoaded](AssetHandle& handle) {
    const bool isLoaded = handle.HasAsset<SceneObject>();
    if (isLoaded) _bundleLoader->LoadBundleAsync(event, {}, _handle.Share());
    // The instance is read right after the bundle is requested, which relies on the asset being
    // loaded already.
    Show(isLoaded ? _bundleLoader->ItemInstance() : nullptr, onLoaded);
  };
  _handle.OnUpdated(show);
  _handle.OnCompleted(show);
}

void BattleBossLoader::Show(const Ref<BattleBoss>& boss, const OnLoaded& onLoaded) {
  _default->Host().SetActive(!boss);
  onLoaded(boss);
}

void BattleBossLoader::Clear() {
  _handle.Reset();
  _bundleLoader->Clear();
}

}  // namespace Zemlo
