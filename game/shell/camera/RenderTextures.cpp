/*
 * Gives texture cameras a texture to draw into and shows that same texture in images. The three
 * components differ in how long the link lasts: from first use until disabling, from Awake to
 * OnDestroy, or from each enabling to the next disabling. Passing a null texture undoes a link,
 * which clears the cameras' target and disables the images.
 */
#include "game/shell/camera/RenderTextures.h"

#include "engine/ui/Screen.h"

namespace Zemlo {

ENUM(RenderTextureSize, FullScreen, HalfScreen);

TYPE(TemporaryRenderTexture, Component) {
  Field("_camera", &TemporaryRenderTexture::_camera);
  // Without an image, enabling the component creates nothing; the texture is then made when
  // RenderTexture is first called.
  Field("_image", &TemporaryRenderTexture::_image).Optional();
  Field("_textureSize", &TemporaryRenderTexture::_textureSize);
}
TYPE(TemporaryRenderTextureImagesList, Component) {
  Field("_camera", &TemporaryRenderTextureImagesList::_camera);
  Field("_images", &TemporaryRenderTextureImagesList::_images);
  Field("_textureSize", &TemporaryRenderTextureImagesList::_textureSize);
}
TYPE(RenderTextureProvider, Component) {
  Field("_cameras", &RenderTextureProvider::_cameras);
  Field("_image", &RenderTextureProvider::_image).Optional();
  Field("_size", &RenderTextureProvider::_size);
}

namespace {

std::shared_ptr<Texture> NewRenderTexture(Vector2 size) {
  // Cuts a length down to whole pixels but keeps at least 1, so 512.9 gives 512, and 0.4 gives 1.
  const auto pixels = [](float length) { return std::max(static_cast<int>(length), 1); };
  return std::make_shared<Texture>(Picture(pixels(size.X), pixels(size.Y)), "render texture");
}

// An image without a texture would draw a solid box, so it is disabled.
void ShowTexture(const Ref<RawImage>& image, const std::shared_ptr<Texture>& texture) {
  if (!image) return;
  image->SetTexture(texture);
  image->SetEnabled(texture != nullptr);
}

}  // namespace

const std::shared_ptr<Texture>& TemporaryRenderTexture::RenderTexture() {
  // Later callers share this texture until OnDisable drops it; the next call then builds a new
  // one.
  if (_renderTexture) return _renderTexture;
  _renderTexture = NewRenderTexture(_textureSize);
  if (_camera) _camera->SetTargetTexture(_renderTexture);
  return _renderTexture;
}

void TemporaryRenderTexture::SetImage(RawImage* image) {
  _image = image;
  // Puts the texture into the new image at once. If the component is not running, its next
  // OnEnable does this.
  if (IsRunning()) OnEnable();
}

void TemporaryRenderTexture::OnEnable() {
  if (_image) ShowTexture(_image, RenderTexture());
}

void TemporaryRenderTexture::OnDisable() {
  ShowTexture(_image, nullptr);
  if (_camera) _camera->SetTargetTexture(nullptr);
  _renderTexture = nullptr;
}

void TemporaryRenderTextureImagesList::Awake() {
  Connect(NewRenderTexture(_textureSize));
}

void TemporaryRenderTextureImagesList::Connect(const std::shared_ptr<Texture>& texture) {
  for (const Ref<RawImage>& image : _images) ShowTexture(image, texture);
  if (_camera) _camera->SetTargetTexture(texture);
}

void RenderTextureProvider::OnEnable() {
  // The size is read at each enabling: a 1080 by 1920 screen gives a texture of 540 by 960 for
  // HalfScreen. A later change of the screen's size has no effect until the component is enabled
  // again.
  Connect(NewRenderTexture(_size == RenderTextureSize::HalfScreen ? Screen::Size() * 0.5f : Screen::Size()));
}

void RenderTextureProvider::Connect(const std::shared_ptr<Texture>& texture) {
  ShowTexture(_image, texture);
  for (const Ref<TextureCamera>& camera : _cameras) {
    if (!camera) continue;
    camera->SetTargetTexture(texture);
    camera->SetEnabled(texture != nullptr);
  }
}

}  // namespace Zemlo
