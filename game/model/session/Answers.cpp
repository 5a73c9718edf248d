#include "game/model/session/Answers.h"

namespace Zemlo {

TYPE(Login, Bridge) {
  Member("id", &Login::Id);
  Member("token", &Login::Token);
}
// Not Console, which is the engine's.
TYPE_AS(ConsoleTable, Zemlo::Console, Bridge) {
  Member("msg", &Zemlo::Console::Response);
  Member("ok", &Zemlo::Console::Success);
}
TYPE(LatestViewedPlayerProfile, Bridge) {
  Member("invitation_exists", &LatestViewedPlayerProfile::InvitationExists);
}
TYPE(DeepLinkReward, Reward) {}

}  // namespace Zemlo
