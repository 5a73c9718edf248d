/*
 * Checks the storytelling parts of the tutorial: talks with timed text, dialogues with choices and
 * video stories. The tag parser and the video decoder are tested directly, without a screen. The
 * rest goes through a logged-in shell, where a test opens a panel, lets simulated time pass with
 * Play and then looks at what is shown or which panels are on the stack. Talk hands back the
 * promise of the talk it has opened, so a test can tell a finished talk from a closed one.
 */
#include <algorithm>

#include "engine/driver/OnScreen.h"
#include "engine/template/Templates.h"
#include "framework/data/Json.h"
#include "game/tutorial/narrative/dialogues/DialoguePanel.h"
#include "game/tutorial/narrative/talks/CharacterStatement.h"
#include "game/tutorial/narrative/talks/TalksPanel.h"
#include "game/tutorial/narrative/video/VideoClip.h"
#include "game/tutorial/narrative/video/VideoPlayer.h"
#include "game/tutorial/narrative/video/VideoSequence.h"
#include "tests/game/flow/LogFixture.h"
#include "tests/game/shell/ShellFixture.h"

namespace Zemlo {
namespace {

using Change = SpokenText::Change;

// A change holds a position in the text without tags, a value, and true for a delay or false for a
// speed. In the first case "Hello " is six characters long, so the speed of 20 starts at 6. A
// delay at or behind the last character becomes FinalDelay instead of a change, as in "ab", where
// it stands at 1. Positions count characters, not bytes: "żółw" ends at 4 although it takes seven
// bytes in UTF-8. Tags with values that cannot be read stay in the text.
TEST(SpeedTagsTest, ArePlacedInTheTextWithoutTags) {
  struct Case {
    std::string Tagged;
    std::string Text;
    std::vector<Change> Changes;
    std::optional<float> FinalDelay;
  };
  const Case cases[] = {
      {"Hello <speed=20>world<delay=1.5>", "Hello world", {{6, 20, false}}, 1.5f},
      {"a<delay=0.5>b", "ab", {}, 0.5f},
      {"<delay=2>Well…", "Well…", {{0, 2, true}}, {}},
      {"żółw<delay=1> <b>idzie</b>", "żółw <b>idzie</b>", {{4, 1, true}}, {}},
      {"1 < 2 <speed=fast><delay=.5>", "1 < 2 <speed=fast><delay=.5>", {}, {}},
      {"Hi[player]!", "Hi!", {}, {}},
      {"", "", {}, {}},
  };
  for (const Case& each : cases) {
    const SpokenText spoken = CharacterStatement::ParseSpeedTags(each.Tagged);
    EXPECT_EQ(spoken.Text, each.Text);
    EXPECT_EQ(spoken.Changes, each.Changes) << each.Tagged;
    EXPECT_EQ(spoken.FinalDelay, each.FinalDelay) << each.Tagged;
  }
}

class NarrativeTest : public ShellTest {
 protected:
  // Some tests have only the panel, without the feature's logic.
  NarrativeTest() { TolerateError("cannot find service: Parts.PartsContainer"); }
  void OnSceneCreated(SceneObject& canvas) override { _canvas = &canvas; }

  // Time advances in frames of a thirtieth of a second, so that animations and timers see many
  // small steps and not one jump. Rounding can add a frame to the requested time.
  void Play(double seconds) {
    constexpr double Step = 1.0 / 30;
    for (; seconds > 0; seconds -= Step) Skip(Step);
  }

  // Half a second is played before returning, so a talk without lines has already ended and closed
  // by then. One with lines is showing its first.
  Promise<> Talk(const std::string& json) {
    const auto config = std::make_shared<ConversationPanelConfig>();
    config->Dialogue = Json::Deserialize<Dialogue>(json);
    config->CloseOnFinish = true;
    EXPECT_TRUE(PanelsManager::Show(TalksPanelType::Talk, config));
    Play(0.5);
    return config->OnFinished;
  }

