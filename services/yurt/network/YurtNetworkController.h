#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/Promise.h"
#include "framework/core/ILogger.h"
#include "services/yurt/network/YurtMessageResponse.h"

namespace Halvik {

struct UnreadableYurtReplyException : std::runtime_error {
  using runtime_error::runtime_error;
};

// The client of the account service's REST interface, and of its requests on the game connection. Main thread only.
class YurtNetworkController : public Tracked {
 public:
  using Form = std::vector<std::pair<std::string, std::string>>;
  // Adds the caller's fields. Runs when the form is built, at the dispatcher's next tick.
  using FormDataProvider = std::function<void(Form& form)>;
  // Empty if the request was refused because another is pending. The promise resolves with an empty reply after a
  // transport failure, and is rejected with UnreadableYurtReplyException if the body is not a reply.
  using Request = std::optional<Promise<YurtReply>>;

  explicit YurtNetworkController(std::shared_ptr<ILogger> logger) : _logger(std::move(logger)) {}

  std::string GameAccountToken;  // the joining token of the game account to link; may be empty

  // Only one form is posted at a time. Returns false, and logs the refusal, while one is pending.
  bool CheckIdle() const;

  Request Login(const std::string& endpoint, FormDataProvider formDataProvider);
  Request ConnectGameAccountToYurt(const std::string& endpoint, FormDataProvider formDataProvider);
  Request AcceptTerms(const std::string& endpoint, FormDataProvider formDataProvider);
  Request Register(const std::string& email, const std::string& password, bool acceptTerms, bool acceptCommunication);
  Request ConfirmEmail(const std::string& email, const std::string& code);
  Request ResetPassword(const std::string& email);
  Request ResetPasswordConfirm(const std::string& email, const std::string& password, const std::string& code);

  static void AddConsents(Form& form, bool acceptTerms, bool acceptCommunication);

  // Requests to the game server. They are rejected if there is no network client.
  static Promise<> LoginToGameAccount(const std::string& yurtToken);
  static Promise<> RequestGameToken();
  static Promise<> RequestCoinsCount();

 private:
  Request SendWithBaseFields(const std::string& endpoint, std::optional<bool> confirmAssign, FormDataProvider provider);
  Request SendFields(const std::string& endpoint, Form fields);
  Request SendRequest(const std::string& endpoint, FormDataProvider populateForm);
  Promise<YurtReply> Send(const std::string& endpoint, Form form);
  YurtReply Parse(const std::string& body) const;

  const std::shared_ptr<ILogger> _logger;
  bool _isBusy = false;
};

}  // namespace Halvik
