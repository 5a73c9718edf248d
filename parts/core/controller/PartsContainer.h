#pragma once

#include <cstdint>
#include <vector>

#include "framework/core/ICustomService.h"
#include "parts/core/controller/DataHandler.h"
#include "parts/core/controller/PartController.h"

namespace Parts {

// The host of all features: their controllers and data handlers are the components on its object and below. There is
// one, from the first scene to the end.
class PartsContainer : public Component, public ICustomService {
 public:
  Ref<ModelAdapter> Adapter;  // set before it wakes

  // The first controller that is a T; or none.
  template <class T>
  T* GetController() const {
    for (const Ref<PartControllerBase>& controller : _controllers) {
      if (T* found = dynamic_cast<T*>(controller.Get())) return found;
    }
    return nullptr;
  }
  // The same from anywhere; none while there is no host.
  template <class T>
  static T* Get() {
    const PartsContainer* container = Find();
    return container == nullptr ? nullptr : container->GetController<T>();
  }

  // These throw while there is no host.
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
