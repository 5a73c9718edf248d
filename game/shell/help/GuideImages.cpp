/*
 * Fetches pictures by name through three stages: the memory cache, the storage folder and the
 * server. GetGraphic answers from the cache or queues a request, and GenerateNextImage works
 * through the queue until it is empty. The request in progress stays at the front, so later calls
 * for the same name join it and share one load. OnImageLoaded takes it off and hands the result to
 * its images and callbacks.
 */
#include "game/shell/help/GuideImages.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/graphic/Image.h"
#include "framework/core/FindService.h"
#include "framework/core/device/DevicePerformanceProfile.h"
#include "framework/core/files/FileStorageExtensions.h"
#include "game/flow/GameServices.h"
#include "game/flow/GameSettings.h"
#include "game/model/Root.h"
#include "game/model/session/Setup.h"
#include "game/shell/utils/PictureTransfer.h"

namespace Zemlo {

namespace {

// Such a name needs no escaping in an address either.
bool IsPlainFileName(std::string_view name) {
  // Slashes are not in the list and a leading dot is refused, so a name cannot lead out of the
  // folder: "dice.png" passes, "../dice.png" and "a/b.png" do not.
  constexpr std::string_view letters = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789_-.";
  return !name.empty() && !name.starts_with('.') && name.find_first_not_of(letters) == name.npos;
}

RestClientConfig DownloadSettings() {
  const auto* settings = FindService<GameSettings>();
  return settings == nullptr ? RestClientConfig() : settings->MessagesAssetsDownload;
}

void LogFailedDownload(const HttpResponse& response, const std::string& uri, const RestClientConfig& config) {
  ILogger& log = *Services::Log();
  // Reached for a response that counts as success but has a status other than 200.
  if (response.IsSuccess()) {
    log.Info(Format("message image not downloaded, status code: {0}\nerror: {1}", response.StatusCode, response.Error));
  } else if (response.StatusCode == 0 || std::ranges::count(config.NeglectStatusCodes, response.StatusCode) > 0) {
    log.Info(Format("cannot download message image\nuri: {0}\nexception:\n{1}", uri, response.Error));
  } else {
    log.Warning("cannot download message image", {"uri: " + uri, response.Error});
  }
}

}  // namespace

void GuideImages::GetGraphic(const std::string& name, Image* image, OnFinish onFinish) {
  if (image == nullptr) return;
  // Withdraws the image from earlier requests, even if the new name is refused below, so that a
  // late picture cannot overwrite the newer choice. Those requests still load and still run their
  // callbacks.
  for (GuideImageRequest& request : _renderRequests) std::erase(request.Destinations, Ref(image));
  if (!IsPlainFileName(name)) {
    Services::Log()->Warning("not the name of a message image", {name});
    if (onFinish) onFinish(nullptr);
    return;
  }
  // On a cache hit the callback runs before this method returns, so callers have to be ready for
  // it.
  if (const std::shared_ptr<Sprite> sprite = _cache.TryGet(name)) {
    image->SetSprite(sprite);
    image->SetNativeSize();
    if (onFinish) onFinish(sprite);
    return;
  }
  auto request = std::ranges::find(_renderRequests, name, &GuideImageRequest::Key);
  if (request == _renderRequests.end()) request = _renderRequests.insert(request, {name, {}, {}});
  request->Destinations.emplace_back(image);
  if (onFinish) request->Callbacks.push_back(std::move(onFinish));
  // One loop serves the whole queue; a running one finds the new request by itself.
  if (!_loading.IsRunning()) _loading = StartSequence(GenerateNextImage());
}

std::string GuideImages::PathOf(const std::string& name) const {
  return std::string(DIR()) + "/" + name;
}

Sequence GuideImages::GenerateNextImage() {
  while (!_renderRequests.empty()) {
    const std::string name = _renderRequests.front().Key;
    std::shared_ptr<Texture> texture = co_await LoadFromFile(name);
    // Download fills the local texture through a reference, which stays valid because this
    // sequence waits for it. If it remains null, the request still ends in OnImageLoaded.
    if (!texture) co_await Download(name, texture);
    OnImageLoaded(texture);
  }
}

// A damaged file is deleted, so that it is downloaded again.
Promise<std::shared_ptr<Texture>> GuideImages::LoadFromFile(const std::string& name) const {
  const std::shared_ptr<IFileStorage> storage = Services::Core()->FileStorage;
  const std::string path = PathOf(name);
  if (!storage || !storage->FileExists(path)) return Promise<std::shared_ptr<Texture>>::Resolved(nullptr);
  Services::Log()->Info("player message image: loading from file: " + name);
  // Holds copies of the storage and path, so it does not depend on the locals of this call.
  const auto load = [storage, path] {
    std::exception_ptr error;
    const std::optional<std::string> file = LoadFile(*storage, path, error);
    try {
      return DecodeTexture(file.value_or(""));
    } catch (...) {
      storage->RemoveFile(path);
      throw;
    }
  };
  return MakeTexture(load, "loading player message " + name);
}

Sequence GuideImages::Download(std::string name, std::shared_ptr<Texture>& texture) const {
  const Root& root = Live();
  std::string uri = root.Setup ? root.Setup->AssetsUrl.Value() : "";
  if (uri.empty()) {
    Services::Log()->Info("missing messages assets url");
    co_return;
  }
  // Cuts trailing slashes so that exactly one joins the parts: "cdn/img//" and "dice.png" give
  // "cdn/img/dice.png".
  uri.erase(uri.find_last_not_of('/') + 1);
  uri += "/" + name;
  Services::Log()->Info("messages assets: downloading: " + uri);

  const RestClientConfig config = DownloadSettings();
  const HttpCall call = HttpClient::Shared().Send(RequestTo(uri, config));
  const HttpResponse response = co_await call.Response;
  if (!response.IsSuccess() || response.StatusCode != 200) {
    LogFailedDownload(response, uri, config);
    co_return;
  }
  const auto store = [storage = Services::Core()->FileStorage, path = PathOf(name), file = response.Body] {
    // Decodes before saving, so data on which decoding throws is never written to the folder.
    std::shared_ptr<Texture> decoded = DecodeTexture(file);
    if (storage) SaveFile(*storage, path, file);
    return decoded;
  };
  texture = co_await MakeTexture(store, "storing player message " + name);
}

void GuideImages::OnImageLoaded(const std::shared_ptr<Texture>& texture) {
  // Taken out of the queue before the callbacks run, because a callback may call GetGraphic and
  // change the queue.
  const GuideImageRequest request = std::move(_renderRequests.front());
  _renderRequests.pop_front();
  std::shared_ptr<Sprite> sprite;
  if (texture) {
    sprite = std::make_shared<Sprite>(texture);
    // On devices with little memory sprites are not cached, and a repeated request reads the
    // stored file again.
    if (DevicePerformanceProfile().GetMemoryProfile() != DeviceMemory::Low) _cache.Add(request.Key, sprite);
    for (const Ref<Image>& image : request.Destinations) {
      // An image may have been destroyed while its picture was loading.
      if (image) image->SetSprite(sprite);
    }
  }
  // Callbacks also run after a failure, with a null sprite.
  for (const OnFinish& callback : request.Callbacks) callback(sprite);
}

void GuideImages::RemoveOldImages() {
  const std::shared_ptr<IFileStorage> storage = Services::Core()->FileStorage;
  if (!storage || !storage->DirectoryExists(std::string(DIR()))) return;
  std::vector<std::string> kept;
  for (const std::string& name : GetImages()) kept.push_back(PathOf(name));
  // If the folder cannot be listed, the kept paths stand in for the listing; each of them is found
  // below, so nothing is deleted.
  for (const std::string& path : storage->GetAllFilesInDirectory(std::string(DIR()), false).value_or(kept)) {
    if (std::ranges::count(kept, path) == 0) storage->RemoveFile(path);
  }
}

}  // namespace Zemlo
