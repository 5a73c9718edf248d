/*
 * Splits a collect button into a shared refresh and two questions for the derived class: whether
 * there is anything to claim, and how to collect it. Each derived button has to answer both for
 * the same source, home or battle, or its switch would not match its click.
 */
#pragma once

#include "framework/ui/switches/MultiSwitchProperty.h"
#include "parts/dormant/cooking/view/CookingView.h"

namespace Parts {

// Collects at once what recipes have produced. The soft currency flies from the button.
class IdleCollectButton : public CookingView<Component, &CookingRecipesController::OnIdleChanged> {
 public:
  virtual void Collect() = 0;
  void RefreshData() override;

 protected:
  // RefreshData calls this after its null check, hence the reference.
  virtual bool HasAnythingToClaim(const CookingRecipesController& controller) const = 0;

 private:
  friend struct IdleCollectButtonType;
  BoolMultiSwitchProperty _anythingToClaim;
};

class HomeIdleCollectButton : public IdleCollectButton {
 public:
  void Collect() override;

 protected:
  bool HasAnythingToClaim(const CookingRecipesController& controller) const override {
    return controller.HasHomeIdleToCollect();
  }
};

class BattleIdleClaimButton : public IdleCollectButton {
 public:
  void Collect() override;

 protected:
  bool HasAnythingToClaim(const CookingRecipesController& controller) const override {
    return controller.HasBattleIdleToCollect();
  }
};

}  // namespace Parts
