/*
 * Drives the demos of the feature views: pictures that load after a wait, home icons that vanish
 * when tapped, and a drawer that slides away and back. A tap on an icon removes its errand from
 * the list in GalleryIcons and then refreshes the icons from what is left.
 */
#include "demos/gallery/pages/GalleryFeatures.h"

#include <array>

#include "engine/base/Type.h"
#include "engine/ui/Sprites.h"
#include "engine/ui/graphic/Image.h"
#include "parts/view/layout/Followers.h"

namespace Parts {

TYPE(GalleryPicture, Component) {
  Field("_image", &GalleryPicture::_image);
  Field("_seconds", &GalleryPicture::_seconds);
  Field("_nextId", &GalleryPicture::_nextId);
}
TYPE(GalleryLoading, Component) {
  Field("_parts", &GalleryLoading::_parts);
  Handler("Load", &GalleryLoading::Load);
}
TYPE(GalleryIcon, Component) {
  Handler("Tap", &GalleryIcon::Tap);
}
TYPE(GalleryIcons, HomeIconsManagerBase) {
  Handler("Reset", &GalleryIcons::Reset);
}
TYPE(GalleryDrawer, Component) {
  Handler("Toggle", &GalleryDrawer::Toggle);
}

Promise<> GalleryPicture::Load() {
  const Promise<> shown;
  // Shown until Fetch puts the picture in its place.
  _image->SetSprite(Sprites::Find("icons/hourglass"));
  StartSequence(Fetch(shown));
  return shown;
}

Sequence GalleryPicture::Fetch(Promise<> shown) {
  static constexpr std::array Pictures{"heroes/hero_queen", "heroes/hero_viking", "heroes/hero_wizard",
                                       "heroes/hero_robot", "heroes/hero_ranger"};
  co_await Seconds(_seconds);
  // The index wraps round the five pictures. From the default of 1, the first load shows the
  // viking and the fifth shows the queen.
  _image->SetSprite(Sprites::Find(Pictures[_nextId++ % Pictures.size()]));
  // Resolved after the sprite is set, so whoever waits on the promise from Load finds the picture
  // in place.
  shown.Resolve();
}

void GalleryIcon::Setup(const GalleryErrand& data, std::function<void()> refresh) {
  Host().GetComponent<Image>()->SetSprite(Sprites::Find(data.Picture));
  // A copy of the callback, so it does not depend on the errand that it erases.
  _finish = data.Finish;
  _refresh = std::move(refresh);
}

void GalleryIcon::Tap() {
  // Must come before the refresh, or the icon would be built again from an errand that is still
  // listed.
  _finish();
  const auto refresh = _refresh;  // copied because the call runs Setup again
  refresh();
}

void GalleryIcons::Reset() {
  _errands.clear();
  for (const char* picture : {"icons/gift", "icons/mail", "icons/quest", "icons/treasure_chest"}) {
    const auto finish = [this, picture] {
      std::erase_if(_errands, [picture](const GalleryErrand& errand) { return errand.Picture == picture; });
    };
    // The icons keep this callback, so WhileAlive guards the captured pointer to the manager.
    _errands.push_back({picture, WhileAlive(this, finish)});
  }
  Refresh();
}

void GalleryDrawer::Toggle() {
  // Flipped first, so the first toggle moves the drawer to 0.8 and the second moves it back to 0.
  _isAway = !_isAway;
  Host().GetComponent<LeftOffsetNormalized>()->AnimateOffset(_isAway ? 0.8f : 0, 0.5f, Ease::InOutCubic);
}

}  // namespace Parts
