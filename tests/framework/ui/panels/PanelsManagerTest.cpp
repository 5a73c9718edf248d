/*
 * Puts a panels manager through scripts of shows and closes and compares the resulting stack with
 * a text. The test panels record their setups, can run code while they are set up or enabled, and
 * can take time to appear and hide. The test manager can hold loads, hold or block the queue and
 * choose which panels survive hiding, so slow loads and waiting popups need no real resources. Do
 * runs a script, Stack tells what the manager believes, and Ghosts tells what is visible without
 * being on the stack.
 */
#include "engine/controls/Button.h"
#include "engine/math/Random.h"
#include "framework/ui/lists/scroll/ScrollRectSnap.h"
#include "framework/ui/lists/slots/Slots.h"
#include "framework/ui/panels/InputOverlay.h"
#include "framework/ui/panels/PanelsManagerBase.h"
#include "framework/ui/panels/PurchaseGuard.h"
#include "framework/ui/panels/TabSwitchNotifier.h"
#include "tests/framework/ui/ViewTest.h"

namespace Halvik {

class TestPanel : public GamePanel<PanelSettings> {
 public:
  // Runs for a new showing and again when a covered screen returns, so the text counts setups.
  // Name and tab index make entries such as "Shop3 ".
  void Setup(const PanelConfigPtr&, int tabIndex) override {
    Received += Host().Name() + std::to_string(tabIndex) + " ";
    if (OnSetup) OnSetup();
  }

  using GamePanel::_settings;
  using GamePanel::IsSetUpAgain;
  // Both functions run inside the manager's own work, one during setup and the other when the
  // object is enabled. Calls to the manager from there test that it can be entered again halfway
  // through a showing.
  std::function<void()> OnSetup;
  std::function<void()> OnWake;
  float ShowSeconds = 0;
  float HideSeconds = 0;
  std::string Received;

 private:
  friend struct TestPanelType;
  void OnEnable() override {
    if (OnWake) OnWake();
  }
  Tween GenerateShowTween() override { return Move(ShowSeconds); }
  Tween GenerateHideTween() override { return Move(HideSeconds); }
  // An empty tween means no animation. Otherwise the panel is scaled to 1, and what matters to the
  // tests is only the time this takes.
  Tween Move(float seconds) { return seconds == 0 ? Tween() : Tween::Scale(Host(), {1, 1}, seconds); }
};
TYPE(TestPanel, GamePanel<>) {}

class TestPanelsManager : public PanelsManagerBase {
 public:
  // Without a function all hidden panels are kept; where it returns false, the panel is destroyed
  // after hiding.
  std::function<bool(const PanelType&)> Keeps;
  std::string Asked;
  bool HoldsLoads = false;
  // Entries are not removed when a load is finished, so index 0 remains the first load that the
  // test held.
  std::vector<std::function<void()>> HeldLoads;
  // Both stop waiting popups. Only IsBlocked also reports them as blocked, which makes IsPanelDue
  // false.
  bool HoldsQueue = false;
  bool IsBlocked = false;
  using PanelsManagerBase::DropQueuedPanels;
  using PanelsManagerBase::SetFirstPanelDisplayed;

 private:
  void BeforePanelLoading(const PanelType&, std::function<void()> onFinish) override {
    HoldsLoads ? HeldLoads.push_back(std::move(onFinish)) : onFinish();
  }
  void AdditionalConfiguration(const PanelSettings&) override {}
  void AdditionalSorting(std::span<GamePanelBase* const>) override {}
  bool KeepScreen(const PanelType& type) const override { return !Keeps || Keeps(type); }
  bool MayShowQueued(const PanelType&) const override { return !HoldsQueue && !IsBlocked; }
  bool IsQueuedBlocked(const PanelType&) const override { return IsBlocked; }
  void AskToCloseTheGame(std::function<void()>) override { Asked += "quit? "; }
};
TYPE(TestPanelsManager, PanelsManagerBase) {}

// Main, Shop, Map and Fight are full screen; Shop and Map allow going back to them. The others are popups.
class PanelsManagerTest : public ViewTest {
 protected:
  PanelsManagerTest() {
    // The root stays inactive until the panels and their settings are complete, so the manager
    // wakes to a finished set of children.
    SceneObject& root = SceneObject::Create("panels", Root, false);
    Manager = &root.AddComponent<TestPanelsManager>();
    for (const char* name : {"Main", "Shop", "Map", "Fight", "Gift", "Tip", "News"}) {
      SceneObject& object = SceneObject::Create(name, &root, false);
      Panels[name] = &object.AddComponent<TestPanel>();
    }
    for (const char* name : {"Gift", "Tip", "News"}) Write(Panels[name]->_settings, "_isFullScreen", "false");
    for (const char* name : {"Shop", "Map"}) Write(Panels[name]->_settings, "_canBackToThisPanel", "true");
    root.SetActive(true);
    Manager->ShowPanel("Main");
  }

