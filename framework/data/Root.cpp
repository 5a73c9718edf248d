#include "framework/data/Root.h"

namespace Halvik::Data {

TYPE(Root, Bridge) {}

}  // namespace Halvik::Data
