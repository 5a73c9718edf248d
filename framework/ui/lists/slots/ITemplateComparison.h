#pragma once

#include "engine/base/Namespaces.h"

namespace Engine {
class Component;
}

namespace Halvik {

// Decides whether an existing slot can be reused for a template. Implement it in a component on the slots' object.
// Either argument may be null.
class ITemplateComparison {
 public:
  virtual bool AreEqual(const Component* spawnedObj, const Component* slotTemplate) const = 0;

 protected:
  ~ITemplateComparison() = default;
};

// Treats slots of the same class as equal.
class DefaultTemplateComparison final : public ITemplateComparison {
 public:
  bool AreEqual(const Component* spawnedObj, const Component* slotTemplate) const override;
};

}  // namespace Halvik
