/*
 * Lets the player pick a picture, crops it to a square and hands it to UserAvatars. One coroutine
 * does all this, and it ends early if nothing was picked, the file cannot be read or there is no
 * cropped picture.
 */
#include "engine/draw/Texture.h"
#include "framework/core/FindService.h"
#include "framework/core/ServiceLocator.h"
#include "game/shell/contracts/services/INativeGallery.h"
#include "game/shell/identity/UserAvatars.h"
#include "game/shell/overlays/ErrorNotifier.h"
#include "game/shell/utils/PictureTransfer.h"
#include "services/platform/IPictureGallery.h"

namespace Halvik {
ENUM(GalleryPermission, Denied, Granted, ShouldAsk);
}

namespace Zemlo {

// Registered as INativeGallery.
class NativeGalleryService : public Component, public INativeGallery {
 public:
  void UploadImageFromGallery() override {
    auto* gallery = FindService<IPictureGallery>();
    // Ignores a tap while an upload is running, so that two pickers are not open at once.
    if (gallery != nullptr && !_upload.IsRunning()) _upload = StartSequence(Upload(*gallery));
  }

 protected:
  void Awake() override {
    if (Services::Initialized()) Services::Core()->AddSceneService<INativeGallery>(this);
  }

 private:
  // Uses nothing of the component, but the gallery has to outlive the waits.
  static Sequence Upload(IPictureGallery& gallery) {
    const PickedPicture picked = co_await gallery.PickPicture();
    Services::Log()->Info(Format("Native gallery permission: {0}", picked.Permission));
    if (picked.Permission != GalleryPermission::Granted) ErrorNotifier::ShowAlert("T_ALLOW_ACCESS_TO_GALLERY");
    // An empty path ends the upload, not the alert above.
    if (picked.Path.empty()) co_return;

    const auto read = [path = picked.Path] { return std::make_shared<Texture>(Picture::Load(path)); };
    const std::shared_ptr<Texture> picture = co_await MakeTexture(read, picked.Path);
    if (!picture) {
      ErrorNotifier::ShowAlert("I_PICTURE_NOT_READABLE");
      co_return;
    }
    const std::shared_ptr<Texture> cropped = co_await gallery.CropToSquare(picture);
    // Looked up only after the waits, because services can change while the player is choosing.
    auto* avatars = FindService<UserAvatars>();
    if (cropped && avatars != nullptr) avatars->OnAvatarTextureLoaded(cropped);
  }

  SequenceHandle _upload;
};

TYPE(NativeGalleryService, Component) {}

}  // namespace Zemlo
