#pragma once

#include <cstdint>
#include <optional>

#include "framework/core/IMainThreadTicker.h"
#include "services/webstore/ITarnwickStoreDelegate.h"

namespace Halvik {

class ServiceLocator;

// Collects the purchases made in the web store, one at a time, and has the game show each one's rewards.
class OfferReceiver : public IMainThreadTicker, public Tracked {
 public:
  OfferReceiver(const ServiceLocator& services, ITarnwickStoreDelegate& game) : _services(services), _game(game) {}

  std::int32_t GetOffersToReceiveCount() const;
  void Tick() override;

 private:
  // Callbacks are tied to its lifetime, so that a late one cannot end the next collection.
  struct Collection : Tracked {};

  void Collect();
  void ShowRewards();

  const ServiceLocator& _services;
  ITarnwickStoreDelegate& _game;
  std::optional<Collection> _collection;  // until the rewards have been shown
  double _nextAttempt = 0;                // seconds from start-up
  // How many purchases were waiting when the server refused to hand one over. The player has seen why, so the next
  // attempt waits for another number or the next login.
  std::optional<std::int32_t> _refusedCount;
};

}  // namespace Halvik
