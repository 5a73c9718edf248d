#include "services/platform/support/HelpshiftInitializer.h"

#include "engine/app/Resources.h"
#include "engine/base/Type.h"
#include "framework/core/ServiceLocator.h"
#include "services/platform/support/HelpshiftBehaviour.h"

namespace Halvik {

TYPE(HelpshiftInitializer, Component) {
  Field("_settings", &HelpshiftInitializer::_settings);
  Field("_dataProvider", &HelpshiftInitializer::_dataProvider);
}

namespace {

// Used in the editor.
class HelpshiftMock : public IHelpshift {
 public:
  void Initialize() override {
    if (HelpshiftBehaviour::Exists()) return;
    _logger->Info("mock init");
    HelpshiftBehaviour::Create();
  }
  void ShowFAQ() override { _logger->Info("mock show faq"); }
  void ShowFAQSection(const std::string&) override { _logger->Info("mock show faq section"); }
  void Refresh() override { _logger->Info("mock refresh"); }
  void OnApplicationQuit() override {}

 private:
  const std::shared_ptr<ILogger> _logger = LoggerFor("HELPSHIFT");
};

}  // namespace

void HelpshiftInitializer::Setup() {
  ServiceLocator& core = *Services::Core();
  std::shared_ptr<IHelpshift> desk;
  if (DeviceInfo::IsEngineEditor()) {
    desk = std::make_shared<HelpshiftMock>();
  } else {
    desk =
        std::make_shared<HelpshiftService>(*core.Logger, Resources::Load<HelpshiftSettings>(_settings), _dataProvider);
  }
  desk->Initialize();
  core.AddService(desk);
}

}  // namespace Halvik
