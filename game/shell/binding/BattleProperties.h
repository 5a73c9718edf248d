/*
 * Carries battle values from composite views to their child views. Ids, indexes, the scroll flag
 * and the competition raise their event only on a different value, while slot lists, battle data
 * fighters and attack or hit configs raise it on every write, so the same attack can be sent twice
 * in a row.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

#include "game/flow/battle/BattleData.h"
#include "game/shell/binding/Property.h"

namespace Zemlo {

class BattleLineSlot;
class FighterLog;
class ICompetition;
struct CritAttackConfig;
struct GetHitConfig;
struct PerformAttackConfig;

class BattleDataFighterProperty : public AlwaysChangedProperty<std::optional<BattleData::Fighter>> {};
// The stored id starts at 0, so a first write of 0 raises nothing.
class BattleIdProperty : public ComparedProperty<std::int64_t> {};
class BattleLineDelayedScoreProperty : public ComparedProperty<std::int64_t> {};
// Starts empty, and empty differs from 0, so a first write of 0 does raise the event.
class BattleLineIndexProperty : public ComparedProperty<std::optional<std::int32_t>> {};
class BattlePreviewShouldScrollProperty : public ComparedProperty<bool> {};
class BattlePreviewSlotsProperty : public AlwaysChangedProperty<std::vector<Ref<BattleLineSlot>>> {};
// Compares pointers, so another object with equal content counts as a change.
class CompetitionProperty : public ComparedProperty<std::shared_ptr<const ICompetition>> {};
class CritAttackConfigProperty : public AlwaysChangedProperty<std::shared_ptr<const CritAttackConfig>> {};
class GetHitProperty : public AlwaysChangedProperty<std::shared_ptr<const GetHitConfig>> {};

// Compares the id and the score.
class FighterProperty : public Property<std::shared_ptr<const FighterLog>> {
 protected:
  bool IsSame(const std::shared_ptr<const FighterLog>& first,
              const std::shared_ptr<const FighterLog>& second) const override;
};

// Sends an attack to the hero views, and reports when all of them have played it.
class PerformAttackProperty : public AlwaysChangedProperty<std::shared_ptr<const PerformAttackConfig>> {
 public:
  // Each wired view calls this when it has finished.
  void OnPerformed();
  Event<>& AttackPerformed() { return _onAttackPerformed; }

 protected:
  // Runs before the change event is raised, so a view that finishes at once is already counted
  // from zero.
  void OnValueChanged() override { _callbacks = 0; }

 private:
  friend struct PerformAttackPropertyType;

  Event<> _onAttackPerformed;
  int _callbacks = 0;
};

}  // namespace Zemlo
