/*
 * Passes a competition to the slot's property; the same object, compared by pointer and not by
 * contents, only triggers a refresh.
 */
#include "game/home/preview/details/CompetitionSlot.h"

namespace Zemlo {

TYPE(CompetitionSlot, Component) {
  Field("_competition", &CompetitionSlot::_competition);
}

void CompetitionSlot::Setup(const std::shared_ptr<const ICompetition>& competition) {
  if (_competition->Value() == competition) {
    _competition->Refresh();  // its state may have changed
  } else {
    _competition->SetValue(competition);
  }
}

}  // namespace Zemlo
