/*
 * Turns a battle's gift into a sentence about its result. A changed gift id leads to the gift, the
 * result for the player's guild and the name of the player's team, while ChooseVariant supplies
 * the number that ends the text tag and stores it for the next choice to avoid.
 */
#include "engine/base/Format.h"
#include "engine/math/Random.h"
#include "framework/ui/base/TextSetter.h"
#include "game/model/battle/BattleGifts.h"
#include "game/shell/binding/PlayerProperties.h"
#include "game/shell/settings/ProductLocalData.h"

namespace Zemlo {

// A sentence about how the player's team did in a finished battle. It differs from the last one shown.
class BattleSummaryDescription : public Collectable {
  friend struct BattleSummaryDescriptionType;

  void OnPropertyChanged(Ref<PropertyBase> property) {
    const auto* giftId = dynamic_cast<GiftIdProperty*>(property.Get());
    if (giftId == nullptr) return;
    const auto gift = FindGift(giftId->Value());
    const std::int64_t playerGuild = gift ? gift->PlayerGuild.Value() : 0;
    // A missing gift counts as a lost battle, so the tag can still be built.
    const BattleResult result = gift ? gift->GetBattleResult(playerGuild) : BattleResult::Lost;

    // The result is used as an index, so the names must keep the order of the values of
    // BattleResult.
    static constexpr std::string_view ResultNames[] = {"NONE", "LOST", "DRAW", "WON"};
    const std::string_view name = ResultNames[static_cast<std::size_t>(result)];
    const BattleTeams teams = TeamsOf(gift.get());
    _label->ShowTag(Format("T_BATTLE_SUMMARY_DESCRIPTION_{0}_{1}", name, ChooseVariant()),
                    PlayerText((teams.Right.IsMine ? teams.Right : teams.Left).Name));
  }

  int ChooseVariant() const {
    auto* localData = ZevovoVarizEzevOdavude::LocalData();
    if (_indexes.empty()) return 0;
    const int count = static_cast<int>(_indexes.size());
    int position = Random::Shared().Integer(0, count);
    const auto variant = [&] { return _indexes[static_cast<std::size_t>(position)]; };
    if (localData == nullptr) return variant();
    // A repeat moves on to the next entry and wraps at the end: with 1, 2, 3 and 3 shown last,
    // drawing position 2 gives 1. A list of one entry gives the same one again.
    if (variant() == localData->LastBattleSummaryDescription) position = (position + 1) % count;
    return localData->LastBattleSummaryDescription = variant();
  }

  Ref<TextSetter> _label;
  std::vector<int> _indexes = {1, 2, 3};
};

TYPE(BattleSummaryDescription, Collectable) {
  Field("_label", &BattleSummaryDescription::_label);
  Field("_indexes", &BattleSummaryDescription::_indexes);
  Handler("OnPropertyChanged", &BattleSummaryDescription::OnPropertyChanged);
}

}  // namespace Zemlo
