/*
 * Keeps the buttons of the picky clients in step with their orders: the list hands each button its
 * slot number, its order and a callback for the end of the order.
 */
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "framework/ui/base/TextSetter.h"
#include "framework/ui/lists/slots/Slots.h"
#include "framework/ui/widgets/GenericTimerBehaviour.h"
#include "parts/dormant/cooking/model/data/PlayerMiniGames.h"

namespace Parts {

// One table, at which a picky client waits for a dish.
class PickyClientTableButton : public Component {
 public:
  void Setup(std::int32_t slot, std::shared_ptr<PickySlot> pickySlot, std::function<void()> onExpire);
  void OnClick();

 private:
  friend struct PickyClientTableButtonType;

  Ref<TextSetter> _slotText;
  Ref<GenericTimerBehaviour> _expirationTimer;

  std::int32_t _slotId = 0;  // from 1
  // Shared with the list in PickyClientsTables; null until Setup, so OnClick tests it.
  std::shared_ptr<PickySlot> _pickySlot;
  std::function<void()> _onExpire;
  SequenceHandle _expireRoutine;
};

class PickyClientsTables : public Component {
 public:
  void Refresh();

 protected:
  void OnEnable() override;
  void OnDisable() override;

 private:
  friend struct PickyClientsTablesType;

  Ref<Slots> _slots;
  // Slot number and order for each button, in the sequence of the buttons.
  std::vector<std::pair<std::int32_t, std::shared_ptr<PickySlot>>> _clients;
};

}  // namespace Parts
