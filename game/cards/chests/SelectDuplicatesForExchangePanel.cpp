/*
 * Gathers duplicates from several sections until their stars cover the exchange price of a chest,
 * then sends their card ids. OnSetup reads the price, sets up the sections and starts an automatic
 * choice, which is calculated on a background thread and applied on the main thread. Changes the
 * player makes in a section come back through OnPickerSelectionChanged, which brings the total,
 * the bar and the switches up to date. _autoFilledState decides what Autofill does next and
 * whether sections may be toggled.
 */
#include "framework/assets/views/AssetImage.h"
#include "framework/core/threads/IBackgroundWorker.h"
#include "framework/net/SendRequest.h"
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/progress/ProgressBarBase.h"
#include "game/cards/chests/DuplicatesForExchangeSection.h"
#include "game/cards/chests/SelectDuplicatesForExchangePanelConfig.h"
#include "game/cards/core/logic/CardRequests.h"
#include "game/cards/views/pickers/CollectiblesDataProviders.h"
#include "game/flow/GameServices.h"
#include "game/shell/panels/GamePanel.h"
#include "game/shop/chests/model/ChestsDataProvider.h"
#include "game/shop/chests/model/StaticChests.h"

namespace Zemlo {

// In the state False, Autofill starts a calculation; in True it clears the selection. While
// Calculating it does nothing, and the sections cannot be toggled.
enum class AutofilledState : std::int32_t { False = 0, Calculating = 1, True = 2 };
ENUM(AutofilledState, False, Calculating, True);

// Lets the player choose the duplicates that pay for a card chest. A choice is made in advance.
class SelectDuplicatesForExchangePanel : public ConfiguredPanel<SelectDuplicatesForExchangePanelConfig> {
 private:
  friend struct SelectDuplicatesForExchangePanelType;
  using Selections = std::vector<DuplicatesForExchangeSection::Items>;  // of each section

  void OnSetup(const Config& config, int tabIndex) override;
  void SetupSections();
  void Refresh();

  void Autofill();
  void StartAutofill();
  Promise<Selections> TryAutofill() const;
  void ApplyAutofillResult(const Selections& selections);

  std::int64_t SelectedPoints() const;
  void OnPickerSelectionChanged();
  bool CanApplyNewState(int oldCopies, int newCopies) const;
  bool CanToggleSection() const { return _autoFilledState != AutofilledState::Calculating; }
  void ExchangeDuplicates();

  BoolMultiSwitchProperty _canExchange;
  EnumMultiSwitchProperty<AutofilledState> _autoFilledState;
  BoolMultiSwitchProperty _collectiblePointsNumberExceeded;
  BoolMultiSwitchProperty _hasDuplicates;
  Ref<TextSetter> _duplicatePoints;
  std::vector<Ref<DuplicatesForExchangeSection>> _sections;  // previous events, campaign, current event
  Ref<AssetImage> _chestIcon;
  Ref<ProgressBarBase> _progressBar;

