/*
 * Posts the account service's forms and turns the response bodies into replies. The public form
 * methods differ only in endpoint and fields; they go through SendWithBaseFields or SendFields to
 * SendRequest, which refuses a second form while one is pending. On the next tick the form is
 * filled and Send posts it, then Parse reads the body. The flag _isBusy spans that path and is
 * cleared before the caller's continuation runs. The three static requests use the game connection
 * and don't touch the flag.
 */
#include "services/yurt/network/YurtNetworkController.h"

#include "engine/base/Values.h"
#include "framework/core/FindService.h"
#include "framework/core/InputBlock.h"
#include "framework/net/ConnectionDebugger.h"
#include "framework/net/HttpClient.h"
#include "framework/net/SendRequest.h"
#include "services/yurt/model/YurtLoginSettings.h"
#include "services/yurt/network/YurtRequests.h"

namespace Halvik {

namespace {

// Lists the fields for the log with secret values masked. The suffix test covers "game_token" as
// well as "token", the name under which the emailed codes are sent. A new secret field needs a
// name that matches here, or its value is logged.
std::string DescribeYurtForm(const YurtNetworkController::Form& form) {
  std::string text;
  for (const auto& [name, value] : form) {
    const bool isSecret = name == "password" || name == "email" || name.ends_with("token");
    text += "\n" + name + ": " + (isSecret ? "***" : value);
  }
  return text;
}

}  // namespace

using YurtRequest = YurtNetworkController::Request;

bool YurtNetworkController::CheckIdle() const {
  if (_isBusy) _logger->Info("Waiting for response, cannot send another request");
  return !_isBusy;
}

// Sends "confirm_assign" as "0"; ConnectGameAccountToYurt sends "1", and AcceptTerms leaves the
// field out.
YurtRequest YurtNetworkController::Login(const std::string& endpoint, FormDataProvider formDataProvider) {
  return SendWithBaseFields(endpoint, false, std::move(formDataProvider));
}

YurtRequest YurtNetworkController::ConnectGameAccountToYurt(const std::string& endpoint,
                                                            FormDataProvider formDataProvider) {
  return SendWithBaseFields(endpoint, true, std::move(formDataProvider));
}

YurtRequest YurtNetworkController::AcceptTerms(const std::string& endpoint, FormDataProvider formDataProvider) {
  return SendWithBaseFields(endpoint, std::nullopt, std::move(formDataProvider));
}

YurtRequest YurtNetworkController::Register(const std::string& email, const std::string& password, bool acceptTerms,
                                            bool acceptCommunication) {
  Form form{{"email", email}, {"password", password}};
  AddConsents(form, acceptTerms, acceptCommunication);
  return SendFields("register", std::move(form));
}

YurtRequest YurtNetworkController::ConfirmEmail(const std::string& email, const std::string& code) {
  return SendFields("confirm-email", {{"email", email}, {"token", code}});
}

YurtRequest YurtNetworkController::ResetPassword(const std::string& email) {
  return SendFields("reset-password", {{"email", email}});
}

YurtRequest YurtNetworkController::ResetPasswordConfirm(const std::string& email, const std::string& password,
                                                        const std::string& code) {
  return SendFields("reset-password-confirm", {{"email", email}, {"password", password}, {"token", code}});
}

// Appends to the form, so fields that are already there stay. The values are the words "True" and
// "False", unlike the "1" and "0" of "confirm_assign".
void YurtNetworkController::AddConsents(Form& form, bool acceptTerms, bool acceptCommunication) {
  form.emplace_back("acceptTerms", acceptTerms ? "True" : "False");
  form.emplace_back("acceptCommunication", acceptCommunication ? "True" : "False");
}

// Blocks input until the login ends, unlike the two requests below, which leave the player free to
// act.
Promise<> YurtNetworkController::LoginToGameAccount(const std::string& yurtToken) {
  return BlockInputUntil(Halvik::SendRequest<LoginByYurtIdMessage>(yurtToken));
}

Promise<> YurtNetworkController::RequestGameToken() {
  return Halvik::SendRequest<YurtGetJoiningTokenMessage>();
}

Promise<> YurtNetworkController::RequestCoinsCount() {
  return Halvik::SendRequest<YurtGetCoinsMessage>();
}

// The common fields are read when the form is built, not when the method is called, so a
// GameAccountToken that changes before the next tick is sent with its new value. The caller's
// fields come last.
YurtRequest YurtNetworkController::SendWithBaseFields(const std::string& endpoint, std::optional<bool> confirmAssign,
                                                      FormDataProvider provider) {
  return SendRequest(endpoint, [this, confirmAssign, provider = std::move(provider)](Form& form) {
    const auto settings = YurtLoginSettings::Get();
    form.emplace_back("game", settings ? settings->AppName() : "");
    if (!GameAccountToken.empty()) form.emplace_back("game_token", GameAccountToken);
    form.emplace_back("platform", Services::Core()->DeviceInfo->PlatformName());
    if (confirmAssign) form.emplace_back("confirm_assign", *confirmAssign ? "1" : "0");
    provider(form);
  });
}

// Assigning replaces the whole form, which loses nothing because SendRequest passes in an empty
// one.
YurtRequest YurtNetworkController::SendFields(const std::string& endpoint, Form fields) {
  return SendRequest(endpoint, [fields = std::move(fields)](Form& form) { form = fields; });
}

YurtRequest YurtNetworkController::SendRequest(const std::string& endpoint, FormDataProvider populateForm) {
  if (!CheckIdle()) return std::nullopt;
  const Promise<> nextTick;
  // The client is idle again before the caller sees the reply, so the reply may lead to the next request.
  const Promise<YurtReply> result = nextTick
                                        .Then(this,
                                              [this, endpoint, populateForm = std::move(populateForm)] {
                                                Form form;
                                                populateForm(form);
                                                return Send(endpoint, std::move(form));
                                              })
                                        .Finally(this, [this] { _isBusy = false; });
  // The continuations are attached before the tick is scheduled. The flag takes the result of the
  // scheduling, so it stays false if the services are not initialized or the dispatcher refuses
  // the work, and later requests are not turned away.
  _isBusy = Services::Initialized() &&
            Services::Core()->Dispatcher->TryExecuteOnMainThreadAsync([nextTick] { nextTick.Resolve(); });
  return BlockInputUntil(result);
}

Promise<YurtReply> YurtNetworkController::Send(const std::string& endpoint, Form form) {
  const auto settings = YurtLoginSettings::Get();
  auto* http = FindService<HttpClient>();
  // Missing settings or a missing client end like a transport failure, with an empty reply, so
  // callers need no separate case.
  if (!settings || http == nullptr) {
    _logger->Error(settings ? "no HTTP client" : "the YurtLoginSettings asset is missing");
    return Promise<YurtReply>::Resolved();
  }
  // The base address must not end with "/", as one is added here: "/api" and "register" give
  // "/api/register/".
  const std::string uri = settings->Uri() + "/" + endpoint + "/";
  _logger->Info("Sending request to " + uri + " with data:" + DescribeYurtForm(form));
  return http->Send({.Url = uri, .Form = std::move(form), .HasSecrets = true})
      .Response.Then(this, [this, uri](const HttpResponse& response) {
        _logger->Info("received response from uri: " + uri + "\n" + MaskSecrets(response.Body, "email"));
        return Parse(response.Body);
      });
}

// An empty body counts as no reply. Any fault the parser reports makes the body unreadable, even
// if FromJson returns true, so a partly filled reply is never returned. A body of "{}" parses but
// has no status, so it throws too.
YurtReply YurtNetworkController::Parse(const std::string& body) const {
  if (body.empty()) return std::nullopt;
  YurtMessageResponse reply;
  bool isWhole = true;
  // The parser's messages are not logged because they may quote a token.
  const bool isJson = FromJson(body, reply, [&](JsonFault, std::string_view) { isWhole = false; }) && isWhole;
  if (isJson && !reply.Status.empty()) return reply;
  const std::string reason = isJson ? "the reply has no status" : "the reply is not valid JSON";
  _logger->Error("Failed to deserialize response: " + reason);
  // Thrown inside the continuation of Send, so the caller gets it as a rejected promise. The text
  // is one of two fixed phrases and quotes nothing from the body.
  throw UnreadableYurtReplyException(reason);
}

}  // namespace Halvik
