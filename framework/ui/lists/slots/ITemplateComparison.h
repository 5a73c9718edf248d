#pragma once

#include "engine/base/Namespaces.h"

namespace Engine {
class Component;
}

namespace Halvik {

// Whether a copy may go on as a copy of some template. A component beside the slots that implements it decides for
// them; both sides may be missing.
class ITemplateComparison {
 public:
  virtual bool AreEqual(const Component* spawnedObj, const Component* slotTemplate) const = 0;

 protected:
  ~ITemplateComparison() = default;
};

// Templates are equal when their slots are of one class.
class DefaultTemplateComparison final : public ITemplateComparison {
 public:
  bool AreEqual(const Component* spawnedObj, const Component* slotTemplate) const override;
};

}  // namespace Halvik
