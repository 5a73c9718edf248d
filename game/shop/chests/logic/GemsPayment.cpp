/*
 * Takes a price from the player's gems as soon as it is constructed and can give it back once.
 * Both directions go through ChangeGems, which changes the model first, then refreshes the
 * counters and announces the player, so that listeners read the new amount.
 */
#include "game/shop/chests/logic/GemsPayment.h"

#include <utility>

#include "engine/scene/SceneObject.h"
#include "framework/core/FindService.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/model/player/Player.h"
#include "parts/core/controller/PartsContainer.h"
#include "parts/core/counters/PlayerDataHandler.h"

namespace Zemlo {

namespace {

void ChangeGems(const std::shared_ptr<Player>& player, std::int64_t amount) {
  player->Gems.Update(player->Gems.Value() + amount);
  if (const auto* parts = FindService<Parts::PartsContainer>()) {
    auto& gameplay = parts->Adapter->Gameplay();
    auto* counters = parts->Host().GetComponentInChildren<Parts::PlayerDataHandler>(/*withInactive=*/true);
    if (counters != nullptr) counters->OnDataRootUpdated(gameplay, gameplay.UpdateNumber());
  }
  Services::Core()->EventsHub->RiseAs(player);
}

std::shared_ptr<Player> PayingPlayer() {
  return Live().Player;
}

}  // namespace

GemsPayment::GemsPayment(std::int64_t price) : _price(price) {
  const auto player = PayingPlayer();
  if (!player || price == 0) return;
  ChangeGems(player, -price);
  // Undo compares with this amount. With 500 gems and a price of 100 it is 400: Undo restores 500
  // if the player still has 400, but leaves any other amount alone.
  _gemsLeft = player->Gems.Value();
}

void GemsPayment::Undo() {
  // Clearing the price makes a second call do nothing.
  const std::int64_t price = std::exchange(_price, 0);
  const auto player = PayingPlayer();
  if (player && price != 0 && player->Gems.Value() == _gemsLeft) ChangeGems(player, price);
}

}  // namespace Zemlo
