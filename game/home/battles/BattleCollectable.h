#pragma once

#include <memory>
#include <optional>

#include "framework/ui/text/ILocalization.h"
#include "game/flow/RefreshedOn.h"
#include "game/flow/utils/TimedCall.h"
#include "game/model/battle/BattleActionsBase.h"
#include "game/shell/binding/BattleProperties.h"

namespace Zemlo {

// A view of one battle. The template wires a BattleIdProperty above it to OnPropertyChanged:
//
//   <BattleIdProperty id="battleId" _onPropertyChanged="#names.OnPropertyChanged; #score.OnPropertyChanged"/>
//
// Setup runs when the view is enabled, when it gets another battle, when the battle log or the language changes and
// when the battle ends. A burst of changes leads to one call in the next frame.
class BattleCollectable : public ListeningTo<Collectable, BattleLog, LocalizationChangedEvent> {
 public:
  void OnEvent(BattleLog& battles) override;
  void OnEvent(LocalizationChangedEvent& event) override;

 protected:
  using BattlePtr = std::shared_ptr<Battle>;

  // `battle` is null while the battle is unknown. `init` is false if the view may already show it.
  virtual void Setup(const BattlePtr& battle, bool init) = 0;
  virtual void OnPropertyChanged(Ref<PropertyBase> property);

  const std::optional<std::int64_t>& BattleId() const { return _battleId; }
  const BattlePtr& CurrentBattle();  // null if the battle log does not have it

  void OnEnable() override;
  void OnDisable() override;

  // A moment of server time at which the view is set up again.
  struct Moment {
    std::int64_t Timestamp = 0;
    TimedCall Call;
  };
  // Replaces the moment's schedule. A time that has passed only ends it.
  void Schedule(Moment& moment, std::int64_t timestamp);
  virtual void ScheduleMoments();  // also called after each moment

 private:
  friend struct BattleCollectableType;

  void Refresh(bool init);

  std::optional<std::int64_t> _battleId;
  BattlePtr _battle;
  Moment _end;
};

}  // namespace Zemlo
