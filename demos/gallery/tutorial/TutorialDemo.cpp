/*
 * Defines a short tutorial and the command that starts it. GetSteps lists the steps, and the
 * helpers Say and Point build them by wrapping the start callback of each step with speech and
 * with the tagging of a button. SavedVersion decides whether an earlier save counts, and
 * ReturnToStep takes the step from that save or begins at 0.
 */
#include "engine/base/Command.h"
#include "engine/controls/Button.h"
#include "engine/driver/OnScreen.h"
#include "framework/core/FindService.h"
#include "game/shell/contracts/PanelType.h"
#include "game/tutorial/initial/TutorialRoot.h"
#include "game/tutorial/runner/TutorialManager.h"
#include "game/tutorial/runner/TutorialUtils.h"
#include "game/tutorial/runner/savable/SavableTutorial.h"
#include "game/tutorial/runner/scene/TutorialGuildMasterMessage.h"
#include "game/tutorial/runner/targets/TutorialTag.h"

// A short tutorial on the home screen: `gallery --game`, then `tutorial.demo`. It resumes where it was interrupted.

namespace Zemlo {

namespace {

// Makes a button a target. A real screen has the tag in its template.
void AddTag(const std::string& path, const std::string& name) {
  SceneObject& object = OnScreen::Get(path);
  // A tagged button already has its click subscription. Stopping here keeps a repeated step from
  // adding a second one.
  if (object.GetComponent<TutorialTag>() != nullptr) return;
  auto& tag = object.AddComponent<TutorialTag>();
  object.GetComponent<Button>()->Clicked.Add(&tag, &TutorialTag::OnClick);
  tag.SetupTag(name);
}

class DemoTutorial : public SavableTutorial {
 public:
  explicit DemoTutorial(bool startsAgain) : _startsAgain(startsAgain) {}

  std::int32_t Version() const override { return 1000; }
  std::string Type() const override { return "Demo"; }

 protected:
  std::int32_t ReturnToStep() const override {
    const auto save = TutorialRoot::TutorialSave();
    // The save may be null, but SavedVersion then returns 0, which differs from 1000, so the
    // pointer is not used.
    return SavedVersion() == Version() ? save->ReturnToStep.Value() : 0;
  }
  std::int32_t SavedVersion() const override {
    const auto save = TutorialRoot::TutorialSave();
    // A save counts if it exists, has this tutorial's version and no fresh start was asked for.
    // With _startsAgain set the result is 0, and ReturnToStep gives 0 too.
    return save && !_startsAgain && save->TutorialVersion.Value() == Version() ? Version() : 0;
  }

  CreatedSteps GetSteps() const override {
    // Each RestoreTo names the SaveAs label of an earlier step, so a label has to be renamed in
    // both places. The steps that wait for a panel save a new label once the player has moved to
    // another screen.
    return {
        Say(Create("greet"), "Hi! I am your coach. Let me show you around the club.").SaveAs("home", PanelType::Main),
        Point("bottomMenu/chat", "demo_chat", "Your team mates are waiting. <b>Tap here</b> to see what they say.")
            .RestoreTo("home"),
        Create("chat").WaitForPanelOpened(PanelType::GuildChat).SaveAs("chat", PanelType::GuildChat),
        Say(Create("explain the chat"), "This is the chat of your guild. Say hello whenever you like!")
            .RestoreTo("chat"),
        Point("GuildChat/back", "demo_back", "Now back to the pitch.").RestoreTo("chat"),
        Create("home again").WaitForPanelOpened(PanelType::Main).SaveAs("battle", PanelType::Main),
        Point("main/fight", "demo_battle", "").UnblockInput().RestoreTo("battle"),
    };
  }

 private:
  // Shows a text while the step runs.
  static CreatedSavableStep& Speak(CreatedSavableStep& created, const std::string& text, bool hasButton) {
    // A step without text keeps its callbacks as they are, as the last step does.
    if (text.empty()) return created;
    const std::shared_ptr<SavableTutorialStep> step = created;
    // The assignment replaces the step's own start callback, so the old one is kept in hold and
    // called at the end. The captures are copies, because the step runs long after this method has
    // returned.
    step->OnStart = [text, hasButton, hold = step->OnStart] {
      // The speaker is looked up when the step starts, not when the list is built. If there is
      // none, the step runs without speech.
      if (auto* speech = FindService<TutorialGuildMasterMessage>()) {
        speech->Show({.Msg = text, .ShowDark = hasButton, .ShowDialogueButton = hasButton});
      }
      hold();
    };
    step->OnFinish = [] {
      if (auto* speech = FindService<TutorialGuildMasterMessage>()) speech->Disable();
    };
    return created;
  }
  static CreatedSavableStep Say(CreatedSavableStep created, const std::string& text) {
    // The target is the speaker's own continue button, so the text is shown with the button and
    // the player goes on by pressing it.
    Speak(created.PointAt("guild_master_continue"), text, true);
    std::shared_ptr<SavableTutorialStep>(created)->ShowHand = false;
    return created;
  }
  static CreatedSavableStep Point(const std::string& path, const std::string& tag, const std::string& text) {
    CreatedSavableStep created("point at " + tag);
    Speak(created.PointAt(tag), text, false);
    const std::shared_ptr<SavableTutorialStep> step = created;
    // Speak has already wrapped the callback, so this is the outer layer. The text appears first,
    // then the step's own start runs, and the wait for the button comes last.
    step->OnStart = [path, tag, start = step->OnStart] {
      start();
      // The button's screen may not be open yet, so the tag is added only once the path is found.
      TutorialUtils::WaitUntil([path] { return !OnScreen::Find(path).empty(); }, [path, tag] { AddTag(path, tag); });
    };
    return created;
  }

  const bool _startsAgain;
};

std::string PlayDemo(bool again) {
  auto* tutorials = FindService<TutorialManager>();
  if (tutorials == nullptr) return "there is no tutorial manager";
  // The tutorial manager may refuse to start, and the message then names both possible reasons.
  return tutorials->StartTutorial(std::make_shared<DemoTutorial>(again)) ? ""
                                                                         : "a tutorial is running, or it is completed";
}

}  // namespace

COMMANDS("tutorial.") {
  Command("demo", &PlayDemo, "plays a short tutorial on the home screen",
          {Arg("again", "starts from the beginning").Default("false")});
}

}  // namespace Zemlo
