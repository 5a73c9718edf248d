/*
 * Draws one card: name, rarity, icon, set colour and how many copies are owned. InAlbumOf builds a
 * config from a player's level and copies, and the public Setup takes such a config or a plain
 * item without a lock. The private Setup then updates the parts of the view, several of which are
 * optional. The icon arrives later, and SetupComplete is raised once the latest one has loaded.
 */
#include "game/cards/views/card/CollectibleBehaviour.h"

#include <algorithm>

#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/widgets/ColorBroadcast.h"
#include "game/cards/core/CollectiblesDataProvider.h"
#include "game/cards/core/config/StaticCollectibleDecks.h"
#include "game/cards/core/model/CollectibleExtensions.h"
#include "game/cards/core/model/PlayerCollectibles.h"
#include "game/cards/views/card/CollectibleBadges.h"
#include "game/config/StaticData.h"
#include "game/config/items/StaticItems.h"
#include "game/config/texts/ClientStringsExt.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/model/player/Player.h"
#include "game/model/player/PlayersInfo.h"
#include "game/shell/items/ItemSlot.h"
#include "game/shell/utils/TextSetterExtensions.h"
#include "parts/view/loading/AssetImageLoader.h"

namespace Zemlo {

TYPE(CollectibleBehaviour, ItemExtension) {
  Field("_rarity", &CollectibleBehaviour::_rarity);
  Field("_exchangeOption", &CollectibleBehaviour::_exchangeOption);
  Field("_isEventCard", &CollectibleBehaviour::_isEventCard);
  Field("_label", &CollectibleBehaviour::_label);
  Field("_iconLoader", &CollectibleBehaviour::_iconLoader);
  Field("_ownedSwitch", &CollectibleBehaviour::_ownedSwitch).Optional();
  Field("_bonusAmount", &CollectibleBehaviour::_bonusAmount).Optional();
  Field("_deckColor", &CollectibleBehaviour::_deckColor).Optional();
  Field("_lockText", &CollectibleBehaviour::_lockText).Optional();
  Field("_isNew", &CollectibleBehaviour::_isNew).Optional();
  Field("_notAquiredColor", &CollectibleBehaviour::_notAquiredColor);
  Event("_onClicked", &CollectibleBehaviour::_onClicked);
  Handler("OnClicked", &CollectibleBehaviour::OnClicked);
}

namespace {

// Returns 0 for an unknown player.
std::int32_t LevelOf(std::int64_t playerId) {
  const Root& root = Live();
  // The player's own level comes from Player, that of others from PlayersInfo.
  if (playerId == MyPlayerId()) return root.Player ? root.Player->Level.Value() : 0;
  const auto player = root.PlayersInfo ? root.PlayersInfo->GetPlayer(playerId) : nullptr;
  return player ? player->Level.Value() : 0;
}

std::int64_t AmountOf(std::int64_t playerId, std::uint64_t cardId) {
  if (playerId == MyPlayerId()) return PlayerItemsExtensions::GetAmount(cardId);
  const auto albums = CollectiblesDataProvider::PlayerCollectibles();
  // Without album data the list is empty, so the amount becomes 0.
  const auto cards = albums ? albums->GetPlayerCollectibles(playerId) : PlayerCollectibles::Items();
  const auto found = std::ranges::find(cards, cardId, [](const auto& card) { return card->Id; });
  return found == cards.end() ? 0 : (*found)->Amount;
}

}  // namespace

CollectibleBehaviour::CollectibleConfig CollectibleBehaviour::InAlbumOf(std::int64_t playerId, std::uint64_t cardId) {
  const auto set = FindCardSetOf(cardId);
  const std::int32_t requiredLevel = set ? set->GetRequiredLevelForItem(cardId) : 0;
  std::shared_ptr<ICollectibleLock> lock;
  // At a required level of 5, level 4 gives a lock and level 5 none. A card without a set requires
  // level 0 and stays unlocked, while an unknown player counts as level 0.
  if (LevelOf(playerId) < requiredLevel) lock = std::make_shared<LevelCollectibleLock>(requiredLevel);
  return {cardId, AmountOf(playerId, cardId), lock};
}

std::uint64_t CollectibleBehaviour::CardId() const {
  return _card ? _card->Key : 0;
}

CollectibleBehaviour::OwnedState CollectibleBehaviour::GetOwnedState(std::int64_t amount,
                                                                     const ICollectibleLock* lock) {
  // The lock comes before the amount: a locked card is Locked even with 3 copies. Without a lock,
  // 0 copies give Unowned, 1 gives OwnedOne and 2 or more give OwnedWithDuplicates.
  if (lock != nullptr) return OwnedState::Locked;
  if (amount < 1) return OwnedState::Unowned;
  return amount == 1 ? OwnedState::OwnedOne : OwnedState::OwnedWithDuplicates;
}

void CollectibleBehaviour::Setup(IItemConfig& config) {
  const auto* item = dynamic_cast<const ItemConfig*>(&config);
  if (item == nullptr || item->Id == 0) return;
  // A plain ItemConfig carries no lock, so the card is shown as unlocked.
  const auto* card = dynamic_cast<const CollectibleConfig*>(item);
  Setup(*item, card == nullptr ? nullptr : card->CollectibleLock.get());
}

void CollectibleBehaviour::Setup(const ItemConfig& config, const ICollectibleLock* lock) {
  const auto card = FindStaticItem(config.Id);
  // An unknown id changes nothing, and the view keeps the card it showed before.
  if (!card) {
    Services::Log()->Warning(Format("Static collectible could not be found, id: {0}", config.Id));
    return;
  }
  if (card->Type != ItemType::Card) return;
  // Stores the new card and compares it with the previous one in one step. It has to happen before
  // SetupNameTag and LoadIcon, which both read _card.
  const bool isSameCard = std::exchange(_card, card) == card;
  const auto set = FindCardSetOf(config.Id);
  const OwnedState ownedState = GetOwnedState(config.Amount, lock);

  SetupNameTag();
  _rarity->SetState(card->Quality);
  _exchangeOption = StaticItemExtensions::ExchangeOption(*card);
  _isEventCard = set && set->Type == DeckType::Event;
  SetStateSafe(_ownedSwitch, ownedState);
  // The first copy is not a bonus: 3 copies show 2, while 1 and 0 copies both show 0.
  SafeSetText(_bonusAmount, std::max<std::int64_t>(config.Amount - 1, 0));
  if (_lockText && lock != nullptr) _lockText->SetText(lock->LockReason());
  if (_isNew) _isNew->Setup(config.Id);
  SetDeckColor(ownedState, set.get());
  // The same card with a finished icon is not loaded again, so a mere change of amount does not
  // raise SetupComplete.
  if (!isSameCard || _isLoading) LoadIcon();
}

void CollectibleBehaviour::LoadIcon() {
  _isLoading = true;
  // Each load takes a new number. When load 2 starts before load 1 is done, the result of load 1
  // is ignored, and _isLoading stays true until load 2 finishes.
  const int load = ++_loads;
  _iconLoader->Setup(_card->GetIconAsset(PlayerGender::Male)).Then(this, [this, load] {
    if (load != _loads) return;  // replaced by another card
    _isLoading = false;
    _setupComplete.Raise();
  });
}

void CollectibleBehaviour::SetupNameTag() const {
  // A change of language can call this before there is a card.
  if (_card) _label->SetText(ClientStringsExt::Translate(_card->NameTag));
}

void CollectibleBehaviour::SetDeckColor(OwnedState ownedState, const StaticCollectibleDeck* set) const {
  if (!_deckColor) return;
  const bool isOwned = ownedState == OwnedState::OwnedOne || ownedState == OwnedState::OwnedWithDuplicates;
  // A locked card counts as not owned here. A clear _notAquiredColor switches this case off, and
  // the card takes the colour of its set or, without one, the default.
  if (!isOwned && _notAquiredColor != Colors::Clear) {
    _deckColor->SetColor(_notAquiredColor);
  } else if (set != nullptr) {
    _deckColor->SetColorFromText(set->Color.Value());
  } else {
    _deckColor->SetDefaultColor();
  }
}

}  // namespace Zemlo