  std::int32_t _price = 0;
  int _fill = 0;  // counts the automatic choices, so that an earlier one is ignored
};

TYPE(SelectDuplicatesForExchangePanel, GamePanel) {
  Field("_canExchange", &SelectDuplicatesForExchangePanel::_canExchange);
  Field("_autoFilledState", &SelectDuplicatesForExchangePanel::_autoFilledState);
  Field("_collectiblePointsNumberExceeded", &SelectDuplicatesForExchangePanel::_collectiblePointsNumberExceeded);
  Field("_hasDuplicates", &SelectDuplicatesForExchangePanel::_hasDuplicates);
  Field("_duplicatePoints", &SelectDuplicatesForExchangePanel::_duplicatePoints);
  Field("_sections", &SelectDuplicatesForExchangePanel::_sections);
  Field("_chestIcon", &SelectDuplicatesForExchangePanel::_chestIcon);
  Field("_progressBar", &SelectDuplicatesForExchangePanel::_progressBar);
  Handler("Autofill", &SelectDuplicatesForExchangePanel::Autofill);
  Handler("ExchangeDuplicates", &SelectDuplicatesForExchangePanel::ExchangeDuplicates);
}

void SelectDuplicatesForExchangePanel::OnSetup(const Config& config, int /*tabIndex*/) {
  // Setting the sections up once more would reset what the player has chosen.
  if (IsSetUpAgain()) return;
  const auto chest = ChestsDataProvider::GetChest(config.ChestId);
  _price = chest ? chest->PriceExchange : 0;
  _chestIcon->LoadAssetAsync(chest ? chest->ShopPreviewId : 0);
  // Must come before StartAutofill, which relies on the card ids and the active state that the
  // sections get here.
  SetupSections();
  StartAutofill();
  Refresh();
}

void SelectDuplicatesForExchangePanel::SetupSections() {
  // The order has to match that of _sections. It also decides what the automatic choice spends
  // first: duplicates from previous events, then campaign ones, and those of the current event
  // last.
  const std::shared_ptr<IItemsPickerDataProvider> providers[] = {
      std::make_shared<DuplicatesFromPreviousEventsDataProvider>(), std::make_shared<CampaignDuplicatesDataProvider>(),
      std::make_shared<DuplicatesFromCurrentEventDataProvider>()};
  // Bounded by the shorter list, so a layout with fewer sections than providers works too.
  for (std::size_t index = 0; index < std::min(_sections.size(), std::size(providers)); ++index) {
    _sections[index]->Setup(
        providers[index],
        [this](std::uint64_t, int oldCopies, int newCopies) { return CanApplyNewState(oldCopies, newCopies); },
        [this] { OnPickerSelectionChanged(); }, [this] { return CanToggleSection(); });
  }
  _hasDuplicates = !std::ranges::all_of(_sections, [](const auto& section) { return section->IsEmpty(); });
}

void SelectDuplicatesForExchangePanel::Refresh() {
  const std::int64_t selected = SelectedPoints();
  _duplicatePoints->SetText(selected, _price);
  _canExchange = selected >= _price;
  // With a price of 200, 150 stars fill the bar to 0.75; 200 fill it and allow the exchange; 230
  // leave it full and also count as exceeded. The comparison keeps a price of 0 out of the
  // division, since the total then already reaches it.
  _progressBar->SetValue(selected >= _price ? 1 : static_cast<float>(selected) / static_cast<float>(_price));
  _collectiblePointsNumberExceeded = selected > _price;
}

std::int64_t SelectDuplicatesForExchangePanel::SelectedPoints() const {
  std::int64_t points = 0;
  for (const auto& section : _sections) points += section->SelectedPoints();
  return points;
}

void SelectDuplicatesForExchangePanel::OnPickerSelectionChanged() {
  Refresh();
  // Once the player has cut an automatic choice below the price, the next Autofill should
  // calculate again and not clear. Refresh has to run first, because it sets _canExchange.
  if (_autoFilledState == AutofilledState::True && !_canExchange) _autoFilledState = AutofilledState::False;
}

// The last copy may exceed the price.
bool SelectDuplicatesForExchangePanel::CanApplyNewState(int oldCopies, int newCopies) const {
  // With a price of 10, a total of 8 still lets copies be added, even one that lifts it to 13.
  // From then on only a reduction is accepted.
  return newCopies < oldCopies || SelectedPoints() < _price;
}

void SelectDuplicatesForExchangePanel::Autofill() {
  if (_autoFilledState == AutofilledState::False) {
    StartAutofill();
  } else if (_autoFilledState == AutofilledState::True) {
    // The default argument is an empty selection, so this clears the sections, including those
    // that are switched off.
    for (const auto& section : _sections) section->UpdateSelection();
    _autoFilledState = AutofilledState::False;
    Refresh();
  }
}

void SelectDuplicatesForExchangePanel::StartAutofill() {
  // Set before the calculation starts, so that no section is toggled between the reading of the
  // active sections and the arrival of the result.
  _autoFilledState = AutofilledState::Calculating;
  // The number is captured by value, while _fill is read when the result arrives. After two starts
  // the lambdas hold 1 and 2 and _fill is 2, so the first result is dropped.
  TryAutofill().Then(this, [this, fill = ++_fill](const Selections& selections) {
    if (fill == _fill) ApplyAutofillResult(selections);
  });
}

// Each section pays for what the previous ones cannot.
Promise<SelectDuplicatesForExchangePanel::Selections> SelectDuplicatesForExchangePanel::TryAutofill() const {
  std::vector<std::optional<CollectiblesAutoFiller>> fillers;
  for (const auto& section : _sections) {
    // The fillers are created here, before the work moves to the other thread, so that the
    // background function touches no section. One that is off leaves an empty optional, which
    // keeps the positions aligned.
    fillers.push_back(section->IsActive() ? std::optional(section->AutoFiller()) : std::nullopt);
  }
  const Promise<Selections> filled;
  Services::Core()->BackgroundWorker->TryExecuteOnBackgroundThread(
      [filled, fillers = std::move(fillers), price = std::int64_t{_price}](IDispatcher& dispatcher, IThreadRun&) {
        Selections selections;
        std::int64_t missing = price;
        for (const auto& filler : fillers) {
          // Added before the test, so that a skipped section still gets an empty selection;
          // ApplyAutofillResult matches selections to sections by index.
          auto& selection = selections.emplace_back();
          if (!filler || missing <= 0) continue;
          filler->TryAutoFill(missing, selection);
          // For a price of 100, a first section that gives 60 leaves 40 missing. If the second
          // gives 45, -5 is left and the third is skipped.
          missing -= DuplicatesForExchangeSection::PointsOf(selection);
        }
        // Resolved on the main thread, because the handler changes pickers, texts and switches.
        dispatcher.TryExecuteOnMainThreadAsync([filled, selections] { filled.Resolve(selections); });
      },
      "collectibles autofill");
  return filled;
}

void SelectDuplicatesForExchangePanel::ApplyAutofillResult(const Selections& selections) {
  for (std::size_t index = 0; index < _sections.size(); ++index) _sections[index]->UpdateSelection(selections[index]);
  // Set even if the duplicates do not cover the price. Unless a change of the selection resets the
  // state, the next Autofill then clears this partial choice.
  _autoFilledState = AutofilledState::True;
  Refresh();
}

void SelectDuplicatesForExchangePanel::ExchangeDuplicates() {
  // The total is counted afresh here, so the handler does not depend on the state of _canExchange.
  if (SelectedPoints() < _price) return;
  std::vector<std::uint64_t> cards;  // an id for each copy
  for (const auto& section : _sections) {
    for (const auto& slot : section->SelectedItems()) {
      // Card 7 with a state of 3 adds 7, 7, 7. A negative state adds nothing; cast directly to an
      // unsigned size, it would become a huge count.
      cards.insert(cards.end(), static_cast<std::size_t>(std::max<std::int64_t>(slot.State, 0)), slot.Id());
    }
  }
  SendRequest<Messages::CardsExchangeDuplicatesMessage>(CurrentConfig().ChestId, cards);
  // The panel closes without waiting for the answer to the request.
  Close();
}

}  // namespace Zemlo
