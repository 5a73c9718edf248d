/*
 * Checks that a paid purchase is credited exactly once and an unpaid one not at all, whatever
 * breaks on the way: a killed client, a lost answer, a refused verification or a store that is not
 * ready. A purchase is announced to the server, paid in the store's dialog, verified with its
 * receipt and then confirmed, which removes it from the pending purchases. Most tests call Begin,
 * buy an offer, answer the dialog and compare the gems with InitialGems. Kill and Relaunch stand
 * for a client that dies in between, so that only what was saved before and what the server knows
 * can finish the purchase.
 */
#include "engine/base/File.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/engine/EngineServicesWrapper.h"
#include "framework/core/util/Crypto.h"
#include "framework/core/util/Exceptions.h"
#include "framework/net/NetworkEvents.h"
#include "game/config/texts/ClientStrings.h"
#include "game/flow/settings/LocalDataManager.h"
#include "game/flow/shop/Offer.h"
#include "game/flow/shop/UnseenPurchase.h"
#include "game/model/shop/Offers.h"
#include "game/shell/payments/StoreInitializer.h"
#include "game/shell/payments/UnseenPurchases.h"
#include "platform/store/LocalAppStore.h"
#include "server/game/World.h"
#include "services/payments/IStoreClient.h"
#include "services/platform/analytics/Analytics.h"
#include "tests/game/flow/GameFixture.h"
#include "tests/game/flow/LogFixture.h"

namespace Zemlo {
namespace {

namespace fs = std::filesystem;

// Offer ids with the gems that each credits. Their revenue is reported as 0.99 and 4.99.
constexpr int Handful = 101, HandfulGems = 80;
constexpr int Pouch = 102, PouchGems = 450;

struct RevenueCounter : IAnalyticsService {
  void Initialize() override {}
  void SendPurchaseEvent(const IAnalyticsPurchaseEvent* event) override { Amounts += event->Amount().ToString() + " "; }

