/*
 * Prepares picture downloads and moves the making of textures off the main thread. RequestTo
 * copies the timeout and retry rules from the config and caps the response size. MakeTexture runs
 * a function such as a call of DecodeTexture on the background worker and hands the result back
 * through a promise.
 */
#include "game/shell/utils/PictureTransfer.h"

#include "engine/base/Format.h"
#include "engine/draw/Texture.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/threads/IBackgroundWorker.h"
#include "game/flow/GameSettings.h"

namespace Zemlo {

HttpRequest RequestTo(std::string url, const RestClientConfig& config) {
  HttpRequest request;
  request.Url = std::move(url);
  request.Timeout = std::chrono::seconds(config.TimeoutSeconds);
  request.Retries = config.Retries;
  request.RetryDelay = std::chrono::seconds(config.RetrySecondsDelay);
  request.MaxResponseSize = LargestPictureFile;
  return request;
}

Promise<std::shared_ptr<Texture>> MakeTexture(std::function<std::shared_ptr<Texture>()> make, std::string_view name) {
  const Promise<std::shared_ptr<Texture>> made;
  // The name is copied because the view's text may be gone by the time the job runs.
  auto run = [made, make = std::move(make), name = std::string(name)](IDispatcher& dispatcher, IThreadRun&) {
    std::shared_ptr<Texture> texture;
    try {
      texture = make();
    } catch (const std::exception& error) {
      Services::Log()->Info(Format("{0}: {1}", name, error.what()));
    }
    // Resolving on the main thread lets the promise's callbacks run there.
    dispatcher.TryExecuteOnMainThreadAsync([made, texture] { made.Resolve(texture); });
  };
  // If the worker does not take the job, nothing else would resolve the promise.
  if (!Services::Core()->BackgroundWorker->TryExecuteOnBackgroundThread(std::move(run), name)) made.Resolve(nullptr);
  return made;
}

std::shared_ptr<Texture> DecodeTexture(std::string_view png, std::uint32_t maxSide) {
  return Texture::FromPng(std::string(png), {}, maxSide);
}

}  // namespace Zemlo
