/*
 * Makes a series of mistakes on purpose and checks that the reported errors explain each of them.
 * A table pairs a deferred action with a pattern for its error. The actions come from three
 * helpers: `In` checks a faulty template, `Sending` lets the client send a faulty request, and
 * `Receiving` has the server deliver faulty data. The last two log in if needed and then run
 * frames until an error turns up. All rows share one fixture, so the scratch content and the login
 * are set up once, by the first row that needs them.
 */
#include <regex>

#include "game/net/Request.h"
#include "tests/game/flow/GameFixture.h"
#include "tests/game/flow/LogFixture.h"
#include "tests/templates/ScratchContent.h"

namespace Zemlo {
namespace {

// Two letters of the task are swapped, while the parameter is right, so the task must be what gets
// reported.
struct MisspelledTask : Messages::Request<"messages/markraed", Messages::Number<"msg_id">> {
  using Request::Request;
};
// Here the task exists, but it expects `msg_id`.
struct MisspelledParameter : Messages::Request<"messages/markread", Messages::Number<"message_id">> {
  using Request::Request;
};

// What a developer gets wrong must be reported at its first use, with its reason and the place where it is.
class DevelopersMistakes : public GameTest {
 protected:
  // Plants a template whose second line is `inside`.
  std::function<std::string()> In(const std::string& inside) {
    // Captures a copy of the text, since the function runs long after the argument is gone.
    return [this, inside] {
      if (!_content) _content = std::make_unique<Engine::ScratchContent>();
      const std::string errors = _content->Check("<template name=\"Mistake\">\n" + inside + "</template>");
      Templates::Forget();
      return errors;
    };
  }
  template <class TMessage>
  std::function<std::string()> Sending() {
    // Works for requests that can be built from a single number.
    return [this] {
      if (!Phone) LogIn();
      Phone->Game.Client->Send(TMessage(1));
      return NextError();
    };
  }
  std::function<std::string()> Receiving(const std::string& message) {
    return [this, message] {
      if (!Phone) LogIn();
      Server->Faults.Push(message);
      return NextError();
    };
  }

 private:
  // Runs frames until an unexpected error is logged and returns it. After 60 seconds without one
  // it returns an empty string, which matches none of the patterns, so the row fails instead of
  // hanging.
  std::string NextError() {
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(60);
    std::string error;
    while (error.empty() && std::chrono::steady_clock::now() < end) {
      Frame();
      error = TestLog::TakeUnexpectedErrors();
    }
    return error;
  }

  std::unique_ptr<Engine::ScratchContent> _content;
};

TEST_F(DevelopersMistakes, AreReportedWithTheirReasonAndPlace) {
  // The second part of a row is a regular expression: literal brackets and question marks are
  // escaped, and `\d+` stands for line numbers in sources, which may move. In the last pattern,
  // `\n +` reaches into the indented details below the error.
  const std::pair<std::function<std::string()>, std::string> mistakes[] = {
      // Templates
      {In("<ProgressBar/>"), R"(Mistake.xml:2: ProgressBar._foregroundTransform is not set)"},
      {In("<TextSetter/>"), R"(TextSetter._label is not set, and its object has no Label)"},
      {In(R"(<ScrolledSlots _slotTemplate="^"/>)"), R"(ScrolledSlots._scrollRect is not set)"},
      {In(R"(<VirtualGridLayoutGroup/><LoopGridController PrefabTemplate="^"/>)"),
       R"(LoopGridController.Scroll is not set, nor is CustomViewport)"},
      {In(R"(<ItemsTooltip _customAlignmentTarget="^" _itemSlots="^"/><Slots _slotTemplate="#row"/>
             <object name="row"/>)"),
       R"(ItemsTooltip._itemSlots: the slot template "row" has no GenericItemSlot)"},
      {In(R"(<Image colour="red"/>)"), R"(Mistake.xml:2: Image has no field "colour" \(color\?\))"},
      {In("<Imagee/>"), R"(Mistake.xml:2: there is no component "Imagee" \(Image\?\))"},
      {In(R"(<UrlOpener id="url"/><Button onClick="#url.OpenUlr"/>)"),
       R"(Mistake.xml:2: onClick: "#url" has no handler "OpenUlr" \(OpenUrl\?\))"},
      {In(R"(<Slots _slotTemplate="#rwo"/><object name="row"/>)"),
       R"(Mistake.xml:2: _slotTemplate: there is no object "rwo" \(row\?\))"},
      {In(R"(<ConfirmPanel/><object name="rows"><VerticalGroup/><Slots _slotTemplate="#row"/></object>
             <object name="row"/>)"),
       R"(Mistake.xml:2: Slots._parent: the rows do not scroll)"},
      {In(R"(<FriendsPanel _listState="#states"/><MultiSwitchSceneObjectActive id="states" _objects="^ ^ ^"/>)"),
       R"(Mistake.xml:2: FriendsPanel._listState: the switch "Mistake" has no object for Failed)"},
      {In(R"(<SwitchToPanel _type="Mistakes"/>)"),
       R"(Mistake.xml:2: SwitchToPanel._type: there is no panel "Mistakes")"},
      // Messages between client and server
      {Sending<MisspelledTask>(), R"(logged/messages/markraed: there is no such task)"},
      {Sending<MisspelledParameter>(),
       R"(game/net/PlayerRequests.h:\d+: logged/messages/markread: "msg_id" is missing or invalid)"},
      {Receiving(R"({"player_messages":{"1":{"ttl":"Hello"}}})"),
       R"(game/model/player/PlayerMessages.cpp:\d+: PlayerMessage has no member "ttl")"},
      {Receiving(R"({"player2facebook":{"7":{"del":1}}})"), R"(got an object\n +player2facebook\.7)"},
  };
  // Must come before the loop, or `NextError` could return with this message instead of the one
  // that names the cause.
  TolerateError("game error: Unknown task");  // the client's view of the same mistake
  for (const auto& [plant, message] : mistakes) {
    // The mistake happens only now, not while the table is built, so its errors belong to this
    // row.
    const std::string errors = plant();
    // A mismatch does not stop the loop, so one run shows every row that fails. Other errors
    // around the expected one are accepted.
    EXPECT_TRUE(std::regex_search(errors, std::regex(message))) << "expected " << message << ", but got\n" << errors;
  }
}

}  // namespace
}  // namespace Zemlo
