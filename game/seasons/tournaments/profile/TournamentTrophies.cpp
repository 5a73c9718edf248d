/*
 * Supplies tournament trophies, battle announcements and a country label to screens that belong to
 * other features. The provider passes trophy queries on to the tournaments service and raises
 * RefreshEvent when a history changes. The by-type view listens to that event while it is enabled
 * and asks the provider again, building one row for each type that has trophies. If
 * FindTournaments() returns null, the callers fall back to an empty list, to battle id 0 or to the
 * player's own country.
 */
#include "engine/ui/graphic/Image.h"
#include "framework/ui/base/ResourceManager.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/lists/slots/Slots.h"
#include "game/flow/RefreshedOn.h"
#include "game/home/profile/HeroTrophiesProvider.h"
#include "game/home/profile/HeroTrophyViews.h"
#include "game/model/Live.h"
#include "game/model/session/Setup.h"
#include "game/seasons/tournaments/logic/TournamentsService.h"
#include "game/seasons/tournaments/model/TournamentExtensions.h"
#include "game/seasons/tournaments/model/TournamentTags.h"
#include "game/seasons/tournaments/model/Tournaments.h"
#include "game/shell/identity/CountryFlags.h"
#include "game/shell/toasts/LocalNotificationSeasonBattleScoreModule.h"

// Tournaments on the screens of other features.

namespace Zemlo {

class TournamentsTrophiesProvider : public ListeningTo<HeroTrophiesProvider, PlayersTournamentsHistory> {
 public:
  Trophies Get(std::int64_t heroId) const override {
    const auto* tournaments = FindTournaments();
    return tournaments == nullptr ? Trophies() : tournaments->GetHeroTrophiesByType(heroId);
  }
  Trophies GetBySeason(std::int64_t heroId, std::int32_t seasonNo) const override {
    const auto* tournaments = FindTournaments();
    return tournaments == nullptr ? Trophies() : tournaments->GetHeroTrophiesBySeason(heroId, seasonNo);
  }
  // An extra overload that overrides nothing, so a caller needs this concrete class rather than
  // HeroTrophiesProvider. TournamentTrophiesByTypeView holds such a reference for that reason.
  Trophies Get(std::int64_t heroId, const std::string& type) const {
    const auto* tournaments = FindTournaments();
    return tournaments == nullptr ? Trophies() : tournaments->GetHeroTrophiesByType(heroId, type);
  }

  // The changed histories are not passed on. Subscribers learn that something is new and query
  // again through the getters.
  void OnEvent(PlayersTournamentsHistory&) override { RefreshEvent.Raise(); }
};
TYPE(TournamentsTrophiesProvider, HeroTrophiesProvider) {}

// A hero's trophies of one type of tournament, by season.
class TournamentTrophiesView : public Component {
 public:
  void Setup(const std::string& type, const HeroTrophiesProvider::Trophies& trophies) {
    _textSetter->ShowTag(TournamentTags::TrophiesOfType(type));
    _slots->RebuildSlots<HeroTrophy>(trophies, [](HeroTrophy& slot, const auto& trophy) { slot.Setup(trophy.get()); });
  }

 private:
  // Lets the TYPE block below take pointers to the private fields.
  friend struct TournamentTrophiesViewType;

  Ref<TextSetter> _textSetter;
  Ref<Slots> _slots;
};

TYPE(TournamentTrophiesView, Component) {
  Field("_textSetter", &TournamentTrophiesView::_textSetter);
  Field("_slots", &TournamentTrophiesView::_slots).ListOf<HeroTrophy>();
}

// A row for each type of tournament.
class TournamentTrophiesByTypeView : public Collectable {
 protected:
  void OnEnable() override {
    _trophiesProviders->RefreshEvent.Subscribe(this, &TournamentTrophiesByTypeView::Refresh);
    Refresh();
  }
  // Must name the same object and method as OnEnable. Changes missed while disabled are made up
  // for by the Refresh() in OnEnable.
  void OnDisable() override {
    _trophiesProviders->RefreshEvent.Unsubscribe(this, &TournamentTrophiesByTypeView::Refresh);
  }

