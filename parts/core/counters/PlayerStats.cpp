/*
 * Gives each counter's processor a logger with its own tag. The base constructor then wraps that
 * logger again with PLAYER, so the counter's tag is applied first and PLAYER second.
 */
#include "parts/core/counters/PlayerStats.h"

namespace Parts {

PlayerEnergyUpdatesProcessor::PlayerEnergyUpdatesProcessor(const std::shared_ptr<ILogger>& logger)
    : PlayerStateUpdatesProcessor(logger->GetWrapper("ENERGY")) {}
PlayerGemsUpdatesProcessor::PlayerGemsUpdatesProcessor(const std::shared_ptr<ILogger>& logger)
    : PlayerStateUpdatesProcessor(logger->GetWrapper("GEMS")) {}
PlayerShieldsUpdatesProcessor::PlayerShieldsUpdatesProcessor(const std::shared_ptr<ILogger>& logger)
    : PlayerStateUpdatesProcessor(logger->GetWrapper("SHIELDS")) {}
PlayerXpUpdatesProcessor::PlayerXpUpdatesProcessor(const std::shared_ptr<ILogger>& logger)
    : PlayerStateUpdatesProcessor(logger->GetWrapper("XP")) {}

}  // namespace Parts
