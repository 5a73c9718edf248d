/*
 * Finds, loads and hands out avatar pictures, and uploads the player's own. GetAvatar answers from
 * the uploaded picture, a default or the memory cache where it can; otherwise it queues a request
 * that a few parallel sequences work off, trying the stored file before the network. The _picture
 * of each view is the shared state that ties this together: it stops repeated requests and tells
 * at delivery whether the view has moved on. An upload shows its result at once, and the old
 * picture comes back if the server refuses it.
 */
#include "game/shell/identity/UserAvatars.h"

#include "engine/draw/Sprite.h"
#include "engine/frame/Time.h"
#include "framework/core/engine/TextureReader.h"
#include "framework/core/files/FileStorageExtensions.h"
#include "framework/core/util/ReplaceAll.h"
#include "framework/net/NetworkEvents.h"
#include "framework/ui/base/WhileAlive.h"
#include "game/flow/GameServices.h"
#include "game/flow/GameSettings.h"
#include "game/flow/Gameplay.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/flow/start/ServerActions.h"
#include "game/model/guilds/Guilds.h"
#include "game/model/player/PlayersInfo.h"
#include "game/model/session/Setup.h"
#include "game/shell/overlays/ErrorNotifier.h"
#include "game/shell/utils/PictureTransfer.h"
#include "services/platform/IFacebook.h"

