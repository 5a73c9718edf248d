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

// Guilds, their members, and the gifts that players send each other.
class GuildActions : public Actions {
 public:
  using Actions::Actions;
  using Ids = std::vector<std::int64_t>;
  using Banner = std::vector<std::int32_t>;

  void GuildsSearch(const std::string& name, const std::string& country);
  void GetGuildsLeft(Done onFinished);
  void GetGuildInfo(std::int64_t guildId, Done onInfoReceived);
  void GetGuilds(const Ids& ids, Finished onFinished);
  void GetGuildFullInfo(std::int64_t guildId);

  // The game starts anew in the new guild.
  void CreateGuild(const std::string& name, const std::string& description, const std::optional<Banner>& guildBanner,
                   std::int32_t reqLevel, bool isOpen);
  void EditGuild(const std::string& name, const std::string& description, std::int32_t reqLevel, bool isOpen,
                 Finished onGuildCreated);
  void SetGuildBannerLook(const Banner& lookIds);

  // Succeeds once the game begins to reload for the new guild.
  void JoinGuild(std::int64_t guildId, std::optional<std::int64_t> invitationId, bool tutorialActive,
                 Finished onFinish);
  void JoinPopupStatus(const std::string& type);
  void GetApplicationList();
  void ApplyToGuild(std::int64_t guildId, const std::string& message, Done onSuccess);
  void ConfirmGuildApplication(std::int64_t id);
  void RejectGuildApplication(std::int64_t id);
  void GetInvitationList();
  void InviteToGuild(std::int64_t playerId, const std::string& message, Finished onFinish);
  void RejectInvitationToGuild(std::int64_t invitationToGuild);

  // Members. Views show the change at once; a refusal takes it back.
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

  bool SendBattleGift(std::int32_t number);  // 1 to 3, of those that a roll gave
  Promise<> GetGifts();
  void CollectGift(std::int64_t id, Done onSuccess);
  void CollectGift(std::int64_t id, Strategy strategy, Done onSuccess, Done onFail);
  void CollectGifts(const Ids& ids, Strategy strategy, Done onSuccess, Done onFail);
  void ExchangeJokers(const Ids& ids, const std::optional<std::vector<std::uint64_t>>& collectiblesIds,
                      Strategy strategy, Done onSuccess, Done onFail);

  // A gift or a member that was put back for want of an answer may be gone all the same, which no login would say. So
  // it goes before the next login, and that brings it again if it is still there.
  void RemoveUnconfirmedEntries();

 private:
  template <class TMap>
  void RemoveUntilAnswered(const Promise<>& answer, const std::shared_ptr<TMap>& map, std::int64_t id, Done announce);
  std::shared_ptr<Guild> OwnGuild() const;
  bool CanChangeRole(std::int64_t guildMemberId) const;
  void ShowRole(const Promise<>& answer, std::int64_t guildMemberId, Primitive<bool> GuildMember::*role, bool value);
  void Collect(std::shared_ptr<NetworkMessage> request, const Ids& ids, Strategy strategy, Done onSuccess, Done onFail);
  void RaiseGuilds() const;

  std::vector<Done> _unconfirmedRemovals;  // each removes one
};

}  // namespace Zemlo
