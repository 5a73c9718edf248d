/*
 * Turns the locks of a card set into one view that explains them. The spawner clears its parent,
 * asks the config for a template and instantiates it, and the copy fills itself from the same
 * locks. GetType reduces a combination of locks to a single kind, which is the key to the template
 * list. The text view and the timer view each search the locks for the interface that they need.
 */
#include "game/cards/views/set/CollectibleSetLockViews.h"

#include <algorithm>

#include "framework/core/FindService.h"
#include "framework/ui/base/ResourceManager.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/flow/GameServices.h"

namespace Zemlo {

using CollectibleSetLockType = CollectibleSetLockObjectConfig::CollectibleSetLockType;
ENUM(CollectibleSetLockType, None, FirstInactiveLevel, Inactive, UnlockTime, RequiredLevel, Generic, ExpiredEvent);

TYPE(CollectibleSetLockBehaviour, Component) {}
TYPE(TextCollectibleSetLockBehaviour, CollectibleSetLockBehaviour) {
  Field("_text", &TextCollectibleSetLockBehaviour::_text);
}
TYPE(TimerCollectibleSetLockBehaviour, CollectibleSetLockBehaviour) {
  Field("_timer", &TimerCollectibleSetLockBehaviour::_timer);
}
TYPE_AS(LockObjectEntryType, CollectibleSetLockObjectConfig::DictionaryEntryConfig, void) {
  Field("_object", &CollectibleSetLockObjectConfig::DictionaryEntryConfig::Object);
  Field("_type", &CollectibleSetLockObjectConfig::DictionaryEntryConfig::Type);
}
TYPE(CollectibleSetLockObjectConfig, IScriptableConfig) {
  Field("_configs", &CollectibleSetLockObjectConfig::_configs);
}
TYPE(CollectibleSetLockBehaviourSpawner, Component) {
  Field("_parent", &CollectibleSetLockBehaviourSpawner::_parent);
}

void TextCollectibleSetLockBehaviour::Setup(const CollectibleSetLocks& locks) {
  const auto* provider = locks.Find<ITextSetterParamsProvider>();
  // Without a provider the parameters are set to an empty list.
  const std::vector<std::string> texts =
      provider == nullptr ? std::vector<std::string>() : provider->GetTextSetterParams();
  std::vector<FormatArgument> parameters;
  for (const std::string& text : texts) parameters.emplace_back(text);
  _text->SetParameters(parameters);
}

void TimerCollectibleSetLockBehaviour::Setup(const CollectibleSetLocks& locks) {
  const std::int64_t now = GameServices::GetCurrentTimestamp();
  std::int64_t end = 0;
  if (const auto* event = locks.Find<ITimedEvent>()) {
    const auto timestamps = event->GetUpdateTimestamps();
    // Takes the first later timestamp in list order, so the list has to be ascending to give the
    // nearest one. With now at 100 and the list 50, 100, 180, 300 the end is 180. If none is
    // later, the end stays 0.
    const auto next = std::ranges::find_if(timestamps, [now](std::int64_t timestamp) { return timestamp > now; });
    if (next != timestamps.end()) end = *next;
  }
  // Passes the clock function itself, not the value read above.
  _timer->SetTimer(GameServices::GetCurrentTimestamp, end);
}

// Several locks can apply at once, so the order of the checks is the priority. Inactive and
// RequiredLevel together give RequiredLevel, but with FirstCollectibleSetLock added they give
// FirstInactiveLevel. That combined check must therefore stay above the two single ones. Locks of
// no listed kind give None.
CollectibleSetLockType CollectibleSetLockObjectConfig::GetType(const CollectibleSetLocks& setLocks) {
  const bool isInactive = setLocks.Contains<InactiveCollectibleSetLock>();
  const bool needsLevel = setLocks.Contains<RequiredLevelCollectibleSetLock>();
  if (setLocks.Contains<OtherPlayerLock>()) return CollectibleSetLockType::Generic;
  if (setLocks.Contains<FirstCollectibleSetLock>() && isInactive && needsLevel) {
    return CollectibleSetLockType::FirstInactiveLevel;
  }
  if (needsLevel) return CollectibleSetLockType::RequiredLevel;
  if (isInactive) return CollectibleSetLockType::Inactive;
  if (setLocks.Contains<UnlockTimeCollectibleSetLock>()) return CollectibleSetLockType::UnlockTime;
  if (setLocks.Contains<ExpiredEventCollectibleSetLock>()) return CollectibleSetLockType::ExpiredEvent;
  return CollectibleSetLockType::None;
}

CollectibleSetLockBehaviour* CollectibleSetLockObjectConfig::GetObject(const CollectibleSetLocks& setLocks) const {
  return GetObject(GetType(setLocks));
}

CollectibleSetLockBehaviour* CollectibleSetLockObjectConfig::GetObject(CollectibleSetLockType type) const {
  // If a type is listed twice, the first entry counts.
  const auto found = std::ranges::find(_configs, type, &DictionaryEntryConfig::Type);
  return found == _configs.end() ? nullptr : found->Object.Get();
}

void CollectibleSetLockBehaviourSpawner::Setup(const CollectibleSetLocks& setLocks) {
  // Clearing comes before the lookups, so the old view also goes when no new one is found.
  _parent->DestroyChildren();
  const auto* configs = FindService<ScriptableConfigsService>();
  const auto* config =
      configs == nullptr
          ? nullptr
          : configs->GetConfig<CollectibleSetLockObjectConfig>(ScriptableConfigType::CollectibleSetLockObjectConfig);
  const CollectibleSetLockBehaviour* view =
      config == nullptr || setLocks.IsEmpty() ? nullptr : config->GetObject(setLocks);
  // Setup is virtual, so the new copy runs the version of its own template.
  if (view != nullptr) ResourceManager::Instantiate(*view, _parent.Get()).Setup(setLocks);
}

}  // namespace Zemlo
