/*
 * Opens the cooking panels from the demo's templates and works them through their methods and
 * handlers, with a model and a client that the test controls. A test first fills the model, then
 * opens a panel, and answers the request that the panel sent with Collect or a rejection. What a
 * panel announces is read from the events in Heard, after Deliver has passed them on.
 */
#include "engine/app/Application.h"
#include "engine/controls/Button.h"
#include "engine/template/Templates.h"
#include "engine/ui/Theme.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "parts/core/controller/Events.h"
#include "parts/dormant/cooking/view/book/CookingRecipesBookPanel.h"
#include "parts/dormant/cooking/view/idle/IdleCollectButton.h"
#include "parts/dormant/cooking/view/levels/CookingRecipeLevelUpPanelConfig.h"
#include "tests/parts/dormant/cooking/CookingFixture.h"

namespace Parts {
namespace {

struct HeardEvents : Tracked, IEventListener<AlertEventData>, IEventListener<CollectHomeIdlePresented> {
  void OnEvent(AlertEventData& alert) override { Alerts.push_back(alert.Message); }
  void OnEvent(CollectHomeIdlePresented& presented) override {
    Presented.push_back(presented.AnimationStartPosition.has_value());
  }

  std::vector<std::string> Alerts;
  std::vector<bool> Presented;  // whether the soft currency flies
};

// The module's panels, with the templates of the demo.
class CookingViewsTest : public CookingModelTest {
 protected:
  CookingViewsTest() {
    Application::Start({.DataFolder = Folder});
    Application::AddContentFolder(Application::InstallFolder() / "dormant-content");
    Theme::Load(Application::ContentFolder() / "theme.json");
    // Drops templates that an earlier test may have loaded, so that names are looked up with the
    // content folder just added.
    Templates::Forget();
    Core->EventsHub->Subscribe<AlertEventData>(&Heard);
    Core->EventsHub->Subscribe<CollectHomeIdlePresented>(&Heard);
    SetRecipes(R"({"1": {"q": 1, "btags": ["hot"]}, "2": {"q": 3, "btags": ["hot", "sweet"]}, "3": {"q": 2}})");
    // The tests count on this set: recipe 1 is not owned, and recipe 2 at level 4 is the one that
    // cannot be raised further.
    SetOwned({R"({"id": 2, "c": 1, "rl": 4})", R"({"id": 3, "c": 1, "rl": 1})"});
  }
  ~CookingViewsTest() override {
    // Runs while Heard and the other members still exist, so views that are being destroyed can
    // still reach them.
    SceneTree::DestroyAll();
    Templates::Forget();
  }

  template <class TPanel = GamePanelBase>
  TPanel& Open(const std::string& name, const PanelConfigPtr& config = nullptr) {
    auto& panel = *Templates::Create(name, Root).GetComponent<TPanel>();
    panel.GenerateSettings(PanelConfig());
    // Closing only turns the panel's object off. The returned reference stays usable, and a test
    // sees a closed panel as an inactive host.
    panel.SetCloseAction([&panel](const PanelType&) { panel.Host().SetActive(false); });
    panel.Setup(config, 0);
    FrameLoop::Step();
    return panel;
  }
  // Searches depth first, a child before its own children, and returns the first match. Of two
  // objects with the same name the earlier one is found, and null means there is none.
  static SceneObject* Find(SceneObject& parent, std::string_view name) {
    for (const auto& child : parent.Children()) {
      if (child->Name() == name) return &*child;
      if (SceneObject* found = Find(*child, name)) return found;
    }
    return nullptr;
  }
  // Throws with the missing name, so that an object renamed in a template is easy to trace.
  static SceneObject& At(Component& view, std::string_view name) {
    SceneObject* found = Find(view.Host(), name);
    if (found == nullptr) throw std::logic_error("there is no " + std::string(name));
    return *found;
  }
  static void Call(Component& view, std::string_view handler) {
    const HandlerInfo* info = Type::Of(typeid(view)).FindHandler(handler);
    // The handler was found by the view's dynamic type, so it needs the address of the most
    // derived object, which dynamic_cast to void* gives. The address of the Component part may
    // differ from it.
    info->Invoke(*info, dynamic_cast<void*>(&view), nullptr);
  }
  void Produce(int count) {
    // Doubled braces come out of Format as single ones, and only {0} is replaced.
    const std::string slots = Format(R"([{{"un": true, "r": 2, "cnt": {0}}}])", count);
    Model->Idle =
        Json::Deserialize<PlayerIdle>(Format(R"({{"home_slots": {0}, "limit_home": 100, "last_collect_home": {1}}})",
                                             slots, PartsContainer::GetCurrentTimestamp() - 60));
    Core->EventsHub->RiseAs<PlayerIdle>(Model->Idle);
    Deliver();
  }
  // Needs a request that is still unanswered, since it resolves the last one. The result goes into
  // the model first, so that it is there when the answer arrives.
  void Collect(std::string_view json) {
    Model->Collected = Json::Deserialize<PlayerIdleCollect>(json);
    Client->Answers.back().Resolve(ServerAnswer(5));
    FrameLoop::Step();
    Deliver();
  }

