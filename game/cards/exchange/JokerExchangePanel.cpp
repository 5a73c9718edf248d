/*
 * Exchanges jokers for cards of the player's choice. Refresh reads the valid jokers, closes the
 * panel if there are none and otherwise sets up the timer and the picker. A change in the picker
 * updates the counter and the validity flag. ExchangeJokers asks for confirmation, Exchange
 * matches the chosen cards with jokers and sends the request, and ShowReceived closes the panel
 * and queues the rewards popup. While a request is running, _waitingForRequest holds back another
 * one.
 */
#include "framework/ui/base/TextSetter.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "game/cards/core/model/CardEventUpdates.h"
#include "game/cards/exchange/JokerPanelConfigs.h"
#include "game/cards/exchange/Jokers.h"
#include "game/cards/views/pickers/CardSetsPicker.h"
#include "game/cards/views/pickers/CollectiblesDataProviders.h"
#include "game/cards/views/pickers/CollectiblesFilters.h"
#include "game/config/rewards/RewardConfigs.h"
#include "game/flow/GameServices.h"
#include "game/flow/Gameplay.h"
#include "game/flow/RefreshedOn.h"
#include "game/home/gifts/GiftCollectingStrategy.h"
#include "game/shell/contracts/CollectiblesPanelType.h"
#include "game/shell/contracts/configs/RewardsPopupConfig.h"
#include "game/shell/panels/GamePanel.h"
#include "game/shell/panels/PanelsManager.h"

namespace Zemlo {

// Lets the player choose a card for each joker.
class JokerExchangePanel : public RefreshedOn<GamePanel, CollectibleEventUpdateData> {
 public:
  void RequestRefreshedData() override {
    // The lists are compared by pointer and order, so a gift object that has been replaced counts
    // as a change even if its id is the same.
    if (GetValidJokers() != _jokers) Refresh();  // it discards the choice
  }

 private:
  friend struct JokerExchangePanelType;
  using CardIds = std::vector<std::uint64_t>;

  void OnEnable() override {
    // Cleared on opening, since a flag left over from an earlier request would block
    // ExchangeJokers.
    _waitingForRequest = false;
    _collectiblesPicker->SelectedStateChangedEvent().Subscribe(this, &JokerExchangePanel::OnPickerSelectedStateChanged);
    RefreshedOn::OnEnable();
  }
  void OnDisable() override {
    RefreshedOn::OnDisable();
    _collectiblesPicker->SelectedStateChangedEvent().Unsubscribe(this,
                                                                 &JokerExchangePanel::OnPickerSelectedStateChanged);
  }

  void Refresh() override {
    _jokers = GetValidJokers();
    if (_jokers.empty()) {
      Close();
      return;
    }
    // The check above makes front() valid. That it is the next joker to expire relies on
    // GetValidJokers returning the earliest end first, as Exchange does too.
    _nextJokerExpireTimer->SetTimer(&GameServices::GetCurrentTimestamp, _jokers.front()->EndTimestamp(),
                                    WhileAlive(this, [this] { Refresh(); }));
    const JokerObstacle obstacle = FindJokerObstacle().value_or(JokerObstacle{"T_JOKER_NO_CARDS"});
    _nothingToChoose->ShowTag(obstacle.Tag, obstacle.Level);
    CardSetsPicker::Setup(
        *_collectiblesPicker,
        std::make_shared<ActiveEventCollectibleSetsDataProvider>(_ownedCollectiblesFilter->AsFilter()),
        static_cast<int>(_jokers.size()));
    // The setup has dropped the selection, so the counter and the flag have to be computed again.
    OnPickerSelectedStateChanged();
  }

  void OnPickerSelectedStateChanged() {
    const std::size_t selected = CardSetsPicker::SelectedCards(*_collectiblesPicker).size();
    _selectedAmount->SetText(selected, _jokers.size());
    // With 3 jokers, 1 to 3 cards are valid, so the player can leave jokers for later.
    _requestIsValid = selected >= 1 && selected <= _jokers.size();
  }

