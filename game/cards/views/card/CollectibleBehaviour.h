#pragma once

#include <cstdint>
#include <memory>

#include "engine/math/Color.h"
#include "engine/scene/Event.h"
#include "framework/ui/snapshots/ReplaceObjectWithCanvasRender.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "framework/ui/text/ILocalization.h"
#include "game/cards/core/config/ExchangeOption.h"
#include "game/cards/core/locks/CollectibleLocks.h"
#include "game/config/rewards/Items.h"
#include "game/config/rewards/RewardConfigs.h"
#include "game/flow/RefreshedOn.h"

namespace Engine {
class Label;
}
namespace Halvik {
class ColorBroadcast;
class TextSetter;
}  // namespace Halvik
namespace Parts {
class AssetImageLoader;
}

namespace Zemlo {

class CollectibleBadge;
class StaticCollectibleDeck;
class StaticItem;

// A card of an album. The template Card is its usual look.
class CollectibleBehaviour : public ListeningTo<ItemExtension, LocalizationChangedEvent>, public IDelayedSetup {
 public:
  enum class OwnedState : std::int32_t { Unowned = 0, OwnedOne = 1, OwnedWithDuplicates = 2, Locked = 3 };

  // A number of copies of a card, which may be locked.
  struct CollectibleConfig : ItemConfig {
    CollectibleConfig(std::uint64_t id, std::int64_t amount, std::shared_ptr<ICollectibleLock> collectibleLock = {})
        : ItemConfig(id, amount), CollectibleLock(std::move(collectibleLock)) {}

    const std::shared_ptr<ICollectibleLock> CollectibleLock;  // null if the card is not locked
  };
  // Describes a card in a player's album. It is locked if the player's level is too low.
  static CollectibleConfig InAlbumOf(std::int64_t playerId, std::uint64_t cardId);

  // Ignores everything but cards.
  void Setup(IItemConfig& config) override;
  std::uint64_t CardId() const;  // 0 until it shows a card

  static OwnedState GetOwnedState(std::int64_t amount, const ICollectibleLock* lock);

  bool IsLoading() const override { return _isLoading; }
  IWeakObservable<>& SetupComplete() override { return _setupComplete; }

  void OnEvent(LocalizationChangedEvent&) override { SetupNameTag(); }

 private:
  friend struct CollectibleBehaviourType;

  void Setup(const ItemConfig& config, const ICollectibleLock* lock);
  void LoadIcon();
  void SetupNameTag() const;
  void SetDeckColor(OwnedState ownedState, const StaticCollectibleDeck* set) const;
  void OnClicked() { _onClicked.Invoke(CardId()); }

  Ref<MultiSwitch> _rarity;  // takes the quality
  EnumMultiSwitchProperty<ExchangeOption> _exchangeOption;
  BoolMultiSwitchProperty _isEventCard;
  Ref<Label> _label;
  Ref<Parts::AssetImageLoader> _iconLoader;
  Ref<MultiSwitch> _ownedSwitch;  // takes an OwnedState
  Ref<TextSetter> _bonusAmount;   // the number of duplicates
  Ref<ColorBroadcast> _deckColor;
  Ref<Label> _lockText;
  Ref<CollectibleBadge> _isNew;
  Color _notAquiredColor = Colors::Clear;  // clear: the colour of the set
  Event<std::uint64_t> _onClicked;

  std::shared_ptr<StaticItem> _card;
  WeakEvent<> _setupComplete;
  bool _isLoading = true;
  int _loads = 0;
};

}  // namespace Zemlo