  // Runs a script: "Shop" shows a panel, "Gift:5" shows it with a priority, "-Shop" closes it and those above, "=Shop"
  // closes only it, "<" is the back key and "." waits for animations.
  void Do(std::string_view actions) {
    std::istringstream words{std::string(actions)};
    // A word does not wait for the animation it starts; only "." does. Steps written side by side
    // therefore fall into each other's animations.
    for (std::string word; words >> word;) {
      const std::string name = word.substr(1);
      if (word == ".") {
        Wait(1);
      } else if (word == "<") {
        Press(Key::Escape);
      } else if (word[0] == '-' || word[0] == '=') {
        Manager->ClosePanel(name, word[0] == '-');
      } else if (const std::size_t colon = word.find(':'); colon != word.npos) {
        // A smaller number is more urgent. Without a number a popup opens at once, even above
        // another.
        Manager->ShowPanel(word.substr(0, colon), nullptr, 0, std::stoi(word.substr(colon + 1)));
      } else {
        Manager->ShowPanel(word);
      }
    }
  }

  // Returns the stack, bottom first, with invisible panels in parentheses.
  std::string Stack() const {
    std::string stack;
    for (const PanelType& type : Manager->BackStack()) {
      // A panel can be on the stack twice, as in "Main Gift Tip Gift". Both entries then refer to
      // the same object and share its visibility.
      const bool isVisible = Manager->FindCurrentPanel(type)->IsVisible();
      stack += (stack.empty() ? "" : " ") + (isVisible ? type.Name() : "(" + type.Name() + ")");
    }
    return stack;
  }
  // Returns the panels that are visible but not on the stack.
  std::string Ghosts() const {
    std::string ghosts;
    const auto stack = Manager->BackStack();
    for (const auto& [name, panel] : Panels) {
      // A panel that has been destroyed leaves an empty Ref in the map, which has to be skipped.
      if (panel && panel->IsVisible() && std::ranges::find(stack, PanelType(name)) == stack.end()) ghosts += name;
    }
    return ghosts;
  }

