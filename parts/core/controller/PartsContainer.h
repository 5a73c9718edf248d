#pragma once

#include <cstdint>
#include <vector>

#include "framework/core/ICustomService.h"
#include "parts/core/controller/DataHandler.h"
#include "parts/core/controller/PartController.h"

namespace Parts {

// Hosts all features: the controllers and data handlers on its object and its descendants. A single instance lives for
// the whole run.
class PartsContainer : public Component, public ICustomService {
 public:
  Ref<ModelAdapter> Adapter;  // must be set before Awake

  // Returns the first controller of type T, or null.
  template <class T>
  T* GetController() const {
    for (const Ref<PartControllerBase>& controller : _controllers) {
      if (T* found = dynamic_cast<T*>(controller.Get())) return found;
    }
    return nullptr;
  }
  // Static form of GetController. Returns null if there is no container.
  template <class T>
  static T* Get() {
    const PartsContainer* container = Find();
    return container == nullptr ? nullptr : container->GetController<T>();
  }

  // These throw if there is no container.
  static ModelAdapter& GetModelAdapter();
  static std::int64_t GetCurrentTimestamp();

 protected:
  void Awake() override;

 private:
  static PartsContainer* Find();
  void OnDataRootUpdated();

  std::vector<Ref<PartControllerBase>> _controllers;
  std::vector<Ref<DataHandler>> _dataHandlers;
};

}  // namespace Parts
