/*
 * Checks the rules for money, product ids, requests, analytics and purchase records, then drives
 * an EngineStore through a scripted platform store. The record tests close an inner scope to end
 * one run and build new objects on the same Core for the next, so only saved data passes between
 * them. In the store tests a purchase enters through Deliver and is handed to BuyVerification, and
 * Accept brings the server's verdict, which leads to the confirmation and the credit. The
 * callbacks append to Trace, so one string checks both which of them ran and in what order.
 */
#include "engine/app/Application.h"
#include "framework/data/Json.h"
#include "services/payments/IOffer.h"
#include "services/payments/StoreSettings.h"
#include "services/payments/network/PaymentRequests.h"
#include "services/payments/platform/EngineStore.h"
#include "services/payments/transactions/StoreLocalData.h"
#include "services/payments/transactions/TransactionDataCollector.h"
#include "services/platform/analytics/Analytics.h"
#include "services/platform/analytics/AnalyticsPurchaseEvent.h"
#include "tests/framework/core/CoreFixture.h"

namespace Halvik {
namespace {

using PaymentRulesTest = CoreTest;

Money Amount(std::string_view text) {
  return Money::Parse(text).value();
}

// The object is gone when this returns; the platform stays in force because the constructor of
// DeviceInfo sets it for later readers.
void BecomeDevice(Platform platform, bool isProdBuild = true) {
  const DeviceInfo device(false, {.Platform = platform, .IsProdBuild = isProdBuild});
}

TEST_F(PaymentRulesTest, MoneyIsExact) {
  struct Case {
    const char *Text, *Full, *Short;
  };
  // ToString keeps the decimals as they were given, while ToShortString drops trailing zeros:
  // "4.90" becomes "4.9" and "100.00" becomes "100". The last amount is 2^53 + 1 and a cent, which
  // a double cannot hold, so it would come out changed if the value ever passed through one.
  for (const Case& with : {Case{"4.99", "4.99", "4.99"}, Case{"4.90", "4.90", "4.9"}, Case{".05", "0.05", "0.05"},
                           Case{"100", "100", "100"}, Case{"100.00", "100.00", "100"}, Case{"0.0", "0.0", "0"},
                           Case{"9007199254740993.01", "9007199254740993.01", "9007199254740993.01"}}) {
    EXPECT_EQ(Amount(with.Text).ToString(), with.Full);
    EXPECT_EQ(Amount(with.Text).ToShortString(), with.Short);
  }
  // A comma, a sign, a second point or a missing digit is refused, and so is the last text, whose
  // twenty digits exceed the largest unsigned 64-bit number.
  for (const char* text : {"", ".", "1.2.3", "4,99", "-1", "99999999999999999999"}) {
    EXPECT_FALSE(Money::Parse(text)) << text;
  }
}

TEST_F(PaymentRulesTest, ProductIdsDependOnThePlatformAndTheBuild) {
  const StoreSettings settings{.AndroidBundleId = "x.y.game", .IosBundleId = "x.ios"};
  struct Case {
    // The type is qualified because the member has the same name, and C++ does not let a name
    // change its meaning within a class.
    Halvik::Platform Platform;
    bool IsProdBuild;
    const char* Id;
  };
  // The id is prefixed with the bundle id of the platform, and a build that is not for production
  // adds "dev" directly to it: "x.y.game" + "dev" + ".gems". Standalone has no prefix.
  for (const Case& with : {Case{Platform::Android, true, "x.y.game.gems"},
                           Case{Platform::Android, false, "x.y.gamedev.gems"}, Case{Platform::IOS, true, "x.ios.gems"},
                           Case{Platform::IOS, false, "x.iosdev.gems"}, Case{Platform::Standalone, false, "gems"}}) {
    BecomeDevice(with.Platform, with.IsProdBuild);
    EXPECT_EQ(settings.GetCatalogueId({.Id = "gems"}), with.Id);
    EXPECT_EQ(settings.GetPlatformProductId("gems"), with.Id);
    // An id that already carries the prefix must not get it twice, and an empty id stays empty
    // instead of turning into a bare prefix.
    EXPECT_EQ(settings.GetPlatformProductId(with.Id), with.Id);
    EXPECT_EQ(settings.GetPlatformProductId(""), "");
  }
}

TEST_F(PaymentRulesTest, RequestsCarryOnlyWhatIsKnown) {
  const std::string full = OfferAddPendingMessage("gems", 7, "EUR", Amount("4.99")).Get().Bytes;
  EXPECT_NE(full.find(R"("product_id":"gems","sub_id":7,"currency":"EUR","price":"4.99")"), full.npos) << full;
  // An unknown currency or price leaves its key out altogether, rather than sending an empty
  // value.
  const std::string bare = OfferAddPendingMessage("gems", 7, "", {}).Get().Bytes;
  EXPECT_EQ(bare.find("currency"), bare.npos);
  EXPECT_EQ(bare.find("price"), bare.npos);

  BecomeDevice(Platform::Standalone);
  EXPECT_THROW(OfferVerifyTransactionMessage("receipt"), std::logic_error);
}

struct RecordingAnalytics : IAnalyticsService {
  void Initialize() override { ++Starts; }
  // The event is dereferenced without a check, so this relies on Analytics to drop a null event,
  // which the test sends first. The cast to a reference throws std::bad_cast for an event of
  // another class.
  void SendPurchaseEvent(const IAnalyticsPurchaseEvent* event) override {
    Events.push_back(dynamic_cast<const AnalyticsPurchaseEvent&>(*event).ToString());
  }

