/*
 * Merges the player's friends from two sources into one map of flags, and keeps a selectable slot
 * in step with its state. The loader rebuilds the map when either source changes and hands it to
 * its listeners. In a slot, taps and calls from outside both end in SetIsSelectedState, which
 * updates the switch before it notifies.
 */
#include "game/guilds/friends/FriendPicker.h"

#include "game/flow/GameServices.h"
#include "game/guilds/friends/FriendSlot.h"
#include "game/guilds/friends/FriendsLogic.h"
#include "game/model/Root.h"

namespace Zemlo {

TYPE(FriendsLoader, Component) {
  Field("_hasAnyFriendsSwitch", &FriendsLoader::_hasAnyFriendsSwitch).Optional();
}
TYPE(FriendPickerSlot, Component) {
  Field("_slot", &FriendPickerSlot::_slot);
  Field("_isSelectedSwitch", &FriendPickerSlot::_isSelectedSwitch);
  Field("_isFacebookFriendSwitch", &FriendPickerSlot::_isFacebookFriendSwitch);
  Field("_isPlayerFriendSwitch", &FriendPickerSlot::_isPlayerFriendSwitch);
  Field("_isGuildSwitch", &FriendPickerSlot::_isGuildSwitch);
  Handler("Select", &FriendPickerSlot::Select);
}

FriendsLoader::FriendTypes FriendsLoader::Friends() const {
  FriendTypes friends;
  const Root& root = Live();
  if (!root.Player) return friends;
  // A missing id starts as None, so the flags add up: FacebookFriend (2) and then PlayerFriend (4)
  // give 6 for one player.
  const auto add = [&](std::int64_t playerId, FriendType type) { friends[playerId] = friends[playerId] | type; };
  const auto onFacebook = FriendsDataProvider::FacebookFriends();
  // Facebook data counts only while the account is linked.
  if (onFacebook && root.Player->IsConnectedToFacebook()) {
    for (const auto& [id, account] : onFacebook->Value()) add(id, FriendType::FacebookFriend);
  }
  for (const std::int64_t id : FriendsDataProvider::FriendIds()) add(id, FriendType::PlayerFriend);
  return friends;
}

void FriendsLoader::OnEnable() {
  ListeningWhileEnabled::OnEnable();
  // The answer is not awaited: the list shows what is known, and a later change of the data
  // refreshes it.
  if (auto* logic = FindService<FriendsLogic>()) logic->GetFacebookFriends();
}

void FriendsLoader::Refresh() {
  FriendTypes friends = Friends();
  SetStateSafe(_hasAnyFriendsSwitch, !friends.empty());
  _friendsLoaded.Raise(friends);
}

// A change of the selection is still reported to the previous callback.
void FriendPickerSlot::Setup(std::int64_t playerId, FriendType friendType, bool isSelected,
                             std::function<void()> onSelected) {
  _data = playerId;
  _slot->Setup(playerId);
  _isFacebookFriendSwitch = Includes(friendType, FriendType::FacebookFriend);
  _isPlayerFriendSwitch = Includes(friendType, FriendType::PlayerFriend);
  // FriendsLoader does not set Guild; it is there for callers that pass it themselves.
  _isGuildSwitch = Includes(friendType, FriendType::Guild);
  SetIsSelected(isSelected);
  _onSelected = std::move(onSelected);
}

void FriendPickerSlot::SetIsSelected(bool isSelected) {
  // An unchanged value neither touches the switch nor calls back, so selecting twice reports once.
  if (_isSelected != isSelected) SetIsSelectedState(isSelected, /*notify=*/true);
}

void FriendPickerSlot::SetIsSelectedState(bool state, bool notify) {
  // Stored before the callback runs, so that the callback reads the new value from IsSelected.
  _isSelected = state;
  _isSelectedSwitch->SetState(state);
  if (notify && _onSelected) _onSelected();
}

}  // namespace Zemlo
