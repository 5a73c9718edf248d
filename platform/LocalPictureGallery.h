#pragma once

#include "engine/base/Ref.h"
#include "services/platform/IPictureGallery.h"

namespace Halvik {

// Replaces the gallery with a dialog that lists the pictures in the folder "gallery" of the data folder. It puts a test
// picture there on first use: `tap TestDialog/portrait.png`, then `tap TestDialog/middle`.
class LocalPictureGallery : public IPictureGallery, public Tracked {
 public:
  Promise<PickedPicture> PickPicture() override;
  Promise<std::shared_ptr<Texture>> CropToSquare(std::shared_ptr<Texture> picture) override;
};

}  // namespace Halvik
