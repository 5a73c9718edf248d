#pragma once

#include <string>

#include "engine/base/Object.h"

namespace Engine {

// Base class of read-only data in a bundle. A subclass lists its fields with TYPE(Subclass, DataAsset) and Field, like
// a component. Data assets are shared by their users and never copied.
class DataAsset : public Object {
 public:
  const std::string& Name() const { return _name; }
  void SetName(std::string name) { _name = std::move(name); }

 private:
  std::string _name;
};

}  // namespace Engine
