#pragma once

#include <optional>

#include "game/battle/roll/button/PlayButton.h"
#include "game/flow/EventData.h"
#include "game/flow/battle/BattleActions.h"
#include "parts/core/gifts/GiftSelect.h"

namespace Engine {
class Dropdown;
}

namespace Zemlo {

class RateUsOpenRequirementsProvider;

// The roll button of season, tournament and boss battles. It avoids requests that the server would refuse, and offers
// energy when there is too little.
class BattlePlayButton : public ListeningTo<PlayButton, BattleMove, GiftSelect, BattleUtilsEnabledEventData> {
 public:
  using PlayButton::OnEvent;
  void OnEvent(BattleMove&) override { OfferLeftRoll(); }
  void OnEvent(GiftSelect&) override { OfferGift(); }
  void OnEvent(BattleUtilsEnabledEventData& utils) override;

 protected:
  void Start() override;
  void OnEnable() override;

  bool CanPlay() override;
  bool Run() override;
  bool IsReady() const override;
  // Returns false if the roll was refused before it was sent, and nullopt if the battle type has no service.
  virtual std::optional<bool> Roll(RollSlotType forcedMove, Answered onAnswered, Done onError);
  // For battle types with their own request. Null sends the usual one.
  virtual std::shared_ptr<LoggedMessage> CreateMoveMessage(const Logic::BattleActions::Roll& /*roll*/) const {
    return nullptr;
  }

 private:
  friend struct BattlePlayButtonType;

  void OfferLeftRoll();
  void OfferGift();
  RollSlotType ForcedMove() const;

  Ref<RateUsOpenRequirementsProvider> _rateUsOpenRequirements;
  Ref<Dropdown> _forcedMove;  // for developers

  std::int64_t _nextRollTimestamp = 0;  // server seconds; rolls are possible after it
};

}  // namespace Zemlo
