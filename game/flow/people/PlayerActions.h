#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "framework/core/IEventData.h"
#include "game/flow/Actions.h"
#include "game/model/battle/IPlayersProfiles.h"

namespace Zemlo {

// The player's own account, and what others show of theirs.
class PlayerActions : public Actions, public IPlayersProfiles {
 public:
  using Actions::Actions;

  // A device that has a token logs its player in, any other makes a new one.
  Promise<> CreateOrLoginPlayer(std::shared_ptr<IEventData> customFinishEvent);
  Promise<> Create();
  Promise<> Init(std::shared_ptr<IEventData> customFinishEvent);

  bool IsPlayerLoggedIn() const;
  bool IsLoggingBySocials() const;
  void TryGetServerCommands();  // once, for developers

  void CheckPlayerName(const std::string& name);  // the answer is in Root.CheckName
  void ChangePlayerName(const std::string& name, Finished onFinish);
  void SetPlayerInfoMessage(const std::string& text);
  void ActivateMount(std::uint64_t skinId, Done onFinished = {});
  Promise<> AddPredefinedItem(std::uint64_t itemId);  // the server says which item it is
  void SetNotifications(std::uint64_t options);       // a bit for each kind
  void SkipTutorial(Done onFinish);

  void GetHeroHistory(std::int64_t heroId);
  void GetPlayerProfile(std::int64_t id, bool checkInvitationStatus, Finished onFinished);
  void GetPlayersProfile(std::vector<std::int64_t> ids, Finished onFinished) override;
  bool IsLevelKnown(std::int64_t playerId) const override;

  void ClaimDailyRewards(Finished onEnd);
  void UseGiftCode(const std::string& code, Done onFinished);
  // Letters show at once what was done with them. What cannot be done again sends nothing and tells nobody.
  void ClaimMessageRewards(std::int64_t messageId, Finished onFinished);
  void MarkMessageAsRead(std::int64_t messageId);

 private:
  void SendNotificationStatus();
  void FinishLogin(const std::shared_ptr<IEventData>& customFinishEvent);

  bool _appLaunchNotificationInfoSent = false;
  bool _notificationStatusSent = false;
};

}  // namespace Zemlo
