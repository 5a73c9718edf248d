/*
 * Binds login credentials, command responses, viewed-profile data and deep link rewards to their
 * wire keys.
 */
#include "game/model/session/Answers.h"

#include "framework/data/SecretText.h"

namespace Zemlo {

TYPE(Login, Bridge) {
  Member("id", &Login::Id);
  // The token is read normally but written as "***", so written credentials cannot be reused.
  Member("token", &Login::Token).Read<SecretText>();
}
TYPE_AS(ConsoleType, Model::Console, Bridge) {
  Member("msg", &Model::Console::Response);
  Member("ok", &Model::Console::Success);
}
TYPE(LatestViewedPlayerProfile, Bridge) {
  Member("invitation_exists", &LatestViewedPlayerProfile::InvitationExists);
}
TYPE(DeepLinkReward, Reward) {}

}  // namespace Zemlo
