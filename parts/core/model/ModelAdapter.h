#pragma once

#include <functional>
#include <memory>
#include <typeinfo>
#include <unordered_map>
#include <vector>

#include "engine/scene/Component.h"
#include "framework/core/ICustomService.h"
#include "framework/data/Root.h"
#include "parts/core/gifts/Gift.h"
#include "parts/core/model/GameplayModel.h"

namespace Parts {

class IModelAdapter : public ICustomService {
 public:
  virtual GameplayModel& Gameplay() const = 0;
  virtual Parts::StaticModel& StaticData() const = 0;
};

// Exposes the game's data to features through their contracts. After each merge, publishes each changed object under
// the contract it implements.
class ModelAdapter : public Component, public IModelAdapter {
 public:
  GameplayModel& Gameplay() const override { return *_gameplay; }
  StaticModel& StaticData() const override { return *_staticData; }
  virtual Data::Root& GetDataRoot() const = 0;
  virtual std::function<ItemConfigs(const Gift&)> GetGiftRewards() const = 0;

  // Call once at startup.
  void Setup();

 protected:
  ModelAdapter(std::unique_ptr<GameplayModel> gameplay, std::unique_ptr<StaticModel> staticData)
      : _gameplay(std::move(gameplay)), _staticData(std::move(staticData)) {}

 private:
  void OnDataChanged();
  void NotifyDataUpdate(const std::shared_ptr<IEventData>& data);

  const std::unique_ptr<GameplayModel> _gameplay;
  const std::unique_ptr<StaticModel> _staticData;
  Data::Root* _root = nullptr;
  std::vector<GameplayModel::Contract> _properties;
  // Cached because trying every contract costs more than merging a small message. Null if no contract matches.
  std::unordered_map<const std::type_info*, const GameplayModel::Contract*> _propertyOfClass;
};

}  // namespace Parts
