/*
 * Declares the panel for sending cards to one player, with a config that names the receiver and a
 * callback that learns whether the cards were sent.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <memory>

#include "framework/ui/base/TextSetter.h"
#include "game/cards/trading/panels/CollectiblesSetEditor.h"
#include "game/shell/panels/GamePanel.h"

namespace Zemlo {

class FriendSlot;

struct SelectCollectiblesForSendPanelConfig : PanelConfig {
  std::int64_t PlayerId = 0;                         // the receiver
  std::uint64_t InitiallySelected = 0;               // a card
  std::function<void(bool wereSent)> OnContextLeft;  // called once, after the panel has closed
};

// Lets the player choose the cards that somebody gets.
class SelectCollectiblesForSendPanel : public ConfiguredPanel<SelectCollectiblesForSendPanelConfig> {
 public:
  // Closing the panel from outside counts as not sent.
  void Close() override { CloseWith(false); }

 protected:
  void OnSetup(const Config& config, int tabIndex) override;

 private:
  friend struct SelectCollectiblesForSendPanelType;

  void ShowAllowedCollectibles();
  CollectiblesSetEditor::AllowedCollectibles FindAllowedCollectibles() const;
  std::vector<std::uint64_t> SelectedCollectibles() const;
  void RefreshCounter();
  void OnSend();
  void CloseWith(bool wereSent);

  Ref<CollectiblesSetEditor> _collectiblesSetEditor;
  BoolMultiSwitchProperty _isLoading;
  BoolMultiSwitchProperty _canSend;
  Ref<FriendSlot> _receiver;
  Ref<TextSetter> _chosenCardsAmountInfo;  // {0}: chosen, {1}: slots
  // An upper bound only; the remaining send actions can lower the number of slots further.
  std::int32_t _maxSlotsAmount = 5;

  std::int64_t _playerToSendId = 0;
  // Shared with the editor. A new setup makes a new object, and its address is what tells late
  // answers from current ones.
  std::shared_ptr<ItemsSet> _selection;
  std::function<void(bool)> _onContextLeft;
};

}  // namespace Zemlo
