#pragma once

#include <functional>
#include <string>

namespace Halvik {

class ISocialLoginAuthorizationChanged {
 public:
  // Both are empty after a failed sign-in.
  virtual void OnAuthorizationChanged(const std::string& userId, const std::string& userName) = 0;

 protected:
  ~ISocialLoginAuthorizationChanged() = default;
};

// One platform's way to sign in.
class ISocialLogin {
 public:
  virtual ~ISocialLogin() = default;

  // `listener` must outlive this object.
  virtual void Initialize(ISocialLoginAuthorizationChanged& listener) = 0;
  virtual void Login() = 0;
  virtual bool WasCancelled() const = 0;  // the last sign-in
  // Reports whether an earlier sign-in is still valid.
  virtual void CheckCredentials(const std::string& userId, std::function<void(bool)> onAuthorized) = 0;
};

}  // namespace Halvik
