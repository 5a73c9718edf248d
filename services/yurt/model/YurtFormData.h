#pragma once

#include <string>

#include "engine/base/Namespaces.h"

// What the account forms submit. For login and registration, the record's class selects the flow.
namespace Halvik {

struct YurtLoginData {
  virtual ~YurtLoginData() = default;
  bool Confirmed = false;
};
struct YurtLoginViaForm : YurtLoginData {
  std::string Email;
  std::string Password;
};
struct YurtLoginViaFb : YurtLoginData {};
struct YurtLoginViaGmail : YurtLoginData {};

struct YurtRegisterData {
  virtual ~YurtRegisterData() = default;
};
struct YurtRegisterViaForm : YurtRegisterData {
  std::string Email;
  std::string Password;
  std::string ConfirmPassword;
  bool AcceptTerms = false;
  bool AcceptCommunication = false;  // consent to be contacted; never required
};
struct YurtRegisterViaFb : YurtRegisterData {};
struct YurtRegisterViaGmail : YurtRegisterData {};

struct ResetPasswordData {
  std::string Email;
};

struct PassedNewPasswordData {
  std::string Password;
  std::string ConfirmPassword;
  std::string Code;
};

struct ConfirmCodeData {
  std::string Code;
};

struct AcceptTermsData {
  bool AcceptTerms = false;
  bool AcceptCommunication = false;
};

}  // namespace Halvik
