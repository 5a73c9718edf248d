/*
 * Plays gallery pages with rewards, loading, scenes, menus and zones. The menus page runs once for
 * each row of a table, which gives the script to play and what must be visible afterwards. The
 * zones test adds a model adapter before the page is made, then looks into the opened scene and
 * checks that the same adapter is still in use.
 */
#include "engine/scene/Scenes.h"
#include "framework/ui/panels/PanelsManagerBase.h"
#include "tests/demos/gallery/ViewGallery.h"
#include "tests/parts/view/SmallGame.h"

namespace Parts {

TEST_F(ViewGallery, Rewards) {
  // The amount is still 100 at 0.55 seconds after the tap, when the picture named flying is taken,
  // and 150 two seconds later: the gain is shown with a delay.
  Play("GalleryViews", R"(
      wait panel GalleryRewards
      wait 0.5
      expect text amount "100"
      tap some
      wait 0.55
      expect text amount "100"
      picture flying
      wait 2
      expect text amount "150"
      tap key
      expect text keysAmount "40"
      tap up
      wait 0.3
      picture rolling
      tap what
      wait 0.2
      picture tooltip
      tap chest
      wait 0.2
      picture items
      wait 5
      expect text number "12500"
      picture rewards)");
}

TEST_F(ViewGallery, Features) {
  Play("GalleryFeatures", R"(
      tap load
      wait 0.6
      expect text state "Loading"
      picture loading
      expect text state "Ready"
      tap icon[1]
      tap slide
      wait 0.4
      tap ring
      wait 0.1
      picture features)");
}

TEST_F(ViewGallery, Scenes) {
  Play("GalleryScenes", R"(
      expect text GalleryNotice/text "The page was opened"
      wait 0.3
      picture far
      tap place
      tap place
      wait 1
      drag place 150 -100 0.3
      tap add
      wait 0.15
      picture close
      wait 7
      picture played)");
}

// One run of the menus page. Name also becomes part of the picture's name and of the test's name,
// and Script continues after the camp panel has opened.
struct MenusCase {
  const char* Name;
  const char* Script;
  // Active menus in the order topMenu, bottomMenu, chatNotifier. Each name is followed by a space,
  // also the last, because the test builds its string that way.
  const char* Menus;
  bool ShowsCamp;
};
class MenusPage : public ViewGallery, public testing::WithParamInterface<MenusCase> {};

TEST_P(MenusPage, TopmostPanelControlsMenuVisibility) {
  const MenusCase& given = GetParam();
  // For market the lines are: wait panel GalleryCamp, tap market, wait 0.3, picture menus-market.
  Play("GalleryMenus",
       std::string("wait panel GalleryCamp\n") + given.Script + "\nwait 0.3\npicture menus-" + given.Name);
  std::string menus;
  for (const std::string menu : {"topMenu", "bottomMenu", "chatNotifier"}) {
    if (Root->Find("GalleryMenus/" + menu)->IsActive()) menus += menu + " ";
  }
  EXPECT_EQ(menus, given.Menus);
  // The camp may be missing from the current panels or be there but hidden. Both count as not
  // shown.
  const GamePanelBase* camp = Root->GetComponentInChildren<PanelsManagerBase>()->FindCurrentPanel("GalleryCamp");
  EXPECT_EQ(camp != nullptr && camp->IsVisible(), given.ShowsCamp);
}
// A popup leaves the camp visible but changes the menus. The case named back closes the letter
// again and must end in the same state as camp.
INSTANTIATE_TEST_SUITE_P(ViewGallery, MenusPage,
                         testing::Values(MenusCase{"camp", "", "topMenu bottomMenu chatNotifier ", true},
                                         MenusCase{"market", "tap market", "bottomMenu ", false},
                                         MenusCase{"popup", "tap popup", "topMenu ", true},
                                         MenusCase{"alone", "tap alone", "topMenu ", false},
                                         MenusCase{"back", "tap alone\nwait panel GalleryLetter\ntap ok",
                                                   "topMenu bottomMenu chatNotifier ", true}),
                         [](const auto& test) { return test.param.Name; });

TEST_F(ViewGallery, ZonesShowTheLastRequestedLineAndRestoreTheModel) {
  // Set up before the page is created, so that the last check can tell whether this very object is
  // the model adapter again.
  auto& ofTheGame = Add<SmallAdapter>();
  ofTheGame.Setup();
  Play("GalleryZones", R"(
      tap crowd
      expect text state "The zone is there. It has three places for each team."
      wait object left3
      tap brawl
      wait object right2
      picture zones)");
  // The zone is a scene of its own, so it is looked up through Scenes and not under Root.
  const SceneObject* zone = Scenes::Find("GalleryArena");
  ASSERT_NE(zone, nullptr);
  std::string heroes;
  for (const auto& place : zone->Find("GalleryArena/location")->Children()) {
    if (place->IsActive()) heroes += place->Name() + " ";
  }
  // The names come in the order of the children, not of their numbers. The brawl fills three
  // places on the left and two on the right, and inactive places are skipped.
  EXPECT_EQ(heroes, "left2 left1 left3 right2 right1 ");
  EXPECT_EQ(Core->TryGetService<IModelAdapter>(), &ofTheGame);
}

}  // namespace Parts
