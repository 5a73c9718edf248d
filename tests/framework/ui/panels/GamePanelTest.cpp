/*
 * Shows panels built from XML templates that the fixture writes to a folder, and checks their
 * configs, animations and taps. Show asks the manager for a panel and runs frames until it has
 * loaded; waits of known length then place a check during or after an animation. Changes to a
 * template are written before its panel is first shown, because an existing panel is used again.
 */
#include <filesystem>
#include <fstream>

#include "engine/controls/Button.h"
#include "engine/template/Templates.h"
#include "engine/ui/CanvasGroup.h"
#include "framework/ui/panels/ConfiguredPanel.h"
#include "framework/ui/panels/PanelsManagerBase.h"
#include "tests/framework/ui/ViewTest.h"

namespace Halvik {
namespace {

// PanelTypeValue returns these numbers. The names equal those of the templates, so a panel can be
// requested by either.
enum class KitPanelType { KitHome = 9, KitOffer = 25 };
ENUM(KitPanelType, KitHome, KitOffer);

struct KitOfferConfig : PanelConfig {
  explicit KitOfferConfig(int price = 1) : Price(price) {}
  int Price;
};

class KitOfferPanel : public ConfiguredPanel<KitOfferConfig> {
 public:
  // Reads the config at the moment of the tap, so the sum reveals which config was in force and
  // how many taps got through.
  void Buy() {
    Spent += CurrentConfig().Price;
    Close();
  }
  int ShownPrice = 0;
  int Spent = 0;

 private:
  void OnSetup(const Config& config, int) override { ShownPrice = config.Price; }
};
TYPE(KitOfferPanel, GamePanel<>) {
  // Templates refer to the method by this name in their onClick attributes, so the two have to
  // agree.
  Handler("Buy", &KitOfferPanel::Buy);
}

class KitScreen : public GamePanel<> {
 public:
  void Count() { ++Taps; }
  int Taps = 0;
};
TYPE(KitScreen, GamePanel<>) {
  Handler("Count", &KitScreen::Count);
}

class KitPanelsManager : public PanelsManagerBase {
  void AdditionalConfiguration(const PanelSettings&) override {}
  void AdditionalSorting(std::span<GamePanelBase* const>) override {}
  void AskToCloseTheGame(std::function<void()>) override {}
};
TYPE(KitPanelsManager, PanelsManagerBase) {}

// Panels made from templates. A button covers all of KitHome, and the middle of the screen is the offer's "buy".
class GamePanelTest : public ViewTest {
 protected:
  static constexpr Vector2 Middle{200, 400};

  GamePanelTest() {
    Application::Start({.DataFolder = Folder / "data", .ContentFolder = Folder.Path()});
    std::filesystem::create_directories(Folder / "templates");
    // Templates are kept in static state, so those of an earlier test are dropped here and again
    // in the destructor.
    Templates::Forget();
    WriteTemplate("KitHome", R"(panel="KitScreen" anchor="stretch">
      <KitScreen><_settings _canBackToThisPanel="true"/></KitScreen><Image/><Button onClick="^.Count"/>)");
    WriteTemplate("KitEmpty", R"(panel="KitScreen" anchor="stretch">)");
    WriteTemplate("KitFrame", R"(anchor="stretch" children="card">
      <object name="card" size="300 300" scale="0.5">
        <object name="close" anchor="top" size="300 60"><Image/><Button/><ClosePanelButton/></object>
      </object>)");
    WriteOffer("");
    SceneObject& panels = SceneObject::Create("panels", Root);
    panels.Rect().SetSize({400, 800});
    Manager = &panels.AddComponent<KitPanelsManager>();
    Home = &Show<KitScreen>("KitHome");
    Wait(0.5);
  }
  ~GamePanelTest() override { Templates::Forget(); }

