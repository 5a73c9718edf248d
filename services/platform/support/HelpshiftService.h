#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/scene/Component.h"
#include "framework/core/ILogger.h"
#include "services/platform/IHelpshift.h"
#include "services/platform/support/IHelpshiftSdk.h"

namespace Halvik {

struct HelpshiftSettings {
  std::string API_KEY;
  std::string DOMAIN = "support.example.com";
  std::string APP_ID_IOS;
  std::string APP_ID_ANDROID;
};

// Tells the support staff who is writing. The game derives from it.
class HelpshiftDataProvider : public Component {
 public:
  virtual std::string AppVersion() const = 0;
  virtual std::int64_t PlayerId() const = 0;
  virtual std::string PlayerName() const = 0;
};

class HelpshiftService : public IHelpshift {
 public:
  // `settings` and `dataProvider` may be null.
  HelpshiftService(ILogger& logger, std::shared_ptr<const HelpshiftSettings> settings,
                   Ref<HelpshiftDataProvider> dataProvider);

  void Initialize() override;
  // Both ignore a call within three seconds of the last opening.
  void ShowFAQ() override;
  void ShowFAQSection(const std::string& sectionId) override;
  void Refresh() override;
  void OnApplicationQuit() override;

 private:
  bool PrepareToOpen();
  void UpdateMetadata();
  IHelpshiftSdk::Configuration HelpCentreConfiguration() const;
  std::int64_t PlayerId() const { return _dataProvider ? _dataProvider->PlayerId() : 0; }

  const std::shared_ptr<ILogger> _logger;
  const std::shared_ptr<const HelpshiftSettings> _settings;
  const Ref<HelpshiftDataProvider> _dataProvider;
  IHelpshiftSdk* _sdk = nullptr;
  std::string _lastPlayerName;
  std::optional<double> _lastOpened;  // seconds since start-up
};

}  // namespace Halvik
