/*
 * Ties the fields of the test model to their JSON names, which lets frames be parsed into these
 * types and lets ToJson write them out.
 */
#include "tests/framework/net/NetFixture.h"

namespace Halvik {

TYPE(Login, Bridge) {
  Member("id", &Login::Id);
  Member("token", &Login::Token);
}
TYPE(Purse, Bridge) {
  Member("id", &Purse::Id);
  Member("guild", &Purse::Guild);
  Member("gems", &Purse::Gems);
  Member("en", &Purse::Energy);
}
TYPE(Fighter, Bridge) {
  Member("id", &Fighter::Id);
  Member("sc", &Fighter::Score);
}
TYPE(Battle, Bridge) {
  Member("linescnt", &Battle::Lines);
  Member("finline", &Battle::FinishedLines);
  Member("livets", &Battle::Start);
  Member("fighters", &Battle::Fighters);
}
TYPE(ChatLine, Bridge) {
  Member("p", &ChatLine::Writer);
  Member("msg", &ChatLine::Text);
}
// Top-level names of a message: {"player":{"gems":5}} reaches Player here and then Gems through
// Purse.
TYPE(SampleRoot, Connection::Model::Root) {
  Member("login", &SampleRoot::Login);
  Member("player", &SampleRoot::Player);
  Member("battle_log", &SampleRoot::Battles);
  Member("chat", &SampleRoot::Chat);
}

}  // namespace Halvik
