/*
 * Wraps the platform's Google sign-in so that each outcome becomes a resolved GmailLoginData.
 * Callers tell the cases apart by its fields: a cancelled sign-in sets IsCancelled, while missing
 * settings or an error leave the default record with an empty token.
 */
#include "services/yurt/google/GmailLogin.h"

#include "framework/core/FindService.h"
#include "framework/core/util/Exceptions.h"
#include "services/yurt/google/GmailLoginSettings.h"
#include "services/yurt/google/IGoogleSignIn.h"

namespace Halvik {

Promise<GmailLoginData> GmailLogin::SignIn() {
  const auto settings = GmailLoginSettings::Get();
  if (!settings) return Promise<GmailLoginData>::Resolved();
  // Built on the first call that finds settings and reused afterwards, so later changes to the
  // client id have no effect until the program restarts.
  static const GoogleSignInConfiguration configuration{
      .WebClientId = settings->AuthClientId(), .RequestEmail = true, .RequestIdToken = true};

  const auto logger = LoggerFor("GMAIL");
  const Promise<GmailLoginData> result;
  // Covers exceptions thrown while starting the sign-in; the Catch below handles a promise that is
  // rejected later.
  try {
    auto* google = FindService<IGoogleSignIn>();
    if (google == nullptr) throw std::runtime_error("Google sign-in is not available");
    google->SignIn(configuration)
        .Then([logger, result](const std::optional<GoogleSignInUser>& user) {
          logger->Info(user ? "Welcome " + user->DisplayName + "!" : "Google Sign-In was canceled.");
          result.Resolve(GmailLoginData{.IdToken = user ? user->IdToken : "", .IsCancelled = !user});
        })
        .Catch([logger, result](std::exception_ptr error) {
          logger->Info("Google Sign-In Error: " + MessageOf(error));
          result.Resolve();
        });
  } catch (const std::exception& error) {
    logger->Info(std::string("Google Sign-In Exception: ") + error.what());
    result.Resolve();
  }
  return result;
}

}  // namespace Halvik
