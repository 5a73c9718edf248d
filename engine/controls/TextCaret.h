#pragma once

#include <vector>

#include "engine/ui/graphic/Graphic.h"

namespace Engine {

// Draws the caret and selection of a text input on top of its label.
class TextCaret : public Graphic {
 public:
  void Show(const Rect& caret, std::vector<Rect> selection, const Color& selectionTint);
  void SetBlinkedOff(bool isOff);

 protected:
  void Draw(DrawList& list, const Paint& paint) override;
  Rect DrawnArea() const override;

 private:
  Rect _caret;
  std::vector<Rect> _selection;
  Color _selectionTint;
  bool _isOff = false;
};

}  // namespace Engine
