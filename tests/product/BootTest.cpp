/*
 * Boots the whole product inside the test process against a game server that the fixture owns, and
 * checks what comes out of it: log verbosity, texts, request parameters, settings, player data and
 * gift rewards. The fixture's constructor points the client at that server, Boot starts the
 * application and adds the one initializer component, and FramesUntil turns the frame loop until
 * an awaited state is reached. Tests that need the finished start also wait with Initializes after
 * Boot. The services and the device language are shared by the whole process, so the destructor
 * takes them back before the next test.
 */
#include <cstdlib>

#include <gtest/gtest.h>

#include "engine/app/Application.h"
#include "engine/app/DeviceFacts.h"
#include "engine/app/Preferences.h"
#include "engine/base/Console.h"
#include "engine/frame/FrameLoop.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Theme.h"
#include "engine/ui/graphic/Label.h"
#include "framework/core/engine/StartOptions.h"
#include "framework/data/Json.h"
#include "framework/staticdata/MergeData.h"
#include "framework/ui/base/TextSetter.h"
#include "game/config/StaticData.h"
#include "game/config/rewards/Items.h"
#include "game/config/rewards/RewardConfigs.h"
#include "game/config/settings/StaticGameSettings.h"
#include "game/flow/GameServices.h"
#include "game/net/BattleRequests.h"
#include "game/net/PlayerRequests.h"
#include "game/net/StartRequests.h"
#include "game/shell/contracts/services/ITutorialManager.h"
#include "game/shell/settings/PlayerExtensions.h"
#include "game/shell/settings/StaticGameSettingsExtensions.h"
#include "product/boot/Game.h"
#include "product/boot/HalvikInitialization.h"
#include "product/model/VavuviZorezArivira.h"
#include "server/GameServer.h"
#include "tests/support/TemporaryFolder.h"

namespace Wavecrest {
namespace {

// Step alone decides both answers: without a value no tutorial is active and there is nothing to
// report. Tests edit it between two requests to change what the client adds to them.
struct ScriptedTutorialManager : ITutorialManager {
  bool IsAnyTutorialActive() const override { return Step.has_value(); }
  std::optional<TutorialStepReport> CurrentStepReport() const override { return Step; }
  std::shared_ptr<IInitialTutorial> CreateInitialTutorial(bool) override { return nullptr; }
  bool StartInitialTutorial(std::shared_ptr<IInitialTutorial>) override { return false; }

  std::optional<TutorialStepReport> Step;
};

// Turns down gem rewards and accepts the rest, so the gift test can see one reward dropped by
// validation while its neighbours stay.
struct AnyRewardButGems : ItemBase {
  void Setup(IItemConfig&) override {}
  bool IsValid(const IItemConfig& config) const override { return !dynamic_cast<const GemConfig*>(&config); }
};

// Boots the product from a scene with nothing but its initializer.
class BootTest : public testing::Test {
 protected:
  // The members are built before this body runs, so the server already has its port. Both settings
  // have to be in place before Boot starts the client.
  BootTest() {
    setenv("XDG_CONFIG_HOME", (_folder / "config").c_str(), 1);  // holds the key of the credentials
    Console::SetTerminalLevel(LogType::Exception);
    StartOptions::Set("server", "127.0.0.1:" + std::to_string(_server.Port()));
  }
  // The body runs before the members are destroyed, so the server and the folder still exist while
  // the client shuts down. The services are shut down before the locator that leads to them is
  // cleared.
  ~BootTest() override {
    Application::End();
    if (Services::Initialized()) Services::Core()->Shutdown();
    Services::SetServiceLocator(nullptr);
    DeviceFacts::Get().Language = _deviceLanguage;
    Console::SetTerminalLevel(LogType::Log);
  }

  void Boot(bool isDevelopmentBuild = false, const std::string& language = "en") {
    Application::Start({.DataFolder = _folder / "data", .IsDevelopmentBuild = isDevelopmentBuild});
    Theme::Load(Application::ContentFolder() / "theme.json");
    // The language is swapped before the initializer exists, so the texts are first loaded in the
    // requested one. The old value is kept for the destructor.
    _deviceLanguage = std::exchange(DeviceFacts::Get().Language, language);
    // Verbose logging is asked for in both kinds of build, so a difference in the logger can come
    // only from isDevelopmentBuild.
    Preferences::SetInt("bf_log_verbose", 1);
    SceneObject::Create("Initializer").AddComponent<HalvikInitialization>();
  }

