/*
 * Checks the shop from its cards to the purchase: the layout for different numbers of offers,
 * prices, payments, free items, energy for gems, and the offer icons on the home screen. ShopTest
 * registers a PromisedStore as the payment service, so a purchase stays open until the test
 * settles Verdict. Tests push offers to the client, press cards and read the panel stack, the
 * alerts and the requests that were sent. Rewards land in a blank RewardsPopup, which CloseRewards
 * has to close before the game goes on.
 */
#include "engine/driver/OnScreen.h"
#include "engine/template/Templates.h"
#include "engine/ui/graphic/Image.h"
#include "engine/ui/graphic/Label.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/EventData.h"
#include "game/flow/GameServices.h"
#include "game/flow/shop/PlayerOffers.h"
#include "game/model/shop/Offers.h"
#include "game/shell/contracts/configs/RewardsPopupConfig.h"
#include "game/shell/payments/UnseenPurchases.h"
#include "game/shop/chests/logic/ChestsLogic.h"
#include "game/shop/offers/popups/OfferPopupConfig.h"
#include "services/payments/IStoreClient.h"
#include "tests/game/flow/EconomyFixture.h"
#include "tests/game/flow/LogFixture.h"
#include "tests/game/shell/ShellFixture.h"

namespace Zemlo {
namespace {

// A store whose payments the test decides.
class PromisedStore : public IStoreClient {
 public:
  void Initialize() override {}
  IWeakObservable<>& InitializedEvent() override { return Initialized; }
  // Null until the store is ready, then the same product for whatever id is asked, so the cards
  // share one price text.
  const StoreProduct* GetProduct(const std::string&) override { return IsReady ? &Product : nullptr; }
  Promise<PaymentStatusPtr> Buy(std::shared_ptr<const IOffer> offer) override {
    Bought.push_back(offer->Id());
    // Starts a fresh promise for this purchase and keeps it in Verdict, where the test resolves or
    // rejects it. An earlier verdict cannot settle a later purchase.
    return Verdict = {};
  }
  void CheckUnverifiedTransactions() override {}
  void ConfirmAllTransactions() override {}
  void SetHasAccount(std::int64_t, bool) override {}
  void RestoreTransactions(std::function<void(bool)>) override {}
  bool SendVerificationRequest() const override { return true; }
  void SetSendVerificationRequest(bool) override {}
  bool UseFakeBuy() const override { return false; }
  void SetUseFakeBuy(bool) override {}
  std::string CurrencyCode() const override { return {}; }
  std::string CurrencyParamName() const override { return {}; }

  bool IsReady = true;
  StoreProduct Product{.FormattedPrice = "$1.23"};
  WeakEvent<> Initialized;
  // Ids of the offers in the order in which the game tried to buy them.
  std::vector<std::int32_t> Bought;
  Promise<PaymentStatusPtr> Verdict;
};

// Puts the shop's surroundings into the scene: the store, the item views and the logic of the
// chests, which the shop also lists.
class ShopTest : public ShellTest {
 protected:
  ShopTest() {
    UseBlankPanel(PanelType::RewardsPopup);
    TolerateError("cannot find service: Parts.PartsContainer");  // this scene has no wheels
  }

  void OnSceneCreated(SceneObject& canvas) override {
    Phone->Core->AddService<IStoreClient>(Store);
    Templates::Create("ItemViews", &canvas);
    SceneObject::Create("Chests", &canvas).AddComponent<ChestsLogic>();
  }

  static int Count(std::string_view path) { return static_cast<int>(OnScreen::Find(path).size()); }
  std::shared_ptr<Logic::Offer> Offer(std::int64_t id) { return Play().PlayerOffers->GetOffer(id); }
  void OpenFlashOffer() { Open(PanelType::FlashOfferPopup, std::make_shared<OfferPopupConfig>(Offer(120))); }
  void CloseRewards() {
    PanelsManager::Close(PanelType::RewardsPopup);
    // The frames let the game react to the closed popup before the animations this starts are
    // finished.
    Frame();
    Frame();
    FinishAnimations();
  }

