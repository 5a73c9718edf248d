/*
 * Works out what a message changes while the live data still holds the old state, and raises the
 * result as one event. OnDataUpdate first matches the message to the pending roll, then builds a
 * BattleData from the battle and the player in it, and finally drops it if it does not concern the
 * watched battle. The listen methods choose that battle; while its id is 0, no event is raised.
 * The roll methods share two request ids, which differ exactly while an answer is awaited.
 */
#include "game/flow/battle/BattleDataHandler.h"

#include "engine/base/Format.h"
#include "engine/math/Saturated.h"
#include "framework/core/ServiceLocator.h"
#include "game/flow/battle/BattleEvents.h"
#include "game/model/Root.h"
#include "game/model/battle/BattleActionsBase.h"

namespace Zemlo {

namespace {

using Team = BattleActionsBase::FighterList;

// Combines the message's fighters with the live ones to get the team's state after the merge.
struct ChangedTeam {
  BattleData::Fighters& Changed;
  BattleData::Fighters& Full;
  std::int64_t& Score;

  // Messages carry total scores, so each gain is measured against the live fighter. Someone at 40
  // who arrives with 55 gained 15, and a team at 100 goes to 115; a fighter not yet in the live
  // team counts in full. Score must already hold the live team score. A known fighter's entry in
  // Full is replaced, so that he is not listed twice.
  void Fill(std::int64_t battleId, std::int32_t lineIndex, const Team& incoming, const Team& live) {
    for (const auto& fighter : live)
      Full.push_back(*BattleData::Fighter::CreateFrom(battleId, lineIndex, fighter.get(), 0));
    for (const auto& fighter : incoming) {
      BattleData::Fighter changed = *BattleData::Fighter::CreateFrom(battleId, lineIndex, fighter.get(), 0);
      const auto held = std::ranges::find(Full, changed.Id, &BattleData::Fighter::Id);
      changed.PreviousScore = held == Full.end() ? 0 : held->CurrentScore;
      Score = SaturatedSum(Score, changed.ScoreDiff());
      Changed.push_back(changed);
      held == Full.end() ? Full.push_back(changed) : void(*held = changed);
    }
    std::ranges::stable_sort(Full, [](const auto& a, const auto& b) {
      // Descending order puts owners first, since true is greater than false: an owner with 10
      // precedes another fighter with 90. Equal entries keep their order.
      return std::tuple(a.LineOwner, a.CurrentScore) > std::tuple(b.LineOwner, b.CurrentScore);
    });
  }
};

void FillBattle(BattleData& data, Battle& incoming, Battle& live) {
  data.BattleId = incoming.Id;
  if (incoming.CritAttack) {
    data.CritAttackerId = incoming.CritAttack->AttackerId;
    data.CritOpponentId = incoming.CritAttack->OpponentId;
  }
  BattleActionsBase& liveActions = *live.Actions();
  // Partial updates omit the guilds' sides; full updates include them.
  const bool swap = liveActions.GetTeam2Side() != incoming.Actions()->GetTeam2Side();
  for (const auto& [lineIndex, fighters] : incoming.Lines->Value()) {
    if (data.Lines.empty()) data.LineIndex = lineIndex;
    const auto score = liveActions.GetLineScore(lineIndex);
    BattleData::Line& line = data.Lines.emplace_back();
    line.LineIndex = lineIndex;
    // Both start from the live score; Fill then moves only the current one by the fighters'
    // changes.
    line.PrevScoreTeam1 = line.CurrentScoreTeam1 = score.Team1;
    line.PrevScoreTeam2 = line.CurrentScoreTeam2 = score.Team2;

    auto changed = incoming.Actions()->GetTeams(lineIndex, true);
    // Without the swap, fighters would be compared with the opposing live team and counted as new
    // there.
    if (swap) std::swap(changed.Team1, changed.Team2);
    const auto held = liveActions.GetTeams(lineIndex);
    ChangedTeam{line.FightersTeam1, line.FullTeam1, line.CurrentScoreTeam1}.Fill(incoming.Id, lineIndex, changed.Team1,
                                                                                 held.Team1);
    ChangedTeam{line.FightersTeam2, line.FullTeam2, line.CurrentScoreTeam2}.Fill(incoming.Id, lineIndex, changed.Team2,
                                                                                 held.Team2);
  }
}

bool ShowsFighter(const BattleData& data, std::int64_t playerId) {
  return std::ranges::any_of(data.Lines, [&](const BattleData::Line& line) {
    return std::ranges::count(line.FightersTeam1, playerId, &BattleData::Fighter::Id) > 0 ||
           std::ranges::count(line.FightersTeam2, playerId, &BattleData::Fighter::Id) > 0;
  });
}

}  // namespace

std::shared_ptr<BattleDataHandler> BattleDataHandler::Create(const std::shared_ptr<ILogger>& logger, GetPlayer player,
                                                             std::shared_ptr<EventsHub> eventsHub) {
  // The constructor is private, so make_shared cannot reach it.
  std::shared_ptr<BattleDataHandler> handler(
      new BattleDataHandler(logger->GetWrapper("BATTLE_DATA"), std::move(player), std::move(eventsHub)));
  Services::Core()->AddService<BattleDataHandler>(handler);
  return handler;
}

void BattleDataHandler::ListenToBattle(std::int64_t battleId, std::int32_t lineIndex) {
  _battleId = battleId;
  _lineIndex = lineIndex;
  _logger->Info(Format("listening to battle id: {0} line: {1}", battleId, lineIndex));
}

void BattleDataHandler::ListenToBattleAllLines(std::int64_t battleId) {
  _battleId = battleId;
  _lineIndex.reset();
  _logger->Info(Format("listening to battle id: {0} line: all", battleId));
}

// The player's own roll.

void BattleDataHandler::LogMoves(std::string_view what) const {
  _logger->Info(
      Format("{0} - battle move id: {1}, previous battle move id: {2}", what, _battleMoveId, _previousBattleMoveId));
}

void BattleDataHandler::BattleMoveSent(std::int32_t requestId) {
  _battleMoveId = requestId;
  LogMoves("battle move sent");
}

void BattleDataHandler::BattleMoveFailed(std::int32_t requestId) {
  // Only the latest roll counts: if 7 fails after 8 was sent, the wait for 8 goes on.
  if (requestId == _battleMoveId) _previousBattleMoveId = _battleMoveId;
}

void BattleDataHandler::ClearPreviousMoveRequestId() {
  _previousBattleMoveId = _battleMoveId;
  LogMoves("clear previous move request id");
}

// Messages.

void BattleDataHandler::OnDataUpdate(Root& update, Root& live) {
  // Must run before the early return below, so that an answer ends the wait even when no battle is
  // watched.
  const bool isAwaited = update.ReqId.Value() == _battleMoveId && IsWaitingForMove();
  if (isAwaited) {
    _previousBattleMoveId = _battleMoveId;
    LogMoves("battle move answered");
  }
  if (_battleId == 0) return;
  std::shared_ptr<BattleData> data;
  // Created on first use, so data stays null when the message holds nothing of interest.
  const auto change = [&]() -> BattleData& {
    if (!data) {
      data = std::make_shared<BattleData>();
      // The message is not merged yet, so the live number is still one behind.
      data->AddUpdate(live.UpdateNumber() + 1);
      data->RequestId = _battleMoveId;
    }
    return *data;
  };

  const auto incoming = update.BattleLog && !update.BattleLog->Value().empty()
                            ? (*update.BattleLog->Value().begin()).second
                            : std::shared_ptr<Battle>();
  const auto held = incoming ? GetOrDefault(live.BattleLog, incoming->Id) : nullptr;
  if (held) {
    incoming->SetType(held.get());
    const bool hasLines = incoming->Lines && !incoming->Lines->Value().empty();
    if (hasLines && incoming->Actions() && held->Actions()) FillBattle(change(), *incoming, *held);
  }
  if (update.Player && live.Player) {
    BattleData& changed = change();
    if (update.Player->Id.IsSent()) changed.PlayerId = update.Player->GetId();
    changed.PlayerCurrentXp = update.Player->Xp.Value();
    changed.PlayerPreviousXp = live.Player->Xp.Value();
    changed.PlayerCurrentEnergy = update.Player->Energy.Value();
    changed.PlayerPreviousEnergy = live.Player->Energy.Value();
  }
  if (!data || !IsWatched(*data)) return;

  const auto player = _player();
  // A message may change the player's fighter without sending the player himself; the id is then
  // filled in here, before it is logged and compared.
  if (player && ShowsFighter(*data, player->GetId())) data->PlayerId = player->GetId();
  _logger->Info(data->ToString());
  data->IsMyPlayerData = player && data->PlayerId == player->GetId();
  // The update is forced only if it contains a battle, a single line is watched and it does not
  // answer the pending roll.
  _eventsHub->Rise(std::make_shared<BattleActionEventData>(
      data, data->BattleId.has_value() && _lineIndex.has_value() && !isAwaited));
}

bool BattleDataHandler::IsWatched(const BattleData& data) const {
  // Player-only changes matter whichever battle is watched.
  if (!data.BattleId) return true;
  return *data.BattleId == _battleId && (!_lineIndex || *_lineIndex == data.LineIndex);
}

}  // namespace Zemlo
