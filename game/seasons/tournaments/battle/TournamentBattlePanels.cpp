/*
 * Adapts the battle screens to tournaments by overriding the points where they differ: which panel
 * a line opens, which message a roll sends and which assets form the background. The enter button
 * and the line slot both go through ShowTournamentLine, and both background loaders find their
 * tournament through TournamentOfBattle. The preview panel also opens the overtime popup when it
 * loads a battle of the player that is already in overtime, and a flag keeps it from doing so
 * twice.
 */
#include "framework/ui/base/WhileAlive.h"
#include "game/battle/panels/line/BattlePanel.h"
#include "game/battle/roll/button/BattlePlayButton.h"
#include "game/battle/scene/location/LocationProvider.h"
#include "game/flow/EventData.h"
#include "game/home/battles/BattleLineEnterButton.h"
#include "game/home/preview/BattlePreviewPanel.h"
#include "game/home/preview/lines/BattleLineSlot.h"
#include "game/home/preview/lines/BattlePreviewBackgroundLoader.h"
#include "game/model/Live.h"
#include "game/model/battle/BattleActions.h"
#include "game/model/session/Setup.h"
#include "game/seasons/tournaments/battle/OvertimeStartedPanel.h"
#include "game/seasons/tournaments/logic/TournamentRequests.h"
#include "game/seasons/tournaments/logic/TournamentsService.h"
#include "game/seasons/tournaments/model/StaticTournaments.h"
#include "game/shell/contracts/configs/BattlePanelConfig.h"
#include "game/shell/panels/PanelsManager.h"

// The battle screens as tournaments use them. Their templates are those of season battles with these classes.

namespace Zemlo {

namespace {

std::shared_ptr<StaticTournament> TournamentOfBattle(const std::shared_ptr<Battle>& battle) {
  // A null battle is looked up as event id 0. The callers handle a null result.
  return TournamentsDataProvider::StaticTournament(battle ? battle->EventId.Value() : 0);
}

void ShowTournamentLine(std::int64_t battleId, std::int32_t lineIndex) {
  PanelsManager::Show(TournamentsPanelType::TournamentBattle, std::make_shared<BattlePanelConfig>(battleId, lineIndex));
}

}  // namespace

// Adds no behaviour; it gives tournaments a registered type of their own.
class TournamentBattlePanel : public BattlePanel {};
TYPE(TournamentBattlePanel, BattlePanel) {}

// Announces the overtime if the player's battle is already in it.
class TournamentBattlePreviewPanel : public BattlePreviewPanel,
                                     public IEventListener<TournamentOvertimeStartedEventData> {
 public:
  using BattlePreviewPanel::OnEvent;
  // The player is told by the OvertimeOpener.
  void OnEvent(TournamentOvertimeStartedEventData& event) override {
    // Remembers the announcement, so that OnElementLoaded doesn't open a second popup for the same
    // battle. Events of other battles leave the flag alone.
    if (event.BattleId == BattleId()) _overtimePopupDisplayed = true;
  }

  bool ShowCap() const override { return false; }

  bool OnElementLoaded() override {
    // The base class goes first. An id below 1 means that there is no battle to show yet, so the
    // element counts as not loaded.
    if (!BattlePreviewPanel::OnElementLoaded() || BattleId() < 1) return false;
    if (!_overtimePopupDisplayed && IsInOvertime()) {
      // Set before the popup is shown, so a further call of OnElementLoaded finds it done.
      _overtimePopupDisplayed = true;
      PanelsManager::Show(TournamentsPanelType::OvertimeStarted,
                          std::make_shared<OvertimeStartedPanelConfig>(BattleId()));
    }
    return true;
  }

 protected:
  void Awake() override { GameServices::Subscribe<TournamentOvertimeStartedEventData>(this); }
  void OnDestroy() override {
    // Unsubscribes before the base class tears down, so no event reaches a half-destroyed panel.
    GameServices::Unsubscribe<TournamentOvertimeStartedEventData>(this);
    BattlePreviewPanel::OnDestroy();
  }

 private:
  bool IsInOvertime() const {
    const Root& root = Live();
    const auto battle = GetOrDefault(root.BattleLog, BattleId());
    auto* queries = battle ? battle->GetActions<BattleActions>() : nullptr;
    // Unlike the popup itself, this asks for the player's own battle and passes the current time.
    // The line index is the number of regular lines: with three of them, 0 to 2, it is 3.
    return queries != nullptr && queries->IsMyBattle() &&
           queries->IsOvertime(root.Setup ? root.Setup->LinesCount.Value() : 0, GameServices::GetCurrentTimestamp());
  }

  // Never goes back to false, so one panel object opens the popup at most once.
  bool _overtimePopupDisplayed = false;
};
TYPE(TournamentBattlePreviewPanel, BattlePreviewPanel) {}

class TournamentBattleLineEnterButton : public BattleLineTwoStatesEnterButton {
  friend struct TournamentBattleLineEnterButtonType;

