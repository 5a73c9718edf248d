#pragma once

#include "engine/base/Namespaces.h"

// Input handler interfaces. An event goes to the topmost object under the pointer or, if none of its components handles
// it, to the nearest ancestor that does.

namespace Engine {

struct KeyEvent;
struct Pointer;
struct TextEvent;

#define POINTER_HANDLER(Event)                    \
  class I##Event##Handler {                       \
   public:                                        \
    virtual void On##Event(Pointer& pointer) = 0; \
                                                  \
   protected:                                     \
    ~I##Event##Handler() = default;               \
  }

// Entering a descendant counts as entering the object.
POINTER_HANDLER(PointerEnter);
POINTER_HANDLER(PointerExit);

POINTER_HANDLER(PointerDown);
POINTER_HANDLER(PointerUp);  // sent to the pressed object, wherever the pointer is
POINTER_HANDLER(PointerClick);

// InitializePotentialDrag is sent before PointerDown. In BeginDrag, Delta is the movement since the press. Only objects
// with an IDragHandler receive these events.
POINTER_HANDLER(InitializePotentialDrag);
POINTER_HANDLER(BeginDrag);
POINTER_HANDLER(Drag);
POINTER_HANDLER(EndDrag);

POINTER_HANDLER(Scroll);  // mouse wheel

#undef POINTER_HANDLER

// At most one object is selected, and it receives key and text input. A press outside it deselects it.
class ISelectHandler {
 public:
  virtual void OnSelect() = 0;

 protected:
  ~ISelectHandler() = default;
};

class IDeselectHandler {
 public:
  virtual void OnDeselect() = 0;

 protected:
  ~IDeselectHandler() = default;
};

// Handles Enter while the object is selected.
class ISubmitHandler {
 public:
  virtual void OnSubmit() = 0;

 protected:
  ~ISubmitHandler() = default;
};

class IKeyHandler {
 public:
  // Returns true to consume the key.
  virtual bool OnKey(const KeyEvent& key) = 0;
  virtual void OnText(const TextEvent& text) = 0;

 protected:
  ~IKeyHandler() = default;
};

}  // namespace Engine