  void ExchangeJokers() {
    if (!_requestIsValid || _waitingForRequest) return;
    // The selection is copied, so the request uses the cards passed to the confirmation even if a
    // refresh clears the picker in the meantime.
    const CardIds cards = CardSetsPicker::SelectedCards(*_collectiblesPicker);
    const Promise<bool> confirmResult;
    confirmResult.Then(this, [this, cards](bool isConfirmed) {
      if (isConfirmed) Exchange(cards);
    });
    PanelsManager::EnqueuePopup(CollectiblesPanelType::JokerExchangeConfirm,
                                std::make_shared<JokerExchangeConfirmPanelConfig>(confirmResult, cards),
                                /*priority=*/-1);
  }

  // Uses the jokers that expire first.
  void Exchange(const CardIds& cards) {
    // Checked again because things can change while the confirmation is open. If 3 cards were
    // chosen and one of 3 jokers has since expired and been refreshed away, 2 < 3 ends it here and
    // no request is sent.
    if (_jokers.size() < cards.size() || _waitingForRequest) return;
    GuildActions::Ids jokers;
    // With 5 jokers and 2 cards, the ids of _jokers[0] and _jokers[1] are sent. The size check
    // above keeps the index in range.
    for (std::size_t at = 0; at < cards.size(); ++at) jokers.push_back(_jokers[at]->Id);
    _waitingForRequest = true;
    // Both callbacks release the flag, the first one through ShowReceived, so the panel can be
    // used again after either outcome.
    GameServices::Game()->GuildActions->ExchangeJokers(
        jokers, cards, GiftCollectingStrategy::Default(),
        WhileAlive(this, [this, cards](ServerAnswer) { ShowReceived(cards); }),
        WhileAlive(this, [this] { _waitingForRequest = false; }));
  }

  // What is shown next would close together with this panel if it came first.
  void ShowReceived(const CardIds& cards) {
    ItemConfigs rewards;
    // The rewards are built from the chosen cards, one copy per id, and not from the server's
    // answer.
    for (const std::uint64_t id : cards) rewards.push_back(std::make_shared<ItemConfig>(id, 1));
    _waitingForRequest = false;
    Close();
    PanelsManager::EnqueuePopup(CollectiblesPanelType::JokerRewardsPopup,
                                std::make_shared<RewardsPopupConfig>(rewards, std::string(), nullptr,
                                                                     /*delayAndExecuteRewards=*/true));
  }

  BoolMultiSwitchProperty _requestIsValid;
  Ref<TextSetter> _selectedAmount;   // {0}: selected cards, {1}: jokers
  Ref<TextSetter> _nothingToChoose;  // {0}: the level that the player needs
  Ref<GenericTimerBehaviour> _nextJokerExpireTimer;
  Ref<GroupedItemsPicker> _collectiblesPicker;
  Ref<OwnedCollectiblesFilter> _ownedCollectiblesFilter;

  // The jokers as of the last Refresh. RequestRefreshedData compares them with the current ones,
  // and the number of chosen cards is checked against them.
  std::vector<std::shared_ptr<Gift>> _jokers;
  bool _waitingForRequest = false;
};

TYPE(JokerExchangePanel, GamePanel) {
  Field("_requestIsValid", &JokerExchangePanel::_requestIsValid);
  Field("_selectedAmount", &JokerExchangePanel::_selectedAmount);
  Field("_nothingToChoose", &JokerExchangePanel::_nothingToChoose);
  Field("_nextJokerExpireTimer", &JokerExchangePanel::_nextJokerExpireTimer);
  Field("_collectiblesPicker", &JokerExchangePanel::_collectiblesPicker);
  Field("_ownedCollectiblesFilter", &JokerExchangePanel::_ownedCollectiblesFilter);
  Handler("ExchangeJokers", &JokerExchangePanel::ExchangeJokers);
}

}  // namespace Zemlo
