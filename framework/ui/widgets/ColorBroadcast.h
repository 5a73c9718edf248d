#pragma once

#include <vector>

#include "engine/math/Color.h"
#include "engine/scene/Component.h"

namespace Engine {
class Graphic;
}

namespace Halvik {

// Gives several graphics one colour, chosen by the code.
class ColorBroadcast : public Component {
 public:
  void SetColor(const Color& color);
  void SetDefaultColor() { SetColor(_defaultColor); }
  // Takes "#7fb85a", or the default colour if the text is not a colour.
  void SetColorFromText(std::string_view text) { SetColor(Color::Parse(text).value_or(_defaultColor)); }

 private:
  friend struct ColorBroadcastType;

  std::vector<Ref<Graphic>> _graphics;
  Color _defaultColor;
};

}  // namespace Halvik
