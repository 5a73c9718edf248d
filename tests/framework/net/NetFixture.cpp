#include "tests/framework/net/NetFixture.h"

namespace Halvik {

TYPE(Purse, Bridge) {
  Member("gems", &Purse::Gems);
}
TYPE(SampleRoot, Connection::Model::Root) {
  Member("player", &SampleRoot::Player);
}

}  // namespace Halvik
