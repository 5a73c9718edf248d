#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>

#include "framework/core/EventsHub.h"
#include "framework/core/ICustomService.h"
#include "framework/net/GameNetworkClient.h"

namespace Zemlo {

class Battle;
struct BattleData;
class Player;
class Root;

// Compares each message with the live data before the merge and raises BattleActionEventData for changes to the watched
// battle. The answer to the player's last roll is marked, so that views can hold it back until the dice have shown it.
class BattleDataHandler : public ICustomService, public IDataUpdateListener<Root> {
 public:
  using GetPlayer = std::function<std::shared_ptr<Player>()>;
  // Registers itself as a service.
  static std::shared_ptr<BattleDataHandler> Create(const std::shared_ptr<ILogger>& logger, GetPlayer player,
                                                   std::shared_ptr<EventsHub> eventsHub);

  void ListenToBattle(std::int64_t battleId, std::int32_t lineIndex);
  void ListenToBattleAllLines(std::int64_t battleId);

  void BattleMoveSent(std::int32_t requestId);
  void BattleMoveFailed(std::int32_t requestId);  // no response will arrive
  void ClearPreviousMoveRequestId();              // stops waiting for a pending roll

  void OnDataUpdate(Root& update, Root& live) override;

 private:
  BattleDataHandler(std::shared_ptr<ILogger> logger, GetPlayer player, std::shared_ptr<EventsHub> eventsHub)
      : _logger(std::move(logger)), _player(std::move(player)), _eventsHub(std::move(eventsHub)) {}

  bool IsWatched(const BattleData& data) const;
  bool IsWaitingForMove() const { return _battleMoveId != _previousBattleMoveId; }
  void LogMoves(std::string_view what) const;

  const std::shared_ptr<ILogger> _logger;
  const GetPlayer _player;
  const std::shared_ptr<EventsHub> _eventsHub;
  std::int64_t _battleId = 0;              // 0 if no battle is watched
  std::optional<std::int32_t> _lineIndex;  // nullopt watches all lines
  std::int32_t _battleMoveId = 0;
  std::int32_t _previousBattleMoveId = 0;  // the last answered move
};

}  // namespace Zemlo
