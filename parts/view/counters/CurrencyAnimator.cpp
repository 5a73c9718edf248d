/*
 * Flies a burst of icons to a counter and tells the caller when to start counting. Animate stores
 * the callback under a new number, picks the icon count from the settings, creates the icons and
 * places each flight in one tween sequence. The callback then runs when the first icon lands, or
 * earlier if nothing can fly or the animator is stopped. A shared list of enabled animators lets
 * the static methods reach them all.
 */
#include "parts/view/counters/CurrencyAnimator.h"

#include <algorithm>
#include <utility>

#include "engine/app/Resources.h"
#include "engine/base/Type.h"
#include "engine/math/Path.h"
#include "engine/math/Random.h"
#include "engine/scene/SceneObject.h"
#include "engine/template/Templates.h"
#include "framework/audio/IAudioManager.h"
#include "framework/core/FindService.h"
#include "framework/core/engine/SceneObjectExtensions.h"
#include "framework/ui/base/ResourceManager.h"
#include "parts/view/counters/CurrencyAnimationSettings.h"
#include "parts/view/loading/AssetImageLoader.h"

namespace Parts {

using Range = CurrencyAnimationSettings::Range;
TYPE(Range, void) {
  Member("Amount", &Range::Amount);
  Member("SpawnCount", &Range::SpawnCount);
}
TYPE(CurrencyAnimationSettings, void) {
  Member("Ranges", &CurrencyAnimationSettings::Ranges);
  Member("SpawnTemplate", &CurrencyAnimationSettings::SpawnTemplate);
  Member("SpawnRadiusMin", &CurrencyAnimationSettings::SpawnRadiusMin);
  Member("SpawnRadiusMax", &CurrencyAnimationSettings::SpawnRadiusMax);
  Member("SpawnDuration", &CurrencyAnimationSettings::SpawnDuration);
  Member("SpawnEasing", &CurrencyAnimationSettings::SpawnEasing);
  Member("SpawnRate", &CurrencyAnimationSettings::SpawnRate);
  Member("CollectDelay", &CurrencyAnimationSettings::CollectDelay);
  Member("CollectDuration", &CurrencyAnimationSettings::CollectDuration);
  Member("CollectEasing", &CurrencyAnimationSettings::CollectEasing);
  Member("CollectDeviation", &CurrencyAnimationSettings::CollectDeviation);
  Member("CollectSoundName", &CurrencyAnimationSettings::CollectSoundName);
  Member("CollectMultipleSoundName", &CurrencyAnimationSettings::CollectMultipleSoundName);
  Member("PlaySoundForEach", &CurrencyAnimationSettings::PlaySoundForEach);
}
TYPE(CurrencyAnimator, Component) {
  Field("_settings", &CurrencyAnimator::_settings);
  Field("_customParent", &CurrencyAnimator::_customParent).Optional();
  Field("_destinationParent", &CurrencyAnimator::_destinationParent).Optional();
}

namespace {

// Raw pointers suffice because each animator adds itself when enabled and removes itself when
// disabled.
std::vector<CurrencyAnimator*>& ShownAnimators() {
  static std::vector<CurrencyAnimator*> animators;
  return animators;
}

}  // namespace

bool CurrencyAnimator::IsAnyFlying() {
  return std::ranges::any_of(ShownAnimators(), [](const CurrencyAnimator* animator) {
    // Landed icons stay in the list as empty references until the next Animate, so the list's size
    // would not tell whether one is still flying.
    return std::ranges::any_of(animator->_icons, [](const Ref<SceneObject>& icon) { return static_cast<bool>(icon); });
  });
}

void CurrencyAnimator::StopAll() {
  // Stop runs callbacks that may enable, disable or destroy animators. The copy keeps the loop
  // valid while the shared list changes, and the references show which animators still exist.
  const auto shown = ShownAnimators();
  for (const Ref<CurrencyAnimator>& animator : std::vector<Ref<CurrencyAnimator>>(shown.begin(), shown.end())) {
    if (animator) animator->Stop();
  }
}

void CurrencyAnimator::OnEnable() {
  ShownAnimators().push_back(this);
}

void CurrencyAnimator::OnDisable() {
  // Leaves the list before Stop runs the callbacks, so they no longer find this animator in it.
  std::erase(ShownAnimators(), this);
  Stop();
}

void CurrencyAnimator::Animate(Vector2 startScreenPosition, OnCollectStarted onCollectStarted, std::int64_t amount,
                               std::optional<std::uint64_t> assetId) {
  const int animation = ++_lastAnimation;
  // Stored before the first early return so that each way out can complete it through
  // CollectStarted. The number keeps overlapping animations apart.
  _onCollectStarted[animation] = std::move(onCollectStarted);
  const CurrencyAnimationSettings* settings = Settings();
  if (settings == nullptr) {
    CollectStarted(animation, 0);
    return;
  }
  if (amount <= 0) {
    CollectStarted(animation, settings->CollectDuration);
    return;
  }

  // Drops icons that have already landed; without this the list would grow with each animation.
  std::erase_if(_icons, [](const Ref<SceneObject>& icon) { return !icon; });
  const int count = FixAmount(amount);
  const float interval = settings->SpawnRate > 0 ? 1 / settings->SpawnRate : 0;
  const TweenSequence sequence = TweenSequence::Create(this);
  for (int index = 0; index < count; ++index) {
    SceneObject* element = CreateElement(startScreenPosition, assetId);
    // Creation fails only when the template is not found. The count still starts, so the counter
    // doesn't keep an old value.
    if (element == nullptr) {
      CollectStarted(animation, 0);
      return;
    }
    AddFlight(sequence, *element, static_cast<float>(index) * interval, SoundOf(index, count));
  }
  // The count spans the time from the first landing to the last. With a spawn of 0.3 s, a delay of
  // 0.2 s, a flight of 0.5 s and 5 icons 0.1 s apart, it starts at 1.0 s and takes 0.4 s. A single
  // icon gives 0, which sets the value at once.
  const float firstLanding = settings->SpawnDuration + settings->CollectDelay + settings->CollectDuration;
  const float landingTime = static_cast<float>(count - 1) * interval;
  sequence.InsertCall(firstLanding, [this, animation, landingTime] { CollectStarted(animation, landingTime); });
}

// Loads on first use and keeps the result. A failed load is logged and tried again on the next
// call. Animate must get a non-null result before it calls the helpers below, which use the loaded
// settings unchecked.
const CurrencyAnimationSettings* CurrencyAnimator::Settings() {
  if (!_loadedSettings) _loadedSettings = Resources::Load<CurrencyAnimationSettings>("currency/" + _settings);
  if (!_loadedSettings) Services::Log()->Error("currency animation not found: " + _settings, {}, &Host());
  return _loadedSettings.get();
}

// Finds the first range that reaches the amount. With limits 5, 20 and 100 and counts 1, 8 and 12,
// an amount of 3 gives 3 icons, 20 gives 8, and both 50 and 500 give 12. Without ranges a single
// icon flies.
int CurrencyAnimator::FixAmount(std::int64_t amount) const {
  const std::vector<Range>& ranges = _loadedSettings->Ranges;
  if (ranges.empty()) return 1;
  if (amount <= ranges.front().Amount) return static_cast<int>(amount);
  const auto range = std::ranges::find_if(ranges.begin() + 1, ranges.end(),
                                          [amount](const Range& range) { return amount <= range.Amount; });
  return static_cast<int>(range == ranges.end() ? ranges.back().SpawnCount : range->SpawnCount);
}

CurrencyAnimator::SoundEmission CurrencyAnimator::SoundOf(int element, int count) const {
  if (_loadedSettings->PlaySoundForEach) return SoundEmission::OneByOne;
  // One or two icons each play the single sound; from three on, the first to land plays the shared
  // sound and the rest stay silent.
  if (count <= 2) return SoundEmission::Single;
  return element == 0 ? SoundEmission::Multiple : SoundEmission::None;
}

SceneObject* CurrencyAnimator::CreateElement(Vector2 startScreenPosition, std::optional<std::uint64_t> assetId) {
  const SceneObject* original = Templates::Find(_loadedSettings->SpawnTemplate);
  if (original == nullptr) return nullptr;
  // Created inactive so that the icon stays hidden until its own start time in the sequence, and
  // its image can be set up before it appears.
  SceneObject& element = ResourceManager::InstantiateInactive(*original, _customParent ? _customParent.Get() : &Host());
  _icons.emplace_back(&element);
  auto* loader = element.GetComponent<AssetImageLoader>();
  // An asset id of 0 counts as no id and leaves the template's own image.
  if (loader != nullptr && assetId.value_or(0) != 0) loader->Setup(*assetId);
  element.Rect().SetWorldPosition(startScreenPosition);
  return &element;
}

void CurrencyAnimator::AddFlight(const TweenSequence& sequence, SceneObject& element, float start,
                                 SoundEmission sound) {
  const CurrencyAnimationSettings& settings = *_loadedSettings;
  Random& random = Random::Shared();
  const float x = random.Float(-1, 1);
  const float y = random.Float(-1, 1);
  const Vector2 direction = Vector2{x, y}.Normalized();
  const Vector2 burst =
      element.Rect().LocalPosition() + direction * random.Float(settings.SpawnRadiusMin, settings.SpawnRadiusMax);

  const RectTransform& parent = element.Parent()->Rect();
  const SceneObject& destination = _destinationParent ? *_destinationParent : Host();
  // A unit vector at right angles to the line from the burst point to the destination, used to
  // bend the path sideways.
  const Vector2 aside = -(parent.ToLocal(destination.Rect().WorldPosition()) - burst).TurnedLeft().Normalized();
  // Half of the burst position is the midpoint to the parent's origin, where the path ends. From
  // (200, 0), with a sideways direction along Y and a deviation of 30, the middle point lies
  // between (100, -30) and (100, 30).
  const Vector2 middle = burst / 2 + aside * random.Float(-settings.CollectDeviation, settings.CollectDeviation);

  // The flight waits for the icon's own burst and the delay: an icon starting at 0.2 s with a 0.3
  // s burst and a 0.2 s delay leaves at 0.7 s.
  const float flight = start + settings.SpawnDuration + settings.CollectDelay;
  sequence.InsertCall(start, [element = Ref(&element)] { ChangeActive(element, true); });
  sequence.Insert(start, Tween::LocalPosition(element, burst, settings.SpawnDuration).SetEase(settings.SpawnEasing));
  // Uses the parent's space so that the icon still arrives if the counter moves.
  const Path way({{burst.X, burst.Y, 0}, {middle.X, middle.Y, 0}, {}});
  // The plain reference relies on the icon owning this tween, which ends without a call when its
  // owner is destroyed.
  const auto fly = [&element, way](float share) { element.Rect().SetLocalPosition(way.At(share).Flat()); };
  sequence.Insert(flight,
                  Tween::FromTo(&element, 0.f, 1.f, settings.CollectDuration, fly).SetEase(settings.CollectEasing));
  sequence.InsertCall(flight + settings.CollectDuration, [this, element = Ref(&element), sound] {
    PlaySound(sound);
    if (element) ResourceManager::Destroy(*element);
  });
}

void CurrencyAnimator::PlaySound(SoundEmission sound) const {
  if (sound == SoundEmission::None) return;
  const std::string& name =
      sound == SoundEmission::Multiple ? _loadedSettings->CollectMultipleSoundName : _loadedSettings->CollectSoundName;
  // An empty name means no sound, so the audio service is not even looked up.
  auto* audio = name.empty() ? nullptr : FindService<IAudioManager>();
  if (audio != nullptr) audio->PlaySound(name);
}

void CurrencyAnimator::CollectStarted(int animation, float seconds) {
  // Taking the entry out before the call makes each callback run at most once, even if it stops
  // this animator or starts another animation. A number that is already gone gives an empty handle
  // and does nothing.
  const auto started = _onCollectStarted.extract(animation);
  if (started && started.mapped()) started.mapped()(seconds);
}

void CurrencyAnimator::Stop() {
  // Ends the sequence first so that no landing sound or callback can fire while the icons are
  // removed.
  Tween::KillAll(this);
  for (const Ref<SceneObject>& icon : std::exchange(_icons, {})) {
    if (icon) ResourceManager::Destroy(*icon);
  }
  // Pending callbacks still run, with 0 seconds, so that counters jump to their value instead of
  // waiting for icons that are gone. Swapping the map out first lets a callback call Animate
  // without changing the map being looped over.
  for (const auto& [animation, action] : std::exchange(_onCollectStarted, {})) {
    if (action) action(0);
  }
}

}  // namespace Parts