  Ref<SceneObject> _canvas;
};

TEST_F(NarrativeTest, ATalkEndsWithItsLastLineOrWhenItIsClosed) {
  LogIn();
  EXPECT_TRUE(Talk("{}").IsResolved());
  EXPECT_EQ(Stack(), "Main");

  const std::string lines = R"({"lines": [{"n": "A", "t": "One", "pos": "Right"}, {"n": "B", "t": "Two", "pos": 1}]})";
  // The numeric position 1 is understood as the right side, while the string "Right" is not.
  const Promise<> played = Talk(lines);
  EXPECT_TRUE(IsShown("TalkStatementLeft")) << "an unknown side is the left one";
  EXPECT_FALSE(IsShown("TalkStatementRight"));
  Press("Talk/next");
  EXPECT_TRUE(IsShown("TalkStatementRight"));
  EXPECT_TRUE(played.IsPending());
  // No further press is needed: the last line runs out by itself, and CloseOnFinish then removes
  // the panel.
  Play(2);
  EXPECT_TRUE(played.IsResolved());
  EXPECT_EQ(Stack(), "Main");

  // Closing rejects the promise, so code waiting for the talk can tell that it was not heard to
  // the end.
  const Promise<> closed = Talk(lines);
  Press("Talk/close");
  EXPECT_TRUE(closed.IsRejected());
}

TEST_F(NarrativeTest, ADialogueAnswersTheChoiceAndEndsOnce) {
  LogIn();
  int ends = 0;
  const auto config = std::make_shared<DialoguePanelConfig>();
  config->Dialogues = Templates::Get("DialogueNewMember").GetComponent<DialoguesSO>();
  config->OnFinish = [&] { ++ends; };
  Open(DialoguePanelType::DialoguePanel, config);
  EXPECT_EQ(TextAt("DialogueLine/text").find("<guild_name>"), std::string::npos);
  // Two presses lead to the question. There the next button goes away until an answer is chosen,
  // and the answer's reply then has to be read before the dialogue ends.
  Press("DialoguePanel/next");
  Press("DialoguePanel/next");
  EXPECT_FALSE(IsShown("DialoguePanel/next")) << "an answer is needed";
  Press("DialogueAnswers/two");
  EXPECT_EQ(TextAt("DialogueLine/text"), Translated("T_DIALOGUE_NEW_MEMBER_DEFENDER"));
  EXPECT_EQ(ends, 0);
  Press("DialoguePanel/next");
  Press("DialoguePanel/next");
  EXPECT_EQ(ends, 1);
}

// The first clip has two parts, so it takes two skips to leave it. By the last part 4.5 seconds
// have passed since the second skip, and an end still scheduled for the skipped clip would have
// closed the story too early.
TEST_F(NarrativeTest, ASkippedClipDoesNotEndTheNextOne) {
  LogIn();
  Open("VideoStory");
  Play(1);
  EXPECT_TRUE(IsShown("VideoStory/castle"));
  Press("VideoStory/skip");
  Play(0.1);
  EXPECT_TRUE(IsShown("VideoStory/heroes")) << "the next part of the same clip";
  Press("VideoStory/skip");
  Play(3);
  EXPECT_TRUE(IsShown("VideoStory/stadium"));
  Play(1.5);
  EXPECT_TRUE(IsShown("VideoStory/yourTurn")) << "the first clip would have ended by now";
  Play(1);
  EXPECT_EQ(Stack(), "Main");
}

TEST_F(NarrativeTest, AVideoCanBePausedAndWound) {
  LogIn();
  Open("VideoStory");
  auto& video = *OnScreen::Get("VideoStory").GetComponent<VideoSequence>();
  const auto& player = *OnScreen::Get("VideoStory").GetComponent<VideoPlayer>();
  Play(1);
  video.Pause();
  const double paused = player.CurrentTime();
  Play(1);
  EXPECT_EQ(player.CurrentTime(), paused);
  video.Play();
  Play(0.2);
  // The tolerance covers the frame steps: 0.2 seconds are six frames, and a seventh through
  // rounding would give about 0.233.
  EXPECT_NEAR(player.CurrentTime(), paused + 0.2, 0.05);
  video.FastForward();
  Play(0.5);
  EXPECT_TRUE(IsShown("VideoStory/stadium")) << "the next clip";
  video.Rewind();
  EXPECT_EQ(player.CurrentTime(), 0);
  // With no clips left, playing ends the story straight away and its panel closes.
  video.SetConfigs({});
  video.Play();
  Play(1);
  EXPECT_EQ(Stack(), "Main");
}

TEST_F(NarrativeTest, AClipIsDecodedAtAnyTime) {
  std::shared_ptr<VideoClip> clip;
  ASSERT_TRUE(ParseText("reporter", clip));
  // A failed lookup leaves the clip from the line above in place, as the next check reads its
  // length.
  EXPECT_FALSE(ParseText("missing", clip));
  EXPECT_NEAR(clip->Length(), 2, 0.01);
  VideoDecoder decoder(clip);
  const Picture* picture = decoder.Decode(0);
  ASSERT_NE(picture, nullptr);
  // The pixels are copied because the decoder draws later frames into the same picture. Comparing
  // through the pointer alone would compare the picture with itself.
  const std::vector<Pixel> first(picture->Pixels().begin(), picture->Pixels().end());
  EXPECT_EQ(decoder.Decode(0.01), nullptr) << "the same picture";
  while (decoder.Decode(1.9) != nullptr) continue;
  EXPECT_FALSE(std::ranges::equal(first, picture->Pixels()));
  ASSERT_NE(decoder.Decode(0), nullptr);
  EXPECT_TRUE(std::ranges::equal(first, picture->Pixels()));
}

}  // namespace
}  // namespace Zemlo
