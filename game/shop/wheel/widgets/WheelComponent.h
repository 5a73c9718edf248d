#pragma once

#include "engine/scene/Component.h"
#include "framework/ui/widgets/Piece.h"
#include "game/shop/wheel/model/WheelData.h"
#include "game/shop/wheel/screen/PlayerWheelPiece.h"

namespace Zemlo {

class WheelController;

// A widget about the wheel on the screen. Wire it to the screen's PlayerWheelPiece. It also refreshes when the player's
// wheels or items change.
class WheelComponent : public Component, public IPieceListener<PlayerWheelPiece> {
 public:
  void OnPieceChanged(const Ref<PlayerWheelPiece>& piece) override;

 protected:
  void OnEnable() override;
  void OnDisable() override;
  virtual void RefreshData() = 0;

  static WheelController* Controller();  // null if the game has no wheels
  const WheelData& Wheel() const { return _wheel; }

 private:
  friend struct WheelComponentType;

  void Refresh();

  WheelData _wheel;
};

}  // namespace Zemlo
