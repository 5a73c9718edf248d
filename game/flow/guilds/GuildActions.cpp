/*
 * Sends guild and gift requests and, for many of them, shows the expected result before the server
 * answers. Such a method sends the request, changes the live data, raises the container so that
 * views redraw, and leaves a handler on the answer that settles or undoes the change. OwnGuild
 * finds the guild these changes apply to. Collecting gifts with a strategy is different: Collect
 * leaves the presentation to the strategy and calls it before the request and after the outcome.
 */
#include "game/flow/guilds/GuildActions.h"

#include "engine/base/Format.h"
#include "framework/core/InputBlock.h"
#include "framework/data/Json.h"
#include "game/flow/Game.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/model/battle/IBattleLogic.h"
#include "game/model/guilds/Guilds.h"
#include "game/net/BattleRequests.h"
#include "game/net/GuildRequests.h"
#include "parts/core/gifts/Gifts.h"

namespace Zemlo {

// Guild search.

void GuildActions::GuildsSearch(const std::string& name, const std::string& country, Finished onFinished) {
  // The old results are emptied and announced at once, so that they are not taken for the answer
  // to the new search.
  if (const auto& result = Root().GuildSearchResult) {
    result->Clear();
    result->ManualClear = true;
    Services::Core()->EventsHub->RiseAs(result);
  }
  SendRequest<Messages::GuildLeftListMessage>();
  // The callback belongs to the search; the request before it goes unobserved.
  AttachCallback(SendRequest<Messages::GuildSearchMessage>(name, country), std::move(onFinished));
}

void GuildActions::GetGuildsLeft(Done onFinished) {
  AttachCallback(SendRequest<Messages::GuildLeftListMessage>(), std::move(onFinished));
}

void GuildActions::GetGuildInfo(std::int64_t guildId, Finished onFinished) {
  // An invalid id ends here without calling onFinished, so a caller must not wait for it.
  // GetGuilds with an empty list and GetGuildFullInfo behave the same way.
  if (guildId <= 0) return;
  const auto known = GetOrDefault(Root().Guilds, guildId);
  // Members already known are sent along as CSV; if the guild or its members are not loaded, the
  // parameter is absent.
  const auto members = known && known->Members ? std::optional(known->GetMembersCsv()) : std::nullopt;
  AttachCallback(SendRequest<Messages::GuildGetOtherGuildMessage>(guildId, members), std::move(onFinished));
}

void GuildActions::GetGuilds(const Ids& ids, Finished onFinished) {
  if (!ids.empty()) AttachCallback(SendRequest<Messages::GetGuildsMessage>(ids), std::move(onFinished));
}

void GuildActions::GetGuildFullInfo(std::int64_t guildId, Finished onFinished) {
  if (guildId > 0) AttachCallback(SendRequest<Messages::GetGuildHistoryMessage>(guildId), std::move(onFinished));
}

// The player's own guild.

void GuildActions::CreateGuild(const std::string& name, const std::string& description,
                               const std::optional<Banner>& guildBanner, std::int32_t reqLevel, bool isOpen) {
  if (name.empty()) {
    Warn("incorrect guild name to create: " + name);
    return;
  }
  if (!Root().Player) {
    Fail("cannot get player");
    return;
  }
  // The restart sits in the callback because the request has to be finished before the game is
  // torn down.
  AttachCallback(SendRequest<Messages::GuildCreateMessage>(name, "", description, guildBanner, reqLevel, isOpen),
                 [this] { Game.Restart(); });
}

void GuildActions::EditGuild(const std::string& name, const std::string& description, std::int32_t reqLevel,
                             bool isOpen, Finished onGuildCreated) {
  if (name.empty()) {
    Warn("incorrect guild name to create: " + name);
    return;
  }
  // Input stays blocked until the answer arrives.
  AttachCallback(BlockInputUntil(SendRequest<Messages::GuildEditMessage>(name, "", description, reqLevel, isOpen)),
                 std::move(onGuildCreated));
}

void GuildActions::SetGuildBannerLook(const Banner& lookIds) {
  const auto guild = OwnGuild();
  if (!guild) return;
  // A guild without a banner gets an empty one, so that there is a look to remember and an object
  // to draw on.
  if (!guild->Banner) guild->Banner = std::make_shared<GuildBannerLook>();
  const auto show = [this, banner = guild->Banner](const Banner& look) {
    // The look is built in a fresh object and copied over in one go, so nothing of the previous
    // look gets mixed into it.
    GuildBannerLook shown;
    for (std::size_t index = 0; index < look.size(); ++index) {
      shown.ChangeElement(static_cast<std::int32_t>(index), look[index]);
    }
    banner->Copy(shown);
    RaiseGuilds();
  };
  // Must be read before show overwrites the banner.
  const Banner before = guild->Banner->GetRawData();
  show(lookIds);
  AttachCallback(SendRequest<Messages::GuildSetBannerMessage>(lookIds), [=, banner = guild->Banner](bool isSuccess) {
    // The old look returns only if the banner still shows the one this request was for. If B is
    // replaced by C and the request for B then fails, the banner stays at C.
    if (!isSuccess && banner->GetRawData() == lookIds) show(before);
  });
}

void GuildActions::JoinGuild(std::int64_t guildId, std::optional<std::int64_t> invitationId, bool tutorialActive,
                             Finished onFinish) {
  // Wraps the callback so that the paths below can report without checking for null. Unlike
  // GetGuildInfo, this method also reports false for requests it never sends.
  const auto report = [onFinish = std::move(onFinish)](bool isSuccess) {
    if (onFinish) onFinish(isSuccess);
  };
  if (guildId == 0) {
    Warn("cannot join guild with id: 0");
    report(false);
    return;
  }
  if (!Root().Player) {
    Fail("cannot get player");
    report(false);
    return;
  }
  const auto onAnswer = [this, report](bool isSuccess) {
    if (!isSuccess) {
      report(false);
      return;
    }
    // The recommendation, the chat and the pinned message belong to the time before joining and
    // are emptied before the reload fetches new data. A failed request leaves them alone.
    Root().GuildRecommendationStatus.Clear();
    if (Root().Chat) Root().Chat->Clear();
    if (Root().ChatPinnedMessage) Root().ChatPinnedMessage->Clear();
    // Success is reported after the reload, when the caller can rely on the new guild's data.
    Game.Reload([report] { report(true); });
  };
  AttachCallback(SendRequest<Messages::GuildJoinMessage>(guildId, invitationId, tutorialActive ? "tutorial" : "search"),
                 onAnswer);
}

void GuildActions::JoinPopupStatus(const std::string& type) {
  SendRequest<Messages::JoinPopupStatusMessage>(type);
}

void GuildActions::GetApplicationList() {
  // The answer does not name the applications that another leader has handled.
  if (const auto& applications = Root().GuildApplicationList) applications->ClearWhenKeysAreDifferentOnce = true;
  // Sent after the flag is set, so that the flag is in place when the answer is merged.
  SendRequest<Messages::GetApplicationListMessage>();
}

void GuildActions::ApplyToGuild(std::int64_t guildId, const std::string& message, Finished onFinish) {
  AttachCallback(SendRequest<Messages::ApplyToGuildMessage>(guildId, message), std::move(onFinish));
}

void GuildActions::ConfirmGuildApplication(std::int64_t id) {
  HandleApplication(id, "accept");
}

void GuildActions::RejectGuildApplication(std::int64_t id) {
  HandleApplication(id, "reject");
}

void GuildActions::HandleApplication(std::int64_t id, const std::string& action) {
  // The request goes out even if the application is not in the local list; then there is just
  // nothing to hide.
  const auto answer = SendRequest<Messages::GuildApplicationHandleMessage>(id, action);
  const auto list = Root().GuildApplicationList;
  if (!list || !list->Has(id)) return;
  RemoveUntilAnswered(this, answer, list, id, Announcing(list));
  // Raised after the removal, so views redraw the list without the handled application.
  Services::Core()->EventsHub->RiseAs(list);
}

void GuildActions::GetInvitationList() {
  SendRequest<Messages::GetInvitationListMessage>();
}

void GuildActions::InviteToGuild(std::int64_t playerId, const std::string& message, Finished onFinish) {
  AttachCallback(SendRequest<Messages::InviteToGuildMessage>(playerId, message), std::move(onFinish));
}

void GuildActions::RejectInvitationToGuild(std::int64_t invitationToGuild) {
  SendRequest<Messages::RejectInvitationToGuildMessage>(invitationToGuild);
}

// Members.

std::shared_ptr<Guild> GuildActions::OwnGuild() const {
  const auto& player = Root().Player;
  // Without a player, id 0 is looked up. The result can be null, so callers check it.
  return GetOrDefault(Root().Guilds, player ? player->GuildId.Value() : 0);
}

void GuildActions::RaiseGuilds() const {
  if (Root().Guilds) Services::Core()->EventsHub->RiseAs(Root().Guilds);
}

void GuildActions::RemoveGuildMember(std::int64_t guildMemberId, std::int32_t kickReasonId, Finished onRemoved) {
  if (guildMemberId == 0) {
    Warn("cannot remove guild member with id 0");
    return;
  }
  const auto answer = SendRequest<Messages::GuildRemoveMemberMessage>(guildMemberId, kickReasonId);
  const auto guild = OwnGuild();
  // A member who is not loaded is still removed on the server, but nothing changes locally until
  // the answer.
  if (guild && guild->Members && guild->Members->Has(guildMemberId)) {
    // The count is stored apart from the members and has to be lowered by hand, for example from
    // 30 to 29.
    guild->MembersCountServerData.Update(guild->MembersCount() - 1);
    RemoveUntilAnswered(this, answer, guild->Members, guildMemberId, [this, guild] {
      // Counts the members afresh instead of adding one back, so the number fits whether or not
      // the member was put back.
      guild->MembersCountServerData.Update(static_cast<std::int32_t>(guild->Members->Value().size()));
      RaiseGuilds();
    });
  }
  RaiseGuilds();
  AttachCallback(answer, std::move(onRemoved));
}

// Success also guarantees that OwnGuild is not null, which ShowRole relies on.
bool GuildActions::CanChangeRole(std::int64_t guildMemberId) const {
  if (guildMemberId == 0) return Warn("wrong member id 0"), false;
  if (!Root().Player) return Warn("cannot get player"), false;
  if (!Root().Guilds) return Warn("cannot get guilds"), false;
  const auto guild = OwnGuild();
  // If the guild or its members are not loaded, no master is found and the change is refused.
  const auto master = guild && guild->Members ? guild->Members->GetGuildMaster() : nullptr;
  if (master && master->Id == Root().Player->GetId()) return true;
  Fail("you are not GM right now");
  return false;
}

// The role is a pointer to a field, so the same steps serve both the master and the deputy flag.
void GuildActions::ShowRole(const Promise<>& answer, std::int64_t guildMemberId, Primitive<bool> GuildMember::* role,
                            bool value) {
  if (const auto member = GetOrDefault(OwnGuild()->Members, guildMemberId)) {
    // Read before the update, as it is the value that a failed request brings back.
    const bool before = ((*member).*role).Value();
    ((*member).*role).Update(value);
    ShowUntilAnswered(answer, member, role, before, Announcing(Root().Guilds));
  }
  RaiseGuilds();
}

void GuildActions::MakeGuildMaster(std::int64_t guildMemberId) {
  if (!CanChangeRole(guildMemberId)) return;
  ShowRole(SendRequest<Messages::GuildGiveOwnerMessage>(guildMemberId), guildMemberId, &GuildMember::GuildMaster, true);
}

void GuildActions::MakeDeputy(std::int64_t guildMemberId) {
  if (!CanChangeRole(guildMemberId)) return;
  ShowRole(SendRequest<Messages::GuildMakeDeputyMessage>(guildMemberId), guildMemberId, &GuildMember::Deputy, true);
}

void GuildActions::DemoteDeputy(std::int64_t guildMemberId) {
  if (!CanChangeRole(guildMemberId)) return;
  ShowRole(SendRequest<Messages::GuildDemoteDeputyMessage>(guildMemberId), guildMemberId, &GuildMember::Deputy, false);
}

// Gifts.

bool GuildActions::SendBattleGift(std::int32_t number, Done onFail) {
  // Numbers such as 0 or 4 return false without a request and without calling onFail.
  if (number < 1 || number > 3) return Fail("wrong gift number"), false;
  Done putBack;
  if (const auto selection = Root().GiftSelect) {
    // The selection is saved as JSON because Clear empties this very object. It is restored only
    // while still empty, so an offer that arrived in the meantime is not overwritten.
    putBack = [selection, before = ToJson(selection)] {
      if (selection->Value().empty()) selection->Update(*Json::Deserialize<GiftSelect>(before));
    };
    selection->Clear();
  }
  const auto answer = SendRequest<Messages::BattleSendGiftMessage>(number);
  // Stays set until the answer, whether it is a success or a failure.
  _isSendingBattleGift = true;
  answer.Finally(this, [this] { _isSendingBattleGift = false; });
  // A refusal ends quietly: the selection stays cleared and onFail is not called. Other errors,
  // such as a lost connection, put it back and call onFail.
  answer.Catch(this, [putBack, onFail](const std::exception_ptr& error) {
    // The gift has been sent by an attempt whose answer got lost, or on another device. If not, the server offers it
    // again at the next login.
    if (IsRefusal(error)) return;
    if (putBack) putBack();
    if (onFail) onFail();
  });
  // True means that the request was sent, not that the gift has arrived.
  return true;
}

Promise<ServerAnswer> GuildActions::GetGifts() {
  return SendRequest<Messages::PlayerGetGiftsMessage>();
}

void GuildActions::CollectGift(std::int64_t id, Answered onSuccess) {
  const auto& gifts = Root().Gifts;
  // A gift that is no longer in the live data is ignored, so a second tap after the removal below
  // sends nothing.
  if (!gifts || !gifts->Get(id)) return;
  const auto battle = GameServices::BattleLogic()->GetBattleToUseAttackPoints();
  const auto answer = SendRequest<Messages::PlayerCollectGiftMessage>(id, battle);
  RemoveUntilAnswered(this, answer, gifts, id, Announcing(gifts));
  AttachCallback(answer, std::move(onSuccess));
}

void GuildActions::CollectGift(std::int64_t id, Strategy strategy, Answered onSuccess, Done onFail) {
  // Unlike the overload above, this one does not take the gift out of the live data itself.
  Collect(std::make_shared<Messages::PlayerCollectGiftMessage>(id), {id}, std::move(strategy), std::move(onSuccess),
          std::move(onFail));
}

void GuildActions::CollectGifts(const Ids& ids, Strategy strategy, Answered onSuccess, Done onFail) {
  // Collecting several gifts is an exchange without collectibles, so both build the same request.
  ExchangeJokers(ids, {}, std::move(strategy), std::move(onSuccess), std::move(onFail));
}

void GuildActions::ExchangeJokers(const Ids& ids, const std::optional<std::vector<std::uint64_t>>& collectiblesIds,
                                  Strategy strategy, Answered onSuccess, Done onFail) {
  Collect(std::make_shared<Messages::PlayerCollectGiftMessage>(ids, collectiblesIds), ids, std::move(strategy),
          std::move(onSuccess), std::move(onFail));
}

void GuildActions::Collect(std::shared_ptr<NetworkMessage> request, const Ids& ids, Strategy strategy,
                           Answered onSuccess, Done onFail) {
  // The strategy gets the same ids at each stage. It is used without a check and must not be null.
  const GiftConfig config{ids};
  // Null callbacks become empty ones, so strategies can call what they are given without checking.
  if (!onSuccess) onSuccess = [](ServerAnswer) {};
  if (!onFail) onFail = [] {};
  // Comes before the request, so the strategy has prepared its presentation by the time an answer
  // can arrive.
  strategy->BeforeRequest(config);
  const auto answer = SendRequest(std::move(request));
  answer.Then([strategy, config, onSuccess](ServerAnswer received) {
    // The strategy receives the caller's callback as a continuation and decides when to run it,
    // for example after an animation. The handlers keep copies, since this method has returned by
    // then.
    strategy->OnSuccess(config, received, [onSuccess, received] { onSuccess(received); });
  });
  answer.Catch([strategy, config, onFail] { strategy->OnFail(config, onFail); });
}

}  // namespace Zemlo
