#pragma once

#include <memory>

#include "game/shell/binding/BattleProperties.h"

namespace Zemlo {

// A competition in the list. Each type of battle has a template with this component.
class CompetitionSlot : public Component {
 public:
  virtual void Setup(const std::shared_ptr<const ICompetition>& competition);  // may be null

 private:
  friend struct CompetitionSlotType;

  Ref<CompetitionProperty> _competition;
};

}  // namespace Zemlo
