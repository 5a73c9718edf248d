/*
 * Declares each registered root member to the JSON layer, at the offset of its slot within
 * _features.
 */
#include "framework/data/Root.h"

namespace Halvik::Data {

TYPE(Root, Bridge) {
  for (std::size_t index = 0; index < RootMembers::Entries().size(); ++index) {
    const RootMembers::Entry& entry = RootMembers::Entries()[index];
    MemberWithin(entry.Key, &Root::_features, RootMembers::OffsetOf(index), *entry.Value);
  }
}

}  // namespace Halvik::Data
