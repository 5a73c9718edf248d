/*
 * Makes a held entry match a newly read one without replacing the object, so pointers to it stay
 * valid. What the new entry leaves out is cleared first, then Update merges the rest.
 */
#include "framework/staticdata/ReplaceContent.h"

namespace Halvik {

namespace {

void ForgetUnsent(Bridge& held, Bridge& next) {
  // Both objects are walked through one member table, so objects of different classes, or of a
  // class without a table, go straight to Update.
  const Type* type = typeid(held) == typeid(next) ? Type::Find(typeid(held)) : nullptr;
  if (type == nullptr) return;
  bool isAnySent = false, isAnyLeftOut = false;
  for (const MemberInfo& member : type->Members) {
    const ValueType& value = *member.Value;
    if (!member.IsMerged || member.Name.empty()) continue;
    bool isSent = true;
    if (value.Data != nullptr && value.Data->Object != nullptr) {
      Bridge* heldObject = value.Data->Object(member.In(&held));
      Bridge* nextObject = value.Data->Object(member.In(&next));
      isSent = nextObject != nullptr;
      // A nested object missing from `next` is emptied, not removed.
      if (heldObject != nullptr) isSent ? ForgetUnsent(*heldObject, *nextObject) : heldObject->Clear();
    } else if (value.HoldsNothing != nullptr && value.Clear != nullptr && value.HoldsNothing(member.In(&next))) {
      isSent = false;
      value.Clear(member.In(&held));
    }
    (isSent ? isAnySent : isAnyLeftOut) = true;
  }
  // An empty merge does not call OnUpdate, so clear the derived state explicitly.
  if (isAnyLeftOut && !isAnySent) held.Clear();
}

}  // namespace

void ReplaceContent(Bridge& held, Bridge& next) {
  ForgetUnsent(held, next);
  held.Update(next);
}

}  // namespace Halvik
