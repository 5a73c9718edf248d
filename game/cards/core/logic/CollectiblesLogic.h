#pragma once

#include <cstdint>
#include <memory>

#include "engine/scene/Component.h"
#include "framework/core/ICustomService.h"
#include "framework/core/IEventListener.h"
#include "game/cards/core/logic/CollectibleRequests.h"

namespace Zemlo {

class Player;

// The rules of the cards. Registered as a service while its object exists.
class CollectiblesLogic : public Component, public ICustomService, public IEventListener<Player> {
 public:
  // Never null once the component is awake.
  const std::shared_ptr<Zemlo::CollectibleRequests>& CollectibleRequests() const { return _collectibleRequests; }

  // The player's stars before their last change. A view that animates the change sets it to what it has shown.
  std::int64_t PreviousCollectibleDuplicatesPoints = 0;

  void OnEvent(Player& player) override;

 protected:
  void Awake() override;
  void OnDestroy() override;

 private:
  std::shared_ptr<Zemlo::CollectibleRequests> _collectibleRequests;
  std::int64_t _duplicatesPoints = 0;
};

}  // namespace Zemlo
