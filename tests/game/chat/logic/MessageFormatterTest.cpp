/*
 * Checks how typed text becomes rich markup: members' names turn into mentions, web addresses into
 * links, and the rest has to reach the reader as it was typed. The table of cases runs
 * FormatMessage and then Shown(), which parses the markup again and so compares what is displayed
 * rather than the exact tags. Mentions depend on the member list of guild 5, which the fixture
 * receives before it activates the formatter.
 */
#include "engine/text/RichText.h"
#include "game/chat/logic/MessageFormatter.h"
#include "tests/game/model/ModelFixture.h"

namespace Zemlo {
namespace {

// Describes how a rich label shows the markup: links in "[]", mentions in "{}".
std::string Shown(const std::string& markup) {
  const RichText text = RichText::Parse(markup);
  std::string shown;
  for (std::size_t index = 0; index < text.Runs.size(); ++index) {
    const TextRun& run = text.Runs[index];
    // A run stores only where it begins; it ends where the next one begins, and the last one at
    // the end of the text.
    const std::size_t end = index + 1 < text.Runs.size() ? text.Runs[index + 1].Begin : text.Plain.size();
    const std::string part = text.Plain.substr(run.Begin, end - run.Begin);
    if (part.empty()) continue;
    if (run.Link >= 0) {
      // The target has to equal the visible words, so a link cannot show one address and open
      // another.
      EXPECT_EQ(text.Links[static_cast<std::size_t>(run.Link)], part);
      shown += "[" + part + "]";
    } else {
      shown += run.IsBold ? "{" + part + "}" : part;
    }
  }
  return shown;
}

struct MessageFormatterTest : ModelTest {
  MessageFormatterTest() {
    Receive(R"({"guilds":{"5":{"members":{"1":{"name":"Al","lvl":9},"2":{"name":"Alex","lvl":5},"3":{"name":""},
                "4":{"name":"<b>Bo"},"5":{"name":"Łukasz Ż"},"6":{},"7":{"name":"عمر"}}}}})");
    Formatter.Host().SetActive(true);
  }
  // Members are initialised before the constructor body runs, so the component is created on an
  // inactive object and activated after the members have arrived.
  MessageFormatter& Formatter = SceneObject::Create("formatter", nullptr, false).AddComponent<MessageFormatter>();
};

TEST_F(MessageFormatterTest, MarksMentionsAndLinksAndNothingElse) {
  const struct {
    const char *Text, *Expected;
  } cases[] = {
      {"", ""},
      {"@Al and @al, @Łukasz Ż!", "{@Al} and @al, {@Łukasz Ż}!"},
      {"@Alex", "{@Al}ex"},  // the stronger member is tried first
      {"@@Al @ @Bob", "@{@Al} @ @Bob"},
      {"@<b>Bo", "{@<b>Bo}"},
      {"@عمر 5 min", "{@\u2068عمر\u2069} 5 min"},  // or the minutes would stand before the name
      {"<b>big</b> <size=99>{0} {{T_NOW}} <link=\"file:///etc\">x</link>",
       "<b>big</b> <size=99>{0} {{T_NOW}} <link=\"file:///etc\">x</link>"},
      {"see https://a.example/b?c=1&d=2, or http://ż.example.",
       "see [https://a.example/b?c=1&d=2], or [http://ż.example]."},
      {"javascript://x ftp://a.b/c mailto:a@b.c", "javascript://x ftp://a.b/c mailto:a@b.c"},
      {"\"http://a.b/c\"", "\"http://a.b/c\""},
      {"(https://a.example:8443/a?v=1.5&x=2#top)!", "([https://a.example:8443/a?v=1.5&x=2#top])!"},
      {"https://a.example/rules.html.", "[https://a.example/rules.html]."},
      {"http://a.b/<i>", "[http://a.b/]<i>"},
  };
  for (const auto& one : cases) EXPECT_EQ(Shown(Formatter.FormatMessage(one.Text, 5)), one.Expected) << one.Text;
  EXPECT_EQ(Formatter.FormatMessage("@Al http://a.b/c", 6),
            R"(@Al <link="http://a.b/c"><color=#0000ff><u>http://a.b/c</u></color></link>)")
      << "not a member of that guild";
  EXPECT_EQ(Formatter.FormatMessage("@Al", 5), "<b><color=#03688e>@Al</color></b>");
}

TEST_F(MessageFormatterTest, ResolvesGenderFormsIfEnabled) {
  const std::string text = "[gender:his|her] [gender:one] [gender:open";
  const auto format = [&](std::optional<PlayerGender> gender) { return Formatter.FormatMessage(text, 5, gender); };
  EXPECT_EQ(format(PlayerGender::Male), text);
  Set("enable_smart_formatter,true");
  EXPECT_EQ(format(PlayerGender::Male), "his one [gender:open");
  // The forms are ordered male, then female. A single form therefore serves "one" to a male player
  // but leaves the tag as it is for a female one; an unclosed tag is left alone for both.
  EXPECT_EQ(format(PlayerGender::Female), "her [gender:one] [gender:open");
  EXPECT_EQ(format({}), text);
}

}  // namespace
}  // namespace Zemlo
