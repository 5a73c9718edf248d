#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <set>
#include <vector>

#include "framework/ui/pickers/ItemsPicker.h"
#include "game/cards/core/config/ExchangeOption.h"
#include "game/guilds/friends/FriendPicker.h"
#include "game/shell/panels/GamePanel.h"

namespace Zemlo {

struct SelectFriendPanelConfig : PanelConfig {
  std::function<void(std::int64_t playerId)> OnClosed;  // called once, after the panel has closed; 0: nobody
  bool IncludeGuildMembers = true;
  std::optional<std::uint64_t> ItemId;  // lists only players who can receive this card
};

// Lets the player choose who gets a card.
class SelectFriendPanel : public ConfiguredPanel<SelectFriendPanelConfig> {
 public:
  struct FriendData : IIdentifiable {
    FriendData(std::int64_t id, Zemlo::FriendType type) : Id(id), FriendType(type) {}
    std::uint64_t GetId() const override { return static_cast<std::uint64_t>(Id); }

    std::int64_t Id;  // player id
    Zemlo::FriendType FriendType;
    std::set<std::uint64_t> OwnedItemIds;  // as far as they are known
  };
  using Friends = std::vector<std::shared_ptr<FriendData>>;

  void Close() override { CloseWith(0); }

 protected:
  void OnSetup(const Config& config, int tabIndex) override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct SelectFriendPanelType;
  class FriendsPickerOwnedSkinDataFilter;
  class FriendsPickerDataProvider;

  void OnFriendsLoaded(const FriendsLoader::FriendTypes& friendTypes);
  Friends FindFriends(const FriendsLoader::FriendTypes& friendTypes) const;
  void KeepReceivers(Friends& friends) const;
  void ShowFriends(Friends friends);
  std::int64_t SelectedFriend() const;
  void ShowIfCanProceed();
  void OnProceed();
  void ToggleFilter(bool isOn);
  void CloseWith(std::int64_t playerId);

  Ref<SingleSelectItemsPicker> _friendsPicker;
  BoolMultiSwitchProperty _canProceed;
  BoolMultiSwitchProperty _isLoading;
  BoolMultiSwitchProperty _canFilter;  // it is known who has the card
  Ref<FriendsLoader> _friendsLoader;

  std::function<void(std::int64_t playerId)> _onClosed;
  std::shared_ptr<FriendsPickerOwnedSkinDataFilter> _filter;
  bool _filterOwners = true;
  int _loads = 0;
};

struct SelectFriendPanelCEConfig : SelectFriendPanelConfig {
  Zemlo::ExchangeEventType ExchangeEventType = Zemlo::ExchangeEventType::GoldenEvent;
};

// Has the look of an exchange event.
class SelectFriendPanelCE : public SelectFriendPanel {
 protected:
  void OnSetup(const Config& config, int tabIndex) override;

 private:
  friend struct SelectFriendPanelCEType;

  EnumMultiSwitchProperty<ExchangeOption> _exchangeOption;
};

}  // namespace Zemlo
