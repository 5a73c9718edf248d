/*
 * Checks the quest groups: which ones run, how their quests are sorted, how rewards are paid and
 * which popups and toasts appear. Tests change the state in two ways. Server commands such as
 * "activity" go through the server's rules, while Push hands the client a message with exact bits
 * or times. LogInAt comes first, because the groups a player sees depend on the level, and the
 * results are read from the screen, from PlayerQuests or from QuestsDataProvider.
 */
#include "engine/controls/Button.h"
#include "engine/driver/OnScreen.h"
#include "engine/template/Templates.h"
#include "framework/core/FindService.h"
#include "game/events/quests/QuestsPanelType.h"
#include "game/events/quests/logic/PlayerQuestsLogic.h"
#include "game/events/quests/model/QuestsDataProvider.h"
#include "game/events/quests/panels/QuestsPanelConfig.h"
#include "game/flow/GameServices.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/model/player/Player.h"
#include "game/shell/panels/HomePopup.h"
#include "parts/core/gifts/Gifts.h"
#include "server/game/World.h"
#include "tests/game/shell/ShellFixture.h"

namespace Zemlo {
namespace {

// These ids are the keys of the groups in pushed messages and in the strings that Running()
// returns.
constexpr std::uint64_t Daily = 1, Weekly = 2, FirstSteps = 3;

class QuestsTest : public ShellTest {
 protected:
  QuestsTest() { IsDeveloper = true; }

  void OnSceneCreated(SceneObject& canvas) override {
    Templates::Create("ItemViews", &canvas);
    Templates::Create("Toasts", &canvas);
    SceneObject::Create("quests", &canvas).AddComponent<Logic::PlayerQuests>();
  }

  // Sets the level on the server, asks for the player data and waits until the client has it, so
  // that later checks do not see the old level.
  void LogInAt(int level) {
    LogIn();
    Server->WithWorld([&](Server::World& world) { world.Players[MyId()].Level = level; });
    Phone->Game.UpdatePlayerData();
    ASSERT_TRUE(FramesUntil([&] { return Live().Player->Level.Value() == level; }));
    Settle();
  }
  void Do(int count, const std::string& activity) {
    ServerCommand("activity " + std::to_string(count) + " " + activity);
    Settle();
  }
  // The newcomers' group has a panel of its own; the others share one.
  void OpenGroup(std::uint64_t group) {
    Open(group == FirstSteps ? QuestsPanelType::QuestsNewbiesPanel : QuestsPanelType::QuestsPanel,
         std::make_shared<QuestsPanelConfig>(group));
    Settle();
  }
  // A record with these bits and counters replaces the player's own.
  void PushRecord(std::uint64_t group, const std::string& members) {
    Push("{\"player_quests\":{\"" + std::to_string(group) + "\":{" + members + "}}}");
  }

