#include "engine/base/Type.h"
#include "framework/core/FindService.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/shell/contracts/services/INativeGallery.h"

namespace Zemlo {

// Lets the player choose a picture of the device as the avatar.
class UploadLocalFileButton : public Component {
  friend struct UploadLocalFileButtonType;

  void OnEnable() override { _switch->SetState(FindService<INativeGallery>() != nullptr); }
  void UploadLocalPhoto() {
    if (auto* gallery = FindService<INativeGallery>()) gallery->UploadImageFromGallery();
  }

  Ref<MultiSwitch> _switch;
};

TYPE(UploadLocalFileButton, Component) {
  Field("_switch", &UploadLocalFileButton::_switch);
  Handler("UploadLocalPhoto", &UploadLocalFileButton::UploadLocalPhoto);
}

}  // namespace Zemlo
