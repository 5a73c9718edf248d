/*
 * Tests what a guild banner shows and how its materials are shared. A banner is made from its
 * template for each scene and set up with a guild, a country or an id that is not loaded; the
 * preview it opens is a blank panel, whose config is then inspected. The second test asks the
 * material store directly.
 */
#include "engine/template/Templates.h"
#include "game/flow/GameServices.h"
#include "game/shell/contracts/configs/GuildPreviewPanelConfig.h"
#include "game/shell/guilds/GuildBanner.h"
#include "game/shell/guilds/GuildBannerMaterials.h"
#include "game/shell/guilds/PredefinedGuildBannerLook.h"
#include "tests/game/shell/ShellFixture.h"

namespace Zemlo {
namespace {

class GuildBannerTest : public ShellTest {
 protected:
  GuildBannerTest() { UseBlankPanel(PanelType::GuildPreview); }

  void OnSceneCreated(SceneObject& canvas) override {
    Templates::Create("IdentityServices", &canvas);
    Shown = Templates::Create("GuildBanner", &canvas).GetComponent<Banner::GuildBanner>();
  }

  Ref<Banner::GuildBanner> Shown;
};

TEST_F(GuildBannerTest, ShowsAGuildACountryOrTheDefaultLook) {
  LogIn();
  Shown->Setup(MyGuild()->Id, /*showCap=*/true, /*joinEnabled=*/false);
  EXPECT_TRUE(IsShown("GuildBanner/look"));
  Shown->Setup(GuildBannerNational("PL"));
  EXPECT_TRUE(IsShown("GuildBanner/country"));
  Shown->ShowGuild();
  EXPECT_EQ(Stack(), "Main") << "a country has no preview";

  // No guild with this id is loaded, so the unknown look replaces the country, yet the preview
  // still opens with the id.
  Shown->Setup(987654, /*showCap=*/true, /*joinEnabled=*/false);
  EXPECT_TRUE(IsShown("GuildBanner/unknown")) << "the guild is not loaded";
  EXPECT_FALSE(IsShown("GuildBanner/look"));
  Shown->ShowGuild();
  WaitForPanel(PanelType::GuildPreview);
  const auto& config = dynamic_cast<const GuildPreviewPanelConfig&>(*Blank(PanelType::GuildPreview).LastConfig);
  EXPECT_EQ(config.GuildId, 987654);
  EXPECT_TRUE(config.ShowCap && config.ShowConfirmationPopup && !config.JoinEnabled);
}

TEST_F(GuildBannerTest, EqualLooksShareOneMaterial) {
  LogIn();
  auto& materials = *GameServices::GetService<GuildBannerMaterials>();
  PredefinedGuildBannerLook look({1, 2, 3, 4});
  const auto material = materials.Get(look);
  EXPECT_EQ(material->Layers().size(), 5);
  EXPECT_EQ(materials.Get(PredefinedGuildBannerLook(&look)), material);
  look.ChangeElement(5, 1);
  // Elements count from zero: setting index 5 of a four-part look fills the gap at index 4 with 0.
  EXPECT_EQ(look.GetKey(), "1_2_3_4_0_1");
  EXPECT_NE(materials.Get(look), material);
  EXPECT_FALSE(look.ChangeElement(-1, 3));

  // Parts that do not exist are left out instead of failing the whole banner.
  const auto broken = materials.Get(PredefinedGuildBannerLook({99, -1, 99, 99, 99, 99}));
  EXPECT_EQ(broken->Layers().size(), 3) << "a plain cloth, its shading and the pole";
}

}  // namespace
}  // namespace Zemlo
