#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Component.h"
#include "framework/core/ICustomService.h"
#include "game/shell/utils/SpriteCache.h"

namespace Engine {
class Image;
class Texture;
}  // namespace Engine

namespace Zemlo {

// Loads the pictures of help texts from the server's assets address, one at a time, and keeps them in a folder of the
// data folder. Subclasses register themselves as a service.
class GuideImages : public Component, public ICustomService {
 public:
  using OnFinish = std::function<void(const std::shared_ptr<Sprite>& sprite)>;  // null if it cannot be loaded

  // Shows the picture in `image`, which must not be null, as soon as it is loaded. A later call for the same image
  // replaces an earlier one. Only plain file names are accepted, because the name comes from a text.
  void GetGraphic(const std::string& name, Image* image, OnFinish onFinish);
  // Deletes the stored pictures that GetImages does not name.
  void RemoveOldImages();

 protected:
  virtual std::string_view DIR() const = 0;
  virtual std::vector<std::string> GetImages() const = 0;

 private:
  struct GuideImageRequest {
    std::string Key;
    std::vector<Ref<Image>> Destinations;
    std::vector<OnFinish> Callbacks;
  };

  std::string PathOf(const std::string& name) const;
  Sequence GenerateNextImage();
  Promise<std::shared_ptr<Texture>> LoadFromFile(const std::string& name) const;
  Sequence Download(std::string name, std::shared_ptr<Texture>& texture) const;
  void OnImageLoaded(const std::shared_ptr<Texture>& texture);

  SpriteCache _cache;
  std::deque<GuideImageRequest> _renderRequests;  // the first one is being loaded
  SequenceHandle _loading;
};

}  // namespace Zemlo