  static const Logic::PlayerQuests& Quests() { return *FindService<Logic::PlayerQuests>(); }
  // Writes a space after each key, the last one too, so the expected strings end with a space. The
  // order is part of what is compared.
  static std::string Ids(const Logic::PlayerQuests::Quests& quests) {
    std::string ids;
    for (const auto& quest : quests) ids += std::to_string(quest->Key) + " ";
    return ids;
  }
  static std::string Running(bool forNewbies) {
    std::string ids;
    for (const auto& running : QuestsDataProvider::RunningGroups(forNewbies)) {
      ids += std::to_string(running.Group->Key) + " ";
    }
    return ids;
  }
  std::size_t QuestGifts() const { return Live().Gifts ? Live().Gifts->GetGifts(GiftGroup::Achievement).size() : 0; }
  // Lets time pass before it looks, so each call also moves the toasts on. An empty string means
  // that no toast is shown.
  std::string Toast() {
    Pass(1);
    return IsShown("QuestCompletedToast/detail") ? TextAt("QuestCompletedToast/detail") : "";
  }
};

TEST_F(QuestsTest, SortsQuestsByWhatCanBeDoneWithThem) {
  LogInAt(3);
  PushRecord(Daily, R"("complete_tkn":22,"reward_tkn":2)");  // the second, third and fifth are completed
  // 22 is 10110 in binary, so bits 1, 2 and 4 mark quests 102, 103 and 105 as completed. The
  // reward bits, 2, mark 102 as collected. Quests to collect come first, then the open ones, then
  // the collected.
  EXPECT_EQ(Ids(Quests().Get(Daily)), "103 105 101 104 106 102 ");
  EXPECT_EQ(Ids(Quests().Get(Daily, true)), "102 103 105 ");
  EXPECT_EQ(Ids(Quests().Get(Daily, false)), "101 104 106 ");
  EXPECT_EQ(Ids(Quests().Get(Weekly)), "") << "for level 8";
  EXPECT_TRUE(Quests().CanClaimAnyReward(Daily));
  // The reward bits now equal the completed bits, so no quest is left to collect.
  PushRecord(Daily, R"("reward_tkn":22,"pts":60)");
  EXPECT_FALSE(Quests().CanClaimAnyReward(Daily)) << "milestones do not count";
  Push(R"({"comp_quest":102})");
  EXPECT_FALSE(Quests().ShouldShowBadge(Daily)) << "the last completed quest is collected";

  // 63 sets the lowest six bits: all six quests are completed and collected, which leaves the
  // reward of the group. Until that is taken too, the home banner keeps the last quest, 306.
  PushRecord(FirstSteps, R"("complete_tkn":63,"reward_tkn":63)");
  EXPECT_TRUE(Quests().CanClaimAnyReward(FirstSteps)) << "the reward of the group";
  EXPECT_EQ(Quests().GetHomeBannerNewbieQuest()->second->Key, 306u);
  PushRecord(FirstSteps, R"("group_reward":1)");
  EXPECT_FALSE(Quests().CanClaimAnyReward(FirstSteps));
  EXPECT_FALSE(Quests().GetHomeBannerNewbieQuest());

  // This is 2 to the power of 63, the highest of 64 bits, which does not fit a signed number.
  // Index 127 reads the same bit, as 127 - 64 = 63.
  PushRecord(Daily, R"("complete_tkn":9223372036854775808)");
  EXPECT_TRUE(QuestsDataProvider::PlayerQuest(Daily)->IsQuestCompleted(63));
  EXPECT_TRUE(QuestsDataProvider::PlayerQuest(Daily)->IsQuestCompleted(127));
}

TEST_F(QuestsTest, AGroupRunsBetweenItsBounds) {
  // High enough for the weekly group, which needs level 8.
  LogInAt(9);
  const std::int64_t now = GameServices::GetCurrentTimestamp();
  // A bound of 0 or a missing one sets no limit. A start equal to now already runs, an end equal
  // to now does not, and a start 60 seconds ahead has to wait. The doubled braces are for Format;
  // the plain first case does without them.
  const std::pair<std::string, std::string> cases[] = {
      {R"({"id":1,"s":0,"e":0},{"id":2})", "1 2 "},
      {Format(R"({{"id":1,"s":{0},"e":{1}}},{{"id":2,"s":{1}}})", now, now + 60), "1 "},
      {Format(R"({{"id":1,"e":{0}}},{{"id":77}})", now), ""},
      {"", ""},
  };
  for (const auto& [groups, running] : cases) {
    Push(R"({"season":{"no":1,"quest_groups":[)" + groups + "]}}");
    EXPECT_EQ(Running(false), running) << groups;
  }
  // The newcomers' group still runs although the last season message listed no groups. It stops
  // with the player's own flag.
  EXPECT_EQ(Running(true), "3 ");
  Push(R"({"player":{"newb_q":true}})");
  EXPECT_EQ(Running(true), "");
}

TEST_F(QuestsTest, EachRewardIsPaidOnceAndARefusalCanBeRepeated) {
  LogInAt(3);
  Do(5, "send gift");
  OpenGroup(Daily);
  const std::int64_t gems = Live().Player->Gems.Value();
  Server->Faults.Refuse("quests/collect", "Not now");
  Press("QuestSlot[0]/collect");
  Settle();
  EXPECT_EQ(Alert(), "Not now");
  Server->Faults.Clear();
  // The button is pressed directly, so that its state can be read before any frame brings the
  // answer.
  auto& collect = *OnScreen::Get("QuestSlot[0]/collect").GetComponent<Button>();
  collect.Press();
  EXPECT_FALSE(collect.IsInteractable()) << "until the answer arrives";
  Settle();
  // Two requests were made, but the refused one paid nothing, so the 5 gems arrive once.
  EXPECT_EQ(Live().Player->Gems.Value(), gems + 5);
  EXPECT_FALSE(IsShown("QuestSlot[0]/collect"));
  EXPECT_EQ(CountRequests("quests/collect"), 2);
  Pass(2);
  EXPECT_EQ(TextAt("purse/count"), "10");
}

TEST_F(QuestsTest, AGroupThatEndsClosesItsPanelButNotAPopupAboveIt) {
  UseBlankPanel(PanelType::RewardsPopup);
  LogInAt(3);
  Do(5, "send gift");
  OpenGroup(Daily);
  Open(PanelType::RewardsPopup);
  Pass(1);
  ServerCommand("endquests");
  ASSERT_TRUE(FramesUntil([&] { return QuestGifts() == 2; })) << "one for each group";
  Pass(2);
  EXPECT_EQ(Stack(), "Main QuestsPanel RewardsPopup");
  PressBack();
  // Back closes the popup alone. The panel below notices a little later that its group has ended,
  // so a second round of animations has to finish.
  FinishAnimations();
  Pass(1);
  FinishAnimations();
  EXPECT_EQ(Stack(), "Main");
  EXPECT_EQ(Running(false) + Running(true), "");
  // One day in seconds, which brings the next daily group.
  Skip(86400);
  // The player's own counters follow the season.
  ASSERT_TRUE(FramesUntil([&] { return Running(false) == "1 " && QuestsDataProvider::PlayerQuest(Daily) != nullptr; }));
  EXPECT_EQ(QuestsDataProvider::PlayerQuest(Daily)->GetProgress(7), 0u) << "the next day starts from 0";
  // The new day must not send the gifts of the old one again.
  EXPECT_EQ(QuestGifts(), 2u);
}

TEST_F(QuestsTest, ToastsOfRollsWaitForTheDice) {
  LogInAt(3);
  Pass(1);
  // Sending a gift involves no roll, so this toast appears without the longer wait.
  Push(R"({"comp_quest":103})");
  EXPECT_EQ(Toast(), "Send <color=yellow_light>a gift</color>");
  Pass(4);
  Push(R"({"comp_quest":101})");
  Push(R"({"comp_quest":105})");
  EXPECT_EQ(Toast(), "");
  // No dice event is raised here, so the toast comes by the passing of time.
  Pass(6);
  EXPECT_EQ(Toast(), "Land <color=yellow_light>3 critical hits</color>");
  // Pressing the toast opens the quests' panel, and that resets the completed quest to 0.
  Press("QuestCompletedToast/plate");
  WaitForPanel(QuestsPanelType::QuestsPanel);
  Settle();
  EXPECT_EQ(QuestsDataProvider::CompletedQuest()->Value(), 0u) << "the player has seen it";
  Pass(4);
  EXPECT_EQ(Toast(), "");
}

TEST_F(QuestsTest, IntroducesAGroupOnce) {
  LogInAt(3);
  SceneObject& object = SceneObject::Create("opener", nullptr);
  auto& opener =
      dynamic_cast<HomePopupOpener&>(object.AddComponent(*Type::Find("QuestsPopupOpener", Type::Of<Component>())));
  // Collects the callbacks in order. The first call opens the popup and reports its closing; the
  // second opens nothing and so reports no closing.
  std::string events;
  const auto ask = [&] {
    opener.OpenPopup([&](bool isOpened) { events += isOpened ? "opened " : "nothing "; }, [&] { events += "closed "; });
    FinishAnimations();
  };
  ask();
  WaitForPanel(QuestsPanelType::QuestsInfoPopup);
  EXPECT_EQ(TextAt("QuestsInfoPopup/title"), "Today's quests") << "other groups have a popup like this";
  Press("QuestsInfoPopup/show");
  WaitForPanel(QuestsPanelType::QuestsPanel);
  ask();
  EXPECT_EQ(events, "opened closed nothing ");
}

}  // namespace
}  // namespace Zemlo
