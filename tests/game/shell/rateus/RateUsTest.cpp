/*
 * Takes the rating popup from the conditions for asking, through the choice of stars and the
 * feedback form, to the server's answer. OpenPopup logs in and opens it, Choose and Fill act on
 * it, and the counters Closed and EnergyFlights record what came of it. Server faults are set
 * before the press that sends the rating, so that they apply to that request.
 */
#include "engine/controls/TextInput.h"
#include "engine/driver/OnScreen.h"
#include "game/flow/GameServices.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/shell/rateus/RateUsPopupHomeOpener.h"
#include "parts/core/counters/PlayerStats.h"
#include "server/game/World.h"
#include "tests/game/flow/LogFixture.h"
#include "tests/game/shell/ShellFixture.h"

namespace Zemlo {
namespace {

class RateUsTest : public ShellTest, public Tracked, public IEventListener<EnergyUpdateExecute> {
 public:
  void OnEvent(EnergyUpdateExecute&) override { ++EnergyFlights; }

 protected:
  // The popup's callback and the event subscription point to this fixture, so the game ends here,
  // while the counters still exist.
  ~RateUsTest() override { EndGame(); }

  void OnSceneCreated(SceneObject& canvas) override {
    // Created inactive, so that the opener does not start before its reference to the requirements
    // is set below.
    SceneObject& object = SceneObject::Create("rateUs", &canvas, false);
    Requirements = &object.AddComponent<RateUsOpenRequirementsProvider>();
    Opener = &object.AddComponent<RateUsPopupHomeOpener>();
    // The field is found by its name, so renaming it in the opener means changing this string too.
    const FieldInfo* field = Type::Of<RateUsPopupHomeOpener>().FindField("_rateUsOpenRequirements");
    field->Value->Refer(field->In(static_cast<void*>(Opener)), Requirements);
    object.SetActive(true);
    Services::Core()->EventsHub->Subscribe<EnergyUpdateExecute>(this);
  }

  void OpenPopup() {
    LogIn();
    // A fresh player does not meet the requirements, so the level is raised before the popup is
    // asked for.
    Push(R"({"player":{"lvl":50}})");
    Opener->OpenPopup([&](bool isOpened) { EXPECT_TRUE(isOpened); }, [this] { ++Closed; });
    WaitForPanel(PanelType::RateUsPopup);
  }
  void Choose(std::string_view star) {
    Press(Format("RateUsPopup/{0}", star));
    Pass(8);  // the stars light up one after the other
    Settle();
    FinishAnimations();
  }
  void Fill(std::string_view field, const std::string& text) {
    OnScreen::Get(Format("RateUsPopup/{0}", field)).GetComponent<TextInput>()->SetText(text);
  }