 private:
  friend struct TournamentTrophiesByTypeViewType;

  void OnPropertyChanged(Ref<HeroIdProperty> property) {
    // A missing property resets the hero to 0, so that a later Refresh() does not query for the
    // earlier hero.
    _heroId = property ? property->Value() : 0;
    Refresh();
  }

  // `row` counts the types that have trophies, not the types visited. With types A, B and C where
  // B has none, A takes _cache[0], C takes _cache[1] and `row` ends at 2; if the cache holds three
  // rows, _cache[2] is then hidden.
  void Refresh() {
    std::size_t row = 0;
    for (const std::string& type : SetupExtensions::GetTournamentTypes(Live().Setup.get())) {
      const auto trophies = _trophiesProviders->Get(_heroId, type);
      if (trophies.empty()) continue;
      // The cache grows by one before `row` moves on, so `row` can equal its size but not exceed
      // it.
      if (row == _cache.size()) {
        SceneObject& created = ResourceManager::Instantiate(*_template, _parent.Get(), false);
        _cache.emplace_back(created.GetComponent<TournamentTrophiesView>());
      }
      _cache[row]->Setup(type, trophies);
      // Needed for reused rows too, since an earlier Refresh() may have hidden them.
      _cache[row++]->Host().SetActive(true);
    }
    for (; row < _cache.size(); ++row) _cache[row]->Host().SetActive(false);
  }

  Ref<TournamentsTrophiesProvider> _trophiesProviders;
  Ref<SceneObject> _parent;
  Ref<SceneObject> _template;
  // Rows created so far, in display order. The list does not shrink: spare rows are hidden and
  // used again when more types have trophies.
  std::vector<Ref<TournamentTrophiesView>> _cache;

  std::int64_t _heroId = 0;
};

TYPE(TournamentTrophiesByTypeView, Collectable) {
  Field("_trophiesProviders", &TournamentTrophiesByTypeView::_trophiesProviders);
  Field("_parent", &TournamentTrophiesByTypeView::_parent);
  Field("_template", &TournamentTrophiesByTypeView::_template).With<TournamentTrophiesView>();
  Handler("OnPropertyChanged", &TournamentTrophiesByTypeView::OnPropertyChanged);
}

// Announces each line that is won in the player's tournament battle.
class LocalNotificationTournamentBattleScoreModule : public LocalNotificationSeasonBattleScoreModule {
 protected:
  std::int64_t GetBattle() const override {
    const auto* tournaments = FindTournaments();
    return tournaments == nullptr ? 0 : tournaments->GetBattle();
  }
};
TYPE(LocalNotificationTournamentBattleScoreModule, LocalNotificationSeasonBattleScoreModule) {}

// The name and the flag of the country to which the national chat belongs: the one for which the player's guild plays.
class ChatTabCountryName : public RefreshedOn<Component, Player, TournamentBattles> {
  friend struct ChatTabCountryNameType;

  // Depends on both types named in the base class: Player holds the own country, TournamentBattles
  // the calendar in which a match may be found.
  void Refresh() override {
    const auto* tournaments = FindTournaments();
    const auto match =
        tournaments == nullptr ? nullptr : tournaments->FindContinentalBattle(GameServices::GetCurrentTimestamp());
    const auto& player = Live().Player;
    const std::string own = player ? player->CountryCode.Value() : "";
    // A match takes precedence over the player's own country. If the player's code is PL and the
    // guild plays for CZ, the label key becomes T_CZ and the flag is that of CZ.
    const std::string code = match ? match->GetCountryPlayedFor(MyPlayerId()) : own;
    _label->Setup("T_" + code, code);
    _label->SetText();
    CountryFlags::Show(_flag, code);
  }

  Ref<TextSetter> _label;
  Ref<Image> _flag;
};

TYPE(ChatTabCountryName, Component) {
  Field("_label", &ChatTabCountryName::_label);
  Field("_flag", &ChatTabCountryName::_flag).Optional();
}

}  // namespace Zemlo
