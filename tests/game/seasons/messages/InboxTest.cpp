/*
 * Tests the player's letters, from the markup in their text to the badge that announces them. The
 * formatter test runs without a game and turns each list of parts into one string. The other tests
 * log in to a test server, which sends two letters, and then act through the controller or through
 * the open popup. They compare what the screen shows with the requests that were counted, so both
 * a change made ahead of the answer and its withdrawal after a refusal are visible.
 */
#include <chrono>

#include "engine/base/Format.h"
#include "engine/template/Templates.h"
#include "game/seasons/messages/SocialInfoController.h"
#include "game/shell/boot/FerrowModelAdapter.h"
#include "game/shell/contracts/configs/PlayerMessagesPanelConfig.h"
#include "parts/core/controller/PartsContainer.h"
#include "tests/game/shell/ShellFixture.h"

namespace Zemlo {
namespace {

TEST(MessageFormatterTest, SplitsTextsAtTheirMedia) {
  ImageMediaMessage& images = SceneObject::Create("Images").AddComponent<ImageMediaMessage>();
  const Parts::MessageFormatter formatter({&images});
  // One line for each part: the text, or the file and its link.
  const auto split = [&](std::string_view text) {
    std::string parts;
    for (const MessageConfigPtr& part : formatter.FormatMessage(text)) {
      // The cast tells a file from a text. A file's link follows a space even when it is empty,
      // hence "{dice.png }" in the cases.
      const auto* file = dynamic_cast<const FileMessageConfig*>(part.get());
      parts += (file == nullptr ? "<" + part->Key + ">" : "{" + part->Key + " " + file->Url + "}");
    }
    return parts;
  };
  // A bare address inside a text becomes a coloured, underlined link. In quotes it stays as it is.
  const std::string link =
      "<link=\"https://a.example/b?c=1\"><color=#0000ff><u>https://a.example/b?c=1</u></color></link>";
  struct Case {
    std::string Text, Parts;
  };
  // An empty text gives no part, but a lone line break gives one empty part. Line breaks next to a
  // file disappear with it. A bracket that names no file splits the text and is dropped, in this
  // case up to the last closing bracket, so "A [hero 1] B ] C" leaves "A " and " C". The word file
  // must be in lower case, otherwise the bracket stays in the text.
  for (const auto& [text, parts] : std::initializer_list<Case>{
           {"", ""},
           {"Hello", "<Hello>"},
           {"\n", "<>"},
           {"[file=dice.png]", "{dice.png }"},
           {"First\n[file=dice.png|url=https://a.example/b?c=1]\nLast",
            "<First>{dice.png https://a.example/b?c=1}<Last>"},
           {"See https://a.example/b?c=1 now", "<See " + link + " now>"},
           {"[file=a.png|url=https://a.example:8443/news.html?v=1.5#top]",
            "{a.png https://a.example:8443/news.html?v=1.5#top}"},
           {"\"https://a.example/b\"", "<\"https://a.example/b\">"},
           {"A [hero 1] B ] C", "<A >< C>"},
           {"[FILE=a.png] [file=b.png]", "<[FILE=a.png] >{b.png }"},
       }) {
    EXPECT_EQ(split(text), parts) << text;
  }
  // Gives just the file names, in the order of the text, without links or the words between them.
  EXPECT_EQ(Parts::MessageFormatter::GetImages("[file=a.png] and [file=b|url=https://c.example/d]"),
            (std::vector<std::string>{"a.png", "b"}));
  // This test has no fixture, so it removes the object that it created itself.
  images.Host().Destroy();
}

class InboxGameplay : public ZemloGameplayModel {
 public:
  std::shared_ptr<IChestResult> ChestResult() const override { return nullptr; }
  std::shared_ptr<IPlayerInventory> PlayerInventory() const override { return nullptr; }
};
class InboxStatics : public ZemloStaticModel {
 public:
  IStaticChests* Chests() const override { return nullptr; }
  IStaticItems* Items() const override { return nullptr; }
};
class InboxAdapter : public FerrowModelAdapter<InboxGameplay, InboxStatics> {};

class InboxTest : public ShellTest {
 protected:
  // Features starts inactive and is switched on last, when the container already has its adapter.
  // The components therefore become active in a finished arrangement.
  void OnSceneCreated(SceneObject& canvas) override {
    Templates::Create("ItemViews", &canvas);
    SceneObject& features = SceneObject::Create("Features", nullptr, false);
    InboxAdapter& adapter = features.AddComponent<InboxAdapter>();
    Controller = &features.AddComponent<SocialInfoController>();
    features.AddComponent<PartsContainer>().Adapter = &adapter;
    features.SetActive(true);
  }
  // Leaves two letters and remembers their ids, with Season at the front of the list and Welcome
  // at the back. Later steps use the ids because the list can grow.
  void ReceiveLetters() {
    IsDeveloper = true;
    LogIn();
    ServerCommand("letter news");
    ServerCommand("letter season");
    Welcome = Controller->GetNews().back()->GetId();
    Season = Controller->GetNews().front()->GetId();
    // It opens by itself.
    Push(Format(R"({{"player_messages": {{"{0}": {{"ss": true, "ts": {1}}}}}}})", Season, Clock->GetUnixTimeSeconds()));
  }

