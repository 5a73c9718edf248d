#pragma once

#include <string>

#include "engine/scene/Component.h"
#include "services/platform/support/HelpshiftService.h"

namespace Halvik {

class HelpshiftInitializer : public Component {
 public:
  // Creates, initializes and registers the IHelpshift service.
  void Setup();

 private:
  friend struct HelpshiftInitializerType;

  std::string _settings = "Halvik/HelpshiftSettings";  // the path of the settings asset
  Ref<HelpshiftDataProvider> _dataProvider;
};

}  // namespace Halvik
