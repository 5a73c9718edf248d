#pragma once

#include "parts/core/controller/PartsContainer.h"
#include "parts/dormant/cooking/model/recipes/CookingRecipesController.h"

namespace Parts {

// A view that refreshes when it is enabled, and after the given events of the controller while it is enabled:
//
//   class HomeIdleJar : public CookingView<Component, &CookingRecipesController::OnIdleChanged> { … };
//   TYPE(HomeIdleJar, Component) { … }
template <class TBase, auto... Events>
class CookingView : public TBase {
 public:
  virtual void RefreshData() = 0;

 protected:
  // Returns null if the host has no controller.
  static CookingRecipesController* Controller() { return PartsContainer::Get<CookingRecipesController>(); }

  void OnEnable() override {
    TBase::OnEnable();
    if (auto* controller = Controller()) ((controller->*Events)().Subscribe(this, &CookingView::RefreshData), ...);
    RefreshData();
  }
  void OnDisable() override {
    if (auto* controller = Controller()) ((controller->*Events)().Unsubscribe(this, &CookingView::RefreshData), ...);
    TBase::OnDisable();
  }
};

}  // namespace Parts
