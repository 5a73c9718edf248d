#pragma once

#include <functional>
#include <vector>

#include "engine/controls/TextInput.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/panels/ConfiguredPanel.h"
#include "framework/ui/switches/MultiSwitchProperty.h"
#include "services/yurt/views/YurtPanelConfigs.h"

namespace Halvik {

// The part of an account form that does not depend on its record. Name this class as the base in TYPE.
class YurtFormViewBase : public GamePanel<>, public IYurtFormView {
 public:
  void ShowInfoMessage(const std::string& messageTag) override;
  void SubmitEnabled(bool state) override { _submitEnabled = state; }
  void Close() override { GamePanel::Close(); }
  bool IsOpen() const override { return IsRunning() && !IsHiding(); }
  Life Lifetime() const override { return Life(this); }

  void CloseByUserClick();
  void OnAndroidBackButton() override { CloseByUserClick(); }

 protected:
  // Phone keyboards add a space after completing an address.
  static std::string ReadEmail(const TextInput& input);

  // Reports the current data. Called on setup and whenever one of the form's text fields changes.
  virtual void OnInputChanged() = 0;

  void OnEnable() override;
  void OnDisable() override;

  std::function<void()> _onUserCloseView;

 private:
  friend struct YurtFormViewBaseType;

  Ref<TextSetter> _errorMessage;
  BoolMultiSwitchProperty _submitEnabled;
  std::vector<Ref<TextInput>> _inputs;  // while enabled
};

// A form that passes its record to the callbacks of its config. It has no logic of its own.
template <class T, class TConfig = YurtFormConfig<T>>
class YurtFormView : public ConfiguredPanel<TConfig, YurtFormViewBase> {
 protected:
  // Reports the data once, so that the controller can set the initial state of the submit button.
  void OnSetup(const TConfig& config, int) override {
    _config = config;
    this->_onUserCloseView = config.OnUserCloseView;
    this->OnInputChanged();
  }

  void NotifyDataChanged(const T& data) { Call(_config.OnDataChanged, data); }
  void Submit(const T& data) { Call(_config.OnSubmitButton, data); }

  TConfig _config;

 private:
  // Takes a copy, because the callback may show the panel again with another config.
  void Call(std::function<void(const T&, IYurtFormView&)> callback, const T& data) {
    if (callback) callback(data, *this);
  }
};

}  // namespace Halvik
