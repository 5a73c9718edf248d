/*
 * Fills a view with the legendary battle from a guild's history: its date, the banners of both
 * sides and their numbers. The guild id comes from the base class, while the history arrives
 * separately, so a change of either one leads to Show. Show reads the current history from the
 * live data each time and keeps no copy, which makes the order of the two arrivals unimportant.
 */
#include "engine/ui/graphic/Label.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "game/flow/GameServices.h"
#include "game/flow/RefreshedOn.h"
#include "game/model/DataProvider.h"
#include "game/model/guilds/GuildsHistory.h"
#include "game/shell/guilds/GuildBanner.h"
#include "game/shell/guilds/GuildCollectable.h"
#include "game/shell/utils/DateTexts.h"
#include "game/shell/utils/TextSetterExtensions.h"

namespace Zemlo {

// Shows the greatest battle that a guild has fought.
class GuildLegendaryBattle : public ListeningTo<GuildCollectable, GuildsHistory> {
 public:
  using GuildCollectable::OnEvent;
  // Declaring this overload would hide the ones inherited from GuildCollectable, hence the using
  // declaration above.
  void OnEvent(GuildsHistory&) override { Show(); }

 private:
  friend struct GuildLegendaryBattleType;

  // The guild itself is not needed, since Show finds the history by id. A battle can therefore be
  // shown even when the guild's own data is not there.
  void Setup(const std::shared_ptr<Guild>& /*guild*/) override { Show(); }
  void Show() {
    const auto history = GetOrDefault(Live().GuildsHistory, GuildId());
    const auto battle = history ? history->LegendaryBattle : nullptr;
    // Set before the early return, so the switch goes off when there is no battle. The labels and
    // banners then keep their earlier content.
    SetStateSafe(_switch, battle != nullptr);
    if (!battle) return;
    _date->SetText(DateTexts::FullDate(battle->Date));
    // Stands in for a side that is missing from the record, giving default values instead of a
    // null access. The references below may bind to it, so it has to live until the end of Show.
    const GuildLegendaryParticipant unknown;
    const GuildLegendaryParticipant& first = battle->Guild1 ? *battle->Guild1 : unknown;
    const GuildLegendaryParticipant& second = battle->Guild2 ? *battle->Guild2 : unknown;
    _guild1->Setup(first.Id, /*showCap=*/true, /*joinEnabled=*/false);
    _guild2->Setup(second.Id, /*showCap=*/true, /*joinEnabled=*/false);
    // One text takes the points of both sides, in the same order as the banners.
    SafeSetText(_result, first.Points, second.Points);
    SafeSetText(_score1, first.Score);
    SafeSetText(_score2, second.Score);
    SafeSetText(_shields1, first.Shields);
    SafeSetText(_shields2, second.Shields);
    SafeSetText(_online1, first.Online);
    SafeSetText(_online2, second.Online);
  }

  Ref<MultiSwitch> _switch;  // on if there is such a battle
  Ref<Label> _date;
  Ref<Banner::GuildBanner> _guild1;
  Ref<Banner::GuildBanner> _guild2;
  Ref<TextSetter> _result;
  Ref<TextSetter> _score1;
  Ref<TextSetter> _score2;
  Ref<TextSetter> _shields1;
  Ref<TextSetter> _shields2;
  Ref<TextSetter> _online1;
  Ref<TextSetter> _online2;
};

TYPE(GuildLegendaryBattle, GuildCollectable) {
  Field("_switch", &GuildLegendaryBattle::_switch);
  Field("_date", &GuildLegendaryBattle::_date);
  Field("_guild1", &GuildLegendaryBattle::_guild1);
  Field("_guild2", &GuildLegendaryBattle::_guild2);
  Field("_result", &GuildLegendaryBattle::_result);
  Field("_score1", &GuildLegendaryBattle::_score1);
  Field("_score2", &GuildLegendaryBattle::_score2);
  Field("_shields1", &GuildLegendaryBattle::_shields1);
  Field("_shields2", &GuildLegendaryBattle::_shields2);
  Field("_online1", &GuildLegendaryBattle::_online1);
  Field("_online2", &GuildLegendaryBattle::_online2);
}

}  // namespace Zemlo
