/*
 * Lists the player's competitions, with a row whose look depends on the kind of competition.
 * Refresh takes the competitions from the battle logic and asks it for a template for each one,
 * while CompetitionTemplateComparison tells whether a spawned row already fits its template. The
 * list is rebuilt when the panel becomes visible and when RefreshedOn calls for it, but the
 * background is loaded on enabling.
 */
#include "framework/assets/views/AssetImage.h"
#include "framework/ui/lists/slots/SlotsWithDifferentTemplates.h"
#include "game/config/season/StaticSeasons.h"
#include "game/flow/GameServices.h"
#include "game/flow/RefreshedOn.h"
#include "game/home/preview/details/CompetitionSlot.h"
#include "game/model/battle/IBattleLogic.h"
#include "game/model/battle/ICompetition.h"
#include "game/seasons/season/SeasonData.h"
#include "game/seasons/tournaments/model/Tournaments.h"
#include "game/shell/panels/GamePanel.h"

namespace Zemlo {

// All kinds of competition have slots of one class, but each has a template of its own.
class CompetitionTemplateComparison : public Component, public ITemplateComparison {
 public:
  // The class cannot tell the templates apart, so the names of the host objects are compared.
  // Renaming a spawned slot would make it look like one of another template.
  bool AreEqual(const Component* spawnedObj, const Component* slotTemplate) const override {
    return spawnedObj != nullptr && slotTemplate != nullptr && spawnedObj->Host().Name() == slotTemplate->Host().Name();
  }
};

TYPE(CompetitionTemplateComparison, Component) {}

// The competitions in which the player's guild takes part.
class CompetitionsPanel : public RefreshedOn<GamePanel, TournamentBattles> {
 public:
  void ChangeVisibility(bool visible) override {
    GamePanel::ChangeVisibility(visible);
    if (visible) Refresh();
  }

 private:
  friend struct CompetitionsPanelType;

  void OnEnable() override {
    RefreshedOn::OnEnable();
    LoadBackground();
  }

  void Refresh() override {
    auto* logic = GameServices::BattleLogic();
    const auto competitions = logic->GetCompetitions();
    const auto at = [&](int index) { return competitions[static_cast<std::size_t>(index)]; };
    // The first callback fills a row and the second picks its template, null if the battle logic
    // has no slot for that competition. Both hold references to locals of this method, so they
    // must not be kept after it returns.
    _slots->RebuildSlots<CompetitionSlot>(
        static_cast<int>(competitions.size()), [&](CompetitionSlot& slot, int index) { slot.Setup(at(index)); },
        [&](int index) {
          const Component* slot = logic->GetCompetitionSlot(*at(index));
          return slot == nullptr ? nullptr : slot->Host().GetComponent<CompetitionSlot>();
        });
  }

  void LoadBackground() {
    const auto season = FindSeason(CurrentSeasonNo());
    // The id stays 0 if the season or its background is unknown, and the image then keeps what it
    // has.
    const std::uint64_t id = season && season->Background ? season->Background->CompetitionsScreenBackground : 0;
    if (_bg && id != 0) _bg->LoadAssetAsync(id);
  }

  Ref<SlotsWithDifferentTemplates> _slots;
  Ref<AssetImage> _bg;
};

TYPE(CompetitionsPanel, GamePanel) {
  Field("_slots", &CompetitionsPanel::_slots);
  Field("_bg", &CompetitionsPanel::_bg).Optional();
}

}  // namespace Zemlo