  int Starts = 0;
  std::vector<std::string> Events;
};

TEST_F(PaymentRulesTest, AnalyticsStartsEachBackEndOnceAndForwardsEvents) {
  Analytics analytics(Core->Logger);
  const auto early = std::make_shared<RecordingAnalytics>(), late = std::make_shared<RecordingAnalytics>();
  analytics.RegisterService(early);
  analytics.RegisterService(nullptr);
  EXPECT_EQ(early->Starts, 0);
  analytics.Initialize();
  // A back end that joins after Initialize still has to start, and the second Initialize must not
  // start early again. Whether late starts here or in that second call is left open; only the
  // count of one is checked.
  analytics.RegisterService(late);
  analytics.Initialize();

  const auto event = AnalyticsPurchaseEvent::Create(Amount("4.99"), "EUR", "gems");
  analytics.SendPurchaseEvent(nullptr);
  analytics.SendPurchaseEvent(&event);
  for (const auto& backEnd : {early, late}) {
    EXPECT_EQ(backEnd->Starts, 1);
    EXPECT_EQ(backEnd->Events, std::vector<std::string>{"Amount: 4.99, Currency: EUR, ItemId: gems"});
  }
}

struct GemOffer : IOffer {
  bool IsFree() const override { return false; }
  std::int32_t Id() const override { return 7; }
  std::uint32_t SubId() const override { return 1; }
  std::string StoreProductId() const override { return "gems"; }
  std::string Name() const override { return "Gems"; }
  std::int32_t Price() const override { return 490; }
  std::string Type() const override { return "Gem"; }
  std::uint64_t GraphicAssetId() const override { return 5; }
};

TEST_F(PaymentRulesTest, RecordsOutliveTheRunUntilTheServerAcceptsThem) {
  Engine::Application::Start({.DataFolder = Folder.Path()});  // the generated device id is saved there
  {
    StoreLocalData data(*Core);
    TransactionDataCollector collector(Core->Logger, *Core, data);
    for (const std::string id : {"cancelled", "accepted", "refused"}) {
      // An order has no transaction id yet. The update after the purchase finds the record by the
      // product id "x.gems" and gives it the id; a failure reason, passed here for "cancelled"
      // alone, removes the record.
      collector.SetTransaction(GemOffer(), "x.gems", 5);
      collector.UpdateTransactionDataAfterPurchase(
          {.Definition = {"x.gems"}, .LocalizedPrice = Amount("4.90"), .TransactionId = id},
          id == "cancelled" ? std::optional(id) : std::nullopt);
    }
    Core->Tick();
  }
  StoreLocalData data(*Core);
  ASSERT_EQ(data.SavedTransactionsData.Get().size(), 2u);
  TransactionDataCollector collector(Core->Logger, *Core, data);
  // Acceptance removes a record, refusal keeps it for another try, and an id without a record
  // changes nothing, so of the two saved records one is left.
  for (const std::string id : {"accepted", "refused", "unknown"}) {
    collector.UpdateTransactionDataAfterVerification(id, id == "accepted");
    collector.UpdateTransactionDataSummary(id, id == "accepted");
  }
  ASSERT_EQ(data.SavedTransactionsData.Get().size(), 1u);
  const TransactionEventData& left = data.SavedTransactionsData.Get().front();
  EXPECT_EQ(left.TransactionId, "refused");
  EXPECT_EQ(left.LocalPrice, "4.9");
  EXPECT_NE(ToJson(left).find(R"("State":170)"), std::string::npos);
  EXPECT_FALSE(collector.IsOfAnotherPlayer("refused", 5));
  EXPECT_TRUE(collector.IsOfAnotherPlayer("refused", 6));
  EXPECT_TRUE(collector.IsKeptForAnotherPlayer("refused", 6)) << "an earlier version did not record the accounts";
  // The record belongs to player 5. While 5 has an account it is kept for 5, and an order of the
  // same product by 6 leaves the owner alone; once 5 is known to have none, that order hands it to
  // 6. The order of the two rounds matters, since after the handover nothing is left to keep from
  // 6.
  for (const bool hasAccount : {true, false}) {
    collector.SetHasAccount(5, hasAccount);
    EXPECT_EQ(collector.IsKeptForAnotherPlayer("refused", 6), hasAccount);
    collector.SetTransaction(GemOffer(), "x.gems", 6);
    EXPECT_EQ(collector.IsOfAnotherPlayer("refused", 6), hasAccount) << "the next one who orders it gets a guest's";
  }
}

TEST_F(PaymentRulesTest, APurchaseThatIsReportedInALaterRunBelongsToWhoeverOrderedIt) {
  Engine::Application::Start({.DataFolder = Folder.Path()});
  {
    StoreLocalData data(*Core);
    // The collector is a temporary that is gone after this statement, so the order lives on only
    // in the saved data. The second run makes no order of its own and must take the owner, 5, from
    // there.
    TransactionDataCollector(Core->Logger, *Core, data).SetTransaction(GemOffer(), "x.gems", 5);
    Core->Tick();
  }
  StoreLocalData data(*Core);
  TransactionDataCollector collector(Core->Logger, *Core, data);
  collector.UpdateTransactionDataAfterPurchase({.Definition = {"x.gems"}, .TransactionId = "paid"}, std::nullopt);
  EXPECT_FALSE(collector.IsOfAnotherPlayer("paid", 5));
  EXPECT_TRUE(collector.IsOfAnotherPlayer("paid", 6));
}

// A platform store that answers when the test says so.
struct ScriptedPlatformStore : IPurchasing, IStoreController {
  // Reports success from inside the call, so the adapter is ready as soon as its own Initialize
  // returns. The listener must still be alive here; from then on the strong pointer keeps it so.
  void Initialize(std::weak_ptr<IStoreListener> listener, std::vector<ProductDefinition>) override {
    Listener = listener.lock();
    Listener->OnInitialized(*this, nullptr);
  }
  const std::vector<PlatformProduct>& Products() const override { return Catalogue; }
  void InitiatePurchase(const std::string&) override {}
  void ConfirmPendingPurchase(const std::string& transactionId) override { Confirmed += transactionId + " "; }

