/*
 * Handles invitations to guilds from sending to answering, with each player's list as the shared
 * state. Invite adds to the list and, for a bot, also to a queue in the world, which AnswerAsBots
 * works through on each tick. RecommendGuilds puts automatic entries into the same list after a
 * purchase. Clients mostly receive the whole list again after a change, built by InvitationList.
 */
#include <algorithm>

#include "server/base/Text.h"
#include "server/features/guilds/Guilds.h"
#include "server/game/Rules.h"

// Invitations to guilds. Bots answer those that they get. A player without a guild gets some after a purchase, which
// the client shows as recommendations.

namespace Server {

namespace {

constexpr std::size_t MaxRecommendations = 3;

struct InvitedBot {
  Int Player = 0, Guild = 0, SentAt = 0;

  SAVED_FIELDS(InvitedBot, Player, Guild, SentAt)
};

// Invite appends with the current time, which keeps this order, and AnswerAsBots relies on it when
// it stops at the first bot that is still undecided.
struct InvitedBotsState {
  std::vector<InvitedBot> Waiting;  // the oldest first

  SAVED_FIELDS(InvitedBotsState, Waiting)
};

Json InvitationView(const Invitation& invitation) {
  return {{"invitation_id", invitation.Id},
          {"from_user", {{"id", invitation.Sender}}},
          {"to_guild", {{"id", invitation.Guild}}},
          {"m", invitation.Message},
          {"is_auto", invitation.Automatic ? 1 : 0}};
}

Json InvitationList(Player& player) {
  Json list = Json::array();
  for (const auto& invitation : InvitationsOf(player)) list.push_back(InvitationView(invitation));
  return list;
}

void GetInvitations(Call& call) {
  call.Answer["invitation_list"] = InvitationList(call.Me);
  // The list holds only ids, so the guilds and senders are added for the client to look up. For a
  // recommendation the sender is the guild's master.
  for (const auto& one : InvitationsOf(call.Me)) {
    AddGuildSummary(call.Game, one.Guild, call.Answer);
    AddPlayer(call.Game, one.Sender, call.Answer);
  }
}

void Invite(Call& call) {
  const Guild& guild = call.Game.GuildOf(call.Me);
  Player& invited = call.Game.PlayerOf(call.Request.Number("player_id"));
  if (invited.Guild == guild.Id) throw Refusal("{{SERVER-GUILD-MEMBER}}");
  // Only a member's invitation counts here. A recommendation of the same guild does not stop the
  // request and is replaced below, so the list has one entry for the guild afterwards.
  if (IsInvited(invited, guild.Id)) {
    call.Answer["invitation_status"] = "{{I_GUILD_INVITE_ALREADY_INVITED}}";
    return;
  }
  std::erase_if(InvitationsOf(invited), [&](const Invitation& one) { return one.Guild == guild.Id; });
  // Trimming comes first, so that outer spaces do not use up the 200 that the text may have.
  Invitation invitation{call.Game.NewId(), call.Me.Id, guild.Id,
                        Truncate(Trim(call.Request.Text("message", "")), MaxGuildTextLength)};
  InvitationsOf(invited).push_back(invitation);
  if (invited.IsBot())
    call.Game.World.State<InvitedBotsState>().Waiting.push_back({invited.Id, guild.Id, call.Game.Now()});
  Json message = {{"new_invitation", InvitationView(invitation)}};
  AddGuildSummary(call.Game, guild.Id, message);
  AddPlayer(call.Game, call.Me.Id, message);
  call.Game.Push(invited.Id, message);
  call.Answer["invitation_status"] = "";
}

void RejectInvitation(Call& call) {
  Int id = call.Request.Number("invitation_id");
  // An unknown id removes nothing, and the client still gets its current list.
  std::erase_if(InvitationsOf(call.Me), [&](const Invitation& one) { return one.Id == id; });
  call.Answer["invitation_list"] = InvitationList(call.Me);
}

void AnswerAsBots(Game& game) {
  constexpr Int secondsToDecide = 20;
  if (std::as_const(game.World).State<InvitedBotsState>().Waiting.empty()) return;
  auto& waiting = game.World.State<InvitedBotsState>().Waiting;
  while (!waiting.empty() && HasBotDecided(game, waiting.front().SentAt, secondsToDecide)) {
    // The entry is copied and taken out of the queue before the bot acts, since erasing
    // invalidates a reference to it.
    const InvitedBot invited = waiting.front();
    waiting.erase(waiting.begin());
    Player& bot = game.PlayerOf(invited.Player);
    Guild& guild = game.GuildOf(invited.Guild);
    if (!IsInvited(bot, guild.Id)) continue;  // it has joined in another way
    // JoinGuild would throw a Refusal for a full guild, and in an empty one the bot would become
    // master.
    if (WouldChangeGuild(game, bot) && !guild.Members.empty() && guild.Members.size() < MaxGuildMembers)
      JoinGuild(game, bot, guild);
    // A bot that declines must lose the invitation too, or Invite would keep answering that it is
    // already invited.
    std::erase_if(InvitationsOf(bot), [&](const Invitation& one) { return one.Guild == guild.Id; });
  }
}

void RecommendGuilds(Game& game, Player& player, std::string_view activity, Int, Int) {
  if (activity != "buy offer" || player.Guild != 0) return;
  auto& invitations = InvitationsOf(player);
  // Earlier recommendations go first, so they do not pile up with each purchase.
  std::erase_if(invitations, &Invitation::Automatic);
  std::vector<const Guild*> open;
  for (const auto& [id, guild] : game.World.Guilds)
    if (IsOpenFor(game, player, guild) && !IsInvited(player, id)) open.push_back(&guild);
  // The strongest guilds come first, and equal ones keep their order: powers 50, 80, 80 and 20
  // give both guilds with 80, then the one with 50.
  std::ranges::stable_sort(open, std::greater(), [&](const Guild* guild) { return GuildPower(game, *guild); });
  if (open.size() > MaxRecommendations) open.resize(MaxRecommendations);
  Json changes = Json::object();
  for (const Guild* guild : open) {
    invitations.push_back({.Id = game.NewId(), .Sender = guild->Master, .Guild = guild->Id, .Automatic = true});
    AddGuildSummary(game, guild->Id, changes);
    AddPlayer(game, guild->Master, changes);
  }
  // This is sent even if no guild is open, so that the client drops the old recommendations.
  changes["invitation_list"] = InvitationList(player);
  game.Push(player.Id, changes);
}

void EraseInvitations(Game& game, Player& player) {
  // Recommendations name the guild's master as sender, so those of a deleted master disappear as
  // well.
  const auto isOwn = [&](const Invitation& one) { return one.Sender == player.Id; };
  for (auto& [id, other] : game.World.Players)
    if (!other.IsBot() && std::erase_if(InvitationsOf(other), isOwn) > 0) PushInvitations(game, other);
}

const FeatureRegistration InvitationsFeature({.Name = "guild invitations",
                                              .Tasks = {{"player/invitationgetlist", GetInvitations},
                                                        {"player/invitetoguild", Invite},
                                                        {"player/rejectinvitationtoguild", RejectInvitation}},
                                              .OnLogin = GetInvitations,
                                              .OnReturn = GetInvitations,
                                              .OnTick = AnswerAsBots,
                                              .OnDeletion = EraseInvitations,
                                              .OnActivity = RecommendGuilds});

}  // namespace

void PushInvitations(Game& game, Player& player) {
  // JoinGuild needs this too, after it has removed settled invitations.
  game.Push(player.Id, {{"invitation_list", InvitationList(player)}});
}

}  // namespace Server
