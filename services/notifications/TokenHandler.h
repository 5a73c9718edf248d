#pragma once

#include <functional>
#include <memory>

#include "engine/scene/Sequence.h"
#include "services/notifications/INotificationTokenHandler.h"
#include "services/notifications/NotificationStorage.h"
#include "services/notifications/device/INotificationManager.h"

namespace Halvik {

// Sends the push token as soon as the game can, and retries until the server has accepted it.
class TokenHandler : public INotificationTokenHandler, public Tracked {
 public:
  using OnFinished = std::function<void(bool isSuccess)>;
  using TokenSender = std::function<void(const std::string& token, OnFinished onFinished)>;

  static constexpr double INITIAL_WAIT_SECONDS = 1;
  static constexpr double RetrySeconds = 2;

  // Both functions may be empty.
  TokenHandler(std::shared_ptr<ILogger> logger, std::function<bool()> canSendToken, TokenSender sendToken,
               std::shared_ptr<INotificationManager> manager, NotificationStorage storage);
  ~TokenHandler() override { Sequences::Stop(_sequence); }

  void AskForToken() override;
  std::string GetDeviceNotificationToken() const override { return _manager->DeviceNotificationToken(); }
  void ResendNotificationToken() override;
  void RenewToken() override;
  void SetEmptyToken(OnFinished onFinished);

 private:
  bool IsReadyToSend() const;
  Sequence SendUntilAccepted();

  const std::shared_ptr<ILogger> _logger;
  const std::function<bool()> _canSendToken;
  const TokenSender _sendToken;
  const std::shared_ptr<INotificationManager> _manager;
  const NotificationStorage _storage;
  Promise<bool> _lastSend = Promise<bool>::Resolved(false);  // pending while a request is running
  SequenceHandle _sequence;
};

}  // namespace Halvik
