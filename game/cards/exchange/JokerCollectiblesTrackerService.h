/*
 * Declares the component that listens to the game state and the popup state and counts newly
 * received jokers. Two numbers carry its state from one event to the next: the jokers still to be
 * announced, and the amount last seen, from which the next rise is computed.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <optional>

#include "engine/scene/Component.h"
#include "framework/core/ICustomService.h"
#include "framework/core/IEventListener.h"
#include "framework/net/GameState.h"
#include "game/cards/core/logic/PlayerGiftsUpdatesProcessor.h"

namespace Zemlo {

// Announces the jokers that the player receives, and then offers to exchange them. Jokers from before the login are not
// announced.
class JokerCollectiblesTrackerService : public Component,
                                        public ICustomService,
                                        public IEventListener<GameStateEventData>,
                                        public IEventListener<PopupOpenerChangedStateEvent> {
 public:
  void OnBlockedStateChanged(bool isBlocked);

  void OnEvent(GameStateEventData& state) override;
  // An active state is taken as blocked, so the change to inactive is what triggers another try.
  void OnEvent(PopupOpenerChangedStateEvent& event) override { OnBlockedStateChanged(event.IsActive); }

 protected:
  void Awake() override;
  void OnDestroy() override;

 private:
  std::int32_t CountShownJokers() const;
  void OnGiftsUpdated();
  void TryDisplayJokers();

  std::unique_ptr<PlayerGiftsUpdatesProcessor> _giftsUpdatesProcessor;
  std::shared_ptr<ILogger> _logger;
  std::int32_t _jokersToDisplay = 0;
  // Empty from startup until the login or a gift update sets it. While it is empty, an update
  // announces nothing new.
  std::optional<std::int32_t> _lastRecordedJokersAmount;
};

}  // namespace Zemlo
