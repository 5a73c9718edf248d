#pragma once

#include "framework/data/Bridge.h"
#include "framework/data/RootMembers.h"

namespace Halvik::Data {

// The root of a live data tree. It counts merges and records which members each one changed.
class Root : public Bridge {
 public:
  // Returns a member registered with RootMember, or null until the server has sent it.
  template <class T>
  const std::shared_ptr<T>& Get() const {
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