  void EnterBattle() override {
    if (BattleId() && LineIndex()) ShowTournamentLine(*BattleId(), *LineIndex());
  }
  // A handler name of its own for the templates. It calls the override above, so both ways open
  // the tournament panel.
  void EnterTournamentBattle() { EnterBattle(); }
};
TYPE(TournamentBattleLineEnterButton, BattleLineTwoStatesEnterButton) {
  Handler("EnterTournamentBattle", &TournamentBattleLineEnterButton::EnterTournamentBattle);
}

class TournamentBattleLineSlot : public BattleLineSlot {
  friend struct TournamentBattleLineSlotType;

  void EnterBattle() { ShowTournamentLine(BattleId(), LineIndex()); }
};
TYPE(TournamentBattleLineSlot, BattleLineSlot) {
  Handler("EnterBattle", &TournamentBattleLineSlot::EnterBattle);
}

class TournamentBattlePlayButton : public BattlePlayButton {
 protected:
  std::optional<bool> Roll(RollSlotType forcedMove, Answered onAnswered, Done onError) override {
    // Without tournament data nothing is rolled, and neither callback is called.
    if (FindTournaments() == nullptr) return std::nullopt;
    return BattlePlayButton::Roll(forcedMove, std::move(onAnswered), std::move(onError));
  }
  std::shared_ptr<LoggedMessage> CreateMoveMessage(const Logic::BattleActions::Roll& roll) const override {
    // Carries the values of the roll in the message type for tournaments, so a new field of the
    // roll has to be added here, too.
    return std::make_shared<TournamentMoveMessage>(roll.Multiplier, roll.Line, roll.BattleId, roll.ForcedMove,
                                                   roll.IsAuto);
  }
};
TYPE(TournamentBattlePlayButton, BattlePlayButton) {}

class TournamentBattlePreviewBackgroundLoader : public BattlePreviewBackgroundLoader {
 protected:
  std::uint64_t GetAssetId() override {
    // Goes by the current battle; 0 means that no tournament was found for it.
    const auto tournament = TournamentOfBattle(CurrentBattle());
    return tournament ? tournament->LocationPreviewAssetId.Value() : 0;
  }
  // Ignores its arguments, because GetAssetId asks for the current battle itself.
  void Setup(const BattlePtr&, bool) override { Load(); }
};
TYPE(TournamentBattlePreviewBackgroundLoader, BattlePreviewBackgroundLoader) {}

class TournamentLocationBundleProvider : public LocationBundleProvider {
 protected:
  std::uint64_t GetAssetId() override {
    const auto tournament = TournamentOfBattle(CurrentBattle());
    // The location of the battle itself, whereas the loader above takes the picture for the
    // preview.
    return tournament ? tournament->Location1AssetId.Value() : 0;
  }
};
TYPE(TournamentLocationBundleProvider, LocationBundleProvider) {}

}  // namespace Zemlo
