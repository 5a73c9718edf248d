/*
 * Checks form records with small rules that return a verdict and a message tag. The overloads for
 * whole records chain these rules and return at the first failure, so the order of the checks
 * decides which message the player sees. Registration and the new-password form share the password
 * rules.
 */
#include "services/yurt/model/YurtFormValidator.h"

#include <utility>

#include "framework/core/util/Regex.h"

namespace Halvik {

namespace {

YurtValidation RequireInForm(bool condition, const char* message) {
  return {condition, condition ? "" : message};
}

// Two empty passwords are equal, so they pass the comparison and get the "required" message from
// ValidatePassword.
YurtValidation ValidateRepeatedPassword(const std::string& password, const std::string& repeated) {
  if (password != repeated) return {false, "T_YURT_PASSWORDS_DIFFERENT"};
  return YurtFormValidator::ValidatePassword(password);
}

}  // namespace

YurtValidation YurtFormValidator::ValidateEmail(std::string_view email) {
  static const Regex pattern(R"(\A[a-zA-Z0-9._%+-]+@[a-zA-Z0-9.-]+\.[a-zA-Z]{2,}\z)");
  return RequireInForm(pattern.Match(email).has_value(), "T_YURT_EMAIL_REQUIRED");
}

YurtValidation YurtFormValidator::ValidatePassword(std::string_view password) {
  // These patterns have no anchors and may match anywhere. "abcdef" passes the first two rules and
  // fails on the missing capital; "Abcd1_" passes all five. A character outside the last set, such
  // as "#", is allowed but does not count as special.
  static const std::pair<Regex, const char*> rules[] = {
      {Regex(".{6}"), "T_YURT_PASSWORD_LENGTH_NOT_MET"},
      {Regex("[a-z]"), "T_YURT_PASSWORD_NOT_CONTAINS_LOWER"},
      {Regex("[A-Z]"), "T_YURT_PASSWORD_NOT_CONTAINS_UPPER"},
      {Regex(R"(\d)"), "T_YURT_PASSWORD_NOT_CONTAINS_NUMBER"},
      {Regex("[@$!%*?&_-]"), "T_YURT_PASSWORD_NOT_CONTAINS_SPECIAL"},
  };
  if (password.empty()) return {false, "T_YURT_PASSWORD_REQUIRED"};
  for (const auto& [pattern, message] : rules) {
    if (!pattern.Match(password)) return {false, message};
  }
  return {};
}

YurtValidation YurtFormValidator::Validate(const YurtLoginData& data) {
  const auto* form = dynamic_cast<const YurtLoginViaForm*>(&data);
  // Invalid without a message, because there is no field on the form to correct.
  if (form == nullptr) return {false, ""};
  if (auto email = ValidateEmail(form->Email); !email.IsValid) return email;
  return RequireInForm(!form->Password.empty(), "T_YURT_PASSWORD_REQUIRED");
}

YurtValidation YurtFormValidator::Validate(const YurtRegisterData& data) {
  const auto* form = dynamic_cast<const YurtRegisterViaForm*>(&data);
  if (form == nullptr) return {false, ""};
  if (auto email = ValidateEmail(form->Email); !email.IsValid) return email;
  if (auto password = ValidateRepeatedPassword(form->Password, form->ConfirmPassword); !password.IsValid) {
    return password;
  }
  // Consent to be contacted is left out, so it cannot affect the result.
  return Validate(AcceptTermsData{.AcceptTerms = form->AcceptTerms});
}

YurtValidation YurtFormValidator::Validate(const ResetPasswordData& data) {
  return ValidateEmail(data.Email);
}

YurtValidation YurtFormValidator::Validate(const PassedNewPasswordData& data) {
  if (auto password = ValidateRepeatedPassword(data.Password, data.ConfirmPassword); !password.IsValid) return password;
  return Validate(ConfirmCodeData{data.Code});
}

YurtValidation YurtFormValidator::Validate(const ConfirmCodeData& data) {
  return RequireInForm(!data.Code.empty(), "T_YURT_CODE_REQUIRED");
}

YurtValidation YurtFormValidator::Validate(const AcceptTermsData& data) {
  return RequireInForm(data.AcceptTerms, "T_YURT_ACCEPT_TERMS");
}

}  // namespace Halvik
