#pragma once

#include <memory>

#include "framework/core/ICustomService.h"

namespace Zemlo {

class Root;
class StaticData;

// Provides access to the live data and the static data.
class DataProvider : public ICustomService {
 public:
  DataProvider(std::shared_ptr<Zemlo::Root> root, std::shared_ptr<Zemlo::StaticData> staticData)
      : Root(std::move(root)), StaticData(std::move(staticData)) {}

  const std::shared_ptr<Zemlo::Root> Root;
  const std::shared_ptr<Zemlo::StaticData> StaticData;

  // Return null if there is no game.
  static Zemlo::Root* CurrentRoot();
  static Zemlo::StaticData* CurrentStaticData();
};

}  // namespace Zemlo