  // The text in rest begins inside the opening tag: first attributes, then the bracket that ends
  // it, then the content. Only the closing tag is added here.
  void WriteTemplate(const std::string& name, const std::string& rest) const {
    std::ofstream(Folder / ("templates/" + name + ".xml"))
        << "<template name=\"" << name << "\" " << rest << "</template>";
  }
  void WriteOffer(const std::string& attributes, const std::string& components = "") const {
    WriteTemplate("KitOffer", R"(panel="KitOfferPanel" anchor="stretch" )" + attributes + ">" + components + R"(
      <KitOfferPanel><_settings _isFullScreen="false"/></KitOfferPanel>
      <use template="KitFrame" name="frame">
        <object name="buy" size="100 100"><Image/><Button onClick="^.Buy"/></object>
      </use>)");
  }
  // Returns in the frame in which the panel starts to appear.
  template <class T = KitOfferPanel>
  T& Show(const PanelType& type = "KitOffer", PanelConfigPtr config = nullptr) {
    Manager->ShowPanel(type, std::move(config));
    while (Manager->IsLoadingPanel()) FrameLoop::Step();
    // The cast to a reference throws if the panel has another class, so a template with the wrong
    // one fails the test here.
    return dynamic_cast<T&>(*Ref(Manager->FindCurrentPanel(type)));
  }
  static float AlphaOf(const GamePanelBase& panel) { return Ref(panel.Host().GetComponent<CanvasGroup>())->Alpha(); }
  static float CardScaleOf(const GamePanelBase& panel) { return panel.Host().Find("frame/card")->Rect().Scale().X; }

