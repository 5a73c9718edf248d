#pragma once

#include "game/model/battle/BattleMove.h"
#include "game/net/Request.h"

// Battles, leagues and seasons.

namespace Zemlo::Messages {

struct BattleMoveMessage : LoggedMessage {
  // `forcedMove` lets developers force the result; None rolls normally.
  BattleMoveMessage(std::int32_t multiplier, std::int32_t line, std::int64_t battleId, RollSlotType forcedMove,
                    bool isAuto, std::string_view name = "battle/move");
};

struct TrainingMoveMessage : Request<"battle/tutorial", Digits<"multiplier">, Digits<"tut_battle_no">,
                                     Digits<"dice_move_no">, Flag<"is_auto">, Digits<"tutorial_version">> {
  using Request::Request;
};
// Stops the bar of a critical hit. The server judges the time; the ratio is only for diagnosis.
struct CritGameMessage : LoggedMessage {
  explicit CritGameMessage(std::uint64_t nanoSeconds, std::optional<float> debugRatio = {});
};
// In the tutorial the client decides the result.
struct TutorialCritGameMessage : LoggedMessage {
  TutorialCritGameMessage(bool isWin, std::int64_t battleNo, std::int32_t stepNo, std::optional<float> debugRatio = {});
};
// Brings the next energy point near for a player who has none left in the tutorial.
struct ResetPlayerEnergyTimerMessage : Request<"battle/tutorialenergy1h"> {};
struct BattleGetBattleMessage
    : Request<"battle/getbattle", Digits<"battle_id">, OnlyIfSet<"add_observer">, OnlyIfSet<"lite">> {
  using Request::Request;
};
// Requests the player's own battles if no ids are given.
struct BattleGetBattlesInfoMessage : LoggedMessage {
  explicit BattleGetBattlesInfoMessage(const std::optional<std::vector<std::int64_t>>& battleIds = {})
      : LoggedMessage("battle/getbattlesinfo") {
    if (battleIds) AddList("bids", *battleIds);
  }
};
struct BattleGetLineMessage : Request<"battle/getline", Digits<"battle_id">, Digits<"line_no">> {
  using Request::Request;
};
struct BattleSendGiftMessage : Request<"battle/sendgift", Number<"gift_no">> {
  using Request::Request;
};
struct DeleteBattleObserverMessage : Request<"battle/delobserver", Number<"battle_id">> {
  using Request::Request;
};
struct ClaimSkirmishEnergyMessage : Request<"battle/claimskirmishenergy"> {};
struct ClaimTournamentSkirmishEnergyMessage : Request<"tournament/claimskirmishenergy", Number<"battle_id">> {
  using Request::Request;
};
struct UseEmojiMessage : Request<"battle/setemoji", Number<"battle_id">, Number<"line_no">, Unsigned<"skin_id">> {
  using Request::Request;
};

struct BattleGetLeagueMessage : Request<"battle/getleague"> {};
struct BattleGetLeagueStatsMessage : Request<"battle/getleaguestats"> {};
struct BattleGetLeagueRankingMessage : Request<"battle/getleagueranking"> {};
struct PlayerGetLeagueMessage : Request<"player/getleague"> {};
struct PlayerGetIndividualSeasonRankingMessage : Request<"player/getindividualseasonranking"> {};
// Attack points from the rewards go to the given battle.
struct ClaimSeasonPassRewardsMessage
    : Request<"player/collectseasonpass", Number<"no_normal">, Number<"no_premium">, NumberIfGiven<"battle_id">> {
  using Request::Request;
};

}  // namespace Zemlo::Messages