  Ref<SocialInfoController> Controller;
  std::int64_t Welcome = 0, Season = 0;
};

TEST_F(InboxTest, ALetterIsOpenedReadAndItsRewardClaimedOnce) {
  ReceiveLetters();
  EXPECT_EQ(Controller->GetFirstMessageToShowOnStart(), Season);
  Open(PanelType::PlayerMessagesPopup, std::make_shared<PlayerMessagesPanelConfig>(Season));
  Pass(1);
  // Zero means that no letter is waiting to be shown.
  EXPECT_EQ(Controller->GetFirstMessageToShowOnStart(), 0) << "it is open and therefore read";
  Settle();
  EXPECT_EQ(CountRequests("messages/markread"), 1);
  EXPECT_TRUE(IsShown("SocialNewsSlot[0]/content"));
  EXPECT_FALSE(IsShown("SocialNewsSlot[1]/content"));

  // Noted before the first attempt, so the +30 at the end also proves that the refused attempt
  // gave nothing.
  const std::int64_t energy = Live().Player->Energy.Value();
  Server->Faults.Refuse("messages/collect", "closed");
  Server->Faults.DelayFrames(std::chrono::seconds(2));  // the answer arrives after the next line
  Press("SocialNewsSlot[0]/collect");
  // The button disappears at once, ahead of the delayed answer, and returns when the refusal
  // arrives.
  EXPECT_FALSE(IsShown("SocialNewsSlot[0]/collect"));
  Settle();
  EXPECT_TRUE(IsShown("SocialNewsSlot[0]/collect")) << "the reward was not given";
  // Ends both the refusal and the delay, so the second attempt goes through normally.
  Server->Faults.Clear();
  Press("SocialNewsSlot[0]/collect");
  Settle();
  EXPECT_FALSE(IsShown("SocialNewsSlot[0]/collect"));
  EXPECT_EQ(Live().Player->Energy.Value(), energy + 30);
  EXPECT_TRUE(Controller->ClaimMessageRewards(Season, {}).IsRejected());
  // One refused and one granted request. The third claim, made directly on the controller, was
  // rejected without sending anything.
  EXPECT_EQ(CountRequests("messages/collect"), 2);
}

TEST_F(InboxTest, TheBadgeFollowsTheLetters) {
  ReceiveLetters();
  EXPECT_EQ(Controller->PersonalMessagesBadge(), (PersonalMessagesBadgeData{true, 2}));
  for (const auto& message : Controller->GetNews()) Controller->MarkMessageAsRead(message->GetId());
  // Reading the letters lowers the flag but leaves the count at 2.
  EXPECT_EQ(Controller->PersonalMessagesBadge(), (PersonalMessagesBadgeData{false, 2}));
  EXPECT_TRUE(Controller->ShowMessageExclamationMark(Welcome)) << "its reward waits";
  // 86400 is the number of seconds in a day, so this skips 29 and a half days.
  Skip(29.5 * 86400);
  ASSERT_TRUE(FramesUntil([&] { return Controller->GetNews().size() == 4; })) << "the letter of the new season";
  for (const auto& message : Controller->GetNews()) Controller->MarkMessageAsRead(message->GetId());
  // The update brings only a new text for one letter. The flag rises although all four letters
  // were marked as read just before.
  Push(Format(R"({{"player_messages":{{"{0}":{{"t":"Hurry"}}}}}})", Welcome));
  EXPECT_EQ(Controller->PersonalMessagesBadge(), (PersonalMessagesBadgeData{true, 3})) << "the rewards expire soon";
}

TEST_F(InboxTest, FilesAreNamedInSeveralWays) {
  LogIn();
  const std::uint64_t id = Controller->GetAssetId(FileMessageConfig("letter_season", ""));
  // Checked first, because 0 stands for an unknown file and two failed lookups would also be
  // equal.
  EXPECT_GT(id, 0u);
  // An underscore with 32 hexadecimal digits and the extension do not change which file is meant.
  // A name made of digits, such as "77", is taken as the id itself.
  EXPECT_EQ(Controller->GetAssetId(FileMessageConfig("letter_season_0123456789abcdef0123456789abcdef.png", "")), id);
  EXPECT_EQ(Controller->GetAssetId(FileMessageConfig("77", "")), 77u);
  EXPECT_EQ(Controller->GetAssetId(FileMessageConfig("no_such_file", "")), 0u);
}

}  // namespace
}  // namespace Zemlo
