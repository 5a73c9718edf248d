/*
 * Drives the web store through a running game shell, along two paths. A login link from outside
 * costs one token request and ends as an opened address, recorded in Opened. A purchase is fetched
 * with the Collect request and ends as the config of a blank panel, with claims recorded in
 * Claims. Server answers have to be set before the link or push that triggers the request.
 */
#include "engine/app/SystemLinks.h"
#include "engine/draw/Window.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Screen.h"
#include "framework/data/Json.h"
#include "game/config/rewards/Items.h"
#include "game/flow/EventData.h"
#include "game/model/Root.h"
#include "game/model/shop/Offers.h"
#include "game/shell/contracts/configs/RewardsPopupConfig.h"
#include "game/shell/contracts/configs/SeasonPassBuyPanelConfig.h"
#include "game/shell/payments/CopyTarnwickStoreToken.h"
#include "game/shell/payments/ZemloTarnwickStoreInitializer.h"
#include "services/platform/DeepLinksCollector.h"
#include "services/webstore/TarnwickStoreSettings.h"
#include "tests/game/shell/ShellFixture.h"

namespace Zemlo {
namespace {

// Rewards that no view can show are left out.
struct AnyRewardView : ItemBase {
  void Setup(IItemConfig&) override {}
  bool IsValid(const IItemConfig&) const override { return true; }
};

class WebStoreTest : public ShellTest, public Tracked, public IEventListener<PurchaseRewardsClaimedEventData> {
 public:
  // One entry is kept per claim, so comparing the whole vector checks the number of claims as well
  // as the flag.
  void OnEvent(PurchaseRewardsClaimedEventData& event) override { Claims.push_back(event.CanShowChainedOffer); }

 protected:
  static constexpr const char* Collect = "player/collectstorepurchase";
  static constexpr const char* LoginLink = "https://www.tarnwick.example.com/deep-link/login";

  WebStoreTest() {
    UseBlankPanel(PanelType::RewardsPopup);
    UseBlankPanel(PanelType::SeasonPassBuyPanel);
    SystemLinks::SetOpener([this](const std::string& url) { Opened.push_back(url); });
  }
  // The opener captures this fixture, so it must not outlive it.
  ~WebStoreTest() override { SystemLinks::SetOpener({}); }

  void OnSceneCreated(SceneObject& canvas) override {
    Phone->Core->AddService(std::make_shared<DeepLinksCollector>());
    Phone->Core->EventsHub->Subscribe<PurchaseRewardsClaimedEventData>(this);
    canvas.AddComponent<Items>().Add(canvas.AddComponent<AnyRewardView>());
    canvas.AddComponent<ZemloTarnwickStoreInitializer>();
  }

  void ReceiveLink(const std::string& url) { Phone->Core->GetService<DeepLinksCollector>()->Add("test", url); }
  void Answer(const std::string& task, const char* json) { Server->Faults.AnswerWith(task, Server::Json::parse(json)); }
  // Gives null if the panel was opened with another type of config, and callers use the result
  // unchecked. The returned pointer shares ownership, so the config stays readable after its panel
  // has closed.
  template <class TConfig>
  std::shared_ptr<const TConfig> WaitForConfig(PanelType type) {
    WaitForPanel(type);
    return std::dynamic_pointer_cast<const TConfig>(Blank(type).LastConfig);
  }
  // The extra frame after the animations lets whatever waits for the panel to go react before the
  // test looks again.
  void Dismiss(PanelType type) {
    PanelsManager::Close(type);
    FinishAnimations();
    Frame();
  }

