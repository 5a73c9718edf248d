#include "framework/staticdata/ReplaceContent.h"

namespace Halvik {

namespace {

void ForgetUnsent(Bridge& held, Bridge& next) {
  const Type* type = typeid(held) == typeid(next) ? Type::Find(typeid(held)) : nullptr;
  if (type == nullptr) return;
  for (const MemberInfo& member : type->Members) {
    const ValueType& value = *member.Value;
    if (!member.IsMerged || member.Name.empty()) continue;
    if (value.Data != nullptr && value.Data->Object != nullptr) {
      Bridge* heldObject = value.Data->Object(member.In(&held));
      Bridge* nextObject = value.Data->Object(member.In(&next));
      if (heldObject != nullptr && nextObject != nullptr) ForgetUnsent(*heldObject, *nextObject);
      if (heldObject != nullptr && nextObject == nullptr) heldObject->Clear();
    } else if (value.HoldsNothing != nullptr && value.Clear != nullptr && value.HoldsNothing(member.In(&next))) {
      value.Clear(member.In(&held));
    }
  }
}

}  // namespace

void ReplaceContent(Bridge& held, Bridge& next) {
  ForgetUnsent(held, next);
  held.Update(next);
}

}  // namespace Halvik