  std::string Amounts;
};

// The game with its store and the local app store, against a real server. The test answers the store's dialog.
class PurchaseTest : public GameTest,
                     public Tracked,
                     public IEventListener<PaymentEventData>,
                     public IEventListener<ErrorEventData> {
 public:
  // Follows the latest payment event: Started blocks, and any other state frees again.
  void OnEvent(PaymentEventData& event) override { IsBlocked = event.State == PaymentEventData::StateType::Started; }
  void OnEvent(ErrorEventData& event) override { Message = event.Message; }

 protected:
  using Result = Promise<PaymentStatusPtr>;

  PurchaseTest() { TolerateError("[STORE] "); }  // the store logs each purchase that fails
  // The game ends while the fixture's members still exist, because the dialog callback and the
  // event subscriptions point into the fixture.
  ~PurchaseTest() override { EndGame(); }

  // Runs again after each EndGame, so it registers all services and listeners anew. DevicePlatform
  // and IsDeveloper are read here and have to be set before. The services are added before the
  // store components that use them.
  void Launch() {
    StartGame();
    const DeviceInfo device(false, {.Platform = DevicePlatform, .IsProdBuild = !IsDeveloper});
    ServiceLocator& core = *Phone->Core;
    core.Logger->IsVerboseMode = true;
    core.EngineServicesWrapper->Initialize();
    core.EventsHub->Subscribe<PaymentEventData>(this);
    core.EventsHub->Subscribe<ErrorEventData>(this);
    const auto texts = Phone->Game.DataProvider->StaticData->ClientStrings;
    core.AddService<ILocalization>(texts);
    // Opening the dialog puts a new promise into Dialog and hands the store a copy. Resolving the
    // one in the fixture answers the store, and Dialog having a value means that the store is
    // asking.
    core.AddService<IPurchasing>(std::make_shared<LocalAppStore>(core, [this](auto&&...) { return Dialog.emplace(); }));
    Analytics::Create(core);
    core.GetService<Analytics>()->RegisterService(Revenue);
    SceneObject& store = SceneObject::Create("Store");
    store.AddComponent<UnseenPurchases>();
    store.AddComponent<StoreInitializer>().Setup();
    // These two belong to the fixture and outlive the game, so what an earlier run left in them is
    // cleared.
    IsBlocked = false;
    Dialog.reset();
  }
  void WaitForStore() {
    ASSERT_TRUE(FramesUntil([&] { return IsLoggedIn() && Client().GetProduct("gems_pouch") != nullptr; }));
    Rest();
  }
  void Begin() {
    Launch();
    WaitForStore();
    InitialGems = Gems();
  }
  // Ends the game, and undoes whatever it saved or reported while quitting.
  void Kill() {
    // Read before EndGame, so these are the files as a sudden death would leave them.
    std::map<fs::path, std::optional<std::string>> files;
    for (const char* name : {"halvik/transactions.dat", "halvik/local_data/storage.dat", PendingPurchases::FileName}) {
      files[Folder / name] = ReadFile(Folder / name);
    }
    const std::string reported = Revenue->Amounts;
    EndGame();
    Revenue->Amounts = reported;
    // A file that did not exist before has no content here. It is removed, or the next launch
    // would find something that only a clean exit writes.
    for (const auto& [path, content] : files) content ? ReplaceFile(path, *content) : void(fs::remove(path));
  }
  // Leaves InitialGems alone, so Credited still counts from before the kill.
  void Relaunch() {
    Kill();
    Launch();
    WaitForStore();
  }
  // Runs until the store has nothing left to do. No pause between its steps is longer than a few frames.
  void Rest() {
    for (int frame = 0; frame < 15; ++frame) Settle();
  }

  IStoreClient& Client() const { return *Phone->Core->GetService<IStoreClient>(); }
  Result Buy(int offerId) { return Client().Buy(std::make_shared<Logic::Offer>(Live().Offers->Get(offerId))); }
  void AnswerDialog(const TestDialog::Answer& answer) {
    ASSERT_TRUE(FramesUntil([&] { return Dialog.has_value(); }));
    // One more frame lets the event that blocks the screen arrive before it is checked.
    Frame();
    EXPECT_TRUE(IsBlocked);
    // Dialog is emptied before the answer is given, so a later wait can only be ended by a new
    // dialog.
    std::exchange(Dialog, std::nullopt)->Resolve(answer);
  }
  // Returns the verdict's name, or the reason why there is none.
  std::string Outcome(const Result& result) {
    EXPECT_TRUE(FramesUntil([&] { return !result.IsPending(); }));
    // The promise may settle before the event that frees the screen has arrived.
    Frame();
    EXPECT_FALSE(IsBlocked);
    try {
      // Get throws the stored error of a rejected purchase, which leads to the handler below.
      return std::string(NameOf(result.Get()->Status.Value()));
    } catch (const std::exception& error) {
      return error.what();
    }
  }
  // As a view that shows the purchase without a popup.
  Result BuyAndSee(int offerId) {
    const Result result = Buy(offerId);
    result.Then([offerId] { UnseenPurchases::Seen(offerId); });
    return result;
  }
  std::string Pay(int offerId) {
    const Result result = BuyAndSee(offerId);
    AnswerDialog("buy");
    return Outcome(result);
  }
  // Leaves a paid purchase whose receipt the client did not send. The game is down afterwards, so
  // the caller has to Launch before it touches the client again.
  void PayWithoutVerifying(int offerId) {
    Client().SetSendVerificationRequest(false);
    Buy(offerId);
    AnswerDialog("buy");
    Kill();
  }

  std::int64_t Gems() const { return static_cast<std::int64_t>(Live().Player->Gems.Value()); }
  std::int64_t Credited() const { return Gems() - InitialGems; }
  std::vector<PendingPurchase> Pending() const { return PendingPurchases(Phone->Core->FileStorage).All(); }
  std::string VerifyTask() const { return DevicePlatform == Platform::IOS ? "offer/iosverify" : "offer/androidverify"; }
  bool WasSent(const std::string& task) const { return !Phone->Game.LastJsonOf(task).empty(); }
  // Asks the server's world directly. This can be ahead of Credited while the answer with the gems
  // is still under way or was lost.
  std::int64_t CreditedOnServer() {
    std::int64_t gems = 0;
    Server->WithWorld([&, id = MyId()](Server::World& world) { gems = world.Players[id].Gems; });
    return gems - InitialGems;
  }
  std::string Text(std::string_view tag) const { return Phone->Core->GetService<ILocalization>()->Translate(tag); }

  Platform DevicePlatform = Platform::Android;
  std::shared_ptr<RevenueCounter> Revenue = std::make_shared<RevenueCounter>();
  std::optional<Promise<TestDialog::Answer>> Dialog;
  std::int64_t InitialGems = 0;
  bool IsBlocked = false;
  std::string Message;
};

class PurchaseOnEachPlatformTest : public PurchaseTest, public testing::WithParamInterface<Platform> {
 protected:
  // The platform is chosen at construction, well before Launch builds the device and the store
  // from it.
  PurchaseOnEachPlatformTest() { DevicePlatform = GetParam(); }
};

INSTANTIATE_TEST_SUITE_P(, PurchaseOnEachPlatformTest, testing::Values(Platform::Android, Platform::IOS),
                         [](const auto& info) { return std::string(NameOf(info.param)); });

// Each step lets the purchase get one stage further before the client is killed. From the payment
// on, the next launch has to finish it; before that, it has to leave no trace. The rounds share
// one player.
TEST_P(PurchaseOnEachPlatformTest, APurchaseIsCreditedOnceWhereverTheClientDies) {
  struct Step {
    const char* Name;
    bool IsPaid;
    std::function<bool()> IsReached;  // checked after every frame
    bool LosesAnswer = false;
  };
  // Used by the "delivered" step alone and therefore never reset: its condition holds at the third
  // check.
  int frames = 0;
  const Step steps[] = {
      {"announcing", false, [&] { return WasSent("offer/addpending"); }},
      {"in the dialog", false, [&] { return Dialog.has_value(); }},
      {"paid", true, [] { return true; }},
      {"delivered", true, [&] { return ++frames > 2; }},
      {"receipt sent", true, [&] { return WasSent(VerifyTask()); }},
      {"credited, answer lost", true, [&] { return CreditedOnServer() > 0; }, true},
      {"answer merged", true, [&] { return Credited() > 0; }},
      {"confirmed", true, [&] { return Pending().empty(); }},
  };
  Begin();
  for (const Step& step : steps) {
    SCOPED_TRACE(step.Name);
    // The gems of earlier rounds stay with the player, so each round needs its own starting point.
    InitialGems = Gems();
    Revenue->Amounts.clear();
    // WasSent would otherwise find the requests of the previous round and end the wait too early.
    Phone->Game.Requests.clear();
    if (step.LosesAnswer) Server->Faults.NeverAnswer("logged/" + VerifyTask());
    Buy(Pouch);
    if (step.IsPaid) AnswerDialog("buy");
    ASSERT_TRUE(FramesUntil(step.IsReached));

    Relaunch();
    EXPECT_EQ(Credited(), step.IsPaid ? PouchGems : 0);
    EXPECT_EQ(CreditedOnServer(), Credited());
    // One report in all, even when the client died after the verdict had arrived.
    EXPECT_EQ(Revenue->Amounts, step.IsPaid ? "4.99 " : "");
    EXPECT_TRUE(Pending().empty());
    EXPECT_FALSE(IsBlocked);
    auto& unseen = *Phone->Game.LocalData->UnseenPurchases;
    EXPECT_EQ(unseen.Get().size(), step.IsPaid ? 1 : 0) << "its rewards are to be shown";
    // The list is saved with the local data and would otherwise add up over the rounds.
    unseen.Set({});
  }
}

TEST_P(PurchaseOnEachPlatformTest, TwoPurchasesInVerificationAreBothConfirmed) {
  Begin();
  PayWithoutVerifying(Pouch);
  Launch();
  // Switched off before the store is ready, or its start would verify the first purchase and there
  // would never be two waiting together.
  Client().SetSendVerificationRequest(false);
  WaitForStore();
  PayWithoutVerifying(Handful);

  Launch();
  WaitForStore();
  // InitialGems is still the one from Begin, so both purchases count: 450 + 80 = 530.
  EXPECT_EQ(Credited(), PouchGems + HandfulGems);
  EXPECT_EQ(Revenue->Amounts, "4.99 0.99 ");
  EXPECT_TRUE(Pending().empty());
}

TEST_P(PurchaseOnEachPlatformTest, APurchaseSurvivesALostConnection) {
  Begin();
  // The server credits the gems but its answer is held back. The buyer therefore sees a failure
  // for a purchase that went through, and the repeated verification must not credit it a second
  // time.
  Server->Faults.NeverAnswer("logged/" + VerifyTask());
  const Result result = Buy(Pouch);
  AnswerDialog("buy");
  ASSERT_TRUE(FramesUntil([&] { return CreditedOnServer() > 0; }));
  Server->Faults.CutConnections();
  EXPECT_EQ(Outcome(result), "Cannot verify transaction");
  WaitForState("SoftReloadFinished");

  EXPECT_TRUE(FramesUntil([&] { return Pending().empty(); })) << "verified again after the reconnection";
  EXPECT_EQ(Credited(), PouchGems);
}

TEST_F(PurchaseTest, AVerificationThatAlwaysFailsIsNotRepeatedForEver) {
  Begin();
  Server->Faults.Refuse("androidverify", "Not now");
  EXPECT_EQ(Pay(Pouch), "Cannot verify transaction");
  EXPECT_TRUE(Outcome(Buy(Pouch)).starts_with("DuplicateTransaction")) << "the store does not charge again";
  for (int login = 0; login < 5; ++login) {
    Services::Core()->EventsHub->Rise(std::make_shared<RefreshDataEventData>());
    Rest();
    // The first two refreshes may still verify. Clearing the requests here means that the last
    // three must not.
    if (login == 1) Phone->Game.Requests.clear();
  }
  EXPECT_FALSE(WasSent(VerifyTask()));
  EXPECT_EQ(Pending().size(), 1);
  Server->Faults.Clear();
  // Giving up is not final: after this pause one more refresh verifies the purchase, which has
  // stayed pending.
  Skip(600);
  Services::Core()->EventsHub->Rise(std::make_shared<RefreshDataEventData>());
  Rest();
  EXPECT_EQ(Credited(), PouchGems) << "asked again after a while";
}

TEST_F(PurchaseTest, APurchaseLeavesItsGoodsAndNoReceipt) {
  Begin();
  const Result result = BuyAndSee(Pouch);
  EXPECT_EQ(Outcome(Buy(Handful)), "cannot buy, another purchase is in progress");
  AnswerDialog("buy");
  // Read while the purchase is pending, because its entry is gone once it is confirmed.
  const std::string order = Pending().at(0).OrderId;
  EXPECT_EQ(Outcome(result), "Ok");
  Rest();
  EXPECT_EQ(Message, Text("T_PAYMENT_SUCCESSFUL")) << "no screen celebrates it here";
  EXPECT_EQ(Pay(Pouch), "Ok");
  EXPECT_EQ(Credited(), 2 * PouchGems);
  EXPECT_EQ(result.Get()->Confirmed().at(0)->TransactionId.Value(), order) << "a later verdict must not change it";

  const std::string token = Crypto::GenerateSha1(order);
  const auto isIn = [&](const std::string& text) { return text.find(token) != text.npos; };
  // Shows that the token really is what was sent. Without this, a wrongly derived token would make
  // the search of the files below succeed for nothing.
  ASSERT_TRUE(std::ranges::any_of(Phone->Game.Requests, isIn, &PlainGame::Request::Json));
  // The game is ended first, so the files it writes on quitting are searched too.
  EndGame();
  for (const auto& entry : fs::recursive_directory_iterator(Folder.Path())) {
    EXPECT_FALSE(entry.is_regular_file() && isIn(*ReadFile(entry.path()))) << entry.path();
  }
  Launch();
  EXPECT_EQ(Client().CurrencyCode(), "USD") << "known before the store is initialized";
}

TEST_F(PurchaseTest, EveryPaidOfferHasAProductAtItsPrice) {
  Begin();
  int paid = 0;
  for (int id = 100; id < 200; ++id) {
    const Logic::Offer offer(Live().Offers->Get(id));
    // Free offers are not sold through the store and have no product to compare.
    if (offer.Price() == 0) continue;
    ++paid;
    const StoreProduct* product = Client().GetProduct(offer.StoreProductId());
    ASSERT_NE(product, nullptr) << offer.StoreProductId();
    // The price is in cents and the remainder is padded to two digits: 499 gives $4.99, and 105
    // would give $1.05.
    EXPECT_EQ(product->FormattedPrice, Format("${0}.{1:D2}", offer.Price() / 100, offer.Price() % 100));
  }
  // Guards against a loop that skipped all offers and so checked nothing.
  EXPECT_GT(paid, 0);
}

TEST_F(PurchaseTest, APurchaseThatIsNotPaidCreditsNothingAndFreesTheStore) {
  // Launch instead of Begin, because the first purchase has to meet a store that is not ready yet.
  Launch();
  EXPECT_EQ(Outcome(Client().Buy(nullptr)), "Buy: store not initialized");
  WaitForStore();
  InitialGems = Gems();
  EXPECT_EQ(Outcome(Client().Buy(nullptr)), "cannot buy null offer");
  EXPECT_EQ(Outcome(Buy(110)), "ClaimFreeOffer... NOT IMPLEMENTED");

  for (const auto& [answer, reason] :
       {std::pair<TestDialog::Answer, std::string>{std::nullopt, "UserCancelled"}, {"decline", "PaymentDeclined"}}) {
    const Result result = Buy(Pouch);
    AnswerDialog(answer);
    EXPECT_TRUE(Outcome(result).starts_with(reason));
  }

  // These failures share one outer message. The reason is nested inside the error, so it is
  // rethrown and unwrapped here.
  const auto causeOf = [&](const Result& result) -> std::string {
    EXPECT_EQ(Outcome(result), "cannot add pending transaction, cannot buy");
    try {
      std::rethrow_exception(result.Error());
    } catch (const std::nested_exception& error) {
      return MessageOf(error.nested_ptr());
    }
  };
  // An answer without the value counts as 0, and a value of 2 is refused as well. An error from
  // the server fails the request itself.
  for (const auto& [answer, cause] : {std::pair{"{}", "add pending failed, current value: 0"},
                                      {R"({"add_pending_payment":2})", "add pending failed, current value: 2"},
                                      {R"({"ymsg":"Sold out"})", "failed request"}}) {
    Server->Faults.AnswerWith("addpending", Server::Json::parse(answer));
    EXPECT_EQ(causeOf(Buy(Pouch)), cause);
  }
  Server->Faults.Clear();
  Live().Offers->Get(Handful)->ProductId.Update("moon");
  EXPECT_EQ(causeOf(Buy(Handful)), "cannot find store product with id moon");

  // The purchases that failed at the announcement never opened a dialog, so nothing could be paid
  // for them.
  EXPECT_FALSE(Dialog);
  EXPECT_EQ(CreditedOnServer(), 0);
  EXPECT_EQ(Pay(Pouch), "Ok");
}

TEST_F(PurchaseTest, OnlyAnAcceptedPurchaseIsConfirmed) {
  ExpectError("payment status not handled: Unknown");
  Begin();
  struct Case {
    int Offer;
    const char *Answer, *Outcome;
    std::string Message;
  };
  // Each case needs an offer of its own: the purchase stays pending after such a verdict, and
  // buying the same offer again would be refused as a duplicate.
  const Case cases[] = {
      {101, R"({"payment_status":{"status":"Error"}})", "Error", Text("T_PAYMENT_ERROR")},
      {102, R"({"payment_status":{"status":"Error"}})", "Error", Text("T_PAYMENT_ERROR")},
      {103, R"({"payment_status":{"status":"Empty"}})", "Empty", Text("T_EMPTY_TRANSACTION")},
      {104, R"({"payment_status":{"status":"Later"}})", "Unknown", ""},
      {105, "{}", "Cannot verify transaction", "Cannot verify transaction"},
      {120, R"({"ymsg":"No"})", "Cannot verify transaction", "Cannot verify transaction"},
  };
  for (const Case& with : cases) {
    // Without this, a case that shows nothing, such as "Later", would still see the message of the
    // case before it.
    Message.clear();
    Server->Faults.AnswerWith("verify", Server::Json::parse(with.Answer));
    EXPECT_EQ(Pay(with.Offer), with.Outcome);
    Rest();
    EXPECT_EQ(Message, with.Message);
  }
  EXPECT_EQ(Pending().size(), std::size(cases));
  Push(R"({"payment_status":{"status":"FixAll"}})");
  EXPECT_EQ(Message, Text("T_FIX_TRANSACTIONS"));
  EXPECT_EQ(Pending().size(), std::size(cases)) << "a verdict that nobody asked for changes no purchase";

  // The same verdict now answers a verification that the client did send, and it settles all
  // pending purchases: the six from the cases and this one. None of them counts as revenue.
  Server->Faults.AnswerWith("verify", Server::Json::parse(R"({"payment_status":{"status":"FixAll"}})"));
  EXPECT_EQ(Pay(140), "FixAll");
  EXPECT_TRUE(Pending().empty());
  EXPECT_EQ(Revenue->Amounts, "");
}

TEST_F(PurchaseTest, TheVerdictOfAnOlderPurchaseDoesNotSettleANewOne) {
  Begin();
  // An empty answer holds no verdict, so the first purchase stays pending and can be verified
  // later.
  Server->Faults.AnswerWith("verify", Server::Json::object());
  Pay(Handful);
  Server->Faults.Clear();

  const Result result = Buy(Pouch);
  ASSERT_TRUE(FramesUntil([&] { return Dialog.has_value(); }));
  // The older purchase is verified while the new one waits in its dialog. Its 80 gems arrive, but
  // the new purchase has to stay open until its own dialog is answered.
  Client().CheckUnverifiedTransactions();
  Rest();
  EXPECT_EQ(Credited(), HandfulGems);
  EXPECT_TRUE(result.IsPending());
  Dialog->Resolve(std::nullopt);
  EXPECT_TRUE(Outcome(result).starts_with("UserCancelled"));
}

TEST_F(PurchaseTest, OnIosTheReceiptOfAnotherPurchaseSettlesTheAwaitedOne) {
  DevicePlatform = Platform::IOS;
  Begin();
  Server->Faults.AnswerWith("verify", Server::Json::object());
  Pay(Handful);
  Server->Faults.Clear();

  const Result result = Buy(Pouch);
  AnswerDialog("buy");
  Client().CheckUnverifiedTransactions();  // before the store has delivered the new purchase
  ASSERT_TRUE(FramesUntil([&] { return Pending().empty(); }));
  // The older purchase was still pending, so both are credited: 80 + 450 = 530.
  EXPECT_EQ(Credited(), HandfulGems + PouchGems);
  EXPECT_TRUE(result.IsResolved()) << "its view shows it in the frame of the verdict";
}

TEST_F(PurchaseTest, RestoringOnIosVerifiesPendingPurchases) {
  DevicePlatform = Platform::IOS;
  Begin();
  Server->Faults.AnswerWith("verify", Server::Json::object());
  Pay(Handful);
  Server->Faults.Clear();

  std::vector<bool> answers;
  Client().RestoreTransactions([&](bool success) { answers.push_back(success); });
  Rest();
  // Collected in a list so that a second call of the callback would be noticed as well.
  EXPECT_EQ(answers, std::vector{true});
  EXPECT_EQ(Credited(), HandfulGems);
}

TEST_F(PurchaseTest, ADeveloperBuildBuysWithoutThePlatformUnlessAsked) {
  // Set before Begin, because Launch derives the kind of build from it.
  IsDeveloper = true;
  Begin();
  for (const char* outcome : {"Ok", "Error"}) {  // the offer can be bought once
    const Result result = Buy(120);
    Pass(0.5);
    // The simulated purchase takes time: it is still open after half a second and has finished one
    // second later, with the screen blocked meanwhile.
    EXPECT_TRUE(IsBlocked && result.IsPending());
    Pass(1);
    EXPECT_EQ(Outcome(result), outcome);
  }
  EXPECT_FALSE(WasSent("offer/addpending"));

  // From here on the purchase takes the real path, with dialog and verification, and the receipt
  // names the product id of the developer build.
  Client().SetUseFakeBuy(false);
  EXPECT_EQ(Pay(Pouch), "Ok");
  EXPECT_NE(Phone->Game.LastJsonOf(VerifyTask()).find("diceguildsdev.gems_pouch"), std::string::npos);
  EXPECT_TRUE(Pending().empty());
}

}  // namespace
}  // namespace Zemlo
