/*
 * Runs three gallery scenes through scripts of taps, waits, text checks and pictures. Play takes a
 * scene name and the script; each step builds on the state left by the steps before it, so their
 * order and the waits matter.
 */
#include "tests/framework/ui/gallery/ViewGallery.h"

namespace Parts {

// The amount is still 100 at 0.55 after the tap, when flying.png is taken, and is expected to be
// 150 after 2 more.
TEST_F(ViewGallery, Rewards) {
  Play("GalleryViews", R"(
      wait panel GalleryRewards
      wait 0.5
      expect text amount "100"
      tap some
      wait 0.55
      expect text amount "100"
      picture flying.png
      wait 2
      expect text amount "150"
      tap key
      expect text keysAmount "40"
      tap up
      wait 0.3
      picture rolling.png
      tap what
      wait 0.2
      picture tooltip.png
      tap chest
      wait 0.2
      picture items.png
      wait 5
      expect text number "12500"
      picture rewards.png)");
}

TEST_F(ViewGallery, Features) {
  Play("GalleryFeatures", R"(
      tap load
      wait 0.6
      expect text state "Loading"
      picture loading.png
      expect text state "Ready"
      tap icon[1]
      tap slide
      wait 0.4
      tap ring
      wait 0.1
      picture features.png)");
}

TEST_F(ViewGallery, Scenes) {
  Play("GalleryScenes", R"(
      wait 0.3
      picture far.png
      tap place
      tap place
      wait 1
      drag place 150 -100 0.3
      tap add
      wait 0.15
      picture close.png
      wait 7
      picture played.png)");
}

}  // namespace Parts
