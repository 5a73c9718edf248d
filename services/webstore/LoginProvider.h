#pragma once

#include <memory>
#include <string>

#include "framework/core/IMainThreadTicker.h"
#include "services/webstore/ITarnwickStoreDelegate.h"
#include "services/webstore/TarnwickStoreSettings.h"

namespace Halvik {

class DeepLink;
class DeepLinksCollector;
class ILogger;
class ServiceLocator;

// Answers the web store's login link by opening the store in the browser with the player's token.
class LoginProvider : public IMainThreadTicker, public Tracked {
 public:
  LoginProvider(ServiceLocator& services, ILogger& logger, std::shared_ptr<const TarnwickStoreSettings> settings,
                ITarnwickStoreDelegate& game);

  void Tick() override;

 private:
  void Listen(DeepLinksCollector* collector);
  void OnDeepLinkReceived(DeepLink& link);
  std::shared_ptr<DeepLink> FindLoginLink() const;  // the newest one
  Promise<std::string> GetAuthToken();
  void Redirect(DeepLink& link, const std::string& token);

  const ServiceLocator& _services;
  const std::shared_ptr<ILogger> _logger;
  const std::shared_ptr<const TarnwickStoreSettings> _settings;
  ITarnwickStoreDelegate& _game;
  bool _linksAreWaiting = false;
  bool _isGettingAuth = false;
  double _nextAttempt = 0;  // seconds from start-up
};

}  // namespace Halvik