  HeardEvents Heard;
};

constexpr std::string_view Dishes = R"({"home": [{"no": 1, "cnt": 2, "pts": 30}]})";

TEST_F(CookingViewsTest, TheBookHandsOverARecipeOfItsPresentList) {
  std::vector<std::uint64_t> picked;
  const auto config = std::make_shared<CookingRecipesBookPanelConfig>();
  config->OnSelected = [&](const RecipeData& recipe) { picked.push_back(recipe.TemplateId()); };
  config->ShowSelectButton = true;
  config->Selected = {2};
  auto& book = Open<CookingRecipesBookPanel>("RecipesBook", config);
  EXPECT_FALSE(At(book, "action").IsActive()) << "the first recipe is in use";
  std::vector<RecipeSlot*> cards;
  for (const auto& card : At(book, "cards").Children()) cards.push_back(card->GetComponent<RecipeSlot>());
  // The cards stand for recipes 2, 3 and 1 in this order, with the one that is not owned at the
  // end.
  ASSERT_EQ(cards.size(), 3u);
  cards[2]->Select();  // not owned
  EXPECT_FALSE(At(book, "action").IsActive());
  cards[1]->Select();
  EXPECT_TRUE(At(book, "action").IsActive());
  book.ExecuteRecipeAction();
  EXPECT_EQ(picked, (std::vector<std::uint64_t>{3}));

  // The copy keeps the callback, so choices still go to picked. Only recipe 2 has both of the tags
  // set below.
  const auto forLine = std::make_shared<CookingRecipesBookPanelConfig>(*config);
  forLine->Tags = {"hot", "sweet"};
  forLine->Selected.clear();
  book.Setup(forLine, 0);
  book.ExecuteRecipeAction();
  EXPECT_EQ(picked.back(), 2u) << "the recipe chosen before is not in this list";

  SetOwned({});
  book.Setup(forLine, 0);
  EXPECT_FALSE(At(book, "action").IsActive());
  // With no owned recipe the action does nothing, and picked stays at two entries.
  book.ExecuteRecipeAction();
  EXPECT_EQ(picked.size(), 2u);
}

TEST_F(CookingViewsTest, TheHighestLevelCannotBeRaised) {
  auto& panel = Open("RecipeLevelUp", std::make_shared<CookingRecipeLevelUpPanelConfig>(Controller->GetRecipe(2)));
  EXPECT_TRUE(At(panel, "highest").IsActive());
  EXPECT_FALSE(At(panel, "next").IsActive());
  // Called although the panel offers no next level: the handler itself must refuse with an alert
  // and send no request.
  Call(panel, "LevelUp");
  Deliver();
  EXPECT_EQ(Heard.Alerts, std::vector<std::string>{"RECIPE_LEVEL_UP_NOT_POSSIBLE"});
  EXPECT_TRUE(Client->Sent.empty());
}

TEST_F(CookingViewsTest, EveryWayOutOfTheSummaryReleasesTheCoinsOnce) {
  Open("IdleClaimSummary").Host().SetActive(false);
  EXPECT_TRUE(Client->Sent.empty()) << "there is nothing to collect";

  Produce(5);
  auto& claimed = Open("IdleClaimSummary");
  Call(claimed, "OnClickClaim");
  EXPECT_TRUE(claimed.Host().IsActive()) << "it is still loading";
  Collect(Dishes);
  Call(claimed, "OnClickClaim");
  Call(claimed, "OnClickClaim");
  Deliver();
  // A claim passes a start position with the event, so the coins fly. The other ways out, below,
  // release them without one.
  EXPECT_EQ(Heard.Presented, std::vector<bool>{true});

  auto& left = Open("IdleClaimSummary");
  Collect(Dishes);
  left.OnAndroidBackButton();
  Deliver();
  EXPECT_EQ(Heard.Presented, (std::vector<bool>{true, false}));

  Open("IdleClaimSummary").ForceClose();
  Collect(Dishes);
  Deliver();
  EXPECT_EQ(Heard.Presented, (std::vector<bool>{true, false, false})) << "closed before the answer came";

  auto& refused = Open("IdleClaimSummary");
  // A refused request closes the panel by itself. No event follows, as no coins were collected,
  // and the count stays at 3.
  Client->Answers.back().Reject("refused");
  EXPECT_FALSE(refused.Host().IsActive());
  Deliver();
  EXPECT_EQ(Heard.Presented.size(), 3u);
}

TEST_F(CookingViewsTest, TheJarFillsInSteps) {
  SceneObject& section = Templates::Create("DormantCooking", Root);
  SceneObject& jar = *Find(section, "jar");
  // Moves the last collection back by the given seconds and returns the state that the jar then
  // shows. With the limit of 100 that Produce sets, the first step comes at 25, and the full state
  // only at 100, since 99 still gives 2.
  const auto level = [&](std::int64_t seconds) {
    Model->Idle->LastCollectHomeTimestamp.Update(PartsContainer::GetCurrentTimestamp() - seconds);
    Core->EventsHub->RiseAs<PlayerIdle>(Model->Idle);
    Deliver();
    return jar.GetComponent<MultiSwitch>()->State();
  };
  Produce(1);
  EXPECT_EQ(level(24), 0);
  EXPECT_EQ(level(25), 1);
  EXPECT_EQ(level(99), 2);
  EXPECT_EQ(level(100), 3);
  // Without finished dishes the jar is empty however much time has passed, and its button opens no
  // panel.
  Produce(0);
  EXPECT_EQ(level(100), 0);
  jar.GetComponent<Button>()->Press();
  EXPECT_TRUE(Panels->Shown.empty());
}

}  // namespace
}  // namespace Parts
