/*
 * Tests mentioning guild members from the chat's input field. Typing an at sign opens a search
 * panel, picking a member writes the name into the field, and the field's mentions component later
 * hands out the ids of those mentioned. The fixture logs in and pushes a guild whose names cover
 * capitals, accents, an emoji and markup.
 */
#include "engine/base/Format.h"
#include "engine/driver/OnScreen.h"
#include "engine/ui/graphic/Label.h"
#include "game/chat/input/ChatInputField.h"
#include "game/chat/input/ChatMentions.h"
#include "game/model/guilds/Guilds.h"
#include "tests/game/chat/ChatFixture.h"

namespace Zemlo {
namespace {

struct MentionsTest : ChatTest {
  MentionsTest() {
    LogIn();
    // The player's own entry and the one with the negative id are there to be left out of the
    // list. Doubled braces are literal ones for Format.
    Push(Format(R"({{"player":{{"guild":5}},"guilds":{{"5":{{"members":{{"{0}":{{"name":"Me"}},"1":{{"name":"bob"}},
                "2":{{"name":"Żaneta"}},"3":{{"name":"Anna"}},"4":{{"name":"Bert <b>"}},"-5":{{"name":"Bot"}},
                "6":{{"name":"🦊 Fox"}}}}}}}}}})",
                MyId()));
  }

  void OnSceneCreated(SceneObject& canvas) override {
    ChatTest::OnSceneCreated(canvas);
    Field = &Templates::Create<ChatInputField>("ChatInputField", &canvas);
  }

  static void Search(const std::string& text) {
    OnScreen::Get("ChatSearchGuildMember/search").GetComponent<TextInput>()->SetText(text);
  }
  // "A: Anna; B: Bert, bob"
  static std::string Listed() {
    std::string groups;
    for (SceneObject* group : OnScreen::Find("ChatMentionGroup")) {
      std::string names;
      for (const auto& label : group->GetComponentsInChildren<Label>()) {
        const std::string& text = label->Text();
        // The first label of a group is its heading and gets the colon. The names after it are
        // separated by commas.
        names += names.empty() ? text + ":" : names.ends_with(":") ? " " + text : ", " + text;
      }
      groups += (groups.empty() ? "" : "; ") + names;
    }
    return groups;
  }

  Ref<ChatInputField> Field;
};

TEST_F(MentionsTest, AnAtSignOpensTheSearch) {
  Field->SetText("Thanks @");
  WaitForPanel(PanelType::ChatSearchGuildMember);
  // An invisible word joiner follows "<", so the name is not read as a tag. The literal is split
  // because the "b" would otherwise be taken into the hex escape.
  EXPECT_EQ(Listed(),
            "🦊: 🦊 Fox; A: Anna; B: Bert <\xE2\x81\xA0"
            "b>, bob; Ż: Żaneta");
  Search("B");
  EXPECT_EQ(Listed(),
            "B: Bert <\xE2\x81\xA0"
            "b>, bob");
  Search("bo");
  EXPECT_EQ(Listed(), "B: bob");
  Search("x");
  EXPECT_TRUE(IsShown("ChatSearchGuildMember/empty"));
  // The lower-case letter finds Żaneta, so ignoring case has to work beyond ASCII.
  Search("ż");
  Press("ChatMentionMember");
  EXPECT_EQ(Field->Text(), "Thanks @Żaneta ");
  EXPECT_EQ(Stack(), "Main");

  Field->SetText("Thanks @");
  EXPECT_EQ(Stack(), "Main") << "only typing opens it";
  Field->SetText("Thanks @@");
  EXPECT_EQ(Stack(), "Main");
  Field->SetText("@");
  EXPECT_EQ(Stack(), "Main");
  // The text grows and ends in an at sign after a space, so this counts as typing a new mention.
  Field->SetText("@ or @");
  WaitForPanel(PanelType::ChatSearchGuildMember);
  Search("anna");
  Press("ChatMentionMember");
  auto* mentions = Field->Host().GetComponent<ChatMentions>();
  EXPECT_EQ(mentions->TakeMembersToMention(), std::vector<std::int64_t>{3}) << "Żaneta is no longer in the text";
  // Taking the members also empties the list, so a second call returns nothing.
  EXPECT_TRUE(mentions->TakeMembersToMention().empty());

  WaitForPanel(PanelType::Main);
  // Emptied first, so that the at sign is an addition to the text and not a shortening of it.
  Field->SetText("");
  Field->SetText("@");
  WaitForPanel(PanelType::ChatSearchGuildMember);
  Search("bo");
  Press("ChatMentionMember");
  Field->SetText("");
  EXPECT_TRUE(mentions->TakeMembersToMention().empty()) << "the draft was discarded";
}

TEST_F(MentionsTest, TheKeyboardIsEnough) {
  Field->SetText("Thanks @");
  Field->SetText("Thanks @b");  // typed before the search has opened
  WaitForPanel(PanelType::ChatSearchGuildMember);
  auto* search = OnScreen::Get("ChatSearchGuildMember/search").GetComponent<TextInput>();
  ASSERT_TRUE(FramesUntil([&] { return search->IsEditing(); }));
  // The early "b" has moved from the field into the search. Adding "o" there makes "bo", which
  // leaves bob alone.
  EXPECT_EQ(Field->Text(), "Thanks @");
  search->Insert("o");
  EXPECT_EQ(Listed(), "B: bob");
  // Enter picks the remaining match, with no tap needed.
  search->OnKey({.Code = Key::Enter});
  EXPECT_EQ(Field->Text(), "Thanks @bob ");
  EXPECT_EQ(Stack(), "Main");
}

}  // namespace
}  // namespace Zemlo
