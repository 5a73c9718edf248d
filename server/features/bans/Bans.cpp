/*
 * Keeps a ban as an end time in the player's state and derives the rest from it through BanOf,
 * which the request check, the login answer and the push in Ban share. An expired ban is not
 * removed; it just stops counting.
 */
#include "server/features/bans/Bans.h"

// A banned player can still log in, to see the ban, but every other request is refused.

namespace Server {

namespace {

const char* BanMessage(const Player& player) {
  return player.Language == "pl" ? "Ta blokada to kara za złamanie zasad gry"
                                 : "You are banned for breaking the rules of the game";
}

struct BanState {
  std::optional<Int> Until;  // 0 for a permanent ban

  SAVED_FIELDS(BanState, Until)
};

Json BanOf(const Game& game, const Player& player) {
  auto until = player.State<BanState>().Until;
  // The ban ends at the second Until itself: one of 60 seconds given at 1000 holds up to 1059.
  if (!until || (*until != 0 && *until <= game.Now())) return {{"banned", false}};
  Json ban = {{"banned", true}, {"ban_message", BanMessage(player)}};
  if (*until != 0) ban["ban_expts"] = *until;
  return ban;
}

void RefuseIfBanned(Call& call) {
  // The login task is let through so that AddBanAtLogin can put the ban into its answer.
  if (BanOf(call.Game, call.Me)["banned"] == true && call.Request.Task() != "logged/player/init")
    throw Refusal(BanMessage(call.Me));
}

void AddBanAtLogin(Call& call) {
  call.Answer.update(BanOf(call.Game, call.Me));
}

void BanCommand(Call& call, const CommandArguments& arguments) {
  Ban(call.Game, call.Game.PlayerOf(arguments.Number(0)), arguments.Number(1));
}

const FeatureRegistration BansFeature(
    {.Name = "bans",
     .Commands = {{"ban", "Bans a player, permanently if no time is given", {"player", "[seconds]"}, BanCommand}},
     .BeforeRequest = RefuseIfBanned,
     .OnLogin = AddBanAtLogin,
     .OnReturn = AddBanAtLogin});

}  // namespace

void Ban(Game& game, Player& player, Int seconds) {
  player.State<BanState>().Until = seconds > 0 ? game.Now() + seconds : 0;
  game.Push(player.Id, BanOf(game, player));
}

}  // namespace Server
