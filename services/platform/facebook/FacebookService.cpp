/*
 * Handles login, friends, pictures and sharing on top of the platform's Facebook package. Most
 * requests to the Graph API pass through Query, which checks the login and reduces every failure
 * to an empty result, so that callers only look at the content. On iOS without tracking
 * permission, friends come from the SDK's profile instead, because a limited login has no access
 * token. GetFriends keeps one list in memory, tied to a user and a time, and RequestFriends
 * replaces it after a readable reply.
 */
#include "services/platform/facebook/FacebookService.h"

#include <algorithm>

#include <fmt/format.h>
#include <strings.h>

#include "engine/base/Format.h"
#include "engine/base/Json.h"
#include "engine/draw/Texture.h"
#include "framework/core/FindService.h"
#include "framework/net/HttpClient.h"
#include "services/platform/IAppTracking.h"

namespace Halvik {

namespace {

constexpr double FriendsCacheSeconds = 60;
constexpr std::chrono::seconds AvatarTimeout{10};
constexpr std::int32_t AvatarRetries = 3;
// GetProfilePicture indexes this table with the numeric value of ProfilePictureType, so the order
// must follow the enum and a new value needs an entry here.
constexpr const char* PictureTypeNames[] = {"small", "normal", "album", "large", "square"};

bool IsGraphKey(std::string_view key, const char* name) {
  // The comparison ignores case, so "ID" matches "id". The key is copied into a string because
  // strcasecmp needs a terminating zero, which a string_view does not promise.
  return strcasecmp(std::string(key).c_str(), name) == 0;
}

// Reads {"data": [{"id": ...}, ...]}. Returns nullopt if the reply is malformed or has no list.
std::optional<std::vector<std::string>> ParseFriendIds(std::string_view reply) {
  std::optional<std::vector<std::string>> ids;
  bool isValid = true;
  const auto readFriend = [&](JsonReader& item) {
    item.ReadObject([&](std::string_view key, JsonReader& value) {
      // Dereferencing ids is valid here because readReply creates the list before it reads the
      // array.
      if (IsGraphKey(key, "id")) ids->emplace_back(value.ReadText());
    });
  };
  const auto readReply = [&](JsonReader& root) {
    root.ReadObject([&](std::string_view key, JsonReader& value) {
      if (!IsGraphKey(key, "data")) return;
      // An empty array therefore yields an empty list, which means no friends, and not nullopt,
      // which means no usable reply.
      ids.emplace();
      value.ReadArray(readFriend);
    });
  };
  // One fault rejects the whole reply, even if some ids were already read. A partial list would
  // look as if friends had been removed.
  ReadJsonText(reply, readReply, [&](JsonFault, std::string_view) { isValid = false; });
  return isValid ? ids : std::nullopt;
}

}  // namespace

std::string FacebookLogin::UserId() const {
  std::string id = _sdk.CurrentAccessToken().value_or(FacebookAccessToken()).UserId;
  // A limited login on iOS leaves no access token, so the id has to come from the profile.
  if (id.empty() && DeviceInfo::Platform() == Platform::IOS) {
    id = _sdk.CurrentProfile().value_or(FacebookProfile()).UserId;
  }
  return id;
}

std::string FacebookLogin::AccessToken() const {
  return _sdk.CurrentAccessToken().value_or(FacebookAccessToken()).Text;
}

std::string FacebookLogin::AuthorizationToken() const {
  return _sdk.CurrentAuthenticationToken();
}

void FacebookFactory::Create() {
  ServiceLocator& core = *Services::Core();
  auto* sdk = core.TryGetService<IFacebookSdk>();
  if (sdk == nullptr) return;
  core.AddService<IFacebook>(std::make_shared<FacebookService>(*core.Logger, *sdk, core.TryGetService<IAppTracking>()));
}

FacebookService::FacebookService(ILogger& logger, IFacebookSdk& sdk, const IAppTracking* appTracking)
    : _logger(logger.GetWrapper("FACEBOOK")), _sdk(sdk), _appTracking(appTracking) {}

void FacebookService::Initialize() {
  if (IsInitialized()) {
    _logger->Info("already initialized");
    return;
  }
  _logger->Info("initializing");
  const auto logVisibility = [logger = _logger](bool isShown) { logger->Info(Format("is game shown: {0}", isShown)); };
  _sdk.Initialize(logVisibility).Then(this, [this] {
    _logger->Info("init success");
    _logger->Info(
        Format("OnInitCompleteCalled IsLoggedIn='{0}' IsInitialized='{1}'", _sdk.IsLoggedIn(), _sdk.IsInitialized()));
    // Hands over a choice that was made before the SDK was ready and could only be stored until
    // now.
    ApplyAdvertiserTracking();
  });
}

void FacebookService::SetAdvertiserTrackingEnabled(bool enabled) {
  _advertiserTrackingEnabled = enabled;
  ApplyAdvertiserTracking();
}

void FacebookService::ApplyAdvertiserTracking() {
  // Without a value nobody has made a choice yet, and the SDK's own setting stays untouched.
  if (!IsInitialized() || !_advertiserTrackingEnabled) return;
  _logger->Info(Format("setting advertiser tracking enabled: {0}", *_advertiserTrackingEnabled));
  if (!DeviceInfo::IsEngineEditor()) _sdk.SetAdvertiserTrackingEnabled(*_advertiserTrackingEnabled);
}

void FacebookService::LoginWithFriends(OnLoginFinished onFinished) {
  _logger->Info("login with friends");
  Login({"user_friends"}, std::move(onFinished));
}

void FacebookService::Login(const std::vector<std::string>& permissions, OnLoginFinished onFinished) {
  if (!IsInitialized()) {
    _logger->Warning("not initialized");
    if (onFinished) onFinished(FacebookResponse(false));
    return;
  }
  // These two are part of each login. Duplicates are not removed, so a caller that passes "email"
  // requests it twice.
  std::vector<std::string> requested{"public_profile", "email"};
  requested.insert(requested.end(), permissions.begin(), permissions.end());
  const bool mayTrack = IsTrackingAuthorized();
  _logger->Info(
      fmt::format("calling login, tracking: {} permissions: {}", TextOf(mayTrack), fmt::join(permissions, ",")));

  // A missing tracking service counts as no permission, so iOS then uses the limited login too.
  // Other platforms use the full login whatever the tracking status.
  const bool isLimited = DeviceInfo::Platform() == Platform::IOS && !mayTrack;
  const auto reply = isLimited ? _sdk.LogInLimited(requested) : _sdk.LogInWithReadPermissions(requested);
  reply.Then(this, [this, isLimited, onFinished](const std::optional<FacebookSdkResult>& result) {
    LogResult(result);
    if (result && isLimited) _logger->Info("limited login result received");
    if (onFinished) onFinished(result ? FacebookResponse(result->IsCancelled, result->Error) : FacebookResponse(false));
  });
}

void FacebookService::LogOut() {
  _sdk.LogOut();
  // Without this, the same user could log in again and still get the old list from the cache.
  _friends.reset();
}

void FacebookService::GetFriends(bool forceRefresh, OnFriendsReceived onFinished) {
  _logger->Info("get friends");
  // A callback that does nothing replaces an empty one, so the paths below can call it without a
  // test.
  if (!onFinished) onFinished = [](bool, const std::optional<FriendIds>&) {};
  if (!RequireLogin()) {
    onFinished(false, std::nullopt);
    return;
  }
  if (DeviceInfo::Platform() == Platform::IOS && _appTracking != nullptr && !IsTrackingAuthorized()) {
    // This list is not cached, and here the flag tells whether there are friends, not whether the
    // list has changed.
    const auto ids = _sdk.CurrentProfile().value_or(FacebookProfile()).FriendIds;
    onFinished(ids && !ids->empty(), ids);
    return;
  }

  const double now = Services::Core()->TimestampGenerator->GetSecondsFromStartup();
  // A list requested at second 100 is still used at 160, since 60 is not greater than 60, but
  // dropped at 161. The user check keeps one account's friends from being shown to another. A
  // dropped list is also no longer available to RequestFriends as a fallback.
  if (_friends && (now - _friends->RequestedAt > FriendsCacheSeconds || _friends->UserId != _login.UserId())) {
    _friends.reset();
  }
  if (_friends && !forceRefresh) {
    _logger->Info(Format("returning cached friends list, count: {0}", _friends->Ids.size()));
    // False with a list means that nothing has changed; false with nullopt means that there is no
    // list to give.
    onFinished(false, _friends->Ids);
  } else if (!_sdk.CurrentAccessToken()) {
    _logger->Info("Access token is null");
    onFinished(false, std::nullopt);
  } else {
    RequestFriends(now, std::move(onFinished));
  }
}

void FacebookService::RequestFriends(double now, OnFriendsReceived onFinished) {
  // Copied now, because the cache may be reset or replaced before the reply arrives. After a
  // forced refresh it serves for comparison and as a fallback.
  const auto previous = _friends ? std::optional(_friends->Ids) : std::nullopt;
  const std::string userId = _login.UserId();
  Query("/me/friends").Then(this, [this, now, onFinished, previous, userId](const FacebookSdkResult& result) {
    // The account may have changed while the request was running. The reply then belongs to the
    // earlier user and is neither cached nor delivered.
    if (userId != _login.UserId()) {
      onFinished(false, std::nullopt);
      return;
    }
    const auto current = ParseFriendIds(result.RawText);
    if (!current) {
      // Empty text is how Query reports a failure that it has already logged, so only unreadable
      // text earns a warning. The cache keeps its old request time.
      if (!result.RawText.empty()) _logger->Warning("cannot parse graph result");
      onFinished(false, previous);
      return;
    }
    _friends = CachedFriends{userId, *current, now};
    // Order does not matter: {a, b} after {b, a} reports no change, {a, c} after {a, b} does.
    // Without a previous list, a first reply counts as a change only if it contains friends.
    onFinished(!std::ranges::is_permutation(*current, previous.value_or(FriendIds())), current);
  });
}

void FacebookService::GetQuery(const std::string& query, std::function<void(bool)> onFinished) {
  Query(query).Then([onFinished](const FacebookSdkResult& result) {
    if (onFinished) onFinished(!result.RawText.empty());
  });
}

void FacebookService::GetProfilePicture(std::function<void(std::shared_ptr<Texture>)> onPicture,
                                        ProfilePictureType type) {
  _logger->Info("getting profile picture");
  const auto deliver = [onPicture](const std::shared_ptr<Texture>& picture) {
    if (onPicture) onPicture(picture);
  };
  // On iOS devices the picture comes from the profile's address, which also works after a limited
  // login. The editor takes the Graph path.
  if (DeviceInfo::Platform() == Platform::IOS && !DeviceInfo::IsEngineEditor()) {
    DownloadProfilePicture().Then(deliver);
    return;
  }
  Query(std::string("/me/picture?type=") + PictureTypeNames[static_cast<int>(type)])
      .Then([deliver](const FacebookSdkResult& result) { deliver(result.Picture); });
}

Promise<std::shared_ptr<Texture>> FacebookService::DownloadProfilePicture() {
  using Result = Promise<std::shared_ptr<Texture>>;
  // The early exits resolve the promise instead of leaving it pending, so the caller's callback
  // still runs.
  if (!RequireLogin()) return Result::Resolved();
  const std::string url = _sdk.CurrentProfile().value_or(FacebookProfile()).ImageUrl;
  if (url.empty()) {
    _logger->Info("no avatar url");
    return Result::Resolved();
  }
  auto* http = Services::Core()->GetService<HttpClient>();
  if (http == nullptr) return Result::Resolved();
  const HttpCall call = http->Send(
      {.Url = url, .MaxResponseSize = LargestPictureFile, .Timeout = AvatarTimeout, .Retries = AvatarRetries});
  // The continuation holds the logger and not the service, so it does not depend on the service's
  // lifetime.
  return call.Response.Then([logger = _logger](const HttpResponse& response) -> std::shared_ptr<Texture> {
    std::string error = response.Error;
    try {
      if (response.IsSuccess()) return std::make_shared<Texture>(Picture::Decode(response.Body));
    } catch (const std::runtime_error& failure) {
      // A picture that cannot be decoded ends like a failed download, with a warning and a null
      // texture.
      error = failure.what();
    }
    logger->Warning("error downloading avatar", {error});
    return nullptr;
  });
}

void FacebookService::ShareLink(const std::string& url) {
  if (url.empty()) {
    _logger->Error("cannot share null url link");
  } else if (!IsLoggedIn()) {
    _logger->Warning("not logged in, cannot share link");
  } else {
    _sdk.ShareLink(url);
  }
}

Promise<FacebookSdkResult> FacebookService::Query(const std::string& query) {
  _logger->Info("query: " + query);
  if (!RequireLogin()) return Promise<FacebookSdkResult>::Resolved();
  return _sdk.GraphGet(query).Then(this, [this](const std::optional<FacebookSdkResult>& result) {
    LogResult(result);
    return result && result->Error.empty() && !result->IsCancelled ? *result : FacebookSdkResult();
  });
}

bool FacebookService::IsTrackingAuthorized() const {
  return _appTracking != nullptr && _appTracking->Status() == AuthorizationStatus::Authorized;
}

bool FacebookService::RequireLogin() const {
  if (IsLoggedIn()) return true;
  _logger->Warning("not logged in");
  return false;
}

// Logs only the kind of result, because its text contains tokens or personal data.
void FacebookService::LogResult(const std::optional<FacebookSdkResult>& result) const {
  if (!result) {
    _logger->Info("Null Response");
  } else if (!result->Error.empty()) {
    // An error takes precedence when a result is also marked as cancelled.
    _logger->Warning("Error Response: " + result->Error);
  } else if (result->IsCancelled) {
    _logger->Info("Cancelled Response: ");
  } else {
    _logger->Info(result->RawText.empty() ? "Empty Response" : "Success Response: ");
  }
}

}  // namespace Halvik
