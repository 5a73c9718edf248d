/*
 * Keeps a ban as its end time in the player's notes, reports it at login and on banning, and
 * refuses other tasks while it lasts.
 */
#include "server/game/Bans.h"

// Who is banned may log in, to be told so, and nothing else.

namespace Server {

namespace {

constexpr const char* kMessage = "You are banned for breaking the rules of the game";

Json BanOf(const Game& game, const Player& player) {
  auto note = player.Notes.find("banned until");
  // Zero means no end. With an end of 1000, the ban is over at 1000 itself.
  if (note == player.Notes.end() || (note->second != 0 && note->second <= game.Now())) return {{"banned", false}};
  Json ban = {{"banned", true}, {"ban_message", kMessage}};
  if (note->second != 0) ban["ban_expts"] = note->second;
  return ban;
}

void KeepOut(Call& call) {
  if (BanOf(call.Game, call.Me)["banned"] == true && call.Ask.Task() != "logged/player/init") throw Refusal(kMessage);
}

void Welcome(Call& call) {
  call.Answer.update(BanOf(call.Game, call.Me));
}

const OpenRoom kRoom({.Name = "bans", .Before = KeepOut, .Welcome = Welcome});

}  // namespace

void Ban(Game& game, Player& player, Int seconds) {
  // Zero or negative seconds ban forever.
  player.Notes["banned until"] = seconds > 0 ? game.Now() + seconds : 0;
  game.Tell(player.Id, BanOf(game, player));
}

}  // namespace Server