  std::shared_ptr<IStoreListener> Listener;
  std::vector<PlatformProduct> Catalogue{{.Definition = {"gems"}}};
  std::string Confirmed;
};

class EngineStoreTest : public CoreTest {
 protected:
  // JSON nested three deep: Payload is a string holding JSON, whose "json" member is again a
  // string holding JSON. In a raw literal the backslashes are part of the data, one more layer for
  // each level.
  static constexpr const char* GoodReceipt =
      R"({"Payload":"{\"signature\":\"s\",\"json\":\"{\\\"orderId\\\":\\\"o\\\",\\\"purchaseTime\\\":5}\"}"})";

  EngineStoreTest() {
    // Has to come before Adapter.Initialize, during which the adapter hands over its listener;
    // Deliver needs that listener.
    Core->AddService<IPurchasing>(Phone);
    Adapter.Initialize({},
                       {.OnTransactionStart = [this] { Trace += "start "; },
                        .OnTransactionEnd = [this] { Trace += "end "; },
                        .BuyVerification = [this](auto&, const std::string& data) { Trace += data + " "; },
                        .OnStoreDialogClosed = [](auto&, auto&) {},
                        .OnPaymentDeclined = [this] { Trace += "declined "; },
                        .OnCantVerifyTransaction = [this](auto&) { Trace += "unverifiable "; },
                        .OnCredited = [this](auto& purchase, auto&) { Trace += purchase.TransactionId + " "; }},
                       true);
    Adapter.CanProcessPurchases = true;
  }

