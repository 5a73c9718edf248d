/*
 * Forwards changed data to the event hub: Setup collects the contracts and subscribes to the root,
 * and each update then raises its changed objects under the contract that their class fulfils.
 */
#include "parts/core/model/ModelAdapter.h"

#include "engine/base/TypeName.h"
#include "framework/core/ServiceLocator.h"

namespace Parts {

TYPE(ModelAdapter, Component) {}

void ModelAdapter::Setup() {
  _properties = _gameplay->Contracts();
  std::string names;
  for (const GameplayModel::Contract& property : _properties) names += "\n" + std::string(FullTypeName(*property.Type));
  Services::Log()->Info("Listen to properties:" + names);

  _root = &GetDataRoot();
  _root->AfterUpdateEvent().Subscribe(this, &ModelAdapter::OnDataChanged);
  Services::Core()->AddSceneService<IModelAdapter>(this);
  Gift::GetAllRewards = GetGiftRewards();
}

void ModelAdapter::OnDataChanged() {
  for (const UpdatedData& updated : _root->GetLastUpdated()) {
    if (updated.Data) NotifyDataUpdate(updated.Data);
  }
}

void ModelAdapter::NotifyDataUpdate(const std::shared_ptr<IEventData>& data) {
  // The key is the dynamic class of the object, so the contracts are tried once per class. A class
  // without a match keeps the null inserted here.
  const auto [known, isNew] = _propertyOfClass.try_emplace(&typeid(*data));
  if (isNew) {
    const auto fulfilled = std::ranges::find_if(_properties, [&](const auto& property) { return !!property.As(data); });
    // Points into _properties, so that vector must not change afterwards.
    if (fulfilled != _properties.end()) known->second = &*fulfilled;
  }
  if (const auto* property = known->second) Services::Core()->EventsHub->Rise(property->As(data), *property->Type);
}

}  // namespace Parts