  std::vector<std::string> Opened;
  std::vector<bool> Claims;
};

TEST_F(WebStoreTest, OnlyTheStoresOwnLinksCountAsLoginLinks) {
  const auto settings = TarnwickStoreSettings::Get();
  // The host may have a subdomain and capitals, and what follows /deep-link/ may vary.
  for (const char* link : {LoginLink, "https://eu.Tarnwick.example.com/deep-link/tarnwick"}) {
    EXPECT_TRUE(settings->IsLoginDeepLink(link)) << link;
  }
  // Each link misses a rule: the path, https, or a host that is the store's domain or ends in a
  // dot and that domain. Text before an @ is user information and text after # or ? is no host
  // either, so the store's name there counts for nothing. The last link has no host at all.
  for (const char* link : {
           "https://tarnwick.example.com/shop",
           "http://tarnwick.example.com/deep-link/login",
           "https://evil.test/deep-link/tarnwick.example.com/",
           "https://tarnwick.example.com.evil.test/deep-link/",
           "https://eviltarnwick.example.com/deep-link/",
           "https://tarnwick.example.com@evil.test/deep-link/",
           "https://tarnwick.example.com:x@evil.test/deep-link/",
           "https://evil.test\\.tarnwick.example.com/deep-link/",
           "https://evil.test#.tarnwick.example.com/deep-link/",
           "https://evil.test?https://tarnwick.example.com/deep-link/",
           "https://tarnwick.example.com\n.evil.test/deep-link/",
           "https:///deep-link/tarnwick",
       }) {
    EXPECT_FALSE(settings->IsLoginDeepLink(link)) << link;
  }
}

TEST_F(WebStoreTest, LoginLinksWaitForThePlayerAndGetAFreshToken) {
  Answer("store/auth", R"({"shop_auth":"a&b"})");
  StartGame();
  ReceiveLink(LoginLink);
  ReceiveLink("https://evil.test/deep-link/tarnwick");
  // %74oke%6e decodes to token, so this link carries two outdated tokens, one before and one after
  // the parameter that must survive.
  ReceiveLink(std::string(LoginLink) + "?token=old&next=cart&%74oke%6e=older#top");
  // Three links came in, but the one from another host opens nothing.
  ASSERT_TRUE(FramesUntil([&] { return Opened.size() == 2; }));
  Pass(3);
  // The link received last is opened first. Both old tokens are gone, next=cart is kept, the &
  // inside the fresh token is escaped as %26, and the fragment stays at the end.
  EXPECT_EQ(Opened, (std::vector<std::string>{"https://tarnwick.example.com/login?next=cart&token=a%26b#top",
                                              "https://tarnwick.example.com/login?token=a%26b"}));
  EXPECT_EQ(CountRequests("store/auth"), 2);
}

TEST_F(WebStoreTest, ARefusedRequestIsNotRepeatedByItself) {
  LogIn();
  for (const char* task : {"store/auth", Collect}) Answer(task, R"({"ymsg":"Busy"})");
  ReceiveLink(LoginLink);
  ServerCommand("buyonweb 102");
  // Gives an immediate repeat ten chances to show up; the longer pass below does the same for a
  // delayed one.
  for (int frame = 0; frame < 10; ++frame) Settle();
  EXPECT_EQ(CountRequests("store/auth"), 1);
  EXPECT_EQ(CountRequests(Collect), 1);

  Pass(10);
  EXPECT_EQ(CountRequests("store/auth"), 1);
  EXPECT_EQ(CountRequests(Collect), 1);

  // A refusal must not block later attempts: a new link and a new purchase work again. Opened then
  // holds one address, so the refused link was dropped rather than kept for later.
  Server->Faults.Clear();
  ReceiveLink(LoginLink);
  ServerCommand("buyonweb 102");
  WaitForPanel(PanelType::RewardsPopup);
  EXPECT_EQ(Opened.size(), 1u);
}

TEST_F(WebStoreTest, EveryPurchaseWaitsForAnotherPopup) {
  UseBlankPanel(PanelType::DailyRewards);
  LogIn();
  PanelsManager::EnqueuePopup(PanelType::DailyRewards);
  WaitForPanel(PanelType::DailyRewards);
  ServerCommand("buyonweb 102");
  ServerCommand("buyonweb 102");
  Pass(30);
  // The first purchase is fetched while the other popup is still open, but the second is not
  // requested before the first has been shown and dismissed.
  EXPECT_EQ(CountRequests(Collect), 1);
  Dismiss(PanelType::DailyRewards);
  for (int shown = 1; shown <= 2; ++shown) {
    SCOPED_TRACE(shown);
    WaitForPanel(PanelType::RewardsPopup);
    // The count grows in step with the popups: 1 at the first, 2 at the second.
    EXPECT_EQ(CountRequests(Collect), shown);
    Dismiss(PanelType::RewardsPopup);
    Pass(12);
  }
}

TEST_F(WebStoreTest, PurchasesAreShownOneAtATime) {
  LogIn();
  const auto gems = Live().Player->Gems.Value();
  ServerCommand("buyonweb 102");
  ServerCommand("buyonweb 140");
  const auto rewards = WaitForConfig<RewardsPopupConfig>(PanelType::RewardsPopup);
  EXPECT_EQ(rewards->Label, Translated("T_EXTERNAL_SHOP_PURCHASE"));
  // The gems are already in the player's balance when the popup appears, before it is dismissed.
  EXPECT_EQ(Live().Player->Gems.Value(), gems + 450);
  Pass(15);
  EXPECT_EQ(CountRequests(Collect), 1) << "the rewards are still on screen";

  Dismiss(PanelType::RewardsPopup);
  const auto pass = WaitForConfig<SeasonPassBuyPanelConfig>(PanelType::SeasonPassBuyPanel);
  EXPECT_EQ(pass->Method, SeasonPassBuyPanelConfig::MethodType::Claim);
  EXPECT_EQ(pass->Offer->Id(), 140);
  EXPECT_EQ(Json::Serialize(*pass->Offer->Data), Json::Serialize(*Live().ExternalShopOffer));
  // The single claim comes from the popup just dismissed; the season pass panel that is open has
  // added none.
  EXPECT_EQ(Claims, std::vector{true});

  Panels().AfterJoinedGuild();  // closes all panels
  ServerCommand("buyonweb 101");
  WaitForPanel(PanelType::RewardsPopup);
  // Purchases 102, 140 and 101 took one request each, so closing the panels from outside did not
  // stall the queue.
  EXPECT_EQ(CountRequests(Collect), 3);
  EXPECT_EQ(pass->Offer->Id(), 140) << "a later purchase must not change the offer that a panel was given";
  EXPECT_EQ(pass->Offer->Type(), "SeasonPass");
}

TEST_F(WebStoreTest, GrantedRewardsReplaceTheOffersOwn) {
  LogIn();
  // The offer's own rw has gems only, while offer_rewards lists gems and energy under the offer's
  // id 7. Two rewards in the config therefore prove that the granted ones were used. The answer
  // also sets offer_cnt back to 0, so nothing is left to collect.
  Answer(Collect, R"({"external_shop":{"offer_cnt":0}, "offer_rewards":{"7":{"gems":5,"en":6}},
                      "external_shop_offer":{"id":7,"typ":"SeasonDay","rw":{"gems":1}}})");
  Push(R"({"external_shop":{"offer_cnt":1}})");
  const auto config = WaitForConfig<RewardsPopupConfig>(PanelType::RewardsPopup);
  EXPECT_EQ(config->Rewards.size(), 2u);
  Dismiss(PanelType::RewardsPopup);
  EXPECT_EQ(Claims, std::vector{false});

  // This answer brings no offer, although the one before did. The request count of 2 below shows
  // that the purchase was asked for, so the empty screen is not just a request that never went
  // out.
  Answer(Collect, R"({"external_shop":{"offer_cnt":0}})");
  Push(R"({"external_shop":{"offer_cnt":1}})");
  Pass(1);
  EXPECT_EQ(CountRequests(Collect), 2);
  EXPECT_EQ(Stack(), "Main") << "the previous offer is not shown again";
}

TEST_F(WebStoreTest, CopiesThePlayersIdAndToken) {
  LogIn();
  Push(R"({"player":{"s_tkn":"abc"}})");
  // The clipboard is read from the current window, so one has to be shown, hidden, before the
  // button copies. It is taken away again at the end of the test.
  Screen::Show(Window::OpenHidden({.Width = 108, .Height = 192}));
  auto& button = SceneObject::Create("copy").AddComponent<CopyTarnwickStoreToken>();
  button.CopyStoreToken();
  EXPECT_EQ(Screen::CurrentWindow()->Clipboard(), Format("{0} abc", MyId()));
  EXPECT_EQ(Alert(), Translated("I_STORE_TOKEN_COPIED"));
  Screen::Show(nullptr);
}

}  // namespace
}  // namespace Zemlo
