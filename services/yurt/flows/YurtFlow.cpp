/*
 * Holds the steps that the sign-in flows share: default answers for steps a flow lacks, code
 * confirmation, and the terms request. A step validates its data on the form first, then posts
 * through the network controller, and OrPending turns a refused request into a promise that does
 * not settle.
 */
#include "services/yurt/flows/YurtFlow.h"

#include "framework/core/util/Exceptions.h"

namespace Halvik {

Promise<YurtReply> YurtFlow::AcceptTerms(IYurtFormView&, const AcceptTermsData&) {
  return Promise<YurtReply>::Resolved();
}

Promise<YurtReply> YurtFlow::ResetPassword(IYurtFormView&, const ResetPasswordData&) {
  return Promise<YurtReply>::Resolved();
}

Promise<YurtReply> YurtFlow::PassNewPassword(IYurtFormView&, const PassedNewPasswordData&) {
  return Promise<YurtReply>::Resolved();
}

Promise<YurtReply> YurtFlow::ConfirmEmail(IYurtFormView& confirmCodeForm, const ConfirmCodeData& args) {
  if (!ValidateOn(confirmCodeForm, args)) return Invalid();
  const std::string email = EmailProvider();
  // EmailProvider returns an empty string unless a flow overrides it, so such a flow ends here
  // even with a valid code.
  if (email.empty()) {
    confirmCodeForm.ShowInfoMessage("T_YURT_EMAIL_REQUIRED");
    return Invalid();
  }
  return OrPending(NetworkController.ConfirmEmail(email, args.Code));
}

Promise<YurtReply> YurtFlow::OrPending(const YurtNetworkController::Request& request) {
  return request.value_or(Promise<YurtReply>());
}

Promise<YurtReply> YurtFlow::LogFailure(const Promise<YurtReply>& reply, const std::string& prefix) const {
  // The handler holds the logger itself rather than this flow. It is a side branch: the caller
  // gets the original promise and still sees the rejection.
  reply.Catch([logger = Logger, prefix](std::exception_ptr error) { logger->Info(prefix + MessageOf(error)); });
  return reply;
}

Promise<YurtReply> YurtFlow::SendTerms(IYurtFormView& view, const AcceptTermsData& data, const std::string& endpoint,
                                       Form tokens) {
  if (!ValidateOn(view, data)) return Invalid();
  // Set once the data is valid and before the reply is known, so it stays true even if the request
  // fails.
  _hadToAcceptTerms = true;
  return OrPending(NetworkController.AcceptTerms(endpoint, [data, tokens = std::move(tokens)](Form& form) {
    YurtNetworkController::AddConsents(form, data.AcceptTerms, data.AcceptCommunication);
    form.insert(form.end(), tokens.begin(), tokens.end());
  }));
}

}  // namespace Halvik
