#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "framework/data/Primitive.h"
#include "game/flow/Actions.h"
#include "game/flow/IRequestHandlingStrategy.h"

namespace Zemlo {

class Guild;
class GuildMember;

// Requests for guilds, their members and gifts.
class GuildActions : public Actions {
 public:
  using Actions::Actions;
  using Ids = std::vector<std::int64_t>;
  using Banner = std::vector<std::int32_t>;

  void GuildsSearch(const std::string& name, const std::string& country, Finished onFinished = {});
  void GetGuildsLeft(Done onFinished);
  void GetGuildInfo(std::int64_t guildId, Finished onFinished);
  void GetGuilds(const Ids& ids, Finished onFinished);
  void GetGuildFullInfo(std::int64_t guildId, Finished onFinished = {});

  // Restarts the game on success.
  void CreateGuild(const std::string& name, const std::string& description, const std::optional<Banner>& guildBanner,
                   std::int32_t reqLevel, bool isOpen);
  void EditGuild(const std::string& name, const std::string& description, std::int32_t reqLevel, bool isOpen,
                 Finished onGuildCreated);
  void SetGuildBannerLook(const Banner& lookIds);  // shown at once, and put back if the request fails

  // Reports success once the game starts reloading for the new guild.
  void JoinGuild(std::int64_t guildId, std::optional<std::int64_t> invitationId, bool tutorialActive,
                 Finished onFinish);
  void JoinPopupStatus(const std::string& type);
  void GetApplicationList();
  void ApplyToGuild(std::int64_t guildId, const std::string& message, Finished onFinish);
  // These remove the application at once, and put it back if the request fails.
  void ConfirmGuildApplication(std::int64_t id);
  void RejectGuildApplication(std::int64_t id);
  void GetInvitationList();
  void InviteToGuild(std::int64_t playerId, const std::string& message, Finished onFinish);
  void RejectInvitationToGuild(std::int64_t invitationToGuild);

  // Members. Changes are applied optimistically and rolled back on failure.
  void RemoveGuildMember(std::int64_t guildMemberId, std::int32_t kickReasonId, Finished onRemoved);
  void MakeGuildMaster(std::int64_t guildMemberId);
  void MakeDeputy(std::int64_t guildMemberId);
  void DemoteDeputy(std::int64_t guildMemberId);

  // Gifts.

  struct GiftConfig {
    const Ids GiftIds;
  };
  struct IGiftCollectingStrategy : IRequestHandlingStrategy<GiftConfig> {
    using GiftConfig = GuildActions::GiftConfig;
  };
  using Strategy = std::shared_ptr<IGiftCollectingStrategy>;

  // Picks one of the gifts from a roll, 1 to 3. Without an answer the player can still choose.
  bool SendBattleGift(std::int32_t number, Done onFail = {});
  // Meanwhile, the answers to earlier requests may still contain the gifts.
  bool IsSendingBattleGift() const { return _isSendingBattleGift; }
  Promise<ServerAnswer> GetGifts();
  void CollectGift(std::int64_t id, Answered onSuccess);
  void CollectGift(std::int64_t id, Strategy strategy, Answered onSuccess, Done onFail);
  void CollectGifts(const Ids& ids, Strategy strategy, Answered onSuccess, Done onFail);
  void ExchangeJokers(const Ids& ids, const std::optional<std::vector<std::uint64_t>>& collectiblesIds,
                      Strategy strategy, Answered onSuccess, Done onFail);

 private:
  void HandleApplication(std::int64_t id, const std::string& action);
  std::shared_ptr<Guild> OwnGuild() const;
  bool CanChangeRole(std::int64_t guildMemberId) const;
  void ShowRole(const Promise<>& answer, std::int64_t guildMemberId, Primitive<bool> GuildMember::* role, bool value);
  void Collect(std::shared_ptr<NetworkMessage> request, const Ids& ids, Strategy strategy, Answered onSuccess,
               Done onFail);
  void RaiseGuilds() const;

  bool _isSendingBattleGift = false;
};

}  // namespace Zemlo
