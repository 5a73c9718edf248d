#pragma once

#include <cstdint>
#include <functional>
#include <map>

#include "engine/scene/Component.h"
#include "framework/core/WeakEvent.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "game/flow/RefreshedOn.h"
#include "game/guilds/friends/Friends.h"

namespace Zemlo {

class FriendSlot;

// How the player knows somebody. Several may apply.
enum class FriendType { None = 0, Guild = 1, FacebookFriend = 2, PlayerFriend = 4 };

constexpr FriendType operator|(FriendType one, FriendType other) {
  return static_cast<FriendType>(static_cast<int>(one) | static_cast<int>(other));
}
constexpr bool Includes(FriendType types, FriendType type) {
  return (static_cast<int>(types) & static_cast<int>(type)) != 0;
}

// The player's friends for a screen that lets the player choose one. It updates the friends on Facebook when it is
// shown, and raises its event whenever friends change.
class FriendsLoader : public ListeningTo<Component, FacebookFriends, PlayerFriends> {
 public:
  using FriendTypes = std::map<std::int64_t, FriendType>;  // by player id

  FriendTypes Friends() const;
  IWeakObservable<FriendTypes>& FriendsLoadedEvent() { return _friendsLoaded; }

  void OnEvent(FacebookFriends&) override { Refresh(); }
  void OnEvent(PlayerFriends&) override { Refresh(); }

 protected:
  void OnEnable() override;

 private:
  friend struct FriendsLoaderType;

  void Refresh();

  Ref<MultiSwitch> _hasAnyFriendsSwitch;
  WeakEvent<FriendTypes> _friendsLoaded;
};

// A friend who can be chosen from a list, with the template FriendPickerSlot.
class FriendPickerSlot : public Component {
 public:
  void Setup(std::int64_t playerId, FriendType friendType, bool isSelected, std::function<void()> onSelected);

  std::int64_t Data() const { return _data; }  // player id
  bool IsSelected() const { return _isSelected; }
  void SetIsSelected(bool isSelected);
  void SetIsSelectedState(bool state, bool notify);
  void Select() { SetIsSelectedState(!_isSelected, /*notify=*/true); }

 private:
  friend struct FriendPickerSlotType;

  Ref<FriendSlot> _slot;
  Ref<MultiSwitch> _isSelectedSwitch;
  BoolMultiSwitchProperty _isFacebookFriendSwitch;
  BoolMultiSwitchProperty _isPlayerFriendSwitch;
  BoolMultiSwitchProperty _isGuildSwitch;

  std::int64_t _data = 0;
  bool _isSelected = false;
  std::function<void()> _onSelected;
};

}  // namespace Zemlo
