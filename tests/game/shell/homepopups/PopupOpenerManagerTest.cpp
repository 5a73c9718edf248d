/*
 * Checks when the home screen's queue asks its openers for popups, in which order these appear and
 * what makes them wait. The fixture builds an inactive queue with two openers, the rewards before
 * the update. A test gives them reasons, activates the queue and compares the panel stack once the
 * animations have finished. Server pushes about gifts serve as the signal that makes the queue
 * start over, and several tests put popups into PanelsManager directly to check the waiting there.
 */
#include "engine/scene/SceneObject.h"
#include "framework/core/InputBlock.h"
#include "game/shell/homepopups/PopupOpenerManager.h"
#include "tests/game/shell/ShellFixture.h"

namespace Zemlo {
namespace {

// Opens a popup as often as it has a reason for one.
class ReasonsOpener : public HomePopupOpener {
 public:
  // Spends a reason on each immediate request, even if PanelsManager then refuses the popup. In
  // late mode it only keeps the callback, and the request stays unanswered until the test calls
  // it.
  void OpenPopup(std::function<void(bool isOpened)> onOpen, std::function<void()> onClose) override {
    ++Asked;
    if (IsLate) {
      Answer = std::move(onOpen);
      return;
    }
    const bool hasReason = Reasons > 0;
    if (hasReason) --Reasons;
    const auto config = std::make_shared<HomePopup::Config>(std::move(onClose));
    onOpen(hasReason && PanelsManager::EnqueueHomePopup(Popup, config));
  }

  Halvik::PanelType Popup;
  int Reasons = 0;
  int Asked = 0;
  bool IsLate = false;  // asks the server first
  std::function<void(bool isOpened)> Answer;
};
TYPE(ReasonsOpener, HomePopupOpener) {}

class PopupOpenerManagerTest : public ShellTest {
 protected:
  void OnSceneCreated(SceneObject& canvas) override {
    // Created inactive, so that the openers are linked before the queue starts to run.
    Queue = &SceneObject::Create("queue", &canvas, false);
    auto& manager = Queue->AddComponent<PopupOpenerManager>();
    // The list is reached by its name through the type information, so this string has to follow
    // the field if that is renamed.
    const FieldInfo* openers = Type::Of<PopupOpenerManager>().FindField("_popupOpeners");
    // The order of these pairs is the order in which the queue asks, and the tests depend on the
    // rewards coming first.
    for (auto& [opener, popup] :
         {std::pair(&Rewards, PanelType::RewardsPopup), {&Update, PanelType::UpdateAvailable}}) {
      *opener = &Queue->AddComponent<ReasonsOpener>();
      (*opener)->Popup = popup;
      openers->Value->Refer(openers->In(static_cast<void*>(&manager)), opener->Get());
    }
  }
  // Returns the popup that the queue has opened, if any.
  std::string Opened() {
    // The queue gets several frames to ask and open before the animations are finished; read
    // sooner, the stack could still lack the popup.
    Settle();
    for (int frame = 0; frame < 6; ++frame) Frame();
    FinishAnimations();
    const std::string stack = Stack();
    // "Main UpdateAvailable" becomes "UpdateAvailable". The home screen alone gives an empty
    // string.
    return stack.starts_with("Main ") ? stack.substr(5) : "";
  }
  std::string Start() {
    Queue->SetActive(true);
    return Opened();
  }

