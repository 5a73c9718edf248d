/*
 * Bundles four event subscriptions so that a view of a player can take or drop them with one call.
 */
#pragma once

#include "framework/core/IEventListener.h"
#include "game/flow/GameServices.h"

namespace Zemlo {

class BattleLog;
class Guilds;
class Player;
class PlayersInfo;

// For views of a player: listens to all data that may describe one.
class PlayerUpdatesListener : public IEventListener<Guilds>,
                              public IEventListener<PlayersInfo>,
                              public IEventListener<Player>,
                              public IEventListener<BattleLog> {
 protected:
  // The two functions must name the same events as the base list: a type added to only one of them
  // would leave a view deaf to it, or still subscribed after it was disabled.
  template <class TView>
  static void SubscribeAll(TView* view) {
    GameServices::Subscribe<Guilds>(view);
    GameServices::Subscribe<PlayersInfo>(view);
    GameServices::Subscribe<Player>(view);
    GameServices::Subscribe<BattleLog>(view);
  }
  template <class TView>
  static void UnsubscribeAll(TView* view) {
    GameServices::Unsubscribe<Guilds>(view);
    GameServices::Unsubscribe<PlayersInfo>(view);
    GameServices::Unsubscribe<Player>(view);
    GameServices::Unsubscribe<BattleLog>(view);
  }
};

}  // namespace Zemlo
