#pragma once

#include <string>
#include <string_view>

#include "services/yurt/model/YurtFormData.h"

namespace Halvik {

struct YurtValidation {
  bool IsValid = true;
  std::string Message;  // a translation tag; may be empty for invalid data too
};

// Checks the forms' data before it is sent. The first rule that fails provides the message.
struct YurtFormValidator {
  static YurtValidation ValidateEmail(std::string_view email);
  // The rules for a new password. Login accepts any password that is not empty.
  static YurtValidation ValidatePassword(std::string_view password);

  // Only the records of the email forms can be valid.
  static YurtValidation Validate(const YurtLoginData& data);
  static YurtValidation Validate(const YurtRegisterData& data);

  static YurtValidation Validate(const ResetPasswordData& data);
  static YurtValidation Validate(const PassedNewPasswordData& data);
  static YurtValidation Validate(const ConfirmCodeData& data);
  static YurtValidation Validate(const AcceptTermsData& data);
};

}  // namespace Halvik
