#pragma once

#include "engine/base/Namespaces.h"

// What a component can hear of the player. An event goes to the topmost object that was touched or, when none of its
// components takes it, to the nearest one above it that has such a component.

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

// Touching something below an object counts as touching the object.
POINTER_HANDLER(PointerEnter);
POINTER_HANDLER(PointerExit);

POINTER_HANDLER(PointerDown);
POINTER_HANDLER(PointerUp);  // told to who got the press, wherever the pointer is by then
POINTER_HANDLER(PointerClick);

// The press that may become a drag, told before the press itself, then the drag. Its first event has the way since the
// press as Delta. Only objects that take drags get any of these.
POINTER_HANDLER(InitializePotentialDrag);
POINTER_HANDLER(BeginDrag);
POINTER_HANDLER(Drag);
POINTER_HANDLER(EndDrag);

POINTER_HANDLER(Scroll);  // the wheel

#undef POINTER_HANDLER

// One object at most is selected: keys and typed text go there. A press outside of it ends that.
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

// Enter, while selected.
class ISubmitHandler {
 public:
  virtual void OnSubmit() = 0;

 protected:
  ~ISubmitHandler() = default;
};

class IKeyHandler {
 public:
  // True when the key was of use: nobody else hears of it.
  virtual bool OnKey(const KeyEvent& key) = 0;
  virtual void OnText(const TextEvent& text) = 0;

 protected:
  ~IKeyHandler() = default;
};

}  // namespace Engine
