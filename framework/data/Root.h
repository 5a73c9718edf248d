#pragma once

#include "framework/data/Bridge.h"

namespace Halvik::Data {

// The top of a live tree: it counts its merges and records which of its members each one changed.
class Root : public Bridge {
 protected:
  Root() { UseLastUpdatedMembers = true; }
  void BeforeUpdate() override { ++_updateNumber; }

 private:
  friend struct RootType;
};

}  // namespace Halvik::Data