namespace Zemlo {

TYPE(UserAvatars, Component) {
  Field("_avatarBot", &UserAvatars::_avatarBot);
  Field("_avatarOther", &UserAvatars::_avatarOther);
}

namespace {

constexpr std::string_view AvatarFolder = "user_avatars";
constexpr std::uint32_t MaxAvatarSide = 1024;
constexpr int UploadedAvatarSide = 256;
constexpr std::size_t AvatarsKeptInMemory = 64;
// Measured on the unscaled clock, per picture and not per player.
constexpr double SecondsBeforeRetry = 30;

std::string GenerateFilePath(const std::string& key) {
  return Format("{0}/{1}.png", AvatarFolder, key);
}

// Returns a copy, so a caller can go on using it across a wait even if the service is replaced.
GameSettings Settings() {
  const auto* settings = FindService<GameSettings>();
  return settings != nullptr ? *settings : GameSettings();
}

// Runs on a pool thread. Only the latest picture of a player is kept.
void StoreAvatar(IFileStorage& storage, std::int64_t playerId, const std::string& key, std::string_view file) {
  const std::string folder(AvatarFolder);
  if (storage.DirectoryExists(folder)) {
    // The underscore keeps ids apart: the pattern 42_* matches 42_5.png but not 421_5.png. Old
    // files go before the new one is saved, because the new name matches the pattern too.
    const auto old = storage.GetAllFilesInDirectory(folder, false, std::to_string(playerId) + "_*");
    for (const std::string& path : old.value_or(std::vector<std::string>())) storage.RemoveFile(path);
  }
  SaveFile(storage, GenerateFilePath(key), file);
}

}  // namespace

void UserAvatars::UserAvatarRequest::AddDestination(UserAvatar& image) {
  // A view can ask twice for one picture, for example when it is disabled and enabled again during
  // the load.
  if (std::ranges::find(Destinations, &image, &Ref<UserAvatar>::Get) == Destinations.end()) {
    Destinations.emplace_back(&image);
  }
}

// False once the views are gone or show something else; the request is then dropped without
// loading.
bool UserAvatars::UserAvatarRequest::IsWanted() const {
  return std::ranges::any_of(Destinations, [this](const auto& image) { return image && image->_picture == Avatar; });
}

void UserAvatars::UserAvatarRequest::OnAvatarGenerated(const std::shared_ptr<Sprite>& picture,
                                                       const std::shared_ptr<Sprite>& otherwise) {
  for (const auto& image : Destinations) {
    if (!image || image->_picture != Avatar) continue;  // it shows another player by now
    if (picture) {
      ChangeImage(*image, Avatar, picture);
    } else {
      // SetImage leaves the timestamp unknown, so after a failure the view asks again at its next
      // update. ChangeImage, by contrast, records the picture as shown and ends the asking.
      image->SetImage(otherwise);
    }
  }
}

void UserAvatars::Awake() {
  if (!Services::Initialized()) return;
  Services::Core()->AddSceneService<UserAvatars>(this);
  Services::Core()->AddSceneService<IUserAvatars>(this);
  GameServices::Subscribe<NetworkStatusEvent>(this);
}

// --- Showing pictures

std::int64_t UserAvatars::GetAvatarTimestamp(std::int64_t userId) {
  if (userId == 0) return 0;
  const Root& root = Live();
  // The local player's own data comes first, then the guild member, then PlayersInfo. A player
  // found nowhere gets 0 and so the default picture.
  if (root.Player && root.Player->GetId() == userId) return root.Player->AvatarTimestamp.Value();
  const auto member = root.Guilds ? root.Guilds->FindGuildMember(userId) : nullptr;
  if (member) return member->AvatarTimestamp.Value();
  const auto player = GetOrDefault(root.PlayersInfo, userId);
  return player ? player->AvatarTimestamp.Value() : 0;
}

void UserAvatars::ChangeImage(UserAvatar& image, const AvatarTimestamp& avatar, const std::shared_ptr<Sprite>& sprite) {
  // SetImage resets the timestamp in _picture, so the assignment has to come second.
  image.SetImage(sprite);
  image._picture = avatar;
}

void UserAvatars::GetAvatar(std::int64_t userId, UserAvatar& image) {
  // Negative ids are not looked up; their timestamp is 0, which leads to the bot picture below.
  const AvatarTimestamp avatar{userId, userId < 0 ? 0 : GetAvatarTimestamp(userId)};
  // Until the player's data carries a new timestamp, the uploaded picture stands in for the old
  // one. With _replaced at {42, 5}, data that still says 5 shows the upload, and 6 goes the normal
  // way. The view is given an unknown timestamp so that it keeps asking and notices the change.
  if (_uploaded && avatar == _replaced) {
    ChangeImage(image, {userId}, _uploaded);
    return;
  }
  // Equal means shown or already loading, so the frequent data events cost little.
  if (image._picture == avatar) return;
  if (avatar.Timestamp == 0) {
    ChangeImage(image, avatar, userId < 0 ? _avatarBot : _avatarOther);
    return;
  }
  // Player 42 with timestamp 5 gets the key 42_5. A new upload changes the key, so neither the
  // cache nor a stored file can return the old picture for it.
  const std::string key = Format("{0}_{1}", userId, avatar.Timestamp);
  if (const auto sprite = _cache.TryGet(key)) {
    ChangeImage(image, avatar, sprite);
    return;
  }
  // A player's old picture stays until the new one has been loaded, but another player's does not.
  if (image._picture.PlayerId != userId) ChangeImage(image, {userId}, _avatarOther);
  const auto failure = _failures.find(key);
  // After a failure at 100, a call at 129 stops here and one at 130 tries again. The view's
  // _picture is not set to this avatar, so later updates get this far once more.
  if (failure != _failures.end() && Time::UnscaledNow() < failure->second + SecondsBeforeRetry) return;

  // Marks the picture as loading. This has to precede the request's start, since IsWanted compares
  // against it.
  image._picture = avatar;
  auto request = std::ranges::find(_renderRequests, key, &UserAvatarRequest::Key);
  // Views that want the same picture share one request and so one download.
  if (request == _renderRequests.end()) request = _renderRequests.insert(request, {key, avatar});
  request->AddDestination(image);
  // If all sequences are busy, the request simply waits: a running one picks it up after finishing
  // its current work.
  const auto idle = std::ranges::find(_generating, false, &SequenceHandle::IsRunning);
  if (!request->IsLoading && idle != _generating.end()) *idle = StartSequence(GenerateAvatars());
}

Sequence UserAvatars::GenerateAvatars() {
  while (true) {
    // The iterator is held across the waits below while other code inserts and erases requests, so
    // the container must keep iterators to other elements valid, as a linked list does.
    const auto request = std::ranges::find(_renderRequests, false, &UserAvatarRequest::IsLoading);
    if (request == _renderRequests.end()) co_return;
    // Set before the first wait, so that no other sequence takes the same request.
    request->IsLoading = true;
    if (request->IsWanted()) {
      std::shared_ptr<Texture> picture;
      co_await LoadFromFile(request->Key, picture);
      if (!picture) co_await DownloadAvatar(*request, picture);
      OnImageLoaded(picture, *request);
    }
    // Erased only now because the loading steps hold references into the request, and views that
    // asked meanwhile were added to it.
    _renderRequests.erase(request);
  }
}

Sequence UserAvatars::LoadFromFile(const std::string& key, std::shared_ptr<Texture>& picture) const {
  const std::shared_ptr<IFileStorage> storage = Services::Core()->FileStorage;
  const std::string path = GenerateFilePath(key);
  if (!storage || !storage->FileExists(path)) co_return;
  Services::Log()->Info("user avatar: loading from file: " + key);
  // Captures copies, since the work is handed to MakeTexture and must not depend on this frame.
  const auto load = [storage, path] {
    std::exception_ptr error;
    const auto file = LoadFile(*storage, path, error);
    return DecodeTexture(file.value_or(""), MaxAvatarSide);
  };
  picture = co_await MakeTexture(load, "loading user avatar " + key);
  // A file that yields no texture is removed, and the caller goes on to download the picture.
  if (!picture) storage->RemoveFile(path);
}

Sequence UserAvatars::DownloadAvatar(const UserAvatarRequest& request, std::shared_ptr<Texture>& picture) const {
  const Root& root = Live();
  const std::string pattern = root.Setup ? root.Setup->AvatarUrl.Value() : "";
  if (pattern.empty()) {
    Services::Log()->Info("missing avatars url");
    co_return;
  }
  const std::string address = ReplaceAll(pattern, "{0}", std::to_string(request.Avatar.PlayerId));
  const HttpRequest download =
      RequestTo(Format("{0}?rand={1}", address, request.Avatar.Timestamp), Settings().AvatarsDownload);
  Services::Log()->Info("hero avatar: downloading: " + download.Url);
  const HttpCall call = HttpClient::Shared().Send(download);
  const HttpResponse response = co_await call.Response;
  // Status 0 stands for a call that got no HTTP answer. In this and the next case picture stays
  // null, which the caller treats as a failure.
  if (response.StatusCode == 0) {
    Services::Log()->Info(Format("cannot download avatar\nuri: {0}\nexception:\n{1}", download.Url, response.Error));
    co_return;
  }
  if (response.StatusCode != 200 || !response.IsSuccess()) {
    Services::Log()->Info(
        Format("avatar not downloaded, status code: {0}\nerror: {1}", response.StatusCode, response.Error));
    co_return;
  }
  // Decoding and saving run together away from the main thread, on copies of everything they need.
  const auto store = [storage = Services::Core()->FileStorage, playerId = request.Avatar.PlayerId, key = request.Key,
                      file = response.Body] {
    auto made = DecodeTexture(file, MaxAvatarSide);
    if (storage) StoreAvatar(*storage, playerId, key, file);
    return made;
  };
  picture = co_await MakeTexture(store, "storing user avatar " + request.Key);
}

void UserAvatars::OnImageLoaded(const std::shared_ptr<Texture>& picture, UserAvatarRequest& request) {
  if (!picture) {
    _failures[request.Key] = Time::UnscaledNow();
    request.OnAvatarGenerated(nullptr, _avatarOther);
    return;
  }
  _failures.erase(request.Key);
  const auto sprite = std::make_shared<Sprite>(picture);
  _cache.Add(request.Key, sprite);
  // Holds the latest 64 loaded sprites; the 65th pushes out the oldest, whether or not it was used
  // since.
  _recent.push_back(sprite);
  if (_recent.size() > AvatarsKeptInMemory) _recent.pop_front();
  request.OnAvatarGenerated(sprite, _avatarOther);
}

// The data of the login that follows makes all avatars ask again.
void UserAvatars::OnEvent(NetworkStatusEvent& event) {
  const bool isConnected = event.Status == NetworkStatusEvent::StatusType::Connected;
  // Clears only on the change from disconnected to connected, so that downloads that failed
  // offline need not wait out the 30 seconds. A repeated Connected event finds the flag already
  // false and changes nothing.
  if (std::exchange(_isDisconnected, !isConnected) && isConnected) _failures.clear();
}

// --- Uploading the player's own

void UserAvatars::UploadFacebookAvatar(OnAvatarUploaded callback) {
  // Set before the login check. If that check fails, or no texture arrives, the callback is not
  // called.
  SetOnAvatarUploaded(std::move(callback));
  auto* facebook = FindService<IFacebook>();
  if (facebook == nullptr || !facebook->IsLoggedIn()) {
    Services::Log()->Info("cannot get facebook avatar");
    return;
  }
  facebook->GetProfilePicture(
      WhileAlive(this, [this](const std::shared_ptr<Texture>& picture) { OnAvatarTextureLoaded(picture); }),
      ProfilePictureType::Large);
}

void UserAvatars::OnAvatarTextureLoaded(const std::shared_ptr<Texture>& picture) {
  if (!picture) {
    Services::Log()->Info("avatar texture is null");
    return;
  }
  Picture pixels = *picture->Pixels();
  // A width of 1200 is halved to 600 and 300, stops there because 300 is below 512, and is then
  // sampled to 256 by 256. Pictures up to 256 wide are sent in their own size.
  if (pixels.Width() > UploadedAvatarSide) {
    while (pixels.Width() >= 2 * UploadedAvatarSide) pixels = pixels.Halved();  // smoother than skipping pixels
    pixels = TextureScaler::Point(pixels, UploadedAvatarSide, UploadedAvatarSide);
  }
  const auto report = [this](const std::shared_ptr<Sprite>& sprite) {
    // Calls a copy, so the callback may replace the stored one while it runs.
    if (const OnAvatarUploaded callback = _onAvatarUploaded) callback(sprite != nullptr, sprite);
  };
  // Records which picture the upload replaces, and must do so before the server can change the
  // timestamp. GetAvatar compares against it.
  _replaced = {MyPlayerId(), GetAvatarTimestamp(MyPlayerId())};
  _uploaded = std::make_shared<Sprite>(std::make_shared<Texture>(pixels));
  report(_uploaded);
  const auto onFinish = WhileAlive(this, [this, report](bool isSuccess) {
    // Cleared before the player event is raised below, or GetAvatar would hand out the rejected
    // picture again.
    if (!isSuccess) _uploaded = nullptr;
    report(nullptr);
    if (isSuccess) return;
    ErrorNotifier::ShowAlert("I_AVATAR_NOT_UPLOADED");
    Services::Core()->EventsHub->RiseAs(Live().Player);  // the player's avatars return to the old picture
  });
  UploadMyAvatar(pixels, onFinish);
}

void UserAvatars::UploadMyAvatar(const Picture& picture, Finished onFinish) {
  const std::string token = GameServices::LocalData()->Token->Get();
  const char* problem = picture.IsEmpty() ? "cannot upload null avatar texture"
                        : token.empty()   ? "cannot upload avatar, empty token"
                                          : nullptr;
  if (problem != nullptr) {
    Services::Log()->Warning(problem);
    // Called before this method returns, so the caller must have its state ready beforehand.
    if (onFinish) onFinish(false);
    return;
  }

  const GameSettings settings = Settings();
  HttpRequest upload =
      RequestTo(GameServices::Game()->ServerActions->GetServerUrl() + "api/uploadavatar/", settings.AvatarsUpload);
  upload.UserName = settings.AvatarsUploadUserName;
  upload.Password = settings.AvatarsUploadPassword;
  upload.HasSecrets = true;
  upload.Parts = {{.Name = "file", .Content = picture.EncodePng()}, {.Name = "token", .Content = token}};
  Services::Log()->Info("sending user avatar to: " + upload.Url);
  const HttpCall call = HttpClient::Shared().Send(std::move(upload));
  call.Response.Then(
      this, [onFinish, neglected = settings.AvatarsUpload.NeglectStatusCodes](const HttpResponse& response) {
        if (onFinish) onFinish(response.IsSuccess());
        if (response.IsSuccess()) {
          GameServices::Game()->ServerActions->VoidMessage();
          return;
        }
        const std::string reason = Format("cannot upload avatar: {0}", response.Error);
        // No answer at all, or a status that the settings list as negligible, is logged as
        // information only. The player's alert does not depend on this; it comes from onFinish.
        const bool isMinor = response.StatusCode == 0 || std::ranges::count(neglected, response.StatusCode) > 0;
        isMinor ? Services::Log()->Info(reason) : Services::Log()->Warning(reason);
      });
}

}  // namespace Zemlo
