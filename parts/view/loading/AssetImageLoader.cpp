/*
 * Shows the picture for an id and tells the caller when that is done. Setup stores the id with a
 * new promise, UpdateImage starts the load or shows the default, and Settle resolves the promise.
 */
#include "parts/view/loading/AssetImageLoader.h"

#include <utility>

#include "engine/base/Type.h"
#include "framework/assets/views/AssetImage.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/switches/MultiSwitch.h"

namespace Parts {

TYPE(AssetImageLoader, Component) {
  Field("_id", &AssetImageLoader::_id);
  Field("_image", &AssetImageLoader::_image);
  Field("_defaultImage", &AssetImageLoader::_defaultImage).Optional();
}

Promise<> AssetImageLoader::Setup(std::uint64_t id) {
  _id = id;
  const Promise<> shown;
  // The new promise is in place before UpdateImage, which settles at once when it shows the
  // default.
  const std::optional<Promise<>> earlier = std::exchange(_promise, shown);
  UpdateImage();
  if (earlier) earlier->Resolve();  // done last because its callbacks may call Setup again
  return shown;
}

void AssetImageLoader::UpdateImage() {
  const bool showsDefault = _id == DEFAULT_IMAGE_ID && _defaultImage;
  if (_defaultImage && _defaultImage->State() != static_cast<int>(showsDefault)) _defaultImage->SetState(showsDefault);
  if (!_image || showsDefault) {
    if (_image) _image->Clear();
    Settle();
    return;
  }
  _image->LoadAssetAsync(_id, WhileAlive(this, [this, id = _id](const std::shared_ptr<Sprite>&) {
                           // A load that ends after another id was set must not resolve the newer
                           // promise.
                           if (id == _id) Settle();
                         }));
}

void AssetImageLoader::Settle() {
  if (const auto promise = std::exchange(_promise, std::nullopt)) promise->Resolve();
}

}  // namespace Parts
