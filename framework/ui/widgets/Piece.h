#pragma once

#include <optional>

#include "engine/scene/Component.h"
#include "engine/scene/Event.h"

namespace Halvik {

// A part of a view that holds one value. Its listeners are wired in the template:
//
//   TYPE(NamePiece, PieceBase) {}          <NamePiece _onPieceChanged="#title.OnPieceChanged"/>
class PieceBase : public Component {
 public:
  // Notifies all listeners as if the value had changed.
  void Refresh() { _onPieceChanged.Invoke(Ref<Component>(this)); }
  int ListenersCount() const { return _onPieceChanged.WiredCount(); }

 private:
  friend struct PieceBaseType;

  Event<Ref<Component>> _onPieceChanged;
};

template <class T>
class Piece : public PieceBase {
 public:
  const std::optional<T>& Value() const { return _value; }
  void SetValue(std::optional<T> value) {
    if (value.has_value() == _value.has_value() && (!value || IsSame(*_value, *value))) return;
    _value = std::move(value);
    OnValueChanged();
    Refresh();
  }

 protected:
  virtual bool IsSame(const T& first, const T& second) const { return first == second; }
  virtual void OnValueChanged() {}

 private:
  std::optional<T> _value;
};

// A listener of a piece. It must register OnPieceChanged as a handler.
template <class TPiece>
class IPieceListener {
 public:
  virtual void OnPieceChanged(const Ref<TPiece>& piece) = 0;

 protected:
  ~IPieceListener() = default;
};

}  // namespace Halvik
