#include "services/webstore/LoginProvider.h"

#include <algorithm>
#include <charconv>

#include "engine/app/SystemLinks.h"
#include "engine/base/Console.h"
#include "engine/base/Format.h"
#include "framework/net/IsRefusal.h"
#include "framework/net/SendRequest.h"
#include "framework/ui/device/MailComposer.h"
#include "services/platform/DeepLinksCollector.h"
#include "services/webstore/WebStoreRequests.h"

namespace Halvik {

namespace {

constexpr std::string_view ShopAuthKey = "shop_auth";

// The query and the fragment may hold a token.
std::string AddressForLog(const std::string& url) {
  return url.substr(0, url.find_first_of("?#"));
}

std::string Unescaped(std::string_view text) {
  std::string plain;
  for (std::size_t at = 0; at < text.size(); ++at) {
    const char* digits = text.data() + at + 1;
    unsigned char code = 0;
    const bool isEscape =
        text[at] == '%' && at + 2 < text.size() && std::from_chars(digits, digits + 2, code, 16).ptr == digits + 2;
    plain += isEscape ? static_cast<char>(code) : text[at];
    if (isEscape) at += 2;
  }
  return plain;
}

// Sets the query key "token", in place of any that is there.
std::string WithStoreToken(std::string_view url, const std::string& token) {
  const std::string_view fragment = url.substr(std::min(url.find('#'), url.size()));
  url.remove_suffix(fragment.size());
  const std::size_t pathEnd = std::min(url.find('?'), url.size());
  std::string result = std::string(url.substr(0, pathEnd)) + "?";
  for (std::size_t start = pathEnd + 1; start < url.size();) {
    const std::string_view pair = url.substr(start, url.find('&', start) - start);
    if (!pair.empty() && Unescaped(pair.substr(0, pair.find('='))) != "token") result.append(pair).append("&");
    start += pair.size() + 1;
  }
  return result + "token=" + MailComposer::EscapeText(token) + std::string(fragment);
}

}  // namespace

LoginProvider::LoginProvider(ServiceLocator& services, ILogger& logger,
                             std::shared_ptr<const TarnwickStoreSettings> settings, ITarnwickStoreDelegate& game)
    : _services(services), _logger(logger.GetWrapper("LOGIN")), _settings(std::move(settings)), _game(game) {
  services.OnServiceCreated<DeepLinksCollector>().Then(this, std::bind_front(&LoginProvider::Listen, this));
  _logger->Info(Format("created, current waiting links: {0}", _linksAreWaiting));
}

void LoginProvider::Listen(DeepLinksCollector* collector) {
  collector->OnDeepLinkReceived.Subscribe(this, &LoginProvider::OnDeepLinkReceived);
  _linksAreWaiting = collector->WaitingCount() > 0;
}

void LoginProvider::OnDeepLinkReceived(DeepLink& link) {
  _linksAreWaiting = true;
  _logger->Info("deep link received: " + AddressForLog(link.Url));
}

void LoginProvider::Tick() {
  if (!_linksAreWaiting || _isGettingAuth || !_game.IsPlayerLoggedIn()) return;
  if (_services.TimestampGenerator->GetSecondsFromStartup() < _nextAttempt) return;
  const std::shared_ptr<DeepLink> link = FindLoginLink();
  if (!link) {
    _linksAreWaiting = false;
    return;
  }
  // A refusal is shown to the player, so it must not be asked for again and again.
  const auto retryLater = [this, link](const std::exception_ptr& error) {
    _logger->Info(Format("not able to redirect:\n{0}", DescribeException(error)));
    if (IsRefusal(error)) link->MarkProcessed();
    _nextAttempt = _services.TimestampGenerator->GetSecondsFromStartup() + WebStoreRetrySeconds;
  };
  GetAuthToken().Then(this, [this, link](const std::string& token) { Redirect(*link, token); }).Catch(this, retryLater);
}

std::shared_ptr<DeepLink> LoginProvider::FindLoginLink() const {
  const auto* collector = _services.TryGetService<DeepLinksCollector>();
  if (collector == nullptr) return nullptr;
  const auto links = collector->GetWaitingLinks();
  const auto found = std::find_if(links.rbegin(), links.rend(),
                                  [this](const auto& link) { return _settings->IsLoginDeepLink(link->Url); });
  return found == links.rend() ? nullptr : *found;
}

Promise<std::string> LoginProvider::GetAuthToken() {
  _isGettingAuth = true;
  const Promise<ServerAnswer> answer =
      SendRequest<StoreAuthMessage>().Finally(this, [this] { _isGettingAuth = false; });
  answer.Catch(this, [this](const std::exception_ptr& error) {
    _logger->Info(Format("couldn't get shop auth\n{0}", DescribeException(error)));
  });
  return answer.Then(this, [this] {
    _logger->Info("received shop auth: ");
    Data::Root* root = _game.GetDataRoot();
    if (root == nullptr) return std::string();
    std::string token = root->GetExtensionData<std::string>(ShopAuthKey);
    root->SetExtensionData(ShopAuthKey, std::string());  // the live data can be printed in the console
    return token;
  });
}

void LoginProvider::Redirect(DeepLink& link, const std::string& token) {
  _logger->Info("received store auth token: ");
  _logger->Info("link url: " + AddressForLog(link.Url));
  link.MarkProcessed();
  const std::string url = WithStoreToken(_settings->ConvertDeepLinkToLogin(link.Url), token);
  _logger->Info("redirect to: " + AddressForLog(url));
  SystemLinks::Open(url);
}

}  // namespace Halvik
