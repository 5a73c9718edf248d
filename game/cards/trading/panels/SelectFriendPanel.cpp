/*
 * Lists friends and, if wanted, guild members, and reports the one the player picks. Each load of
 * friends runs through OnFriendsLoaded, which builds the list and, for a card that belongs to a
 * typed set, first asks the server who can receive it. KeepReceivers then narrows the list and
 * marks owners, and ShowFriends hands it to the picker with a filter that can hide those owners.
 * The panel ends in CloseWith, where 0 stands for nobody.
 */
#include "game/cards/trading/panels/SelectFriendPanel.h"

#include <algorithm>
#include <map>

#include "framework/net/SendRequest.h"
#include "framework/ui/pickers/ItemPickerDataProviderBase.h"
#include "game/cards/core/CollectiblesDataProvider.h"
#include "game/cards/core/config/StaticCollectibleDecks.h"
#include "game/cards/core/logic/CardRequests.h"
#include "game/cards/core/model/PlayerCollectibles.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/model/guilds/FindGuild.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/player/Player.h"

namespace Zemlo {

TYPE(SelectFriendPanel, GamePanel) {
  Field("_friendsPicker", &SelectFriendPanel::_friendsPicker);
  Field("_canProceed", &SelectFriendPanel::_canProceed);
  Field("_isLoading", &SelectFriendPanel::_isLoading);
  Field("_canFilter", &SelectFriendPanel::_canFilter);
  Field("_friendsLoader", &SelectFriendPanel::_friendsLoader);
  Handler("OnProceed", &SelectFriendPanel::OnProceed);
  Handler("ToggleFilter", &SelectFriendPanel::ToggleFilter);
}
TYPE(SelectFriendPanelCE, SelectFriendPanel) {
  Field("_exchangeOption", &SelectFriendPanelCE::_exchangeOption);
}

// Leaves out the players who already have the card.
class SelectFriendPanel::FriendsPickerOwnedSkinDataFilter : public IItemPickerDataFilter<FriendData> {
 public:
  FriendsPickerOwnedSkinDataFilter(std::uint64_t itemId, bool filterOwners)
      : _itemId(itemId), _filterOwners(filterOwners) {}

  // True means that the player is left out. Somebody whose cards are not known has an empty
  // OwnedItemIds and therefore stays in the list.
  bool Apply(const FriendData& data) const override { return _filterOwners && data.OwnedItemIds.contains(_itemId); }
  IWeakObservable<>& FilterChangedEvent() override { return _filterChangedEvent; }
  void Set(bool filterOwners) {
    // std::exchange returns the old value, so the event is raised only when the setting really
    // changes.
    if (std::exchange(_filterOwners, filterOwners) != filterOwners) _filterChangedEvent.Raise();
  }

 private:
  const std::uint64_t _itemId;
  bool _filterOwners;
  WeakEvent<> _filterChangedEvent;
};

// The list is fixed for the lifetime of the provider. Changed friends need a new provider, which
// ShowFriends creates.
class SelectFriendPanel::FriendsPickerDataProvider : public ItemPickerDataProviderBase<FriendData> {
 public:
  FriendsPickerDataProvider(Friends friends, Filter filter)
      : ItemPickerDataProviderBase(std::move(filter)), _friends(std::move(friends)) {}

 protected:
  Friends GetDataInternal() override { return _friends; }

