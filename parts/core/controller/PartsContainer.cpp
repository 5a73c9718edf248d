/*
 * Collects the controllers and data handlers below its object, registers itself as a service and
 * connects them to the model adapter. After each update of the data root it passes the live model
 * and the update number to the handlers in the order they were found. The static accessors reach
 * the same instance through the service locator.
 */
#include "parts/core/controller/PartsContainer.h"

#include <stdexcept>

#include "engine/scene/SceneObject.h"
#include "framework/core/ServiceLocator.h"

namespace Parts {

TYPE(DataHandler, Component) {}
TYPE(PartsContainer, Component) {
  // Awake still throws without an adapter, so if this field is left out, code must set Adapter
  // first.
  Field("_modelAdapter", &PartsContainer::Adapter).Optional();
}

void PartsContainer::Awake() {
  for (auto* controller : Host().GetComponentsInChildren<PartControllerBase>(true)) _controllers.push_back(controller);
  for (auto* handler : Host().GetComponentsInChildren<DataHandler>(true)) _dataHandlers.push_back(handler);
  // Both checks come before the registration below, so an incomplete container never becomes
  // available as a service.
  if (!Adapter) throw std::logic_error("ModelAdapter not assigned in PartsContainer");
  if (_controllers.empty()) throw std::logic_error("Controllers array not assigned in PartsContainer");

  Host().KeepAlive();
  Services::Core()->AddSceneService<PartsContainer>(this);
  // The adapter subscribes first, so features receive changed data before the events derived from it.
  Adapter->Setup();
  for (const auto& controller : _controllers) controller->Setup(*Adapter);
  Adapter->GetDataRoot().AfterUpdateEvent().Subscribe(this, &PartsContainer::OnDataRootUpdated);
}

void PartsContainer::OnDataRootUpdated() {
  // Read once, so all handlers in this pass get the same number for their events.
  const std::int32_t number = Adapter->GetDataRoot().UpdateNumber();
  for (const auto& handler : _dataHandlers) {
    // A handler may have been destroyed since Awake collected it, so its reference is tested on
    // every pass.
    if (handler) handler->OnDataRootUpdated(Adapter->Gameplay(), number);
  }
}

PartsContainer* PartsContainer::Find() {
  // Returns null before the services exist, which lets Get return null at that stage too.
  return Services::Initialized() ? Services::Core()->GetService<PartsContainer>() : nullptr;
}

ModelAdapter& PartsContainer::GetModelAdapter() {
  const PartsContainer* container = Find();
  if (container == nullptr) throw std::logic_error("PartsContainer service not found");
  return *container->Adapter;
}

std::int64_t PartsContainer::GetCurrentTimestamp() {
  return GetModelAdapter().Gameplay().ServerTimestamp().GetCurrentTimestamp();
}

}  // namespace Parts
