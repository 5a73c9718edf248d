#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/animation/Tween.h"
#include "engine/scene/Component.h"

namespace Parts {

struct CurrencyAnimationSettings;

// Lets icons of a currency fly from a point of the screen into a counter. Stands on the counter's icon.
class CurrencyAnimator : public Component {
 public:
  using OnCollectStarted = std::function<void(float seconds)>;

  // `onCollectStarted` is called when the first icon lands, with the time until the last one does; at once when nothing
  // flies. A new animation takes the place of a running one, with its callback; one in which nothing
  // flies takes only the place of the callback.
  void Animate(Vector2 startScreenPosition, OnCollectStarted onCollectStarted, std::int64_t amount,
               std::optional<std::uint64_t> assetId = {});
  // No icon stays on the screen. If none has landed yet, the counter is told now: what it holds back must not get lost.
  void Stop();
  void ClearCollectStartedCallback() { _onCollectStarted = nullptr; }

 protected:
  void OnDisable() override { Stop(); }

 private:
  friend struct CurrencyAnimatorType;

  enum class SoundEmission { None, Single, Multiple, OneByOne };

  const CurrencyAnimationSettings* Settings();
  int FixAmount(std::int64_t amount) const;  // how many icons fly for it
  SoundEmission SoundOf(int element, int count) const;
  SceneObject* CreateElement(Vector2 startScreenPosition, std::optional<std::uint64_t> assetId);
  void AddFlight(SceneObject& element, float start, SoundEmission sound);
  void PlaySound(SoundEmission sound) const;
  void CollectStarted(float seconds);
  void Clear();

  std::string _settings;                // the name of its CurrencyAnimationSettings
  Ref<SceneObject> _customParent;       // of the icons, which fly to its pivot; none: its own object
  Ref<SceneObject> _destinationParent;  // from the way there they are led aside; none: its own object

  std::shared_ptr<CurrencyAnimationSettings> _loadedSettings;
  TweenSequence _sequence;
  OnCollectStarted _onCollectStarted;
  std::vector<Ref<SceneObject>> _allCreated;
};

}  // namespace Parts
