#pragma once

#include <memory>
#include <vector>

#include "engine/ui/graphic/RawImage.h"
#include "game/shell/camera/TextureCamera.h"

// Components that connect texture cameras to the images that show their pictures.

namespace Zemlo {

// Holds a texture while it is enabled.
class TemporaryRenderTexture : public Component {
 public:
  // Creates the texture on first use and makes it the camera's target.
  const std::shared_ptr<Texture>& RenderTexture();
  void SetImage(RawImage* image);

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct TemporaryRenderTextureType;

  Ref<TextureCamera> _camera;
  Ref<RawImage> _image;
  Vector2 _textureSize{512, 512};

  std::shared_ptr<Texture> _renderTexture;
};

// Shows one texture in several images for as long as it exists.
class TemporaryRenderTextureImagesList : public Component {
 protected:
  void Awake() override;
  void OnDestroy() override { Connect(nullptr); }

 private:
  friend struct TemporaryRenderTextureImagesListType;

  void Connect(const std::shared_ptr<Texture>& texture);

  Ref<TextureCamera> _camera;
  std::vector<Ref<RawImage>> _images;
  Vector2 _textureSize{512, 512};
};

enum class RenderTextureSize { FullScreen = 0, HalfScreen = 1 };

// Runs its cameras into a texture of the screen's size while it is enabled.
class RenderTextureProvider : public Component {
 protected:
  void OnEnable() override;
  void OnDisable() override { Connect(nullptr); }

 private:
  friend struct RenderTextureProviderType;

  void Connect(const std::shared_ptr<Texture>& texture);

  std::vector<Ref<TextureCamera>> _cameras;
  Ref<RawImage> _image;
  RenderTextureSize _size = RenderTextureSize::FullScreen;
};

}  // namespace Zemlo
