/*
 * Declares the service with which weapon slots are announced and the controller that implements
 * it. A slot that is registered gets its weapon at once, and should be unregistered with the same
 * pointer when it goes.
 */
#pragma once

#include <vector>

#include "framework/core/ICustomService.h"
#include "minigames/arithmetic_run/controller/ArithmeticRunController.h"

namespace Zemlo::ArithmeticRun {

class WeaponSlotBehaviour;

class IPlayerWeaponController : public ICustomService {
 public:
  virtual void RegisterSlot(WeaponSlotBehaviour* slot) = 0;
  virtual void UnregisterSlot(WeaponSlotBehaviour* slot) = 0;
};

// Puts the player's weapon into the slots that are present.
class PlayerWeaponController : public ArithmeticRunController, public IPlayerWeaponController {
 public:
  void RegisterSlot(WeaponSlotBehaviour* slot) override;
  void UnregisterSlot(WeaponSlotBehaviour* slot) override;
  const IStaticWeapon* GetCurrentWeapon() const;  // null if there is none

 protected:
  void Init(Controller::Game& game) override;
  void OnDestroy() override;

 private:
  void Setup();
  bool IsWeaponActive(const IStaticWeapon& weapon, const WeaponSlotBehaviour& slot,
                      const WeaponSlotBehaviour* mainSlot) const;

  // The order counts, as the first slot carries a single-instance weapon when no main slot exists.
  // Entries may be empty until the next Setup drops them.
  std::vector<Ref<WeaponSlotBehaviour>> _slots;
};

}  // namespace Zemlo::ArithmeticRun
