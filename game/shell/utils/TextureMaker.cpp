/*
 * Builds textures on a background thread and delivers them on the main one. Errors thrown by the
 * decoder end in MakeTexture, which logs them and resolves with null, so callers have to check for
 * null only.
 */
#include "game/shell/utils/TextureMaker.h"

#include "engine/draw/BoundedPng.h"
#include "engine/draw/Texture.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/threads/IBackgroundWorker.h"

namespace Zemlo {

Promise<std::shared_ptr<Texture>> MakeTexture(std::function<std::shared_ptr<Texture>()> make, std::string_view name) {
  const Promise<std::shared_ptr<Texture>> made;
  auto run = [made, make = std::move(make), name = std::string(name)](IDispatcher& dispatcher, IThreadRun&) {
    // Stays null if `make` throws, and is then delivered like any other result.
    std::shared_ptr<Texture> texture;
    try {
      texture = make();
    } catch (const std::exception& error) {
      Services::Log()->Info(Format("{0}: {1}", name, error.what()));
    }
    dispatcher.TryExecuteOnMainThreadAsync([made, texture] { made.Resolve(texture); });
  };
  // A job that was not accepted never reaches the Resolve above, so the promise is settled here.
  if (!Services::Core()->BackgroundWorker->TryExecuteOnBackgroundThread(std::move(run), name)) made.Resolve(nullptr);
  return made;
}

std::shared_ptr<Texture> DecodeTexture(std::string_view png) {
  auto texture = std::make_shared<Texture>(DecodeBoundedPng(png));
  texture->Half()->Half();  // otherwise the main thread builds the mip levels when it first draws the picture small
  return texture;
}

}  // namespace Zemlo
