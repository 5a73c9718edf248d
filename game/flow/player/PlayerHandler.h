#pragma once

#include <cstdint>
#include <functional>
#include <memory>

#include "engine/scene/Sequence.h"
#include "framework/core/ICustomService.h"
#include "framework/core/IEventListener.h"

namespace Zemlo {

class Player;
class Root;

// The server regenerates energy without notifying the client, so this class requests a player update whenever the next
// point is due. All timestamps are server time.
class PlayerHandler : public ICustomService, public Tracked, public IEventListener<Player> {
 public:
  // Registers itself as a service.
  static std::shared_ptr<PlayerHandler> Create(std::shared_ptr<Root> root, std::function<void()> updatePlayerData);

  std::int64_t GetCurrentTimestamp() const;
  std::int64_t GetEnergyRenewInterval() const;
  std::int64_t NextEnergyTimestamp() const;
  std::int64_t MaxEnergyTimestamp() const;  // in the past if energy is full

  void OnEvent(Player& player) override;

 private:
  PlayerHandler(std::shared_ptr<Root> root, std::function<void()> updatePlayerData)
      : _root(std::move(root)), _updatePlayerData(std::move(updatePlayerData)) {}
  bool HasActivePass() const;

  const std::shared_ptr<Root> _root;
  const std::function<void()> _updatePlayerData;
  SequenceHandle _renewal;
  std::int64_t _due = 0;  // when the renewal is requested
};

}  // namespace Zemlo
