/*
 * Decides whether auto actions may run by combining a server flag with the player's locally stored
 * choice. Both can also be read separately through the service interface, which lets the settings
 * slider check the server's permission before it shows the player's choice.
 */
#pragma once

#include <memory>

#include "framework/core/ICustomService.h"
#include "framework/core/files/LocalDataSetting.h"
#include "framework/staticdata/LazyContainer.h"

namespace Parts {

// Auto actions are enabled when both the server and the player's setting allow them.
class IAutoActionSettings : public ICustomService {
 public:
  virtual bool AutoActionEnabled() = 0;
  virtual bool AutoActionServerEnabled() = 0;
  virtual bool AutoActionLocalDataEnabled() = 0;
  virtual void SetAutoActionLocalDataEnabled(bool isEnabled) = 0;
};

// A game settings extension that registers itself as the IAutoActionSettings service.
class AutoActionGameSettingsExtensions : public ILazyContainerExtension, public Tracked, public IAutoActionSettings {
 public:
  using LocalSetting = std::shared_ptr<LocalDataSetting<bool>>;
  explicit AutoActionGameSettingsExtensions(LocalSetting autoActionLocalData);

  bool AutoActionEnabled() override { return AutoActionServerEnabled() && AutoActionLocalDataEnabled(); }
  bool AutoActionServerEnabled() override { return AutoActionFlowEnabled.Value(); }
  bool AutoActionLocalDataEnabled() override {
    // Without a stored setting the choice counts as off, so the combined result is false whatever
    // the server says.
    return _autoActionEnabledLocalData && _autoActionEnabledLocalData->Get();
  }
  void SetAutoActionLocalDataEnabled(bool isEnabled) override {
    // A choice made without a stored setting is dropped.
    if (_autoActionEnabledLocalData) _autoActionEnabledLocalData->Set(isEnabled);
  }

  LazyObject<bool> AutoActionFlowEnabled{*this, "auto_action_flow_enabled"};

 private:
  const LocalSetting _autoActionEnabledLocalData;
};

}  // namespace Parts
