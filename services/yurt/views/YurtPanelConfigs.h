/*
 * Sets out what passes between the account panels and the code that opens them: the opener fills a
 * config with callbacks, and the panel calls them with its data.
 */
#pragma once

#include <functional>

#include "framework/ui/panels/PanelSettings.h"
#include "services/yurt/model/IYurtFormView.h"
#include "services/yurt/model/YurtFormData.h"

// The account service's panels and their configs. Every callback is optional.
namespace Halvik {

enum class YurtPanelType {
  YurtLoginFormView,
  YurtRegistrationFormView,
  YurtAcceptTerms,
  YurtConfirmCode,
  YurtForgotPassword,
  YurtPassNewPassword,
  YurtConfirmConnectAccount,
  YurtAccountCreated,
  YurtPasswordResetSuccessfully,
};

template <class T>
struct YurtFormConfig : PanelConfig {
  // Both callbacks also receive the form itself, so they can show a message on it, switch its
  // submit button or close it.
  std::function<void(const T& data, IYurtFormView& view)> OnDataChanged;
  std::function<void(const T& data, IYurtFormView& view)> OnSubmitButton;
  std::function<void()> OnUserCloseView;
};

// The two extra callbacks carry no data: what was typed in the login form is not handed on.
struct YurtLoginFormConfig : YurtFormConfig<YurtLoginData> {
  std::function<void()> OnRegistrationRequested;
  std::function<void()> OnForgotPasswordRequested;
};

struct YurtConfirmConnectAccountConfig : PanelConfig {
  std::function<void()> OnUserCloseView;
  std::function<void()> OnConfirmed;
};

struct YurtAccountCreatedConfig : PanelConfig {
  std::function<void()> OnClose;
};

}  // namespace Halvik