  // The limit is 90 seconds of real time. The condition is asked once more after the loop, so it
  // has to stay true once it is met, and a timeout returns false instead of hanging the test.
  static bool FramesUntil(const std::function<bool()>& condition) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(90);
    while (!condition() && std::chrono::steady_clock::now() < end) FrameLoop::Step(0);
    return condition();
  }
  static bool Initializes() {
    return FramesUntil([] { return Game::Instance()->AfterInitialized().IsResolved(); });
  }

  // Returns the request as it would be sent.
  template <class TMessage>
  static std::string Sent(TMessage message) {
    // The message is shared with the client and read back after Send, so the bytes include what
    // the client added while sending. An exception on the way reaches the caller.
    const auto shared = std::make_shared<TMessage>(std::move(message));
    Game::Instance()->NetworkClient().Send(shared);
    return shared->Get().Bytes;
  }

 private:
  // Declared first and therefore destroyed last, after the server.
  const TemporaryFolder _folder;
  std::string _deviceLanguage;
  Server::GameServer _server{{}};
};

// A plain function rather than an inline expression, so that EXPECT_PRED2 can print both strings
// when the check fails.
bool Has(const std::string& text, std::string_view part) {
  return text.find(part) != std::string::npos;
}

TEST_F(BootTest, OnlyADevelopmentBuildLogsVerbosely) {
  Boot(true);
  EXPECT_TRUE(Services::Core()->Logger->IsVerboseMode);
}

TEST_F(BootTest, TextsAreThereAtOnceInTheDevicesLanguageAndFollowTheServer) {
  Boot(false, "pl");
  EXPECT_FALSE(Services::Core()->Logger->IsVerboseMode);
  SceneObject& object = SceneObject::Create("text", nullptr, false);
  const Label& label = object.AddComponent<Label>();
  object.AddComponent<TextSetter>().Setup("T_LOADING", "");
  // The object is switched on only after the label and its setter are both attached.
  object.SetActive(true);
  // The test has stepped no frame yet, so this text cannot have waited for the server.
  object.GetComponent<TextSetter>()->SetText();
  EXPECT_EQ(label.Text(), "Mieszamy kości…");

  ASSERT_TRUE(Initializes());
  // The line carries the same tag as the setter and an entry for the device language. The test
  // does not call SetText again, so the label changes only if it follows the data by itself.
  const char* update = "###STATICDATA###1900000000\n+static_clientstrings\n821623918,T_LOADING,{\"pl\":\"Chwila\"}";
  ASSERT_TRUE(Data::MergeData(update, *Services::Core()->FileStorage, GameServices::StaticData()));
  EXPECT_TRUE(FramesUntil([&] { return label.Text() == "Chwila"; }));
  const char* abTest = "###STATICDATA_AB###\n+static_clientstrings\n821623918,T_LOADING,{\"pl\":\"Moment\"}";
  Data::ApplyAbTest(abTest, *GameServices::StaticData());
  EXPECT_TRUE(FramesUntil([&] { return label.Text() == "Moment"; }));
}

TEST_F(BootTest, RequestsCarryTheVersionTheTokenAndTheTutorialStep) {
  Boot();
  ASSERT_TRUE(Initializes());
  EXPECT_THROW(Sent(Messages::PlayerVoidMessage()), std::exception) << "nobody is logged in";
  GameServices::LocalData()->Token->Set("secret");
  // Has looks for one unbroken piece of text, so these checks also fix the order of the keys:
  // version, token, then the tutorial's fields.
  const std::string common = R"("version":")" + Game::Instance()->VersionString() + R"(","token":"secret")";
  EXPECT_PRED2(Has, Sent(Messages::PlayerVoidMessage()), common);
  EXPECT_FALSE(Game::Instance()->IsAnyTutorialActive());

  const auto tutorial = std::make_shared<ScriptedTutorialManager>();
  GameServices::AddService<ITutorialManager>(tutorial);
  tutorial->Step = {.TutorialVersion = 2, .Number = 3, .TotalSteps = 9, .Name = "roll"};
  EXPECT_TRUE(Game::Instance()->IsAnyTutorialActive());
  const std::string step = common + R"(,"tutorial_version":2,"tut_step_no":3,"step_all":9,"step_name":"roll")";
  EXPECT_PRED2(Has, Sent(Messages::PlayerVoidMessage()), step);
  // ReturnToStep has no value yet, and its key is then left out rather than sent empty.
  EXPECT_FALSE(Has(Sent(Messages::PlayerVoidMessage()), "return_to_step"));
  const std::string unlogged = Sent(Messages::NoopMessage());
  EXPECT_TRUE(Has(unlogged, "version") && !Has(unlogged, "token") && !Has(unlogged, "step")) << unlogged;

  // A step with SaveOnEndpoint travels only with the request to that endpoint. The plain player
  // message now has no step at all, while the saving message has it together with the step to
  // return to.
  tutorial->Step->SaveOnEndpoint = "player/savetutorial";
  tutorial->Step->ReturnToStep = 1;
  EXPECT_FALSE(Has(Sent(Messages::PlayerVoidMessage()), "step"));
  EXPECT_PRED2(Has, Sent(Messages::SaveTutorialStepMessage(std::nullopt)), step + R"(,"return_to_step":1)");
  tutorial->Step->SaveOnEndpoint = "battle/tutorial";
  EXPECT_FALSE(Has(Sent(Messages::TutorialCritGameMessage(true, 2, 4)), "step_name")) << "it answers an earlier roll";
}

TEST_F(BootTest, TheProductsSettingsAndPlayerDataAreRead) {
  Boot();
  StaticGameSettingsExtensions& settings = *StaticGameSettingsExtensions::Find();
  EXPECT_EQ(settings.PenaltySecondsBeforeEnd.Value(), 0);
  // The settings object was fetched before this line is processed, so the change from 0 to 45
  // shows that it reads the current value.
  GameServices::StaticData()->GameSettings->ProcessLine("penalty_seconds_before_end,45");
  EXPECT_EQ(settings.PenaltySecondsBeforeEnd.Value(), 45);

  EXPECT_EQ(PlayerExtensions::GoalsCount(*Json::Deserialize<GuildMember>(R"({"slp":7})")), 7);
  EXPECT_EQ(PlayerExtensions::GoalsCount(*Json::Deserialize<PlayerInfo>(R"({"slp":8})")), 8);
  EXPECT_EQ(PlayerExtensions::GoalsCount(*Json::Deserialize<Player>("{}")), 0);
}

TEST_F(BootTest, AGiftListsItsItemsThenTheRewardsThatCanBeShown) {
  Boot();
  // The reward function is fetched once, before the item registry exists. Its later calls give
  // other results, so it has to consult the registry each time it is called.
  const auto rewardsOf = [rewards = VavuviZorezArivira().GetGiftRewards()](GiftType first, GiftType second) {
    const auto gift = Json::Deserialize<Gift>(R"({"items":[5,6],"items_amount":[1,2]})");
    gift->Type.Update(first);
    gift->Type2.Update(second);
    gift->Amount.Update(10);
    gift->Amount2.Update(20);
    std::string names;
    for (const auto& reward : rewards(*gift)) names += std::string(ShortTypeName(typeid(*reward))) + " ";
    return names;
  };
  // Without a registry nothing counts as showable, not even the gift's two items.
  EXPECT_EQ(rewardsOf(GiftType::Xp, GiftType::Energy), "");

  SceneObject& registry = SceneObject::Create("Items");
  registry.AddComponent<Items>().Add(registry.AddComponent<AnyRewardButGems>());
  EXPECT_EQ(rewardsOf(GiftType::SuperXp, GiftType::Energy), "ItemConfig ItemConfig XpConfig EnergyConfig ");
  // XpLost has no reward to show and is skipped. In the next check the gems are dropped by
  // AnyRewardButGems instead, and the second reward still follows.
  EXPECT_EQ(rewardsOf(GiftType::XpLost, GiftType::Score), "ItemConfig ItemConfig AttackPointsConfig ");
  EXPECT_EQ(rewardsOf(GiftType::Gems, GiftType::SeasonPassPoints), "ItemConfig ItemConfig SeasonPointsConfig ");
}

}  // namespace
}  // namespace Wavecrest