  // Shared with the service list, so a change made by a test is seen by the game. It is made along
  // with the fixture and therefore exists when OnSceneCreated registers it.
  const std::shared_ptr<PromisedStore> Store = std::make_shared<PromisedStore>();
};

TEST_F(ShopTest, ThreeSpecialOffersHaveLargeCardsAndFourHaveSmallOnes) {
  // A long price, needed for the check below that the small card does not cut it.
  Store->Product.FormattedPrice = "Rp 169.000,00";
  LogIn();
  Open(PanelType::Shop);
  EXPECT_EQ(Count("featured/SpecialOfferCard"), 1);
  // A loader card counts as well, because an offer may bring its own card instead of the standard
  // one.
  EXPECT_EQ(Count("special/SpecialOfferCard") + Count("special/SpecialOfferLoaderCard"), 2);
  Push(R"({"offers":{"901":{"typ":"Flash","exp":0,"lim":0},"902":{"typ":"Flash","exp":0,"lim":0}}})");
  ASSERT_TRUE(FramesUntil([] { return Count("SpecialOfferSmallCard") == 3; }));
  EXPECT_FALSE(OnScreen::Get("SpecialOfferSmallCard[2]/price/face/price").GetComponent<Label>()->TextBox().IsCut());
  EXPECT_EQ(Count("SpecialOfferSmallLoaderCard"), 1) << "the weekend's offer brings its own card";
  EXPECT_FALSE(IsShown("special/SpecialOfferCard"));
  // Removes the two pushed offers together with those from the login. The special sections must
  // vanish completely while the gem packs stay.
  Push(R"({"offers":{"901":{"del":1},"902":{"del":1},"120":{"del":1},"125":{"del":1},"141":{"del":1}}})");
  ASSERT_TRUE(FramesUntil([] { return !IsShown("featured") && !IsShown("special") && !IsShown("manySpecial"); }));
  EXPECT_EQ(Count("GemPack"), 6);
}

TEST_F(ShopTest, TheServerDecidesWhetherGemsOrEnergyComeFirst) {
  LogIn();
  for (const std::string first : {"energy", "gems"}) {
    const bool areSwapped = first == "gems";
    // The setting is changed while the shop is closed, and each round opens it anew so that the
    // order is built from the new value.
    GameServices::StaticData()->GameSettings->ProcessLine(
        Format("swap_gems_and_energy_in_shop,{0}", areSwapped ? "true" : "false"));
    Open(PanelType::Shop);
    const auto isEither = [](const auto& section) { return section->Name() == "gems" || section->Name() == "energy"; };
    EXPECT_EQ((*std::ranges::find_if(OnScreen::Get("Shop/sections").Children(), isEither))->Name(), first);
    PanelsManager::Close(PanelType::Shop);
  }
}

TEST_F(ShopTest, SpecialOffersHaveTheirPicturesInEachArtwork) {
  LogIn();
  for (const int artwork : {0, 1, 2}) {
    StaticGameSettings& settings = *GameServices::StaticData()->GameSettings;
    settings.ProcessLine(Format("use_offer_assets_no,{0}", artwork));
    Open(PanelType::Shop);
    EXPECT_EQ(IsShown("special/backdrop"), artwork == 1);
    for (const auto& offer : Play().PlayerOffers->GetSpecialOffers(false)) {
      // An image id of 0 means no picture. The counts cover the different card sizes, so a picture
      // missing from one artwork shows up with the offer's id.
      for (const int count : {1, 2, 4}) EXPECT_NE(offer->GetShopImage(count, &settings), 0u) << offer->Id();
    }
    PanelsManager::Close(PanelType::Shop);
  }
}

TEST_F(ShopTest, AChangeOfEnergyLeavesTheShopAsItIs) {
  LogIn();
  Open(PanelType::Shop);
  // Lets the updates caused by opening the shop pass before counting starts. The push adds 1 to
  // the current energy, so it is a real change.
  Settle();
  Counter<UpdateOffersEventData> updates;
  Push(Format(R"({{"player":{{"en":{0}}}}})", Live().Player->Energy.Value() + 1));
  Frame();
  Frame();
  EXPECT_EQ(updates.Take(), 0);
}

TEST_F(ShopTest, PricesAppearWhenTheStoreIsReady) {
  Store->IsReady = false;
  LogIn();
  Open(PanelType::Shop);
  EXPECT_FALSE(IsShown("GemPack[0]/price/face"));
  // Set before the event is raised, because the cards ask for the product again in answer to it.
  Store->IsReady = true;
  Store->Initialized.Raise();
  EXPECT_EQ(TextAt("GemPack[0]/price/face"), "$1.23");
}

TEST_F(ShopTest, OnePurchaseRunsAtATimeAndLeadsToTheNextOfferOfTheChain) {
  LogIn();
  Open(PanelType::Shop);
  Press("GemPack[0]");
  // The first payment has no verdict yet, so this press must not reach the store. After the
  // rejection the same press buys 102.
  Press("GemPack[1]");
  EXPECT_EQ(Store->Bought, std::vector{101});
  Store->Verdict.Reject("cancelled");
  Press("GemPack[1]");
  EXPECT_EQ(Store->Bought, (std::vector{101, 102}));
  Store->Verdict.Resolve(PaymentStatus::Of(PaymentTransactionResult::Error));
  EXPECT_EQ(Stack(), "Main Shop");

  Press("special/SpecialOfferCard");
  EXPECT_EQ(Store->Bought.back(), 141);
  // The server has to know of the purchase before the store reports success, as the next offer of
  // the chain depends on it.
  ServerCommand("buyoffer 141");
  Store->Verdict.Resolve(PaymentStatus::Of(PaymentTransactionResult::Ok));
  WaitForPanel(PanelType::RewardsPopup);
  CloseRewards();
  WaitForPanel(PanelType::ChainOfferPanel);
  Press("ChainOfferPanel/buy");
  Settle();
  EXPECT_EQ(TextAt("ChainOfferPanel/buy"), Translated("B_COLLECTED"));
  EXPECT_EQ(OnScreen::Get("ChainOfferPanel/buy").GetComponent<Image>()->CurrentSprite()->Name(), "button_disabled");
  // The button looks disabled but still answers a press with the reason. The single freeverify
  // request shows that the second press sent nothing.
  Press("ChainOfferPanel/buy");
  EXPECT_EQ(Alert(), Translated("I_OFFER_LIMIT_REACHED"));
  EXPECT_EQ(CountRequests("offer/freeverify"), 1);
}

TEST_F(ShopTest, APurchaseIsShownOnceIfItsOfferHasOnlyAKey) {
  LogIn();
  SceneObject::Create("Purchases").AddComponent<UnseenPurchases>();
  // With its id set to 0 the offer can be told only by its key in the map, 101. The purchase kept
  // below and the one paid in the store must still be matched, or the popup would come twice.
  Push(R"({"offers":{"101":{"id":0}}})");
  Open(PanelType::Shop);
  Press("GemPack[0]");
  UnseenPurchases::Keep("paid", 101, Live().Offers->Get(101)->Reward);
  Store->Verdict.Resolve(PaymentStatus::Of(PaymentTransactionResult::Ok));
  WaitForPanel(PanelType::RewardsPopup);
  CloseRewards();
  EXPECT_TRUE(UnseenPurchases::IsEmpty());
}

TEST_F(ShopTest, AnOpenOfferSaysWhenItIsSoldOutOrOver) {
  LogIn();
  OpenFlashOffer();
  Push(R"({"offers":{"120":{"cnt":1}}})");
  Press("FlashOfferPopup/buy");
  EXPECT_EQ(Alert(), Translated("I_OFFER_LIMIT_REACHED"));
  // An end at second 1 is long past. It is now the reason given, although the offer was sold out
  // before.
  Push(R"({"offers":{"120":{"exp":1}}})");
  Press("FlashOfferPopup/buy");
  EXPECT_EQ(Alert(), Translated("I_OFFER_NOT_ACTIVE"));
  EXPECT_TRUE(Store->Bought.empty());
}

TEST_F(ShopTest, FreeItemsAreShownBeforeTheirPopupCloses) {
  LogIn();
  Push(R"({"offers":{"901":{"typ":"Flash","exp":0,"lim":1,"cnt":0,"pr":0,"rw":{"items":[103],"items_amount":[2]}}}})");
  // The answer is an empty object, yet the rewards must appear. The offer's own popup may close
  // only after them.
  Server->Faults.AnswerWith("offer/freeverify", Server::Json::object());
  Open(PanelType::FlashOfferPopup, std::make_shared<OfferPopupConfig>(Offer(901)));
  Press("FlashOfferPopup/buy");
  WaitForPanel(PanelType::RewardsPopup);
  CloseRewards();
  EXPECT_EQ(Stack(), "Main");
}

TEST_F(ShopTest, TheOffersThatEndFirstHaveIconsOnTheHomeScreen) {
  LogIn();
  const std::int64_t now = GameServices::GetCurrentTimestamp();
  // In order of their ends, 125 has 1800 seconds left, 120 has 7000 and 901 has 9000. There is
  // room for two icons, so 901 waits. Offer 115 is removed to keep it from taking a place.
  Push(Format(R"({{"offers":{{"115":{{"del":1}},"120":{{"exp":{0}}},"125":{{"exp":{1}}},
                              "901":{{"typ":"Flash","exp":{2},"lim":0,"i2":1}}}}}})",
              now + 7000, now + 1800, now + 9000));
  Templates::Create("HomeIconsRight", &Panels().Host());
  ASSERT_EQ(Count("HomeOfferIcon"), 2);
  const auto isLastHour = [](std::string_view icon) {
    return OnScreen::Get(icon).GetComponent<MultiSwitch>()->State() == 1;
  };
  EXPECT_TRUE(isLastHour("HomeOfferIcon[0]"));
  EXPECT_FALSE(isLastHour("HomeOfferIcon[1]"));
  // Offer 125 is over and 120 has 3500 seconds left, less than an hour, so it moves to the first
  // icon in its last-hour state while 901 takes the second.
  Skip(3500);
  Pass(2);
  EXPECT_EQ(Count("HomeOfferIcon"), 2) << "the next offer takes the place of the one that has ended";
  EXPECT_TRUE(isLastHour("HomeOfferIcon[0]"));
  Press("HomeOfferIcon[0]/icon");
  WaitForPanel(PanelType::Shop);
}

TEST_F(ShopTest, EnergyIsBoughtOnceAndOnlyWithEnoughGems) {
  LogIn();
  Open(PanelType::Shop);
  Server->Faults.Refuse("player/shopbuy", "Not now");
  Press("EnergyPack[0]");
  // Pressed again before the answer to the first request, so it must not send a second one.
  Press("EnergyPack[0]");
  Settle();
  EXPECT_EQ(CountRequests("player/shopbuy"), 1);
  Server->Faults.Clear();
  Press("EnergyPack[0]");
  Settle();
  EXPECT_EQ(CountRequests("player/shopbuy"), 2) << "a refusal must not block the next purchase";

  Push(R"({"player":{"gems":5}})");
  Press("EnergyPack[0]");
  EXPECT_EQ(Alert(), Translated("I_NOT_ENOUGH_GEMS"));
  Push(R"({"player":{"gems":9000}})");
  // This pack asks for confirmation first. The count is still 2 after the answer no, so neither
  // this press nor the one without enough gems reached the server.
  Press("EnergyPack[5]");
  WaitForPanel(PanelType::Confirm);
  Press("Confirm/no");
  EXPECT_EQ(CountRequests("player/shopbuy"), 2);
}

}  // namespace
}  // namespace Zemlo