  TestPanelsManager* Manager = nullptr;
  std::map<std::string, Ref<TestPanel>> Panels;
};

struct StackCase {
  std::string_view Actions;
  std::string_view Stack;
};

class PanelsStackRules : public PanelsManagerTest, public testing::WithParamInterface<StackCase> {};

TEST_P(PanelsStackRules, ProduceTheExpectedStack) {
  // Each script runs once without animations and once with 0.2 seconds of them; the resulting
  // stack must be the same.
  for (const float seconds : {0.f, 0.2f}) {
    for (const auto& [name, panel] : Panels) panel->ShowSeconds = panel->HideSeconds = seconds;
    Do(GetParam().Actions);
    Do(".");
    EXPECT_EQ(Stack(), GetParam().Stack) << GetParam().Actions << ", moving for " << seconds;
    EXPECT_EQ(Ghosts(), "") << GetParam().Actions << ", moving for " << seconds;
    // Popups above a Main that is already current stay open when it is requested, just as in "Shop
    // Gift Shop". The closes remove them step by step, with waits between them, since a waiting
    // News may come up only once Gift is gone.
    Do("Tip . Main . -Gift . -News . -Main .");  // reset to the initial state
    ASSERT_EQ(Stack(), "Main");
  }
}

// "Gift Shop Tip Fight" gives "(Shop) Fight": Shop replaces Main and Gift, and Fight drops Tip but
// keeps Shop, which allows going back. Requesting a screen further down returns to it: "Map Shop
// Fight Shop" leaves Shop above Map, so closing Shop gives "Map". The last screen cannot be
// closed, hence "-Main" changes nothing. In "Tip:1 News:8 Gift:3 -Tip" both later popups wait for
// Tip, and then 3 goes before 8.
INSTANTIATE_TEST_SUITE_P(PanelsManager, PanelsStackRules,
                         testing::Values(StackCase{"Gift", "Main Gift"},                      //
                                         StackCase{"Gift Gift", "Main Gift"},                 //
                                         StackCase{"Gift Tip -Gift", "Main"},                 //
                                         StackCase{"Gift Tip =Gift", "Main Tip"},             //
                                         StackCase{"Gift Tip Gift", "Main Gift Tip Gift"},    //
                                         StackCase{"Gift Tip Gift -Gift", "Main Gift Tip"},   //
                                         StackCase{"Shop", "Shop"},                           //
                                         StackCase{"Gift Shop Tip Fight", "(Shop) Fight"},    //
                                         StackCase{"Shop Fight -Fight", "Shop"},              //
                                         StackCase{"Shop Fight Gift -Fight", "Shop"},         //
                                         StackCase{"Shop Fight Gift =Fight", "Shop Gift"},    //
                                         StackCase{"Shop Map Fight -Map", "Shop"},            //
                                         StackCase{"Shop Map Main", "Main"},                  //
                                         StackCase{"Map Shop Fight Shop -Shop", "Map"},       //
                                         StackCase{"Shop Fight Shop -Shop", "Shop"},          //
                                         StackCase{"Shop Gift Shop", "Shop Gift"},            //
                                         StackCase{"-Main", "Main"},                          //
                                         StackCase{"Gift -Main", "Main"},                     //
                                         StackCase{"Gift =Main", "Main Gift"},                //
                                         StackCase{"-Tip -Nothing", "Main"},                  //
                                         StackCase{"Tip:5 Gift", "Main Tip Gift"},            //
                                         StackCase{"Tip:5 Gift:4", "Main Tip Gift"},          //
                                         StackCase{"Tip:1 News:8 Gift:3 -Tip", "Main Gift"},  //
                                         StackCase{"Gift <", "Main"},                         //
                                         StackCase{"Shop Map < <", "Shop"},                   //
                                         StackCase{"Gift -Gift Gift", "Main Gift"},           //
                                         StackCase{"Shop Fight . -Fight Fight", "(Shop) Fight"}));

TEST_F(PanelsManagerTest, ATapMeantForThePanelAboveBuysNothing) {
  Core->AddSceneService<IPanelsManager>(Manager);
  Do("Shop .");
  SceneObject& buy = AddBox("buy", Panels["Shop"]->Host(), {0, 0, 100, 100}, Colors::White).Host();
  auto& button = buy.AddComponent<Button>();
  buy.AddComponent<PurchaseGuard>();
  int bought = 0;
  button.Clicked.Add(&button, [&bought] { ++bought; });
  const Vector2 place = buy.Rect().ToWorld().Point(buy.Rect().LocalRect().Center());
  Wait(1);
  Tap(place);
  EXPECT_EQ(bought, 1);

  Do("Gift . -Gift");
  // The taps come 0.4 s apart, the last one 1.6 s after the popup closed. That is longer than the
  // quiet second that suffices below, so each tap must start the guard's pause anew.
  for (int impatient = 0; impatient < 4; ++impatient) {
    Wait(0.4);
    Tap(place);
  }
  EXPECT_EQ(bought, 1);
  Wait(1);
  Tap(place);
  EXPECT_EQ(bought, 2);

  SceneObject& answerDue = AddBox("answerDue", Panels["Shop"]->Host(), {}, Colors::White).Host();
  // An overlay that disappears has to hold back taps in the same way as a popup that closes.
  answerDue.AddComponent<InputOverlay>();
  Wait(1);
  answerDue.SetActive(false);
  for (int impatient = 0; impatient < 4; ++impatient) {
    Wait(0.4);
    Tap(place);
  }
  EXPECT_EQ(bought, 2) << "the taps were meant for the purchase that has just been answered";
}

TEST_F(PanelsManagerTest, AQuickSecondTapReachesNoMenuBesideThePanels) {
  SceneObject& menu = AddBox("menu", Manager->Host(), {0, 0, 100, 100}, Colors::White).Host();
  int tapped = 0;
  auto& button = menu.AddComponent<Button>();
  button.Clicked.Add(&button, [&tapped] { ++tapped; });
  const auto tapMenu = [&] {
    // Brought to the front before each tap, so that no panel covers the menu. A tap that hit a
    // panel instead would prove nothing.
    menu.SetAsLastSibling();
    Tap(menu.Rect().ToWorld().Point(menu.Rect().LocalRect().Center()));
  };
  for (const char* change : {"Shop", "Gift", "-Gift", "Main"}) {
    Wait(1);
    tapped = 0;
    tapMenu();
    Do(change);
    Wait(0.1);
    tapMenu();
    EXPECT_EQ(tapped, 1) << change;
  }
}

TEST_F(PanelsManagerTest, APanelThatClosesItselfImmediatelyIsNeverVisible) {
  for (const char* name : {"Gift", "Shop", "Fight"}) {
    const Ref<TestPanel> panel = Panels[name];
    // Closing during setup and closing on activation interrupt a showing at different points.
    // Pointers to members let one loop cover both.
    std::function<void()> TestPanel::* const moments[] = {&TestPanel::OnSetup, &TestPanel::OnWake};
    for (const auto moment : moments) {
      // Map is below in each round, so there is a screen to fall back to even when the closing
      // panel is a screen itself.
      Do("Main . Map .");
      (*panel).*moment = [panel] { panel->Close(); };
      Do(name);
      Do(".");
      EXPECT_EQ(Stack(), "Map") << name;
      EXPECT_EQ(Ghosts(), "") << name;
      (*panel).*moment = nullptr;
      Do(name);  // this time it stays open
      Do(".");
      EXPECT_EQ(Manager->GetCurrentPanel(), panel.Get()) << name;
    }
  }
}

// Gift is a popup and stays below the one it opens. Fight is a screen without a way back, so the
// screen that it opens replaces it.
TEST_F(PanelsManagerTest, PanelsCanShowOthersDuringSetup) {
  Panels["Gift"]->OnSetup = [&] { Manager->ShowPanel("Tip"); };
  Do("Gift .");
  EXPECT_EQ(Stack(), "Main Gift Tip");
  Panels["Fight"]->OnSetup = [&] { Manager->ShowPanel("Shop"); };
  Do("Fight .");
  EXPECT_EQ(Stack(), "Shop");
  EXPECT_EQ(Ghosts(), "");
}

TEST_F(PanelsManagerTest, APanelCanCloseWhileAnimatingOrCovered) {
  // Each wait of 0.2 is shorter than the animations of 0.5, so each step interrupts the one
  // before.
  for (const auto& [name, panel] : Panels) panel->ShowSeconds = panel->HideSeconds = 0.5f;
  Do("Shop");
  Wait(0.2);
  Do("Fight");
  Wait(0.2);
  Panels["Fight"]->Close();
  Wait(0.2);
  Do("Gift Tip");
  Wait(0.2);
  // This also takes Tip, which is above Gift.
  Panels["Gift"]->Close();
  Wait(0.2);
  Do("Gift");  // during its hide animation
  Do(".");
  EXPECT_EQ(Stack(), "Shop Gift");
  EXPECT_EQ(Ghosts(), "");
}

TEST_F(PanelsManagerTest, RandomOperationsKeepTheStackConsistent) {
  // The fixed seed makes a failure repeatable.
  Random random(7);
  const std::vector<std::string> names = {"Main", "Shop", "Map", "Fight", "Gift", "Tip", "News"};
  const auto any = [&] { return names[static_cast<std::size_t>(random.Integer(0, 7))]; };
  // Half of the actions show a panel, one eighth close just that panel, and three eighths close it
  // with those above.
  const auto act = [&] { Do((random.Integer(0, 2) == 0 ? "" : random.Integer(0, 4) == 0 ? "=" : "-") + any()); };
  for (const auto& [name, panel] : Panels) {
    panel->OnSetup = panel->OnWake = [&] {
      // This runs inside another show. A chance of 1 in 4 keeps chains of nested actions short.
      if (random.Integer(0, 4) == 0) act();
    };
  }
  for (int round = 0; round < 300; ++round) {
    for (const auto& [name, panel] : Panels) {
      panel->ShowSeconds = 0.1f * static_cast<float>(random.Integer(0, 4));
      panel->HideSeconds = 0.1f * static_cast<float>(random.Integer(0, 4));
    }
    for (int count = random.Integer(1, 5); count > 0; --count) {
      act();
      Wait(0.1 * random.Integer(0, 3));
    }
    // The longest animation takes 0.3, so after this wait everything has settled and the rules
    // must hold again: there is a current panel, it is visible and takes input, and nothing is
    // visible that is not on the stack.
    Do(".");
    ASSERT_FALSE(Manager->BackStack().empty());
    ASSERT_NE(Manager->GetCurrentPanel(), nullptr) << round << " " << Stack();
    ASSERT_TRUE(Manager->GetCurrentPanel()->IsVisible()) << round << " " << Stack();
    ASSERT_TRUE(Manager->GetCurrentPanel()->TakesInput()) << round << " " << Stack();
    ASSERT_EQ(Ghosts(), "") << round << " " << Stack();
  }
}

TEST_F(PanelsManagerTest, EachShowingIsSetUpOnce) {
  for (const auto& [name, panel] : Panels) panel->ShowSeconds = panel->HideSeconds = 0.5f;
  // Gift is reopened while it hides, which counts as a new showing. Shop gets its second setup
  // when Fight closes above it.
  Do("Gift . -Gift Gift . Shop . Fight -Fight .");
  EXPECT_EQ(Panels["Gift"]->Received, "Gift0 Gift0 ");
  EXPECT_EQ(Panels["Shop"]->Received, "Shop0 Shop0 ");
}

TEST_F(PanelsManagerTest, TheInitialScreenStaysUntilTheNextHasAppeared) {
  SceneObject& root = SceneObject::Create("others", Root, false);
  auto& manager = root.AddComponent<TestPanelsManager>();
  manager.Keeps = [](const PanelType&) { return false; };
  // This child is active when the manager wakes, which makes it the initial screen. The manager
  // keeps nothing here, so the panel is destroyed after hiding and the checks below test the Ref
  // first.
  const Ref loading = &SceneObject::Create("Loading", &root).AddComponent<TestPanel>();
  auto& home = SceneObject::Create("Home", &root, false).AddComponent<TestPanel>();
  home.ShowSeconds = 0.2f;
  root.SetActive(true);
  manager.ShowPanel("Home");
  Wait(0.1);
  EXPECT_TRUE(loading && loading->IsVisible());
  Wait(0.3);
  EXPECT_FALSE(loading && loading->IsVisible());
  EXPECT_TRUE(home.IsVisible());
}

TEST_F(PanelsManagerTest, AClosingPopupStaysInFront) {
  const auto isInFront = [&](const char* upper, const char* lower) {
    return Panels[upper]->Host().SiblingIndex() > Panels[lower]->Host().SiblingIndex();
  };
  Panels["Gift"]->HideSeconds = 0.5f;
  Do("Gift Tip -Gift");
  Wait(0.4);
  EXPECT_TRUE(Panels["Gift"]->IsVisible() && isInFront("Gift", "Main"));
  // Gift now has two entries, one below Tip and one above. While the upper one closes, the object
  // must stay in front; only then may it move below Tip.
  Do(". Gift Tip Gift -Gift");
  EXPECT_TRUE(isInFront("Gift", "Tip"));
  Do(".");
  EXPECT_TRUE(isInFront("Tip", "Gift") && isInFront("Gift", "Main")) << "back at its lower place";
}

TEST_F(PanelsManagerTest, APopupReopenedWhileClosingIsNotDestroyed) {
  Manager->Keeps = [](const PanelType& type) { return type != "Gift"; };
  Panels["Gift"]->HideSeconds = 0.5f;
  // Gift is requested again before its hide animation of 0.5 s is over. If the end of that
  // animation still counted, the panel would be destroyed while on the stack. News is equally
  // urgent and must not slip into the gap.
  Do("Gift:5 News:5 -Gift Gift:5 .");
  ASSERT_TRUE(Panels["Gift"]);
  EXPECT_EQ(Stack(), "Main Gift") << "the queued popup keeps waiting";
}

TEST_F(PanelsManagerTest, AScreenIsRestoredBelowACoveringPopup) {
  Write(Panels["Gift"]->_settings, "_coverWholeScreen", "true");
  Do("Shop Fight Gift");
  EXPECT_EQ(Stack(), "(Shop) (Fight) Gift");
  // Fight is taken out from the middle while it is covered, so closing Gift has to bring back
  // Shop, with a new setup.
  Do("=Fight -Gift .");
  EXPECT_EQ(Stack(), "Shop");
  EXPECT_EQ(Panels["Shop"]->Received, "Shop0 Shop0 ");
  EXPECT_FALSE(Panels["Fight"]->Host().IsActive());
}

TEST_F(PanelsManagerTest, PanelsLoadOneAtATimeAndNoRequestIsLost) {
  Manager->HoldsLoads = true;
  Do("Gift Gift Tip");
  // True means that the panel is on its way. Tip gets false because another load is running, yet
  // the request is remembered.
  EXPECT_TRUE(Manager->ShowPanel("Gift")) << "it is coming";
  ASSERT_EQ(Manager->HeldLoads.size(), 1u) << "a second tap makes no second panel";
  EXPECT_FALSE(Manager->ShowPanel("Tip"));
  // The switch goes off first, because Tip's load begins inside the call that finishes Gift's. It
  // would be held as well otherwise.
  Manager->HoldsLoads = false;
  Manager->HeldLoads[0]();
  EXPECT_EQ(Stack(), "Main Gift Tip");
}

TEST_F(PanelsManagerTest, TheBackKeyClosesNothingWhileAPanelLoads) {
  Do("Tip");
  Manager->HoldsLoads = true;
  // The key would close Tip, although Gift is about to appear above it.
  Do("Gift <");
  EXPECT_EQ(Stack(), "Main Tip");
  Manager->HoldsLoads = false;
  Manager->HeldLoads[0]();
  EXPECT_EQ(Stack(), "Main Tip Gift");
}

TEST_F(PanelsManagerTest, AnOpenerLearnsOnceHowThePanelEnded) {
  const auto drop = [this] { Manager->DropQueuedPanels(); };
  struct {
    std::string_view Before;  // opens the others
    std::string_view After;
    std::string_view Ends;  // C: closed, R: replaced, N: not shown
    std::function<void()> End = {};
  } const cases[] = {
      {"", "-Gift", "C"},
      {"", "<", "C"},
      {"", "Tip -Gift", "C"},
      {"", "Tip =Gift", "C"},
      {"", "Shop", "R"},
      {"Shop", "-Shop", "R"},
      {"", "", "R", [this] { Manager->ForceCloseAllPanels(); }},
      {"Tip:1", "", "N", drop},
      {"Tip:1", "-Tip . -Gift", "C"},
      {"Tip:1", "-Tip .", "", drop},
  };
  for (const auto& [before, after, ends, end] : cases) {
    Do("Main .");
    Do(before);
    std::string heard;
    // With priority 5 Gift opens at once above Main or Shop but has to wait behind "Tip:1".
    const auto over = Manager->OpenPanel("Gift", nullptr, 0, 5);
    ASSERT_TRUE(over);
    // The enumerator's value is the index of its letter: 0 gives N, 1 gives R and 2 gives C.
    over->Then([&](PanelEnd how) { heard += "NRC"[static_cast<int>(how)]; });
    EXPECT_EQ(heard, "");
    Do(after);
    // Dropping the queue ends a waiting popup with N but leaves an open one alone, hence the empty
    // result of the last case.
    if (end) end();
    Do(".");
    EXPECT_EQ(heard, ends) << before << ", " << after;
    // Must stay inside the loop body: this may close a Gift that is still open, and the callback
    // then writes to heard.
    Do("Main . -Gift .");
  }
}

// The game can drop a panel while it waits for data.
TEST_F(PanelsManagerTest, AnOpenerLearnsThatALoadWasDropped) {
  Manager->HoldsLoads = true;
  const auto over = Manager->OpenPanel("Gift");
  Manager->DropQueuedPanels();
  Do(".");
  EXPECT_EQ(over->Get(), PanelEnd::NotShown);
  Manager->HoldsLoads = false;
  // The load finishes after its request was dropped and must not show anything.
  Manager->HeldLoads[0]();
  EXPECT_EQ(Stack(), "Main");
}

TEST_F(PanelsManagerTest, StartUpPopupsWaitForACloseAndPrecedeRetries) {
  Manager->SetFirstPanelDisplayed(false);
  // In this state News waits for a panel to close, although no popup is in its way. Tip is refused
  // during Gift's load and tried again later, but the popup that was queued at the start comes
  // before it.
  Do("News:10 Shop Main .");
  EXPECT_EQ(Stack(), "Main");
  Manager->HoldsLoads = true;
  Do("Gift Tip");
  Manager->HoldsLoads = false;
  Manager->HeldLoads[0]();
  EXPECT_EQ(Stack(), "Main Gift");
  Do("-Gift .");
  EXPECT_EQ(Stack(), "Main News Tip");
}

TEST_F(PanelsManagerTest, AThrowingPanelDoesNotBlockTheStack) {
  Panels["Gift"]->OnSetup = [] { throw std::runtime_error("no gift"); };
  // The exception must neither leave ShowPanel nor keep the manager busy, or Shop would not open.
  Do("Gift -Gift Shop .");
  EXPECT_EQ(Stack(), "Shop");
}

TEST_F(PanelsManagerTest, PopupsWaitForMoreUrgentOnes) {
  // 3 is more urgent than 5, so News opens above Tip at once, whereas Gift has the same number as
  // Tip and waits.
  Do("Tip:5 Gift:5 News:3");
  EXPECT_EQ(Stack(), "Main Tip News");
  Do("Gift:5");  // is queued
  Do("-News .");
  EXPECT_EQ(Stack(), "Main Tip");  // Gift was dequeued and queued again
  Do("-Tip .");
  EXPECT_EQ(Stack(), "Main Gift");
}

TEST_F(PanelsManagerTest, APanelIsDueUntilItOpensUnlessSomethingBlocksIt) {
  Manager->HoldsLoads = true;
  Do("Gift");
  EXPECT_TRUE(Manager->IsPanelDue()) << "it is loading";
  Manager->HoldsLoads = false;
  Manager->HeldLoads[0]();
  EXPECT_FALSE(Manager->IsPanelDue());

  Do("-Gift .");
  // With the queue only held, Tip still counts as due. A block takes that away, although Tip stays
  // in the queue and opens once both switches are off.
  Manager->HoldsQueue = true;
  Do("Tip:5 .");
  EXPECT_TRUE(Manager->IsPanelDue());
  Manager->IsBlocked = true;
  EXPECT_FALSE(Manager->IsPanelDue());
  Manager->IsBlocked = Manager->HoldsQueue = false;
  Do(".");
  EXPECT_EQ(Stack(), "Main Tip");

  Panels["Tip"]->HideSeconds = 0.5f;
  Do("News:7");
  EXPECT_FALSE(Manager->IsPanelDue()) << "the more urgent one may stay";
  Do("-Tip");
  EXPECT_TRUE(Manager->IsPanelDue()) << "it follows the one that is closing";
  Do(".");
  EXPECT_EQ(Stack(), "Main News");
  EXPECT_FALSE(Manager->IsPanelDue());
}

TEST_F(PanelsManagerTest, TheBackKeyAsksNothingThatAPopupIsAboutToCover) {
  Manager->HoldsQueue = true;
  // Main is the only panel on the stack, so the key would ask whether to quit, but Tip is due and
  // would cover the question.
  Do("Tip:5 <");
  Manager->HoldsQueue = false;
  Do(".");
  EXPECT_EQ(Stack(), "Main Tip");
  EXPECT_EQ(Manager->Asked, "");
  Do("-Tip . <");
  EXPECT_EQ(Manager->Asked, "quit? ");
}

TEST_F(PanelsManagerTest, APopupThatClosesImmediatelyReleasesTheNextOne) {
  Panels["Gift"]->OnSetup = [&] { Panels["Gift"]->Close(); };
  // Gift and News wait behind Tip. Gift closes itself while it is being taken from the queue, and
  // News must still follow without another close from outside.
  Do("Tip:1 Gift:2 News:3 -Tip .");
  EXPECT_EQ(Stack(), "Main News");
}

TEST_F(PanelsManagerTest, AConfigMayCloseOtherPanelsWhenItIsDropped) {
  // The destructor closes panels from within whatever manager call releases the config, so the
  // manager is entered again in the middle of its own closing.
  struct LastWill : PanelConfig {
    explicit LastWill(std::function<void()> onEnd) : OnEnd(std::move(onEnd)) {}
    ~LastWill() override { OnEnd(); }
    const std::function<void()> OnEnd;
  };
  const std::pair<const char*, const char*> ways[] = {{"-Gift", "Main"}, {"Fight", "Fight"}, {"", ""}};
  for (const auto& [way, stack] : ways) {
    SCOPED_TRACE(way);
    int dropped = 0;
    for (const char* panel : {"Gift", "Tip", "News"}) {
      Manager->ShowPanel(panel, std::make_shared<LastWill>([&] {
                           ++dropped;
                           Do("-News -Tip -Gift");
                         }));
    }
    ASSERT_EQ(Stack(), "Main Gift Tip News");
    *way == 0 ? Manager->ForceCloseAllPanels() : Do(way);
    EXPECT_EQ(Stack(), stack);
    // Each of the three configs is released exactly once, however the panels go away.
    EXPECT_EQ(dropped, 3);
    Do("Main");
  }
}

TEST_F(PanelsManagerTest, OnlyTheLastPanelAsksToQuit) {
  Do("Gift < .");
  EXPECT_EQ(Manager->Asked, "");
  Do("<");
  // With no panel left the key asks as well, which gives the second "quit? ".
  Manager->ForceCloseAllPanels();
  Do("<");
  EXPECT_EQ(Manager->Asked, "quit? quit? ");
}

TEST_F(PanelsManagerTest, AScreenThatIsStillBeingReplacedStartsAnewAfterAllPanelsAreClosed) {
  int starts = 0;
  Panels["Fight"]->OnWake = [&] { ++starts; };
  Panels["Main"]->ShowSeconds = 0.5f;
  Do("Fight . Main");
  // Main has been appearing for 0.1 of 0.5 seconds, so Fight is still active below it. The forced
  // close has to disable Fight, or showing it again would not enable it a second time.
  Wait(0.1);
  Manager->ForceCloseAllPanels();
  Do("Fight .");
  EXPECT_EQ(starts, 2);
  EXPECT_EQ(Stack(), "Fight");
}

TEST_F(PanelsManagerTest, RestoredPanelsKeepTheirTabIndex) {
  Manager->ShowPanel("Shop", nullptr, 3);
  // Gift is covered only by a popup and is set up on its return because of this setting. Shop, a
  // screen behind another screen, needs no such setting and gets its tab 3 back.
  Write(Panels["Gift"]->_settings, "_updateOnSurface", "true");
  Do("Fight -Fight Gift Tip -Tip .");
  EXPECT_EQ(Panels["Shop"]->Received, "Shop3 Shop3 ");
  EXPECT_EQ(Panels["Gift"]->Received, "Gift0 Gift0 ");
}

TEST_F(PanelsManagerTest, APanelCanShowSomethingElseInPlace) {
  const auto first = std::make_shared<PanelConfig>(), second = std::make_shared<PanelConfig>();
  Manager->ShowPanel("Shop", first);
  Panels["Shop"]->Received.clear();
  // Starts as true, so that only a setup with the object switched off can make it false.
  bool wasActive = true;
  Panels["Shop"]->OnSetup = [&] { wasActive = Panels["Shop"]->Host().IsActive(); };
  struct : Tracked {
    void Add(GamePanelBase&) { ++Count; }
    int Count = 0;
  } openings;
  Manager->PanelOpenedEvent().Subscribe(&openings, &decltype(openings)::Add);
  Manager->ReplaceConfig("Shop", second);
  EXPECT_FALSE(wasActive);
  EXPECT_EQ(openings.Count, 1) << "the music may be another one";
  EXPECT_EQ(Stack(), "Shop");
  EXPECT_EQ(Manager->FindConfig("Shop"), second);

  // Covered by another screen, it is set up when it returns.
  Do("Fight .");
  Panels["Shop"]->Received.clear();
  // The config is only stored now. Because it is new to the panel, the setup on return does not
  // count as a repeated one.
  Manager->ReplaceConfig("Shop", first);
  EXPECT_EQ(Panels["Shop"]->Received, "");
  Do("-Fight .");
  EXPECT_EQ(Panels["Shop"]->Received, "Shop0 ");
  EXPECT_FALSE(Panels["Shop"]->IsSetUpAgain());
  EXPECT_EQ(Manager->FindConfig("Shop"), first);
  // Map is not on the stack, so there is nothing whose config could be replaced.
  Manager->ReplaceConfig("Map", second);
  EXPECT_EQ(Manager->FindConfig("Map"), nullptr);
}

TEST_F(PanelsManagerTest, APanelKnowsWhetherItComesBackOrIsShownAnew) {
  // The same config object serves both showings, so the panel cannot tell a return from a new
  // showing by comparing configs.
  const auto config = std::make_shared<PanelConfig>();
  Do("Map .");
  Manager->ShowPanel("Shop", config);
  EXPECT_FALSE(Panels["Shop"]->IsSetUpAgain());
  Do(". Fight . -Fight .");
  EXPECT_TRUE(Panels["Shop"]->IsSetUpAgain());
  Do("-Shop .");
  Manager->ShowPanel("Shop", config);
  EXPECT_FALSE(Panels["Shop"]->IsSetUpAgain());
}

TEST_F(PanelsManagerTest, HiddenPanelsAreDestroyedUnlessTheGameKeepsThem) {
  Manager->Keeps = [](const PanelType& type) { return type != "Gift"; };
  Do("Gift Tip -Gift .");
  EXPECT_FALSE(Panels["Gift"]);
  EXPECT_TRUE(Panels["Tip"]);
  Do("Gift .");  // has no template
  EXPECT_EQ(Stack(), "Main");
  // The fixture's panels exist only as children, so a destroyed one cannot be made again. The
  // failed attempt must still end, or no other panel could load.
  EXPECT_FALSE(Manager->IsLoadingPanel());
}

TEST_F(PanelsManagerTest, HiddenPanelsDestroyTheirSlots) {
  SceneObject& list = SceneObject::Create("list", &Panels["Gift"]->Host());
  auto& slots = list.AddComponent<Slots>();
  Refer(slots, "_slotTemplate", SceneObject::Create("row", &list, false).AddComponent<Label>().Host());
  Panels["Gift"]->OnSetup = [&] { slots.RebuildSlots<Label>(3, [](Label&, int) {}); };
  Do("Gift Tip");
  // Three slots and the row that serves as their template. Only the template remains after hiding.
  EXPECT_EQ(list.Children().size(), 4u);
  Do("-Gift .");
  EXPECT_EQ(list.Children().size(), 1u);
}

TEST_F(PanelsManagerTest, APanelIsAtItsStartWhenItOpensAgain) {
  auto& view = Panels["Gift"]->Host().AddComponent<ScrollRectEx>();
  view.SetHorizontal(false);
  SceneObject& content = SceneObject::Create("content", &view.Host());
  content.Rect().SetSizeDelta({400, 5000});
  view.SetContent(&content);
  Do("Gift .");
  // Being covered by Tip must keep this position, while closing resets it for the next showing.
  view.ShiftContent({0, 300});
  Do("Tip . -Tip .");
  EXPECT_EQ(content.Rect().AnchoredPosition(), (Vector2{0, 300})) << "back from another panel";
  Do("-Gift . Gift .");
  EXPECT_EQ(content.Rect().AnchoredPosition(), Vector2{});
}

TEST_F(PanelsManagerTest, AConditionMakesAPanelFullScreenForSomeConfigsOnly) {
  struct LargeConfig : PanelConfig {};
  struct WhenLarge : IsFullScreenCondition {
    bool GetCondition(const PanelConfig& config) const override {
      return dynamic_cast<const LargeConfig*>(&config) != nullptr;
    }
  };
  // Only a LargeConfig makes Fight a screen that replaces Main. Shown without a config it is a
  // popup above Main.
  Panels["Fight"]->Host().AddComponent<WhenLarge>();
  Do("Fight .");
  EXPECT_EQ(Stack(), "Main Fight");
  Do("-Fight");
  Manager->ShowPanel("Fight", std::make_shared<LargeConfig>());
  EXPECT_EQ(Stack(), "Fight");

  // As a popup over another screen, it leaves the screen that it was before on the way back.
  Write(Panels["Fight"]->_settings, "_canBackToThisPanel", "true");
  Do("-Fight Main .");
  Manager->ShowPanel("Fight", std::make_shared<LargeConfig>());
  Do(". Shop . Fight .");
  // The same panel is here as a screen and as a popup. Closing removes the upper entry only, and
  // the screen waits below Shop until that closes too.
  EXPECT_EQ(Stack(), "Fight Shop Fight");
  Do("-Fight .");
  EXPECT_EQ(Stack(), "(Fight) Shop");
  Do("-Shop .");
  EXPECT_EQ(Stack(), "Fight");
}

TEST_F(PanelsManagerTest, TabSwitchesArePublished) {
  struct Listener : Tracked, IEventListener<TabSwitchedDataSet> {
    void OnEvent(TabSwitchedDataSet& tab) override { Received += tab.PanelType.Name() + std::to_string(tab.TabIndex); }
    std::string Received;
  } listener;
  Core->EventsHub->Subscribe<TabSwitchedDataSet>(&listener);
  // Inactive until the notifier's fields are filled, so that it wakes with its source and its
  // panel type in place.
  SceneObject& object = SceneObject::Create("tabs", Root, false);
  auto& snap = object.AddComponent<ScrollRectSnap>();
  auto& notifier = object.AddComponent<TabSwitchNotifier>();
  Refer(notifier, "_scrollRectSnap", snap);
  Write(notifier, "_panelType", "Shop");
  object.SetActive(true);
  FrameLoop::Step();
  snap.TargetIndexChangedEvent.Invoke(2);
  Deliver();
  EXPECT_EQ(listener.Received, "Shop2");
}

TEST_F(PanelsManagerTest, SettingsControlHowAPanelCloses) {
  Write(Panels["Gift"]->_settings, "_allowSimpleClose", "false");
  Write(Panels["Tip"]->_settings, "_allowCloseWithAndroidBackButton", "false");
  Do("Gift");
  // The setting makes Gift ignore this call, and the back key stops at Tip, so both stay.
  // ForceClose disregards the setting and takes Tip along, because it is above Gift.
  Panels["Gift"]->Close();
  Do("Tip <");
  EXPECT_EQ(Stack(), "Main Gift Tip");
  Panels["Gift"]->ForceClose();
  EXPECT_EQ(Stack(), "Main");
}

}  // namespace Halvik
