#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "framework/core/IEventData.h"
#include "game/flow/Actions.h"
#include "game/model/battle/IPlayersProfiles.h"

namespace Zemlo {

// Requests for the player's account and other players' profiles.
class PlayerActions : public Actions, public IPlayersProfiles {
 public:
  using Actions::Actions;

  // Logs in if the device has a token; otherwise creates a new player. Destroying `run` stops the login.
  Promise<> CreateOrLoginPlayer(const Tracked* run, std::shared_ptr<IEventData> customFinishEvent);
  // Waits until the login token can be stored: without it, the player could never log in again.
  Promise<> Create(const Tracked* run);
  Promise<> Init(const Tracked* run, std::shared_ptr<IEventData> customFinishEvent);

  bool IsPlayerLoggedIn() const;
  bool IsLoggingBySocials() const;
  void TryGetServerCommands();  // only once, and only with developer tools enabled

  void CheckPlayerName(const std::string& name);  // the result is stored in Root.CheckName
  void ChangePlayerName(const std::string& name, Finished onFinish);
  void SetPlayerInfoMessage(const std::string& text);
  void ActivateMount(std::uint64_t skinId, Done onFinished = {});
  Promise<ServerAnswer> AddPredefinedItem(std::uint64_t itemId);  // the server resolves the actual item
  void SetNotifications(std::uint64_t options);                   // one bit per notification type
  void SkipTutorial(Answered onFinish);

  void GetHeroHistory(std::int64_t heroId);
  void GetPlayerProfile(std::int64_t id, bool checkInvitationStatus, Finished onFinished);
  void GetPlayersProfile(std::vector<std::int64_t> ids, Finished onFinished) override;
  bool IsLevelKnown(std::int64_t playerId) const override;

  void ClaimDailyRewards(Settled onEnd);
  void UseGiftCode(const std::string& code, Answered onFinished);
  // Inbox messages are updated optimistically. If already claimed or read, nothing is sent and no callback runs.
  void ClaimMessageRewards(std::int64_t messageId, Settled onFinished);
  void MarkMessageAsRead(std::int64_t messageId);

 private:
  static void ResolveWhenTokenHasSpace(const Promise<>& hasSpace, const Life& run);
  void ExpectWholeGuild() const;
  void SendNotificationStatus();
  void FinishLogin(const std::shared_ptr<IEventData>& customFinishEvent);

  bool _appLaunchNotificationInfoSent = false;
  bool _notificationStatusSent = false;
  std::map<std::uint64_t, Promise<ServerAnswer>> _unresolvedItems;  // by predefined item
};

}  // namespace Zemlo
