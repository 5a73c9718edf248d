#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/animation/Tween.h"
#include "engine/scene/Component.h"

namespace Parts {

struct CurrencyAnimationSettings;

// Animates currency icons from a screen position to a counter. Attach it to the counter's icon.
class CurrencyAnimator : public Component {
 public:
  using OnCollectStarted = std::function<void(float seconds)>;

  static bool IsAnyFlying();
  static void StopAll();

  // `onCollectStarted` is called when the first icon lands, with the time until the last one lands, or immediately if
  // no icons fly. Icons of earlier animations fly on.
  void Animate(Vector2 startScreenPosition, OnCollectStarted onCollectStarted, std::int64_t amount,
               std::optional<std::uint64_t> assetId = {});
  // Removes all icons. Invokes the callbacks that are still pending, so that the counter catches up.
  void Stop();
  void ClearCollectStartedCallbacks() { _onCollectStarted.clear(); }

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct CurrencyAnimatorType;

  enum class SoundEmission { None, Single, Multiple, OneByOne };

  const CurrencyAnimationSettings* Settings();
  int FixAmount(std::int64_t amount) const;  // returns the number of icons
  SoundEmission SoundOf(int element, int count) const;
  SceneObject* CreateElement(Vector2 startScreenPosition, std::optional<std::uint64_t> assetId);
  void AddFlight(const TweenSequence& sequence, SceneObject& element, float start, SoundEmission sound);
  void PlaySound(SoundEmission sound) const;
  void CollectStarted(int animation, float seconds);

  std::string _settings;                // name of the CurrencyAnimationSettings
  Ref<SceneObject> _customParent;       // icons fly to its pivot; defaults to this object
  Ref<SceneObject> _destinationParent;  // paths curve away from the line to it; defaults to this object

  std::shared_ptr<CurrencyAnimationSettings> _loadedSettings;
  std::vector<Ref<SceneObject>> _icons;               // null when they have landed
  std::map<int, OnCollectStarted> _onCollectStarted;  // by number of the animation
  int _lastAnimation = 0;
};

}  // namespace Parts
