/*
 * Lets the player pick a picture file from a folder through a dialog, and crop a picture to a
 * square through a second one. The two steps are independent: picking returns a path, while
 * cropping takes a loaded texture and returns a new one.
 */
#include "platform/LocalPictureGallery.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/Texture.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/files/FileStorageExtensions.h"
#include "platform/TestDialog.h"

namespace Halvik {

namespace {

const std::string GalleryFolder = "gallery";

// A smiling face, off the centre of a wide picture.
Picture DrawTestFace() {
  constexpr Pixel Skin{255, 206, 150, 255}, Ink{64, 40, 24, 255};
  Picture face(480, 320, {36, 148, 164, 255});
  for (int y = 0; y < face.Height(); ++y) {
    for (int x = 0; x < face.Width(); ++x) {
      const double fromCentre = std::hypot(x - 200, y - 160);
      // Taking the absolute distance from x = 200 mirrors one eye to both sides, with centres at x
      // = 156 and x = 244.
      const bool isEye = std::hypot(std::abs(x - 200) - 44, y - 130) < 14;
      // The mouth is the part below row 180 of a ring around the face's centre, with radii between
      // 68 and 84.
      const bool isMouth = y > 180 && std::abs(fromCentre - 76) < 8;
      if (fromCentre < 130) face.At(x, y) = isEye || isMouth ? Ink : Skin;
    }
  }
  return face;
}

std::vector<std::string> ListGallery(IFileStorage& storage) {
  // The test picture is written only if the folder is absent, so a folder that was emptied by hand
  // stays empty.
  if (!storage.DirectoryExists(GalleryFolder)) {
    SaveFile(storage, GalleryFolder + "/portrait.png", DrawTestFace().EncodePng());
  }
  auto paths = storage.GetAllFilesInDirectory(GalleryFolder, false).value_or(std::vector<std::string>());
  // Sorted so that the choices do not depend on the order in which the storage lists the files.
  std::ranges::sort(paths);
  return paths;
}

}  // namespace

Promise<PickedPicture> LocalPictureGallery::PickPicture() {
  const std::shared_ptr<IFileStorage> storage = Services::Core()->FileStorage;
  std::vector<TestDialog::Choice> choices;
  for (const std::string& path : ListGallery(*storage)) {
    const std::string name = path.substr(path.rfind('/') + 1);
    choices.push_back({name, name});
  }
  choices.push_back({"deny", "Do not allow access"});
  const auto answered =
      TestDialog::Show("Choose a picture", "From " + storage->GetAbsolutePath(GalleryFolder), choices);
  return answered.Then([storage](const TestDialog::Answer& answer) -> PickedPicture {
    if (answer == "deny") return {GalleryPermission::Denied, ""};
    // Closing the dialog is not a refusal: access counts as granted and the path is empty.
    return {GalleryPermission::Granted, answer ? storage->GetAbsolutePath(GalleryFolder, *answer) : ""};
  });
}

Promise<std::shared_ptr<Texture>> LocalPictureGallery::CropToSquare(std::shared_ptr<Texture> picture) {
  const auto answered = TestDialog::Show("Crop the picture", "Which part should be kept?",
                                         {{"start", "Left or top"}, {"middle", "Middle"}, {"end", "Right or bottom"}});
  return answered.Then([picture](const TestDialog::Answer& answer) -> std::shared_ptr<Texture> {
    if (!answer) return nullptr;
    const std::shared_ptr<const Picture> pixels = picture->Pixels();
    const int side = std::min(pixels->Width(), pixels->Height());
    const int rest = std::max(pixels->Width(), pixels->Height()) - side;
    // The offset runs along the longer side. A picture of 480 by 320 has side 320 and rest 160, so
    // the square starts at x = 0, 80 or 160. For a square picture rest is 0, and the three answers
    // give the same result.
    const int start = *answer == "start" ? 0 : *answer == "middle" ? rest / 2 : rest;
    const bool isWide = pixels->Width() > pixels->Height();
    return std::make_shared<Texture>(pixels->Part(isWide ? start : 0, isWide ? 0 : start, side, side));
  });
}

}  // namespace Halvik