  // Both components belong to the scene object; the fixture only points to them.
  RateUsOpenRequirementsProvider* Requirements = nullptr;
  RateUsPopupHomeOpener* Opener = nullptr;
  int EnergyFlights = 0;
  int Closed = 0;
};

TEST_F(RateUsTest, AsksOnlyExperiencedPlayersAndNotTooOften) {
  LogIn();
  LocalDataManager& localData = *Phone->Game.LocalData;
  EXPECT_FALSE(Requirements->AreMet()) << "a beginner";
  Push(R"({"player":{"lvl":16}})");
  EXPECT_TRUE(Requirements->AreMet());

  localData.NextRateUsPopupTs->Set(GameServices::GetCurrentTimestamp() + 60);
  EXPECT_FALSE(Requirements->AreMet());
  Skip(61);
  EXPECT_TRUE(Requirements->AreMet());

  // The limit lies between 3 and 4 showings. The count goes back to 0 afterwards, so that the last
  // check can fail only because of rate_tkn.
  localData.RateUsPopupShownCount->Set(3);
  EXPECT_TRUE(Requirements->AreMet()) << "the third repeat";
  localData.RateUsPopupShownCount->Set(4);
  EXPECT_FALSE(Requirements->AreMet());
  localData.RateUsPopupShownCount->Set(0);

  Push(R"({"player":{"rate_tkn":true}})");
  EXPECT_FALSE(Requirements->AreMet());
}

TEST_F(RateUsTest, FiveStarsBringEnergyOnceTheServerHasAnswered) {
  OpenPopup();
  Server->Faults.Refuse("player/addrate", "Not now");
  Choose("star5");
  // A refused rating leaves the popup open and brings no energy, and the same star can be pressed
  // again.
  EXPECT_EQ(Stack(), "Main RateUsPopup");
  EXPECT_EQ(EnergyFlights, 0);

  Server->Faults.Clear();
  Choose("star5");
  EXPECT_EQ(Stack(), "Main");
  EXPECT_EQ(EnergyFlights, 1);
  EXPECT_EQ(Closed, 1);
}

TEST_F(RateUsTest, ARatingWhoseAnswerIsLostIsNotAskedForAgain) {
  OpenPopup();
  Choose("star2");
  Fill("email", "ann@example.com");
  Fill("idea", "More dice");
  // Reads the energy from the server's world, because the client cannot know of the reward while
  // the answer is withheld.
  const auto energy = [this] {
    Server::Int stored = 0;
    Server->WithWorld([&](Server::World& world) { stored = world.Players.at(MyId()).Energy; });
    return stored;
  };
  const Server::Int before = energy();
  Server->Faults.NeverAnswer("logged/player/addrate");
  Press("RateUsPopup/send");
  // The connection may be cut only after the server has stored the rating. Cut earlier, the
  // request itself could be lost, which is a different case from a lost answer.
  ASSERT_TRUE(FramesUntil([&] { return energy() > before; }));
  Server->Faults.CutConnections();
  EXPECT_TRUE(FramesUntil([&] { return Stack() == "Main"; })) << Stack();
}

TEST_F(RateUsTest, FewerStarsAskForFeedback) {
  OpenPopup();
  Choose("star2");
  // Unlike five stars, this choice sends nothing until the form is filled in and send is pressed.
  EXPECT_EQ(CountRequests("player/addrate"), 0);
  // The whole text has to be a bare address: a display name, a leading space or a trailing line
  // break is refused. The idea field has not been filled in yet, so these alerts also show that
  // the email is checked first.
  for (const char* wrong : {"", "ann", "ann@", "Ann <ann@example.com>", " ann@example.com", "ann@example.com\n"}) {
    Fill("email", wrong);
    Press("RateUsPopup/send");
    EXPECT_EQ(Alert(), Translated("T_RATE_US_INVALID_EMAIL")) << wrong;
  }
  Fill("email", "ann@example.com");
  Press("RateUsPopup/send");
  EXPECT_EQ(Alert(), Translated("T_RATE_US_NO_FEEDBACK"));

  Fill("idea", "More dice");
  Press("RateUsPopup/send");
  Settle();
  FinishAnimations();
  EXPECT_EQ(Stack(), "Main");
  const std::string request = Phone->Game.LastJsonOf("player/addrate");
  EXPECT_NE(request.find(R"("email":"ann@example.com","message":"More dice","stars":4)"), std::string::npos) << request;
  EXPECT_EQ(EnergyFlights, 1);
}

TEST_F(RateUsTest, ClosingPostponesTheQuestion) {
  OpenPopup();
  PressBack();
  EXPECT_EQ(Stack(), "Main");
  EXPECT_EQ(Closed, 1);
  EXPECT_FALSE(Requirements->AreMet());
  // 10080 minutes are 7 * 24 * 60, one week; the extra second steps past the end of it.
  Skip(10080 * 60 + 1);
  EXPECT_TRUE(Requirements->AreMet());
}

TEST_F(RateUsTest, ClosingWhileARatingIsOnItsWayPostponesTheQuestionToo) {
  OpenPopup();
  Choose("star2");
  Fill("email", "ann@example.com");
  Fill("idea", "More dice");
  // The delay keeps the answer on its way while the popup is closed. The request has already been
  // counted once by then, and closing still has to postpone the question.
  Server->Faults.DelayFrames(std::chrono::seconds(2));
  Press("RateUsPopup/send");
  PressBack();
  EXPECT_EQ(Stack(), "Main");
  EXPECT_EQ(CountRequests("player/addrate"), 1);
  EXPECT_FALSE(Requirements->AreMet());
}

}  // namespace
}  // namespace Zemlo
