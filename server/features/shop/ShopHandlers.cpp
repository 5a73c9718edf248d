#include <algorithm>

#include <fmt/format.h>

#include "server/base/Secrets.h"
#include "server/base/Text.h"
#include "server/features/guilds/Guilds.h"
#include "server/features/seasons/Seasons.h"
#include "server/game/Rules.h"

// The shop: energy for gems, and offers for real money. No payment is processed; each store receipt is trusted once.

namespace Server {

namespace {

constexpr Int SeasonPassOffer = 140;  // valid until the end of the season
constexpr Int PopupLevel = 10;
constexpr Int OfferGroupsLevel = 12;
constexpr std::string_view ChainOffer = "Chain";
constexpr Int TreasureKey = 105;
constexpr Int IslandGroup = 1, CastleGroup = 3;
constexpr Int KeyGroup = 5;  // sold when the daily offers of keys are used up

// What opens a popup by itself on each day of two weeks, from a Thursday on: at most one offer or group of offers. The
// other days bring news of the events. A group is for sale only on its day.
constexpr Int RandomOffer = 115, FlashOffer = 120;
constexpr Int PromotedOnDay[] = {0, 0, 0, FlashOffer,  RandomOffer, 0, IslandGroup,
                                 0, 0, 0, CastleGroup, RandomOffer, 0, IslandGroup};

struct Offer {
  Int Id;
  std::string_view Type;
  const char* Product;
  Int Price;  // in cents; 0 if free
  Json Reward;
  Int Limit = 0, Days = 0;  // 0 if unlimited
  Int Group = 0;            // offers in a group must be bought in order
};

struct PurchaseCount {
  Int PeriodEnd = 0, Count = 0;

  SAVED_FIELDS(PurchaseCount, PeriodEnd, Count)
};

struct ShopState {
  std::map<Int, PurchaseCount> Purchases;    // by offer id
  std::map<std::string, Int> PendingOffers;  // the offer last announced, by product id
  std::vector<Int> WebPurchases;             // offer ids
  std::map<Int, Int> OrderedAt;              // the time of the last order, by offer id
  Int StartedOn = 0, NotPromotedOn = 0;      // days since 1970

  SAVED_FIELDS(ShopState, Purchases, PendingOffers, WebPurchases, OrderedAt, StartedOn, NotPromotedOn)
};

struct Order {
  Int Player = 0, Offer = 0;
  Json Reward;  // null in orders of earlier versions, which have brought the offer's own

  SAVED_FIELDS(Order, Player, Offer, Reward)
};

struct OrdersState {
  std::map<std::string, Order> Orders;  // by the store's order id