  KitPanelsManager* Manager = nullptr;
  KitScreen* Home = nullptr;
};

TEST_F(GamePanelTest, TakesItsTypeFromTheTemplateAndIsReused) {
  KitOfferPanel& offer = Show(KitPanelType::KitOffer);
  EXPECT_EQ(offer.Type().Name(), "KitOffer");
  offer.Close();
  Wait(0.5);
  EXPECT_EQ(&Show("KitOffer"), &offer);
  EXPECT_EQ(offer.PanelTypeValue(), 25);
  // Home and a single offer: the second showing built no new instance.
  EXPECT_EQ(Manager->Host().Children().size(), 2u);
  EXPECT_EQ(Written, "");
}

TEST_F(GamePanelTest, GetsItsOwnConfigOrADefaultAndRefusesOthers) {
  KitOfferPanel& offer = Show("KitOffer", std::make_shared<KitOfferConfig>(30));
  EXPECT_EQ(offer.ShownPrice, 30);
  offer.Close();
  // Shown without a config, the reused panel gets the default price of 1 and not the 30 of its
  // last showing.
  EXPECT_EQ(Show().ShownPrice, 1);
  offer.Close();

  struct OtherConfig : PanelConfig {};
  Show("KitOffer", std::make_shared<OtherConfig>());
  EXPECT_EQ(Manager->GetCurrentPanel(), Home);
  EXPECT_FALSE(offer.IsVisible());
}

TEST_F(GamePanelTest, APopupFadesAndScalesItsCard) {
  // The second pass uses the same instance, whose card was shrunk by hiding. If showing took that
  // size as its goal instead of the template's 0.5, the card would end too small.
  for (int showing = 0; showing < 2; ++showing) {
    KitOfferPanel& offer = Show();
    Wait(0.03);
    EXPECT_TRUE(AlphaOf(offer) > 0 && AlphaOf(offer) < 1) << AlphaOf(offer);
    EXPECT_LT(CardScaleOf(offer), 0.5f);
    Wait(0.25);
    EXPECT_EQ(AlphaOf(offer), 1);
    EXPECT_FLOAT_EQ(CardScaleOf(offer), 0.5f) << "the template's own scale";
    offer.Close();
    Wait(0.1);
    EXPECT_TRUE(AlphaOf(offer) > 0 && AlphaOf(offer) < 1) << AlphaOf(offer);
    EXPECT_LT(CardScaleOf(offer), 0.5f);
    Wait(0.15);
    EXPECT_FALSE(offer.Host().IsActive());
  }
}

TEST_F(GamePanelTest, AScreenFadesInOverThePreviousOne) {
  const KitScreen& next = Show<KitScreen>("KitEmpty");
  Wait(0.1);
  EXPECT_TRUE(AlphaOf(next) > 0 && AlphaOf(next) < 1) << AlphaOf(next);
  // The old screen stays opaque below, so no empty background shows through the half transparent
  // new one.
  EXPECT_EQ(AlphaOf(*Home), 1);
  Tap(Middle);
  EXPECT_EQ(Home->Taps, 0) << "the screen that is being replaced takes no taps";
  Wait(0.2);
  EXPECT_FALSE(Home->IsVisible());
  // Home comes back because its settings allow returning to it.
  Manager->ClosePanel("KitEmpty");
  Wait(0.5);  // the next tap belongs to no double tap
  Tap(Middle);
  EXPECT_EQ(Home->Taps, 1);
}

TEST_F(GamePanelTest, ATemplateCanTurnTheAnimationOff) {
  WriteOffer(R"(_animation="None")");
  KitOfferPanel& offer = Show();
  EXPECT_EQ(AlphaOf(offer), 1);
  offer.Close();
  EXPECT_FALSE(offer.Host().IsActive());
}

TEST_F(GamePanelTest, ATemplateCanBringItsOwnAnimation) {
  // Only showing slides; hiding uses Fade, which leaves the card's scale alone. The panel is
  // closed after 0.1 of the slide's 0.5 seconds, so the second showing has to bring both position
  // and alpha to their final values.
  WriteOffer(R"(_showAnimation="#slide" _animation="Fade")",
             R"(<TweenAnimation id="slide" field="position.y" from="-800" to="0" seconds="0.5"/>)");
  KitOfferPanel& offer = Show();
  Wait(0.1);
  EXPECT_LT(offer.Host().Rect().AnchoredPosition().Y, 0);
  EXPECT_EQ(AlphaOf(offer), 1);
  offer.Close();
  Wait(0.1);
  EXPECT_LT(AlphaOf(offer), 1);
  EXPECT_EQ(CardScaleOf(offer), 0.5f);
  Wait(0.5);
  Show();
  Wait(0.6);
  EXPECT_EQ(offer.Host().Rect().AnchoredPosition().Y, 0);
  EXPECT_EQ(AlphaOf(offer), 1);
}

TEST_F(GamePanelTest, AClosingPopupIgnoresASecondTapAndDoesNotPassItOn) {
  KitOfferPanel& offer = Show("KitOffer", std::make_shared<KitOfferConfig>(30));
  Wait(0.5);
  Tap(Middle);
  Tap(Middle);
  // The key reaches the selected button without a pointer, and a closing panel must not react to
  // that either. A sum of 30 means that one of the three attempts counted.
  PointerSystem::Select(offer.Host().Find("frame/card/buy"));
  Press(Key::Enter);
  ASSERT_TRUE(offer.IsHiding());
  EXPECT_EQ(offer.Spent, 30);
  EXPECT_EQ(Home->Taps, 0);

  // Without a config the price is 1, which makes the sum 31.
  Show();
  Wait(0.6);  // the finger was already tapping there
  Tap(Middle);
  EXPECT_EQ(offer.Spent, 31);
}

TEST_F(GamePanelTest, ACoveredPanelTakesNoTapsAndStaysHidden) {
  // This popup hides everything below it and appears without animation. The offer's fade is still
  // running at that time and must not make the offer visible again.
  WriteTemplate("KitEmpty", R"(panel="KitScreen" anchor="stretch" _animation="None">
    <KitScreen><_settings _isFullScreen="false" _coverWholeScreen="true"/></KitScreen>)");
  KitOfferPanel& offer = Show();
  Show<KitScreen>("KitEmpty");  // while the offer is still fading in
  Wait(0.5);
  EXPECT_EQ(AlphaOf(offer), 0);
  Tap(Middle);
  EXPECT_EQ(offer.Spent + Home->Taps, 0);
  Manager->ClosePanel("KitEmpty");
  Wait(0.5);  // the next tap belongs to no double tap
  Tap(Middle);
  EXPECT_EQ(offer.Spent, 1);
}

TEST_F(GamePanelTest, AnOverriddenCloseActionLastsForOneShowing) {
  KitOfferPanel& offer = Show();
  std::string asked;
  // While overridden, Close only calls the action; the manager's ClosePanel goes past it and
  // really closes the panel.
  offer.OverrideCloseAction([&](const PanelType& type) { asked += type.Name(); });
  offer.Close();
  EXPECT_EQ(asked, "KitOffer");
  EXPECT_EQ(Manager->GetCurrentPanel(), &offer);
  Manager->ClosePanel("KitOffer");
  Wait(0.5);
  Show().Close();
  EXPECT_EQ(asked, "KitOffer");
  EXPECT_EQ(Manager->GetCurrentPanel(), Home);
}

TEST_F(GamePanelTest, AFramesButtonClosesThePanelThatUsesIt) {
  Show();
  Wait(0.5);
  // The card's 300 units are halved and centered at 400, so it reaches up to 475. The button takes
  // the top 60 x 0.5 = 30 of that, from 445 to 475, with its middle at 460.
  Tap({200, 460});
  EXPECT_EQ(Manager->GetCurrentPanel(), Home);
}

}  // namespace
}  // namespace Halvik
