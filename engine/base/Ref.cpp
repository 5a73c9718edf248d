/*
 * Creates an object's life record when a reference first asks for it, and marks that record over
 * when the object dies.
 */
#include "engine/base/Ref.h"

#include <stdexcept>
#include <string>

#include "engine/base/TypeName.h"

namespace Engine {

Tracked::~Tracked() {
  EndLife();
  if (LifeRecord* record = _record.load(std::memory_order_acquire)) record->Release();
}

void Tracked::EndLife() noexcept {
  if (LifeRecord* record = _record.load(std::memory_order_acquire))
    record->IsOver.store(true, std::memory_order_release);
}

LifeRecord* Tracked::Record() const {
  LifeRecord* record = _record.load(std::memory_order_acquire);
  if (record != nullptr) return record;
  auto* made = new LifeRecord;
  // A failed exchange loads the winner's record into `record`, so racing threads share one block.
  // Its initial count of 1 belongs to the object.
  if (_record.compare_exchange_strong(record, made, std::memory_order_acq_rel)) return made;
  delete made;  // another thread won the race
  return record;
}

void ThrowGone(const std::type_info& type) {
  throw std::logic_error("null or expired reference to " + std::string(ShortTypeName(type)));
}

}  // namespace Engine
