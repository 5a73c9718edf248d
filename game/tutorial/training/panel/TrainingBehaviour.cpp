/*
 * Rewrites server events in place, so that critical hits and gifts name fighters of the training
 * battle. It does nothing until Setup has provided the battle. A replaced player is also entered
 * in the shared player data, since views look up names there by id.
 */
#include "game/tutorial/training/panel/TrainingBehaviour.h"

#include <array>

#include "engine/math/Random.h"
#include "framework/data/Json.h"
#include "game/config/texts/ClientStringsExt.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/model/player/PlayersInfo.h"
#include "game/model/session/Tutorial.h"

namespace Zemlo {

TYPE(TrainingBehaviour, Component) {
  Field("overrideCrits", &TrainingBehaviour::_overrideCrits);
  Field("overrideGifts", &TrainingBehaviour::_overrideGifts);
}

namespace {

// The position is that of the gift selection: the first selection goes to -3, the second to -2,
// the third to -4.
constexpr std::array<std::int64_t, 3> GiftReceivers{-3, -2, -4};

// Lets every view find the name of a fighter.
void AddPlayerInfo(std::int64_t id, const std::string& name) {
  Root& root = *GameServices::Data();
  if (!root.PlayersInfo) root.PlayersInfo = std::make_shared<PlayersInfo>();
  // Goes through JSON to use the same update as server data. ToJson quotes and escapes the name,
  // so special characters in it do not break the text.
  root.PlayersInfo->Update(*Json::Deserialize<PlayersInfo>(Format(R"({{"{0}":{{"name":{1}}}}})", id, ToJson(name))));
}

}  // namespace

void TrainingBehaviour::OnEvent(BattleMove& move) {
  if (!_overrideCrits || !_data || !move.CritResult) return;
  const auto opponent = ChooseOpponent();
  if (opponent) AddPlayerInfo(opponent->Id, opponent->Name);
  // The id -1 stands for no opponent, which happens when the player leads and the other team has
  // no line owner.
  move.CritResult->OpponentId = opponent ? opponent->Id : -1;
}

// A line owner of the other team, or else whoever is one place ahead of the player.
std::optional<BattleData::Fighter> TrainingBehaviour::ChooseOpponent() const {
  BattleData::Fighters owners = _data->Team2;
  std::erase_if(owners, [](const BattleData::Fighter& fighter) { return !fighter.LineOwner; });
  if (!owners.empty()) {
    return owners[static_cast<std::size_t>(Random::Shared().Integer(0, static_cast<int>(owners.size())))];
  }
  // Turns a place into the index of the next better fighter: in third place, 3 - 2 = 1 is the
  // second in the ranking. First place gives -1 and an empty battle -2, both without an opponent.
  const std::int32_t ahead = _data->GetMyTrainingPlace() - 2;
  if (ahead < 0) return {};
  return _data->GetCurrentRanking()[static_cast<std::size_t>(ahead)];
}

void TrainingBehaviour::OnEvent(Parts::GiftSelect& gifts) {
  // Unlike critical hits, gifts are only redirected while a tutorial is active.
  if (!_overrideGifts || !_data || !IsAnyTutorialActive()) return;
  for (std::size_t index = 0; index < GiftReceivers.size(); ++index) {
    const auto gift = gifts.GetSelection(static_cast<std::int32_t>(index));
    // Selections without a player from the server are left alone, so no receiver is invented for
    // them.
    if (!gift || !gift->PlayerId.IsSent()) continue;
    const std::int64_t receiver = GiftReceivers[index];
    // The id is negated for the text key, so -3 is named by T_DUMMY_3.
    AddPlayerInfo(receiver, ClientStringsExt::Translate(Format("T_DUMMY_{0}", -receiver)));
    gift->PlayerId.Update(receiver);
  }
}

}  // namespace Zemlo
