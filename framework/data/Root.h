#pragma once

#include "framework/data/Bridge.h"
#include "framework/data/RootMembers.h"

namespace Halvik::Data {

// The top of a live tree: it counts its merges and records which of its members each one changed.
class Root : public Bridge {
 public:
  // A member that a feature registered (RootMember); none until the server has sent it.
  template <class T>
  const std::shared_ptr<T>& Get() {
    return _features.Get<T>();
  }

 protected:
  Root() { UseLastUpdatedMembers = true; }
  void BeforeUpdate() override { ++_updateNumber; }

 private:
  friend struct RootType;
  RootMembers _features;
};

}  // namespace Halvik::Data
