/*
 * Shows the list of friends, the progress towards the next reward for their number, and ways to
 * find or invite more. Refresh rebuilds all of it from the live data whenever friends change, and
 * also keeps the next reward for a later claim. A claim runs from the tap to the server's answer
 * under one flag, which holds the button off during refreshes in between. Profiles are requested
 * separately, and the rows update themselves when these arrive.
 */
#include "engine/ui/graphic/Label.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/device/SharingUtils.h"
#include "framework/ui/lists/ListState.h"
#include "framework/ui/lists/slots/Slots.h"
#include "framework/ui/progress/ProgressBarBase.h"
#include "framework/ui/switches/SwitchStates.h"
#include "game/config/StaticData.h"
#include "game/config/settings/StaticGameSettings.h"
#include "game/config/texts/ClientStringsExt.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/player/PlayerActions.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/guilds/friends/FriendSlot.h"
#include "game/guilds/friends/Friends.h"
#include "game/guilds/friends/FriendsLogic.h"
#include "game/guilds/friends/FriendsPanels.h"
#include "game/guilds/friends/FriendsRewards.h"
#include "game/guilds/players_browser/PlayersBrowserPanelType.h"
#include "game/model/Root.h"
#include "game/model/session/Setup.h"
#include "game/shell/contracts/HeldRewards.h"
#include "game/shell/items/ItemSpawner.h"
#include "game/shell/panels/GamePanel.h"
#include "game/shell/panels/PanelsManager.h"
#include "services/platform/IFacebook.h"

namespace Zemlo {

ENUM(FriendsPanelType, Friends, FriendInvitations);

// The player's friends, and the rewards for having them.
class FriendsPanel : public RefreshedOn<GamePanel, PlayerFriends, FacebookFriends> {
 public:
  // Also called by FacebookConnectPanel when a link is finished while this panel is already shown.
  void RequestRefreshedData() override {
    RequestProfiles();
    FindService<FriendsLogic>()->GetFacebookFriends();
  }

 private:
  friend struct FriendsPanelTable;

  void OnEnable() override {
    GameServices::LocalData()->SeenFriendsPanelTs->Set(GameServices::GetCurrentTimestamp());
    RefreshedOn::OnEnable();
    RequestProfiles();
  }

  // The server does not push what friends in other guilds do.
  static void RequestProfiles() {
    const std::vector<std::int64_t> friends = FriendsDataProvider::FriendIds();
    // Nothing is requested for an empty list.
    if (!friends.empty()) GameServices::Game()->PlayerActions->GetPlayersProfile(friends, {});
  }

  void Refresh() override {
    const std::vector<std::int64_t> friends = FriendsDataProvider::FriendIds();
    // An empty list may only mean that the data has not arrived, so it does not overwrite the
    // stored one.
    if (!friends.empty()) GameServices::LocalData()->SeenFriends->Set(friends);
    _slots->RebuildSlots<FriendSlot>(friends, [](FriendSlot& slot, std::int64_t playerId) { slot.Setup(playerId); });
    SetStateSafe(_listState, friends.empty() ? ListState::Empty : ListState::Rows);
    ShowNextReward(static_cast<std::int32_t>(friends.size()));
    const Root& root = Live();
    const std::int32_t limit = root.Setup ? SetupExtensions::MaxFriends(*root.Setup) : 0;
    // Without Setup the limit is 0, and 0 >= 0 would report a full list, so Setup is tested as
    // well. With a limit of 50, the flag turns on at 50 friends.
    _maxFriendsReached = root.Setup && std::ssize(friends) >= limit;
  }

  void ShowNextReward(std::int32_t friendCount) {
    const auto& player = Live().Player;
    const auto& rewards = GameServices::StaticData()->Get<StaticFriendsRewards>();
    // Without a player the mask is 0, as if no reward had been collected.
    _nextReward = rewards.GetNextReward(player ? PlayerExtensions::FriendsRewardsTaken(*player) : 0);
    // A required count above zero also guards the division below.
    const bool hasNext = _nextReward && _nextReward->RequiredCount > 0;
    // A refresh can come while a claim is running; the flag keeps the button off until the answer.
    // Otherwise a reward for 5 friends can be claimed from the fifth on.
    SetStateSafe(_canBeClaimedSwitch, hasNext && !_isClaiming && friendCount >= _nextReward->RequiredCount);
    SetStateSafe(_allRewardsClaimedSwitch, !hasNext);
    if (hasNext) {
      ShowReward(_nextReward->Reward ? _nextReward->Reward->Get() : Configs());
      _friends->SetText(friendCount, _nextReward->RequiredCount);
      // Both are cast because whole numbers would give 0 here: 3 of 5 friends must give 0.6.
      _progressBar->SetValue(static_cast<float>(friendCount) / static_cast<float>(_nextReward->RequiredCount));
      return;
    }
    // With nothing left to collect, the last reward's count stays as the target and the bar is
    // full. If there are no rewards at all, the target is empty text.
    const auto last = rewards.GetLastReward();
    _friends->SetText(friendCount, last ? std::to_string(last->RequiredCount) : std::string());
    _progressBar->SetValue(1);
  }

  void ShowReward(const Configs& items) {
    // The number of slots is fixed by the layout. With three slots and two items the third gets
    // null and is hidden; items beyond the last slot are not shown.
    for (std::size_t index = 0; index < _rewardSlots.size(); ++index) {
      if (!_rewardSlots[index]) continue;
      _rewardSlots[index]->Setup(index < items.size() ? items[index] : nullptr);
      _rewardSlots[index]->Host().SetActive(index < items.size());
    }
  }