  Ref<SceneObject> Queue;
  Ref<ReasonsOpener> Rewards;
  Ref<ReasonsOpener> Update;
};

TEST_F(PopupOpenerManagerTest, ShowsEachPopupOnceAndInOrder) {
  LogIn();
  Rewards->Reasons = 2;
  Update->Reasons = 1;
  EXPECT_EQ(Start(), "RewardsPopup");
  Push(R"({"gifts":{"5":{"ts":1,"type":"Gems","cnt":3}}})");  // a restart waits for the open popup
  EXPECT_EQ(Opened(), "RewardsPopup");
  EXPECT_EQ(Rewards->Asked, 1);
  PressBack();
  // The push has not cost the rewards their second reason, and it still goes before the update.
  EXPECT_EQ(Opened(), "RewardsPopup");
  PressBack();
  EXPECT_EQ(Opened(), "UpdateAvailable");
  PressBack();
  EXPECT_EQ(Opened(), "");

  // A new reason alone does not wake a queue that has run through. The change of the gifts below
  // does.
  Rewards->Reasons = 1;
  EXPECT_EQ(Opened(), "");
  Push(R"({"gifts":{"5":{"del":1}}})");
  EXPECT_EQ(Opened(), "RewardsPopup");
}

TEST_F(PopupOpenerManagerTest, GoesOnWhenAPopupIsRefusedOrForcedToClose) {
  UseBlankPanel(PanelType::Settings);
  LogIn();
  Rewards->Popup = PanelType::Settings;
  Open(PanelType::Settings);
  // Settings is already open, so enqueuing it again is refused. With so many reasons left, a queue
  // that kept asking a refused opener would show up in the Asked count.
  Rewards->Reasons = 100;
  Update->Reasons = 1;
  EXPECT_EQ(Start(), "Settings UpdateAvailable");
  EXPECT_EQ(Rewards->Asked, 1);

  Rewards->Reasons = 0;
  Update->Reasons = 1;
  Panels().ForceCloseAllPanels();
  // The forced close removes the home screen as well, so it has to be shown again before the queue
  // can go on.
  Panels().ShowPanel(PanelType::Main);
  EXPECT_EQ(Opened(), "UpdateAvailable");
}

TEST_F(PopupOpenerManagerTest, KeepsTheOrderWhenAReasonArrivesDuringALateAnswer) {
  LogIn();
  Update->IsLate = true;
  EXPECT_EQ(Start(), "");
  EXPECT_EQ(Update->Asked, 1);
  Rewards->Reasons = 1;
  Push(R"({"gifts":{"5":{"ts":1,"type":"Gems","cnt":3}}})");
  // The rewards have a reason now, but the queue must not open them while the update's answer is
  // outstanding.
  EXPECT_EQ(Opened(), "");
  // The member is emptied before the call, so that a new request made during the call can store
  // its own callback there.
  std::exchange(Update->Answer, nullptr)(false);
  EXPECT_EQ(Opened(), "RewardsPopup");
  PressBack();
  EXPECT_EQ(Opened(), "");
  // The restart began with the rewards and then reached the update a second time. The next refusal
  // ends the round, so the count stays at 2.
  EXPECT_EQ(Update->Asked, 2);
  std::exchange(Update->Answer, nullptr)(false);
  EXPECT_EQ(Opened(), "");
  EXPECT_EQ(Update->Asked, 2);
}

TEST_F(PopupOpenerManagerTest, WaitsWhileTheHomeScreenIsHidden) {
  LogIn();
  Rewards->Reasons = 1;
  // No frame runs between the two calls, so the queue has no chance to ask an opener.
  Queue->SetActive(true);
  Queue->SetActive(false);
  EXPECT_EQ(Opened(), "");
  EXPECT_EQ(Rewards->Asked, 0);
  EXPECT_EQ(Start(), "RewardsPopup");
}

TEST_F(PopupOpenerManagerTest, APopupThatIsDueOnAnotherScreenWaitsForTheHomeScreen) {
  UseBlankPanel(PanelType::Shop, {"_isFullScreen"});
  UseBlankPanel(PanelType::Confirm);
  LogIn();

  // It waits for another popup, from which the player goes to the shop.
  Panels().ShowPanel(PanelType::Confirm, nullptr, 0, 0);
  Rewards->Reasons = 1;
  EXPECT_EQ(Start(), "Confirm");
  // The opener has been asked and its popup is queued behind Confirm. From here on the popup
  // itself waits, not the question.
  EXPECT_EQ(Rewards->Asked, 1);
  Open(PanelType::Shop);
  EXPECT_EQ(Opened(), "Shop");
  EXPECT_FALSE(Panels().IsPanelDue()) << "games go on";
  PanelsManager::EnqueuePopup(PanelType::Confirm);
  EXPECT_EQ(Opened(), "Shop Confirm") << "others do not wait for it";
  PressBack();
  EXPECT_EQ(Opened(), "Shop");
  PressBack();
  EXPECT_EQ(Opened(), "RewardsPopup");
  PressBack();

  // The server answers when the player has left.
  Open(PanelType::Shop);
  PanelsManager::EnqueueHomePopup(PanelType::UpdateAvailable, std::make_shared<HomePopup::Config>());
  EXPECT_EQ(Opened(), "Shop");
  PressBack();
  EXPECT_EQ(Opened(), "UpdateAvailable");
}

// The shop's button for an offer opens the popup that also announces it.
TEST_F(PopupOpenerManagerTest, ThePlayerCanOpenAPopupThatWaitsForTheHomeScreen) {
  UseBlankPanel(PanelType::Shop, {"_isFullScreen"});
  LogIn();
  Open(PanelType::Shop);
  const auto announce = [] {
    return PanelsManager::EnqueueHomePopup(PanelType::UpdateAvailable, std::make_shared<HomePopup::Config>());
  };
  EXPECT_TRUE(announce());
  EXPECT_FALSE(announce()) << "it waits already";
  // Showing the popup by hand works while it is queued and does not use up the queued one, which
  // still opens on the home screen further down.
  EXPECT_TRUE(PanelsManager::Show(PanelType::UpdateAvailable));
  EXPECT_EQ(Opened(), "Shop UpdateAvailable");
  PressBack();
  EXPECT_EQ(Opened(), "Shop");
  PressBack();
  EXPECT_EQ(Opened(), "UpdateAvailable");
  PressBack();
  EXPECT_EQ(Opened(), "");
}

// As when the player joins another guild.
TEST_F(PopupOpenerManagerTest, APopupBehindOneThatIsForcedToCloseStillOpens) {
  UseBlankPanel(PanelType::Confirm);
  LogIn();
  Panels().ShowPanel(PanelType::Confirm, nullptr, 0, 0);
  Rewards->Reasons = 1;
  EXPECT_EQ(Start(), "Confirm");
  // The opener's single reason was spent when the queue asked it, so the popup that opens
  // afterwards must be the one queued before the forced close.
  Panels().ForceCloseAllPanels();
  Panels().ShowPanel(PanelType::Main);
  EXPECT_EQ(Opened(), "RewardsPopup");
}

// The player leaves and returns by the menu while the popup is due.
TEST_F(PopupOpenerManagerTest, APopupThatWaitedForALoadingScreenOpensAfterEveryWayHome) {
  UseBlankPanel(PanelType::Shop, {"_isFullScreen"});
  LogIn();
  // Does not wait for the shop to open, so the popup is enqueued while the change of screens is
  // still under way.
  PanelsManager::Show(PanelType::Shop);
  PanelsManager::EnqueueHomePopup(PanelType::UpdateAvailable, std::make_shared<HomePopup::Config>());
  EXPECT_EQ(Opened(), "Shop");
  PanelsManager::Show(PanelType::Main);
  EXPECT_EQ(Opened(), "UpdateAvailable");
}

TEST_F(PopupOpenerManagerTest, WaitsForTheAnswersToSuccessiveBlockingRequests) {
  LogIn();
  Rewards->Reasons = 1;
  auto block = std::make_unique<InputBlock>();
  EXPECT_EQ(Start(), "");
  block.reset();
  // A single frame without a block lies between the two requests. The queue must not take this gap
  // for the end of the waiting.
  Frame();
  block = std::make_unique<InputBlock>();
  EXPECT_EQ(Opened(), "");
  EXPECT_EQ(Rewards->Asked, 0);
  block.reset();
  EXPECT_EQ(Opened(), "RewardsPopup");
}

}  // namespace
}  // namespace Zemlo