  void Deliver(const std::string& transactionId, const std::string& receipt = GoodReceipt) {
    Phone->Listener->ProcessPurchase(
        {.Definition = {"gems"}, .LocalizedPrice = Amount("1"), .TransactionId = transactionId, .Receipt = receipt});
  }
  // Takes the elements of a JSON array, separated by commas, and sends them through the real
  // parser, so that null or incomplete entries can be tested too.
  void Accept(const std::string& transactions) {
    Adapter.OnTransactionSuccess(
        Json::Deserialize<PaymentStatus>(R"({"confirmed_transactions":[)" + transactions + "]}")->Confirmed());
  }

  std::shared_ptr<ScriptedPlatformStore> Phone = std::make_shared<ScriptedPlatformStore>();
  RecordingAnalytics Reports;
  StoreLocalData LocalData{*Core};
  EngineStore Adapter{Core->Logger, &Reports, LocalData};
  std::string Trace;
};

TEST_F(EngineStoreTest, AnEarlyPurchaseWaitsForTheNextCheck) {
  Adapter.CanProcessPurchases = false;
  Deliver("t1");
  EXPECT_EQ(Trace, "");
  Adapter.CanProcessPurchases = true;
  // The purchase was held back, not lost: this check verifies it without a second delivery. The
  // data is passed on before "start" is reported, and members that the receipt lacks are written
  // as null.
  Adapter.CheckUnverifiedTransactions();
  EXPECT_EQ(Trace, R"({"orderId":"o","productId":null,"purchaseTime":5,"signature":"s","purchaseToken":null} start )");
}

TEST_F(EngineStoreTest, AnUnreadableReceiptEndsThePurchaseWithoutConfirmingOrLoggingIt) {
  for (const char* receipt : {"", "secret", R"({"Payload":"secret"})", R"({"Payload":"{\"signature\":\"secret\"}"})",
                              R"({"Payload":"{\"json\":\"{\\\"purchaseTime\\\":\\\"secret\\\"}\"}"})"}) {
    // The text serves as the transaction id too, so the search of the log below covers both. Each
    // receipt breaks at a different depth, from no text at all to a purchaseTime of the wrong
    // type.
    Deliver(receipt, receipt);
    EXPECT_EQ(std::exchange(Trace, {}), "unverifiable end ") << receipt;
  }
  EXPECT_EQ(Phone->Confirmed, "");
  EXPECT_EQ(Logged().find("secret"), std::string::npos);
}

TEST_F(EngineStoreTest, ARepeatedVerdictNeitherConfirmsANewerPurchaseNorCountsTwice) {
  const std::string first = R"({"prod_id":"gems","trans_id":"t1"})";
  Deliver("t1");
  // An unknown product and a null entry are skipped without stopping the valid one behind them.
  Accept(R"({"prod_id":"not sold"},null,)" + first);
  Deliver("t2");
  // The verdict for t1 comes again while t2 is waiting. It confirms t1 once more, since the
  // platform may have missed the first confirmation, but leaves t2 alone and sends no second
  // analytics event.
  Accept(first);
  EXPECT_EQ(Phone->Confirmed, "t1 t1 ");
  ASSERT_EQ(Reports.Events.size(), 1u);
  EXPECT_TRUE(Reports.Events[0].ends_with("Signature: s"));

  // Without a transaction id the verdict goes to the purchase of that product that is still
  // waiting, here t2. The last check shows that t1 was credited once in spite of its two verdicts.
  Accept(R"({"prod_id":"gems"})");
  EXPECT_EQ(Phone->Confirmed, "t1 t1 t2 ");
  EXPECT_TRUE(Trace.ends_with(" t2 end ")) << Trace;
  EXPECT_EQ(Trace.find("t1 "), Trace.rfind("t1 "));
}

TEST_F(EngineStoreTest, APriceThatArrivesLateIsFilledIn) {
  // The product had no price during Initialize. GetProduct must therefore look at the platform's
  // catalogue again; the text comes from the platform as it is, the simplified price from the
  // amount.
  Phone->Catalogue[0] = {.Definition = {"gems"}, .LocalizedPrice = Amount("4.99"), .LocalizedPriceText = "4,99 zł"};
  EXPECT_EQ(Adapter.GetProduct("gems")->FormattedPrice, "4,99 zł");
  EXPECT_EQ(Adapter.GetProduct("gems")->SimplifiedPrice, "4.99");
}

}  // namespace
}  // namespace Halvik
