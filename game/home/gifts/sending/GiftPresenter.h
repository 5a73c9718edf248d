#pragma once

#include <cstdint>
#include <memory>

#include "engine/animation/Animator.h"
#include "engine/scene/Event.h"
#include "parts/core/gifts/GiftSelect.h"

namespace Halvik {
class MultiSwitch;
class TextSetter;
}  // namespace Halvik

namespace Zemlo {

class PlayerToHelp;

// One of the gifts that the player can send after a roll. The template lets the chosen one answer a tap with Show and
// the others with Hide; the end of the first animation calls SendGift.
class GiftPresenter : public Component {
 public:
  // `number` counts from 1. Without a choice there is nothing to send.
  void Setup(const std::shared_ptr<GiftToSend>& choice, std::int32_t number);
  // Sets up and shows each presenter with the choice of its position. Null entries are skipped.
  static void SetupAll(const std::vector<Ref<GiftPresenter>>& presenters, const GiftSelect* selection);
  static bool IsAnyChosen(const std::vector<Ref<GiftPresenter>>& presenters);

  void Idle();
  void Show();
  void Hide();
  void SendGift();

 private:
  friend struct GiftPresenterType;

  void Play(const std::string& trigger);

  Ref<MultiSwitch> _giftIcon;  // takes a GiftType
  Ref<PlayerToHelp> _player;
  Ref<TextSetter> _rewardAmount;
  Event<> _giftSendEvent;
  Ref<Animator> _animator;

  std::int32_t _number = 0;
  bool _hasChoice = false;
  bool _hidden = false;
  bool _showed = false;
};

}  // namespace Zemlo