  void ClaimFriendsReward() {
    // The exchange tests and sets the flag in one step: the first tap gets false and goes on, a
    // second gets true and returns. Without a reward the flag is not touched.
    if (!_nextReward || std::exchange(_isClaiming, true)) return;
    SetStateSafe(_canBeClaimedSwitch, false);
    // Copied now, because a refresh during the request may replace _nextReward with another one.
    const Configs items = _nextReward->Reward ? _nextReward->Reward->Get() : Configs();
    const Promise<ServerAnswer> claim = FindService<FriendsLogic>()->CollectReward(_nextReward->Number);
    // Registered ahead of the handlers below, because their Refresh reads the flag to decide on
    // the button.
    claim.Finally(this, [this] { _isClaiming = false; });
    claim.Then(this, [this, items](ServerAnswer answer) {
      // The start positions are taken before Refresh, while the slots still show the collected
      // reward.
      HeldRewards(answer).Release(StartOf<EnergyConfig>(items), StartOf<XpConfig>(items), StartOf<GemConfig>(items));
      _onClaimed.Invoke();
      Refresh();
    });
    // After a failure the button comes back if the reward is still due.
    claim.Catch(this, [this] { Refresh(); });
  }

  // Where a reward flies from.
  template <class TConfig>
  std::optional<Vector2> StartOf(const Configs& items) const {
    // Relies on ShowReward placing item number i in slot number i. For the items XP and gems, the
    // search for gems returns the place of slot 1. The first match wins.
    for (std::size_t index = 0; index < std::min(items.size(), _rewardSlots.size()); ++index) {
      if (dynamic_cast<const TConfig*>(items[index].get()) != nullptr && _rewardSlots[index]) {
        return _rewardSlots[index]->Host().Rect().WorldPosition();
      }
    }
    // No item of this type, or no slot for it, leaves the start open.
    return {};
  }

  void OnClickInviteViaFacebook() {
    auto* facebook = FindService<IFacebook>();
    if (facebook == nullptr) return;
    // Only the login on the device matters for sharing; the link to the account is not tested
    // here.
    if (!facebook->IsLoggedIn()) {
      PanelsManager::Show(PanelType::FacebookConnectPanel);
      return;
    }
    const std::string& link = GameServices::StaticData()->GameSettings->ShareLink.Value();
    // The settings may hold no link, and then the tap does nothing.
    if (!link.empty()) facebook->ShareLink(link);
  }
  void OnClickInvite() {
    StaticGameSettings& settings = *GameServices::StaticData()->GameSettings;
    SharingUtils::Share(ClientStringsExt::ReplaceTags(settings.ShareTitle.Value()), settings.ShareLink.Value());
  }
  void OnClickShowInvitations() { PanelsManager::Show(FriendsPanelType::FriendInvitations); }
  void OnClickSearchFriend() { PanelsManager::Show(PlayersBrowserPanelType::SearchPlayersPanel); }

  Ref<Slots> _slots;
  Ref<MultiSwitch> _listState;  // takes a ListState
  Ref<ProgressBarBase> _progressBar;
  Ref<TextSetter> _friends;  // their number, and the one that the next reward requires
  BoolMultiSwitchProperty _maxFriendsReached;
  Ref<MultiSwitch> _canBeClaimedSwitch;
  Ref<MultiSwitch> _allRewardsClaimedSwitch;
  std::vector<Ref<ItemSpawner>> _rewardSlots;
  Event<> _onClaimed;

  // Set by each refresh and read by the claim. Null if there is no next reward.
  std::shared_ptr<StaticFriendsReward> _nextReward;
  bool _isClaiming = false;
};

TYPE_AS(FriendsPanelTable, FriendsPanel, GamePanel) {
  Field("_slots", &FriendsPanel::_slots).ListOf<FriendSlot>();
  // Optional switches may be missing from a layout, so they are set through SetStateSafe. The
  // list, the progress bar and the text are used directly and have to be bound.
  Field("_listState", &FriendsPanel::_listState).Optional();
  Field("_progressBar", &FriendsPanel::_progressBar);
  Field("_friends", &FriendsPanel::_friends);
  Field("_maxFriendsReached", &FriendsPanel::_maxFriendsReached);
  Field("_canBeClaimedSwitch", &FriendsPanel::_canBeClaimedSwitch).Optional();
  Field("_allRewardsClaimedSwitch", &FriendsPanel::_allRewardsClaimedSwitch).Optional();
  Field("_rewardSlots", &FriendsPanel::_rewardSlots);
  Event("_onClaimed", &FriendsPanel::_onClaimed);
  Handler("ClaimFriendsReward", &FriendsPanel::ClaimFriendsReward);
  Handler("OnClickInviteViaFacebook", &FriendsPanel::OnClickInviteViaFacebook);
  Handler("OnClickInvite", &FriendsPanel::OnClickInvite);
  Handler("OnClickShowInvitations", &FriendsPanel::OnClickShowInvitations);
  Handler("OnClickSearchFriend", &FriendsPanel::OnClickSearchFriend);
}
// The field is named by a string here as well, so a rename of _listState must reach this line too.
static const SwitchStates friendsPanelListState(typeid(FriendsPanel), "_listState", StatesOf<ListState>());

}  // namespace Zemlo
