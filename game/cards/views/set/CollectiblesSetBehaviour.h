/*
 * Declares the view of a whole card set, which other views fill through one of three Setup
 * overloads. They differ in where the progress comes from; the locks are optional in each. After a
 * Setup the view keeps the set, so it can translate the name again by itself when the language
 * changes.
 */
#pragma once

#include <cstdint>
#include <memory>

#include "engine/scene/Event.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "framework/ui/text/ILocalization.h"
#include "game/cards/core/locks/CollectibleSetLocks.h"
#include "game/cards/views/set/CollectibleSetProgress.h"
#include "game/flow/RefreshedOn.h"

namespace Engine {
class Label;
}
namespace Halvik {
class AssetImage;
class ColorBroadcast;
class ProgressBarBase;
class Slots;
class TextSetter;
}  // namespace Halvik
namespace Parts {
class AssetImageLoader;
}

namespace Zemlo {

class CollectibleSetLockBehaviourSpawner;
class CollectiblesSetBadge;

// A set of cards as a whole: its picture, how much of it is collected and what that earns.
class CollectiblesSetBehaviour : public ListeningTo<Component, LocalizationChangedEvent> {
 public:
  enum class State : std::int32_t { Locked = 0, InProgress = 1, Completed = 2 };

  // Shows the progress of the logged-in player, of another one, or any other.
  void Setup(std::uint64_t setId, const CollectibleSetLocks& setLocks = {});
  void Setup(std::uint64_t setId, std::int64_t playerId, const CollectibleSetLocks& setLocks = {});
  // Lets the caller supply the numbers, so no player's cards are looked up.
  void Setup(std::uint64_t setId, const CollectibleSetProgress& progress, const CollectibleSetLocks& setLocks = {});

  // Static, so the state can be found without a view.
  static State GetState(const CollectibleSetProgress& progress, const CollectibleSetLocks& setLocks);

  // Only the name is written again here; the other texts stay as the last Setup left them.
  void OnEvent(LocalizationChangedEvent&) override { SetupName(); }

 private:
  friend struct CollectiblesSetBehaviourType;

  void SetupName() const;
  void SetupRewards() const;
  bool GetExpiredState() const;
  void OnClicked();

  EnumMultiSwitchProperty<State> _state;
  BoolMultiSwitchProperty _isExpired;
  // The references from here to _collectibleSetLock are registered as optional, so each has to be
  // checked before use.
  Ref<AssetImage> _icon;
  Ref<ColorBroadcast> _color;
  Ref<Label> _label;
  Ref<ProgressBarBase> _progressBar;
  Ref<TextSetter> _progressValues;  // {0}: collected, {1}: all
  Ref<Slots> _rewards;
  Ref<CollectiblesSetBadge> _isNew;
  Ref<Parts::AssetImageLoader> _rewardsIcon;
  Ref<CollectibleSetLockBehaviourSpawner> _collectibleSetLock;
  Event<std::uint64_t> _onClicked;

  // Null until a Setup finds its set.
  std::shared_ptr<StaticCollectibleDeck> _set;
  bool _disableClick = false;
};

}  // namespace Zemlo
