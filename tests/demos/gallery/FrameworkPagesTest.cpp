/*
 * Plays scripts on gallery pages through ViewGallery and checks panels, texts and lists. Most
 * checks are expect lines inside the scripts; Panels and Device also look at a service or the
 * scene after the script has ended. The steps of a script depend on each other: a wait for a panel
 * or an object comes before the lines that use it.
 */
#include "framework/ui/panels/IPanelsManager.h"
#include "tests/demos/gallery/ViewGallery.h"

namespace Halvik {

TEST_F(ViewGallery, Panels) {
  // Escape takes the top panel off the stack: Shop, Battle, News becomes Shop, Battle, and the
  // next Escape leads back to the shop. The queue then shows the gift, the news and the hint one
  // after another, each after the one before it was closed.
  Play("GalleryPanels", R"(
      wait panel GalleryHome
      wait 0.5
      picture home
      tap shop
      wait panel GalleryShop
      wait 0.5
      picture shop
      tap battle
      wait panel GalleryBattle
      wait 0.5
      tap news
      wait panel GalleryNews
      wait 0.5
      expect text stack "Stack: Shop, Battle, News"
      picture popup
      key Escape
      wait 0.5
      expect text stack "Stack: Shop, Battle"
      key Escape
      wait panel GalleryShop
      wait 0.5
      tap home
      wait panel GalleryHome
      wait 0.5
      tap queue
      wait panel GalleryGift
      wait 0.5
      tap ok
      wait panel GalleryNews
      wait 0.5
      tap ok
      wait panel GalleryHint
      wait 0.5
      picture hint
      tap around
      wait 0.5
      picture end)");
  // After the tap around the hint, the queue must have left nothing above the home panel.
  EXPECT_EQ(Core->GetService<IPanelsManager>()->GetCurrentPanel()->Type(), "GalleryHome");
}

TEST_F(ViewGallery, Switches) {
  Play("GallerySwitches", R"(
      expect text words "Nothing can shake me"
      picture calm
      tap angry
      wait 0.3
      expect text words "Once more, and harder"
      picture angry)");
}

TEST_F(ViewGallery, Widgets) {
  // Choosing a row must also close the list, which is seen in the text of said.
  Play("GalleryWidgets", R"(
      tap ice
      wait 1
      picture widgets
      tap narrow
      tap box
      wait 0.5
      expect text said "The list is open"
      picture narrow
      tap "row[2]"
      expect text caption "Guild master"
      expect text said "The list is closed")");
}

TEST_F(ViewGallery, Numbers) {
  // These formats are set before Play creates the page that uses them. They can be nested: T_DAYS
  // turns 2 into "2 days", and T_AGO_FORMATTED turns that into "2 days ago".
  Localization->Texts = {{"GENERIC_DAYS_FORMAT", "{0}d"},
                         {"GENERIC_HOURS_FORMAT", "{0}h"},
                         {"T_DAYS", "{0} days"},
                         {"T_AGO_FORMATTED", "{0} ago"}};
  Play("GalleryNumbers", R"(
      expect text short "12.35k"
      tap one
      expect text coins "1 coin"
      tap many
      expect text short "1.24M"
      expect text long "1 234 567"
      tap days
      wait 0.3
      expect text formatted "2d 4h"
      expect text ago "2 days ago"
      picture numbers)");
}

TEST_F(ViewGallery, Lists) {
  // A sideways drag on the members list must switch to tab 1, although the drag starts on a list.
  Play("GalleryLists", R"(
      wait 0.2
      picture lists
      tap join
      wait 0.2
      drag members 0 500 0.2
      wait 1.5
      picture joined
      drag members -500 20 0.15
      wait 0.5
      expect text heard "Heard: Lists, tab 1"
      picture cards
      tap toChat
      wait 0.5
      expect text heard "Heard: Lists, tab 2"
      picture chat)");
}

TEST_F(ViewGallery, Grids) {
  Play("GalleryGrids", R"(
      wait 0.2
      picture grid
      drag ranking 0 700 0.1
      wait 3
      picture grid-scrolled)");
}

TEST_F(ViewGallery, Album) {
  // Two taps on kinds reduce 600 heroes to 200. The object spawned 2 then shows Goblin 5, so the
  // number in an object's name does not tell which hero it holds.
  Play("GalleryAlbum", R"(
      expect text count "600 heroes"
      tap "kinds/spawned 2"
      tap "kinds/spawned 5"
      expect text count "200 heroes"
      expect text "heroes/spawned 2/hero/name" "Goblin 5"
      tap "heroes/spawned 2/touch"
      wait 0.2
      picture album)");
}

TEST_F(ViewGallery, Tabs) {
  // Indexes in brackets start at zero, so GalleryDot[2] is the third dot and leads to Pirate 3.
  Play("GalleryTabs", R"(
      wait 0.2
      drag list 0 -500 0.4
      wait object rows/GalleryFighter[9]
      wait 0.5
      picture pulled
      tap toPages
      wait 0.2
      drag strip -150 0 0.6
      tap GalleryDot[2]
      expect text one/name "Pirate 3"
      picture pages
      tap toSizes
      wait 0.2
      tap more
      wait 0.2
      picture sizes)");
}

TEST_F(ViewGallery, Progress) {
  Play("GalleryProgress", R"(
      tap some
      tap much
      drag value/knob 400 0 0.3
      wait 0.3
      picture progress
      wait 2
      expect text levels "Two levels done")");
}

TEST_F(ViewGallery, Device) {
  Play("GalleryDevice", R"(
      tap player
      type "Ala"
      key Enter
      type "Never give up, not even when the last tower has fallen"
      drag swipes 200 20 0.2
      expect text way "Right"
      tap take
      tap ownLink
      wait object toast
      wait 0.3
      picture device
      wait 2)");
  // The wait at the end of the script gives the toast time to go away. Find must still return it,
  // since it is hidden and not destroyed, and its width can still be measured.
  const SceneObject& toast = *Root->Find("GalleryDevice/safe/toast");
  EXPECT_FALSE(toast.IsActive());
  EXPECT_GT(toast.Rect().Width(), 400);
  EXPECT_LT(Root->Find("GalleryDevice/safe/page/banner/room/echo")->Rect().Scale().X, 0.9f);
}

}  // namespace Halvik
