/*
 * Runs a sequence that waits for a token and a willing game, sends the token and repeats until one
 * send succeeds. The constructor starts it, and ResendNotificationToken replaces it with a new
 * one. Old and new sequences share the promise of the last request, so a new one does not send
 * while an old request is unanswered.
 */
#include "services/notifications/TokenHandler.h"

#include "framework/core/FindService.h"
#include "framework/core/engine/ICoroutineRunner.h"

namespace Halvik {

TokenHandler::TokenHandler(std::shared_ptr<ILogger> logger, std::function<bool()> canSendToken, TokenSender sendToken,
                           std::shared_ptr<INotificationManager> manager, NotificationStorage storage)
    : _logger(std::move(logger)),
      _canSendToken(std::move(canSendToken)),
      _sendToken(std::move(sendToken)),
      _manager(std::move(manager)),
      _storage(std::move(storage)) {
  TokenHandler::ResendNotificationToken();
}

void TokenHandler::AskForToken() {
  _logger->Info("Asking for push notification token");
  // The lambda holds the setting and not the handler, so recording the answer does not need the
  // handler to be alive.
  _manager->AskForToken().Then([asked = _storage.AskedForNotifications] {
    if (asked) asked->Set(true);
  });
}

void TokenHandler::RenewToken() {
  if (_storage.AskedForNotifications && _storage.AskedForNotifications->Get()) AskForToken();
}

// The success of a request that is still running does not count: it was sent for the previous account.
void TokenHandler::ResendNotificationToken() {
  Sequences::Stop(_sequence);
  if (auto* runner = FindService<ICoroutineRunner>()) _sequence = runner->Run(SendUntilAccepted());
}

void TokenHandler::SetEmptyToken(OnFinished onFinished) {
  if (_sendToken) _sendToken("", std::move(onFinished));
}

bool TokenHandler::IsReadyToSend() const {
  // _lastSend starts out resolved, so it does not hold back the first send.
  if (!_sendToken || _lastSend.IsPending() || (_canSendToken && !_canSendToken())) return false;
  return !GetDeviceNotificationToken().empty();
}

Sequence TokenHandler::SendUntilAccepted() {
  co_await Seconds(INITIAL_WAIT_SECONDS);
  while (true) {
    co_await Until([this] { return IsReadyToSend(); });
    _logger->Info("sending device notification token");
    _lastSend = Promise<bool>();
    _sendToken(GetDeviceNotificationToken(), [send = _lastSend](bool isSuccess) { send.Resolve(isSuccess); });
    // After a refusal at 10 s, readiness is checked again at 12 s. A success ends the sequence
    // until the next resend.
    if (co_await _lastSend) co_return;
    co_await Seconds(RetrySeconds);
  }
}

}  // namespace Halvik