 private:
  const Friends _friends;
};

void SelectFriendPanel::OnEnable() {
  _friendsLoader->FriendsLoadedEvent().Subscribe(this, &SelectFriendPanel::OnFriendsLoaded);
  _friendsPicker->SelectedStateChangedEvent().Subscribe(this, &SelectFriendPanel::ShowIfCanProceed);
}

void SelectFriendPanel::OnDisable() {
  _friendsLoader->FriendsLoadedEvent().Unsubscribe(this, &SelectFriendPanel::OnFriendsLoaded);
  _friendsPicker->SelectedStateChangedEvent().Unsubscribe(this, &SelectFriendPanel::ShowIfCanProceed);
}

void SelectFriendPanel::OnSetup(const Config& config, int /*tabIndex*/) {
  _onClosed = config.OnClosed;
  _isLoading = true;
  _canProceed = false;
  _canFilter = config.ItemId.has_value();
  // Uses what the loader holds already, so the panel does not depend on a further event to show
  // its first list.
  OnFriendsLoaded(_friendsLoader->Friends());
}

void SelectFriendPanel::OnFriendsLoaded(const FriendsLoader::FriendTypes& friendTypes) {
  // Numbers the loads. If load 1 is still waiting for its answer when load 2 starts, the answer to
  // load 1 no longer matches _loads and is dropped.
  const int load = ++_loads;
  Friends friends = FindFriends(friendTypes);
  const std::uint64_t card = CurrentConfig().ItemId.value_or(0);
  const auto set = card == 0 ? nullptr : FindCardSetOf(card);
  // Without a card, or with one outside a typed set, there is nothing to ask the server, and
  // everybody found is shown.
  if (!set || set->Type == DeckType::None) {
    ShowFriends(std::move(friends));
    return;
  }
  const auto answer = SendRequest<Messages::PlayerGetValidItemsReceiversMessage>(card);
  answer.Then(this, [this, load, friends = std::move(friends)]() mutable {
    if (load != _loads) return;  // the friends have changed since
    KeepReceivers(friends);
    ShowFriends(std::move(friends));
  });
  // Only a failure of the current load closes the panel; that of a replaced one is ignored.
  answer.Catch(this, [this, load] {
    if (load == _loads) CloseWith(0);
  });
}

SelectFriendPanel::Friends SelectFriendPanel::FindFriends(const FriendsLoader::FriendTypes& friendTypes) const {
  Friends friends;
  for (const auto& [id, type] : friendTypes) friends.push_back(std::make_shared<FriendData>(id, type));
  const auto guild = FindGuild(MyGuildId());
  if (!CurrentConfig().IncludeGuildMembers || !guild || !guild->Members) return friends;
  for (const auto& member : guild->Members->GetMembers(/*botsAtTheEnd=*/false)) {
    const std::int64_t id = member->Id;
    // Ids below 1 and the player's own id cannot be chosen.
    if (id < 1 || id == MyPlayerId()) continue;
    // A guild member who is already listed gets no second entry. The guild flag is added to the
    // existing type instead, so a friend in the same guild carries both.
    const auto known = std::ranges::find(friends, id, [](const auto& one) { return one->Id; });
    if (known == friends.end()) {
      friends.push_back(std::make_shared<FriendData>(id, FriendType::Guild));
    } else {
      (*known)->FriendType = (*known)->FriendType | FriendType::Guild;
    }
  }
  return friends;
}

void SelectFriendPanel::KeepReceivers(Friends& friends) const {
  // Requires a card in the config. The caller makes sure of it by coming here only after a set was
  // found for the card.
  const std::uint64_t card = *CurrentConfig().ItemId;
  const auto set = FindCardSetOf(card);
  const auto receivers = CollectiblesDataProvider::CardItemReceivers();
  const auto owners = CollectiblesDataProvider::CardItemOwners();
  // A list that is not there counts as empty.
  const auto isIn = [](const auto& list, std::int64_t id) { return list && std::ranges::count(list->Value(), id) > 0; };
  // Only campaign cards restrict who is listed, and if the list of receivers is missing, nobody
  // remains. For other sets the owners are merely marked below.
  if (set && set->Type == DeckType::Campaign) {
    std::erase_if(friends, [&](const auto& one) { return !isIn(receivers, one->Id); });
  }
  for (const auto& one : friends) {
    if (isIn(owners, one->Id)) one->OwnedItemIds.insert(card);
  }
}

void SelectFriendPanel::ShowFriends(Friends friends) {
  // Each list gets a new filter that starts with the current setting, so a choice made with the
  // toggle outlasts a reload.
  _filter = std::make_shared<FriendsPickerOwnedSkinDataFilter>(CurrentConfig().ItemId.value_or(0), _filterOwners);
  _friendsPicker->Setup<FriendPickerSlot>(
      std::make_shared<FriendsPickerDataProvider>(std::move(friends), _filter),
      [](const auto& data, FriendPickerSlot& slot, const auto& onStateChanged) {
        const auto one = data.template GetDataAs<FriendData>();
        if (!one) return;
        // A slot that changes over to another player still reports to the previous callback.
        slot.Setup(one->Id, one->FriendType, data.State, [&slot, id = one->Id, onStateChanged] {
          if (slot.Data() == id) onStateChanged(static_cast<std::uint64_t>(id), slot.IsSelected());
        });
      },
      nullptr, {}, /*distinctSelectedLimit=*/1);
  // Must come before ShowIfCanProceed, because SelectedFriend returns 0 as long as the panel is
  // loading.
  _isLoading = false;
  ShowIfCanProceed();
}

std::int64_t SelectFriendPanel::SelectedFriend() const {
  const auto selected = _friendsPicker->SelectedItems();
  // The picker works with unsigned ids, so the player id is converted on the way in and back here.
  return _isLoading || selected.empty() ? 0 : static_cast<std::int64_t>(selected.front().Id());
}

void SelectFriendPanel::ShowIfCanProceed() {
  _canProceed = SelectedFriend() != 0;
}

void SelectFriendPanel::OnProceed() {
  CloseWith(SelectedFriend());
}

void SelectFriendPanel::ToggleFilter(bool isOn) {
  _filterOwners = isOn;
  // Before the first list there is no filter yet; the stored setting reaches it through its
  // constructor.
  if (_filter) _filter->Set(isOn);
}

// What is shown next would close together with this panel if it came first.
void SelectFriendPanel::CloseWith(std::int64_t playerId) {
  // Emptied before closing, so the callback runs at most once per setup.
  const auto onClosed = std::exchange(_onClosed, nullptr);
  ConfiguredPanel::Close();
  if (onClosed) onClosed(playerId);
}

void SelectFriendPanelCE::OnSetup(const Config& config, int tabIndex) {
  // A config of the base type is accepted too and leaves the exchange option as it was.
  if (const auto* event = dynamic_cast<const SelectFriendPanelCEConfig*>(&config)) {
    _exchangeOption = ExchangeOptionExtensions::FromExchangeEventType(event->ExchangeEventType);
  }
  SelectFriendPanel::OnSetup(config, tabIndex);
}

}  // namespace Zemlo
