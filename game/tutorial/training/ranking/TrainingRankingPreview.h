#pragma once

#include "framework/ui/lists/slots/Slots.h"
#include "game/shell/identity/UserAvatar.h"
#include "game/tutorial/training/TrainingData.h"

namespace Engine {
class Label;
}

namespace Zemlo {

// A fighter's marker in the preview of a ranking.
class TrainingRankingPreviewSlot : public Component {
 public:
  // The fighters whom the player has passed are drawn in full colour.
  void Setup(std::int64_t playerId, std::int32_t place, bool fullColor);
  void Move(Vector2 position);

 private:
  friend struct TrainingRankingPreviewSlotType;

  Ref<UserAvatar> _avatar;
  Ref<Label> _place;
  Ref<MultiSwitch> _myHero;
  Ref<MultiSwitch> _fullColorMultiswitch;
  Ref<MultiSwitch> _placeColorMultiswitch;  // 0 to 2 for the first three places, 3 for the others
};

// Marks the scores of the fighters along the bar that leads to the goal. The template places the player's own marker.
class TrainingRankingPreview : public Component {
 public:
  // `initialSetup` creates the markers.
  void Refresh(std::int64_t battleId, bool initialSetup);

 private:
  friend struct TrainingRankingPreviewType;

  void SetupOtherPlayer(TrainingRankingPreviewSlot& slot, const BattleData::Fighter& fighter,
                        const TrainingData& battle, std::int32_t place) const;

  Ref<TrainingRankingPreviewSlot> _myPlayer;
  Ref<SceneObject> _otherPlayersRoot;  // as wide as the bar
  Ref<Slots> _slots;
  std::vector<Ref<TrainingRankingPreviewSlot>> _otherPlayers;
};

}  // namespace Zemlo