  SAVED_FIELDS(OrdersState, Orders)
};

Json TreasureKeys(Int count) {
  return {{"items", {TreasureKey}}, {"items_amount", {count}}};
}

const std::vector<Offer>& AllOffers() {
  static const std::vector<Offer> Offers = {
      {101, "Gem", "gems_handful", 99, {{"gems", 80}}},
      {102, "Gem", "gems_pouch", 499, {{"gems", 450}}},
      {103, "Gem", "gems_bag", 999, {{"gems", 1000}}},
      {104, "Gem", "gems_chest", 1999, {{"gems", 2200}}},
      {105, "Gem", "gems_cart", 4999, {{"gems", 6000}}},
      {106, "Gem", "gems_vault", 9999, {{"gems", 13000}}},
      {110, "DailyFree", "", 0, {{"gems", 5}}, 1, 1},
      {115, "PromoRandomOne", "gems_chest", 1999, {{"gems", 3300}}, 0, 2},
      {120, "FlashWeekend", "flash_weekend", 299, {{"gems", 450}, {"en", 100}}, 1, 3},
      {125, "FlashSeason", "season_bundle", 999, {{"gems", 1200}, {"en", 300}, {"items", {103}}}, 1, 7},
      {131, "MultiOffer", "", 0, {{"en", 15}}, 1, 1, IslandGroup},
      {132, "MultiOffer", "chain_second", 199, {{"gems", 180}, {"en", 30}}, 1, 1, IslandGroup},
      {133, "MultiOffer", "", 0, {{"gems", 40}, {"en", 60}}, 1, 1, IslandGroup},
      {151, "MultiOffer", "", 0, {{"en", 10}}, 1, 1, CastleGroup},
      {152, "MultiOffer", "", 0, {{"gems", 5}}, 1, 1, CastleGroup},
      {153, "MultiOffer", "chain_start", 99, {{"gems", 90}, {"en", 40}}, 1, 1, CastleGroup},
      {154, "MultiOffer", "", 0, {{"en", 25}}, 1, 1, CastleGroup},
      {155, "MultiOffer", "", 0, {{"gems", 10}}, 1, 1, CastleGroup},
      {156, "MultiOffer", "chain_final", 299, {{"gems", 320}, {"en", 90}}, 1, 1, CastleGroup},
      {157, "MultiOffer", "", 0, {{"en", 50}}, 1, 1, CastleGroup},
      {158, "MultiOffer", "", 0, {{"gems", 60}}, 1, 1, CastleGroup},
      {141, "Chain", "chain_start", 99, {{"gems", 110}}, 1, 4, 2},
      {142, "Chain", "", 0, {{"gems", 25}}, 1, 4, 2},
      {143, "Chain", "chain_final", 299, {{"gems", 400}}, 1, 4, 2},
      {161, "LotteryKey", "", 0, TreasureKeys(1), 1, 1},
      {162, "LotteryKey", "keys_few", 99, TreasureKeys(5), 3, 1},
      {163, "LotteryKey", "keys_many", 299, TreasureKeys(20), 2, 1},
      {171, "MultiOffer", "keys_more", 199, TreasureKeys(10), 1, 1, KeyGroup},
      {172, "MultiOffer", "keys_most", 499, TreasureKeys(35), 1, 1, KeyGroup},
      {SeasonPassOffer, "SeasonPass", "season_pass", 999, Json::object(), 1},
  };
  return Offers;
}

Int Today(const Game& game) {
  return game.Now() / SecondsPerDay;
}

// The first day of a season has news enough.
bool IsDayOf(const Game& game, Int offerOrGroup) {
  return PromotedOnDay[Today(game) % std::ssize(PromotedOnDay)] == offerOrGroup && game.World.Season.Day > 1;
}

// How the client shows an offer: pictures (ids of static_files), the offer that it replaces, and whether it is
// featured.
const Json& LookOf(const Offer& offer) {
  static const Json Chain = {{"i1", 4206}, {"as", 4210}, {"am", 4210}, {"ab", 4210}};
  static const std::map<Int, Json> Looks = {
      {101, {{"as", 4200}}},
      {102, {{"as", 4201}}},
      {103, {{"as", 4202}}},
      {104, {{"as", 4203}}},
      {105, {{"as", 4204}}},
      {106, {{"as", 4205}}},
      {110, {{"i1", 4206}}},
      {115, {{"as", 4203}, {"i2", 4212}, {"repl", 104}}},
      {120,
       {{"as", 4207},
        {"am", 4207},
        {"ab", 4207},
        {"as2", 4230},
        {"am2", 4230},
        {"ab2", 4230},
        {"i2", 4208},
        {"i4", 4207},
        {"repl", 102}}},
      {125, {{"ab", 4231}, {"i2", 4209}, {"featured", 1}}},
      {161, {{"as", 4902}}},
      {162, {{"as", 4903}}},
      {163, {{"as", 4904}}},
      {171, {{"as", 4903}}},
      {172, {{"as", 4904}}},
      {141, Chain},
      {142, Chain},
      {143, Chain},
  };
  static const Json None = Json::object();
  const auto look = Looks.find(offer.Id);
  return look == Looks.end() ? None : look->second;
}

// Offers that open a popup by themselves, and the home icons of the groups. Newcomers are spared both. A client keeps
// what an update leaves out, so what has ended is sent as 0.
Json PopupOf(const Game& game, const Offer& offer, const Player& player) {
  static const std::map<Int, std::pair<const char*, Int>> Popups = {
      {RandomOffer, {"i5", 4211}}, {FlashOffer, {"prm", 1}}, {131, {"i2", 4554}}, {151, {"i2", 4564}}};
  const auto found = Popups.find(offer.Id);
  if (found == Popups.end()) return Json::object();
  const bool isGroup = offer.Group != 0;
  const bool isShown = player.Level >= (isGroup ? OfferGroupsLevel : PopupLevel) &&
                       IsDayOf(game, isGroup ? offer.Group : offer.Id) &&
                       (isGroup || player.State<ShopState>().NotPromotedOn != Today(game));
  const auto& [key, value] = found->second;
  return {{key, isShown ? value : 0}};
}

// Returns null for an offer that is no longer sold.
const Offer* FindOffer(Int id) {
  const auto found = std::ranges::find(AllOffers(), id, &Offer::Id);
  return found == AllOffers().end() ? nullptr : &*found;
}

const Offer& OfferOf(Int id) {
  if (const Offer* offer = FindOffer(id)) return *offer;
  throw Refusal("There is no such offer");
}

// Timed offers repeat. Returns the end of the period at this time, or 0 for a permanent offer.
Int OfferEndAt(const Game& game, const Offer& offer, Int time) {
  const Int length = offer.Days * SecondsPerDay;
  const Season& season = game.World.Season;
  if (offer.Id == SeasonPassOffer) return time < season.Start ? season.Start : season.End;
  if (std::ranges::count(PromotedOnDay, offer.Id) == 0) return length == 0 ? 0 : (time / length + 1) * length;
  // A sale ends with the day of its popup. Until the next one, the usual offer is sold, and the end is in the past.
  Int last = time / SecondsPerDay + offer.Days - 1;
  while (PromotedOnDay[last % std::ssize(PromotedOnDay)] != offer.Id) --last;
  return (last + 1) * SecondsPerDay;
}

Int OfferEnd(const Game& game, const Offer& offer) {
  return OfferEndAt(game, offer, game.Now());
}

// Returns when the player last ordered the offer, or the current time if an earlier version took the order.
Int OrderTime(const Call& call, const Offer& offer) {
  const auto& times = call.Me.State<ShopState>().OrderedAt;
  const auto found = times.find(offer.Id);
  return found == times.end() ? call.Game.Now() : found->second;
}

Int TimesBought(const Game& game, const Player& player, const Offer& offer) {
  const auto& purchases = player.State<ShopState>().Purchases;
  auto found = purchases.find(offer.Id);
  return found != purchases.end() && found->second.PeriodEnd == OfferEnd(game, offer) ? found->second.Count : 0;
}

bool IsOfferLocked(const Game& game, const Player& player, const Offer& offer) {
  for (const auto& earlier : AllOffers()) {
    if (&earlier == &offer) return false;
    if (offer.Group != 0 && earlier.Group == offer.Group && TimesBought(game, player, earlier) == 0) return true;
  }
  return false;
}

Json OfferView(const Game& game, const Player& me, const Offer& offer) {
  Json view = {{"id", offer.Id},
               {"typ", offer.Type},
               {"pid", offer.Product},
               {"pr", offer.Price},
               {"rw", offer.Reward},
               {"lim", offer.Limit},
               {"cnt", TimesBought(game, me, offer)},
               {"exp", OfferEnd(game, offer)},
               {"mo", offer.Group},
               {"mo_blocked", IsOfferLocked(game, me, offer) ? 1 : 0}};
  view.update(LookOf(offer));
  view.update(PopupOf(game, offer, me));
  return view;
}

Json OwnOffers(Game& game, Player& me) {
  Json offers = Json::object();
  for (const auto& offer : AllOffers()) {
    const bool isHidden = offer.Type == ChainOffer && IsOfferLocked(game, me, offer);
    if (isHidden) continue;  // the client shows every chain offer that it knows
    offers[std::to_string(offer.Id)] = OfferView(game, me, offer);
  }
  return offers;
}

// Clients open the popup of an offer at each start of the app. The first one of its day is enough.
void EndPromotionAtLaterStarts(Call& call) {
  if (!call.Request.Has("applaunch")) return;
  auto& state = call.Me.State<ShopState>();
  const Int today = Today(call.Game);
  if (std::exchange(state.StartedOn, today) == today) state.NotPromotedOn = today;
}

void CheckSale(const Call& call, const Offer& offer) {
  const Player& player = call.Me;
  const Int waiting = std::ranges::count(player.State<ShopState>().WebPurchases, offer.Id);
  if (offer.Limit > 0 && TimesBought(call.Game, player, offer) + waiting >= offer.Limit)
    throw Refusal("You have already bought this");
  if (IsOfferLocked(call.Game, call.Me, offer)) throw Refusal("Take the previous offer first");
  const Int end = OfferEnd(call.Game, offer);
  if (end > 0 && end <= call.Game.Now()) throw Refusal("{{I_OFFER_NOT_ACTIVE}}");
}

// The purchase belongs to the period in which it was ordered, which may have ended before the payment arrived. Returns
// what it has brought.
Json DeliverOffer(Call& call, const Offer& offer, Int orderedAt) {
  Json reward = offer.Reward;
  if (offer.Id == SeasonPassOffer) {
    const Season& season = call.Game.World.Season;
    // Only the last order's time is known. A second pass in a season must be that of the last one.
    const bool hasPass = call.Me.Pass.PremiumUntil > call.Game.Now();
    if (orderedAt < season.Start || hasPass) reward = TakeMissedPassRewards(call.Me, orderedAt);
    if (reward.empty()) {  // the player buys this season's pass, or had reached nothing in that of the order
      orderedAt = call.Game.Now();
      call.Me.Pass.PremiumUntil = season.End;
    }
  }
  const Int end = OfferEnd(call.Game, offer);
  if (OfferEndAt(call.Game, offer, orderedAt) == end)
    call.Me.State<ShopState>().Purchases[offer.Id] = {end, TimesBought(call.Game, call.Me, offer) + 1};
  GiveReward(call.Game, call.Me, reward, call.Answer);
  if (offer.Id == SeasonPassOffer) PushPlayer(call.Game, call.Me);
  call.Answer["offer_rewards"][std::to_string(offer.Id)] = reward;
  return reward;
}

void TakeFreeOffer(Call& call) {
  const Offer& offer = OfferOf(call.Request.Number("offer_id"));
  if (offer.Price != 0) throw Refusal("This offer is not free");
  CheckSale(call, offer);
  DeliverOffer(call, offer, call.Game.Now());
}

void AddPending(Call& call) {
  const Offer& offer = OfferOf(call.Request.Number("sub_id"));
  if (offer.Price == 0 || call.Request.Text("product_id") != offer.Product) throw Refusal("There is no such product");
  CheckSale(call, offer);
  auto& state = call.Me.State<ShopState>();
  state.PendingOffers[offer.Product] = offer.Id;
  state.OrderedAt[offer.Id] = call.Game.Now();
  call.Answer["add_pending_payment"] = 1;
}

// One purchase in a store's receipt.
struct ReceiptLine {
  std::string Order;
  std::string Product;  // with the application's prefix
};

ReceiptLine ReadReceiptLine(const Json& line, const char* orderKey, const char* productKey) {
  const auto hasText = [&](const char* key) { return line.contains(key) && line[key].is_string() && line[key] != ""; };
  if (!hasText(orderKey) || !hasText(productKey)) throw Refusal("The store's receipt cannot be read");
  return {line[orderKey], line[productKey]};
}

// Delivers an order unless it is known. Clients retry until they get a result, so the answer on a known order is only
// repeated. Returns null if this player never asked for the product, or if the offer no longer exists.
const Offer* RedeemOrder(Call& call, const ReceiptLine& line) {
  // The entry stays: another of the player's devices may still hold a paid order for the same product.
  const auto& pending = call.Me.State<ShopState>().PendingOffers;
  const auto announced = pending.find(line.Product.substr(line.Product.rfind('.') + 1));
  auto& orders = call.Game.World.State<OrdersState>().Orders;
  if (auto known = orders.find(line.Order); known != orders.end()) {
    const Order& order = known->second;
    // Another player has received the goods, but may never return to confirm the order. Until somebody does, the store
    // does not sell the product again.
    static const Offer Nothing = {};
    if (order.Player != call.Me.Id) return announced == pending.end() ? nullptr : &Nothing;
    const Offer* offer = FindOffer(order.Offer);
    if (offer != nullptr)
      call.Answer["offer_rewards"][std::to_string(offer->Id)] = order.Reward.is_null() ? offer->Reward : order.Reward;
    return offer;
  }
  const Offer* offer = announced == pending.end() ? nullptr : FindOffer(announced->second);
  if (offer == nullptr) return nullptr;
  const Json reward = DeliverOffer(call, *offer, OrderTime(call, *offer));
  orders[line.Order] = {.Player = call.Me.Id, .Offer = offer->Id, .Reward = reward};
  ReportActivity(call.Game, call.Me, "buy offer");
  return offer;
}

void AnswerReceipt(Call& call, const std::vector<ReceiptLine>& lines) {
  Json confirmed = Json::array(), failed = Json::array();
  for (const auto& line : lines) {
    const Offer* offer = RedeemOrder(call, line);
    if (offer == nullptr || offer->Id == 0) failed.push_back(line.Order);  // the player gets nothing for it
    if (offer == nullptr) continue;
    confirmed.push_back({{"trans_id", line.Order},
                         {"prod_id", line.Product},
                         {"sub_id", offer->Id},
                         {"price", fmt::format("{}.{:02}", offer->Price / 100, offer->Price % 100)}});
  }
  const char* status = lines.empty() ? "Empty" : confirmed.empty() ? "Error" : "Ok";
  call.Answer["payment_status"] = {
      {"status", status}, {"confirmed_transactions", confirmed}, {"error_transactions", failed}};
}

Json ReceiptOf(const Call& call) {
  return Json::parse(call.Request.Text("transaction_data"), nullptr, false);
}

void VerifyAndroidReceipt(Call& call) {
  AnswerReceipt(call, {ReadReceiptLine(ReceiptOf(call), "orderId", "productId")});
}

// The receipt of the local iOS store lists all of the device's unconfirmed purchases.
void VerifyIosReceipt(Call& call) {
  const Json receipt = ReceiptOf(call);
  if (!receipt.contains("purchases") || !receipt["purchases"].is_array())
    throw Refusal("The store's receipt cannot be read");
  std::vector<ReceiptLine> lines;
  for (const auto& line : receipt["purchases"]) lines.push_back(ReadReceiptLine(line, "order", "product"));
  AnswerReceipt(call, lines);
}

// Purchases from the external web shop, simulated by the "buyonweb" command. They wait here until collected. One whose
// offer is no longer sold cannot be delivered, and does not keep the others back.
std::vector<Int>& WebPurchases(Player& player) {
  return player.State<ShopState>().WebPurchases;
}

Json OwnWebShop(Game&, Player& me) {
  return {{"offer_cnt", std::ranges::count_if(WebPurchases(me), FindOffer)}};
}

void EnterWebShop(Call& call) {
  call.Answer["shop_auth"] = NewToken();
}

void CollectFromWebShop(Call& call) {
  auto& waiting = WebPurchases(call.Me);
  if (const auto next = std::ranges::find_if(waiting, FindOffer); next != waiting.end()) {
    const Offer& offer = OfferOf(*next);
    waiting.erase(next);
    DeliverOffer(call, offer, OrderTime(call, offer));
    call.Answer["external_shop_offer"] = OfferView(call.Game, call.Me, offer);
  }
  call.Answer["external_shop"] =
      OwnWebShop(call.Game, call.Me);  // always sent, or a client with a stale count would keep asking
}

// Happy hours: each promotion runs for an hour in turn, followed by an hour with none. Every promotion is listed with
// the end of its latest run, because clients expire promotions by time, not by their absence.
Json Promotions(Game& game, Player&) {
  std::vector<std::string> products;
  for (const auto& [id, product] : game.StaticData.Entries("static_shops"))
    if (product.value("is_promo", false)) products.push_back(id);
  Json ends = Json::object();
  Int hour = game.Now() / SecondsPerHour, turns = std::ssize(products) + 1, turn = 0;
  for (const auto& id : products) ends[id] = (hour - (hour - turn++) % turns + 1) * SecondsPerHour;
  return ends;
}

void BuyForGems(Call& call) {
  const auto& products = call.Game.StaticData.Entries("static_shops");
  auto found = products.find(std::to_string(call.Request.Number("shop_id")));
  if (found == products.end()) throw Refusal("There is no such product");
  if (found->second.value("is_promo", false) && Promotions(call.Game, call.Me)[found->first] <= call.Game.Now())
    throw Refusal("{{I_OFFER_NOT_ACTIVE}}");
  Int price = found->second.value("pr", Int{0});
  if (call.Me.Gems < price) throw Refusal("{{I_NOT_ENOUGH_GEMS}}");
  call.Me.Gems -= price;
  GiveReward(call.Game, call.Me, found->second.value("rewards", Json::object()), call.Answer);
}

void BuyOfferCommand(Call& call, const CommandArguments& arguments) {
  const Offer& offer = OfferOf(arguments.Number(0));
  CheckSale(call, offer);
  DeliverOffer(call, offer, call.Game.Now());
}

void BuyOnWebCommand(Call& call, const CommandArguments& arguments) {
  const Offer& offer = OfferOf(arguments.Number(0));
  CheckSale(call, offer);
  WebPurchases(call.Me).push_back(offer.Id);
  call.Me.State<ShopState>().OrderedAt[offer.Id] = call.Game.Now();
}

void GetOffers(Call& call) {
  call.Answer["offers"] = OwnOffers(call.Game, call.Me);
}

// How the client shows a group (ids of static_files), with the picture of each offer. A big card takes a whole row.
Json OfferGroups(Game& game, Player& me) {
  const Json keys = {{"typ", "LotteryKey"}, {"offers", {{{"offer_id", 171}}, {{"offer_id", 172}}}}};
  if (me.Level < OfferGroupsLevel) return {{std::to_string(KeyGroup), keys}};
  const auto offer = [](Int id, Int picture, bool isBig = false) {
    return Json{{"offer_id", id}, {"ob", picture}, {"is_big", isBig}};
  };
  const Json island = {offer(131, 300), offer(132, 4201), offer(133, 4206)};
  const Json castle = {offer(151, 300),  offer(152, 4200),       offer(153, 4201, true), offer(154, 301),
                       offer(155, 4200), offer(156, 4202, true), offer(157, 302),        offer(158, 4200)};
  const auto group = [](Int firstFile, const Json& offers, bool isScroll) {
    return Json{{"ab", firstFile},     {"i3", firstFile + 1},   {"i2", firstFile + 2},   {"am", firstFile + 3},
                {"i1", firstFile + 4}, {"hk", "Q_MULTI_OFFER"}, {"is_scroll", isScroll}, {"offers", offers}};
  };
  // A server that was restarted overnight does not know which groups its clients still show.
  const Json over = {{"del", 1}};
  return {{std::to_string(KeyGroup), keys},
          {std::to_string(IslandGroup), IsDayOf(game, IslandGroup) ? group(4550, island, false) : over},
          {std::to_string(CastleGroup), IsDayOf(game, CastleGroup) ? group(4560, castle, true) : over}};
}

const FeatureRegistration ShopFeature(
    {.Name = "shop",
     .Tasks = {{"offer/getoffers", GetOffers},
               {"player/getlotteries", GetOffers},
               {"offer/freeverify", TakeFreeOffer},
               {"offer/addpending", AddPending},
               {"offer/androidverify", VerifyAndroidReceipt},
               {"offer/iosverify", VerifyIosReceipt},
               {"store/auth", EnterWebShop},
               {"player/collectstorepurchase", CollectFromWebShop},
               {"player/shopbuy", BuyForGems}},
     .Members = {{"offers", OwnOffers},
                 {"shop_promo", Promotions},
                 {"external_shop", OwnWebShop},
                 {"multioffer_groups", OfferGroups}},
     .Commands = {{"buyoffer", "Buys an offer without paying", {"id"}, BuyOfferCommand},
                  {"buyonweb", "Buys an offer as if in the web shop", {"id"}, BuyOnWebCommand}},
     .OnLogin = EndPromotionAtLaterStarts});

}  // namespace

}  // namespace Server
