#pragma once

#include "parts/view/loading/IsLoadedElements.h"
#include "parts/view/widgets/HomeIconsManager.h"

namespace Engine {
class Image;
}

// Components for the gallery's feature views page.

namespace Parts {

// An image that simulates a slow download. Its view waits for it to load.
class GalleryPicture : public IsLoadedElementBase {
 public:
  Promise<> Load() override;

 private:
  friend struct GalleryPictureType;
  Sequence Fetch(Promise<> shown);

  Ref<Image> _image;
  float _seconds = 0;
  std::uint64_t _nextId = 1;
};

class GalleryLoading : public Component {
 private:
  friend struct GalleryLoadingType;
  void Load() { _parts.Load(); }

  IsLoadedElements _parts;
};

// A home screen entry that stays until it is tapped.
struct GalleryErrand {
  std::string Picture;
  std::function<void()> Finish;
};

class GalleryIcon : public Component, public IHomeIcon<GalleryErrand> {
 public:
  void Setup(const GalleryErrand& data, std::function<void()> refresh) override;

 private:
  friend struct GalleryIconType;
  void Tap();

  std::function<void()> _finish;
  std::function<void()> _refresh;
};

class GalleryIcons : public HomeIconsManager<GalleryIcon, GalleryErrand> {
 protected:
  void OnEnable() override { Reset(); }
  std::vector<GalleryErrand> GetData() const override { return _errands; }

 private:
  friend struct GalleryIconsType;
  void Reset();

  std::vector<GalleryErrand> _errands;
};

// Slides the drawer on this object in and out.
class GalleryDrawer : public Component {
 private:
  friend struct GalleryDrawerType;
  void Toggle();

  bool _isAway = false;
};

}  // namespace Parts
