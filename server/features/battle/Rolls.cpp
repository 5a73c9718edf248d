/*
 * Carries out a player's roll in two halves. TakeRoll checks the request, spends the energy, gets
 * the dice and prepares the move and the reward; shields and gift choices take effect there
 * already. The caller then applies attacks and critical hits to its battle and corrects the roll's
 * amount, with SetCritResult for a critical hit. FinishRoll comes last, because it pays the
 * reward, reports the activities and sends the move as they stand by then.
 */
#include "server/features/battle/Rolls.h"

#include <algorithm>
#include <cmath>

#include "server/features/friends/Friends.h"
#include "server/features/guilds/Guilds.h"
#include "server/game/Rules.h"

namespace Server {

namespace {

constexpr Int MaxShields = 10;

// The energy in the table opens a multiplier, which the player then keeps while the energy lasts.
Int RequestedMultiplier(const Call& call, const Json& multipliers) {
  static const Json Usual = {{1, 0}, {2, 20}, {5, 50}};
  Int multiplier = call.Request.Number("multiplier");
  // The minimum of 1 also covers a multiplier of zero or less, which the table below then refuses.
  if (call.Me.Energy < std::max<Int>(multiplier, 1)) throw Refusal("You need more energy");
  for (const auto& choice : multipliers.empty() ? Usual : multipliers)
    if (choice[0] == multiplier) return multiplier;
  throw Refusal("There is no such multiplier");
}

DiceResult DiceResultFor(Call& call) {
  // A result named in the request goes first and leaves the ordered rolls uncounted. Without
  // either, the text stays empty and the dice are thrown normally.
  auto& forced = call.Me.State<ForcedRollState>();
  std::string result = forced.Left > 0 ? forced.Result : "";
  if (call.Request.Has("dev_force_move")) {
    if (!call.Game.Options.Developer) throw Refusal("Only developers can choose the result");
    result = call.Request.Text("dev_force_move");
  } else if (forced.Left > 0) {
    --forced.Left;
  }
  if (result.empty()) return ThrowDice(call.Game.Random);
  DiceResult dice = ForcedDiceResult(call.Game.Random, result);
  if (dice.Type.empty()) throw Refusal("There is no such result");
  return dice;
}

// Rounds up, so that a boost adds something to the smallest amounts too.
Int Boosted(Int amount, double boost) {
  // Floating point can land just above a whole number: 100 * 1.1 is slightly more than 110 and
  // would become 111 without the tolerance. A real fraction still rounds up, so 1 * 1.1 gives 2.
  constexpr double Tolerance = 1e-6;
  return static_cast<Int>(std::ceil(static_cast<double>(amount) * boost - Tolerance));
}

Int RollAmount(Game& game, const Player& player, const DiceResult& dice, Int multiplier) {
  if (dice.Type == "Attack") return AttackPower(player.Level) * multiplier;
  if (dice.Type == "Crit") return CritPower(player.Level) * multiplier;
  if (dice.Type == "Energy") return game.Random.Between(3, 5) * multiplier;
  if (dice.Type == "Xp" || dice.Type == "BigXp")
    return Boosted(CoinValue(dice) * multiplier, BoostOf(game, player, "bon_xp"));
  return 1;
}

void ReportRoll(Game& game, Player& me, const Roll& roll) {
  ReportActivity(game, me, "roll");
  ReportActivity(game, me, "spend energy", roll.Multiplier);
  if (roll.Type == "Attack" || roll.Type == "Crit") ReportActivity(game, me, "attack", roll.Amount);
  if (roll.Type == "Crit") ReportActivity(game, me, "crit");
  if (roll.Type == "Shield") ReportActivity(game, me, "shield", roll.Multiplier);
  // Equal symbols are counted first, so that each gets a single report with its count. This reads
  // the slots that TakeRoll put into the move.
  std::map<std::string, Int> faces;
  for (const auto& face : roll.Move["slots"]) ++faces[face];
  for (const auto& [face, count] : faces) ReportActivity(game, me, "face " + face, count);
}

}  // namespace

Roll TakeRoll(Call& call, const Json& multipliers) {
  Int multiplier = RequestedMultiplier(call, multipliers);
  DiceResult dice = DiceResultFor(call);
  // Spent only after both calls above, which may refuse, so a refused roll costs no energy.
  call.Me.Energy -= multiplier;
  Roll roll{dice.Type, multiplier, RollAmount(call.Game, call.Me, dice, multiplier)};
  // Clients keep fields that a move omits, so every move must clear the previous critical hit.
  roll.Move = {{"slots", dice.Slots}, {"type", dice.Type}, {"uncap_val", 0}, {"critgame_init", {{"nts", 0}}}};
  roll.Reward = {{"xp", multiplier}, {"spass_pts", multiplier}};
  if (roll.Type == "Shield") {
    // With 8 shields and a multiplier of 5, two are added and the other three become 30
    // experience, 35 in all.
    roll.Amount = std::clamp<Int>(MaxShields - call.Me.Shields, 0, multiplier);
    call.Me.Shields += roll.Amount;
    roll.Reward["xp"] = multiplier + 10 * (multiplier - roll.Amount);  // instead of shields for which there is no room
    if (roll.Amount == 0) {
      // Only the client sees an "Xp" result. The roll's own type stays "Shield", and ReportRoll
      // still counts it as one.
      roll.Move["type"] = "Xp";
      roll.Amount = roll.Reward["xp"];
    }
  }
  if (roll.Type == "Gift") OfferGifts(call, multiplier);
  if (roll.Type == "Energy") roll.Reward["en"] = roll.Amount;
  // Replaces the basic experience of one per multiplier instead of adding to it.
  if (roll.Type == "Xp" || roll.Type == "BigXp") roll.Reward["xp"] = roll.Amount;
  return roll;
}

// A gift that the player has not sent yet is added to the new one.
void OfferGifts(Call& call, Int multiplier) {
  // A reference into the stored state, so the new choices are built in a vector of their own and
  // replace it only at the end.
  const std::vector<GiftChoice>& unsent = std::as_const(call.Me).State<GiftChoiceState>().Choices;
  auto guild = call.Game.FindGuild(call.Me.Guild);  // may be null in a boss battle
  std::vector<Int> friends = guild ? guild->Members : std::vector<Int>();
  std::erase(friends, call.Me.Id);
  // Without guild mates the gifts go to friends, and without friends to the player. If there are
  // fewer than three receivers, they take turns.
  if (friends.empty()) friends = FriendsOf(call.Me);
  call.Game.Random.Shuffle(friends);
  const double boost = BoostOf(call.Game, call.Me, "bon_gift");
  std::vector<GiftChoice> choices;
  for (const char* type : {"Energy", "Xp", "Gems"}) {
    Int to = friends.empty() ? call.Me.Id : friends[choices.size() % friends.size()];
    const Int usual = (std::string_view(type) == "Gems" ? 2 : 10) * multiplier;
    const auto earlier = std::ranges::find(unsent, type, &GiftChoice::Type);
    // Only the new part is boosted, since the earlier amount already contains its boost. With 20
    // new, a boost of 1.5 and 12 unsent, the choice is worth 42, and it goes to the new receiver.
    choices.push_back({type, Boosted(usual, boost) + (earlier == unsent.end() ? 0 : earlier->Amount), to});
    AddPlayer(call.Game, to, call.Answer);
  }
  SetGiftChoices(call, std::move(choices));
}

void SetGiftChoices(Call& call, std::vector<GiftChoice> choices) {
  // The view must be made first, because the next line moves the choices away.
  call.Answer["giftselect"] = GiftChoicesView(choices);
  call.Me.State<GiftChoiceState>().Choices = std::move(choices);
}

Json GiftChoicesView(const std::vector<GiftChoice>& choices) {
  Json view = Json::array();
  for (const auto& choice : choices)
    view.push_back({{"t", choice.Type}, {"v", choice.Amount}, {"pl", choice.Receiver}});
  return view;
}

// Must run before FinishRoll, which copies the amount into the move and pays the reward. The
// experience set here replaces the basic one from TakeRoll.
void SetCritResult(Roll& roll, Int opponent, Int shieldsLeft, bool blocked, Int score) {
  Int xp = 10 * roll.Multiplier;
  roll.Amount = score;
  roll.Reward["xp"] = xp;
  roll.Move["crit_result"] = {{"block", blocked ? 1 : 0}, {"pl", opponent}, {"sc", score},    {"uncap_sc", score},
                              {"sh", shieldsLeft},        {"xp", xp},       {"uncap_xp", xp}, {"xpkill", 0}};
}

void FinishRoll(Call& call, Roll roll) {
  roll.Move["val"] = roll.Amount;
  GiveReward(call.Game, call.Me, roll.Reward, call.Answer);
  ReportRoll(call.Game, call.Me, roll);
  // The move is given away last, as ReportRoll still needs its slots.
  call.Answer["move"] = std::move(roll.Move);
}

}  // namespace Server
