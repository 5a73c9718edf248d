#pragma once

#include <string>
#include <vector>

#include "engine/scene/Component.h"

namespace Engine {

// Finds visible defects in what is on screen.
class ScreenCheck {
 public:
  static constexpr float SmallestTouchArea = 96;  // canvas units
  static constexpr float SmallestFontSize = 20;

  // One line for each problem, with the path of its object. A strict check also reports texts that are tiny or partly
  // covered.
  static std::vector<std::string> FindProblems(bool isStrict = false);
  // Only the texts that say something wrong. Unlike the others, this holds while the screen moves, too.
  static std::vector<std::string> FindWrongTexts();
};

// Marks something that the ScreenCheck would report as deliberate, for its object and everything below it.
class ScreenCheckExemption : public Component {
 public:
  bool CutText = false;       // shortened, or clipped by a mask or the screen's edge
  bool Overflow = false;      // text larger than its box
  bool TinyText = false;      // smaller than SmallestFontSize
  bool CoveredText = false;   // partly under another text or a picture beside it; also for what covers it
  bool RawText = false;       // looks like markup, a translation tag, a placeholder or a missing name
  bool MissingGlyph = false;  // characters that no font has
  bool WhiteBox = false;      // an untinted image without a sprite
  bool SmallButton = false;
  bool OutsideSafeArea = false;
};

}  // namespace Engine
