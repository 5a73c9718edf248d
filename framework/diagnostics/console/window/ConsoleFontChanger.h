#pragma once

#include <string_view>

#include "engine/scene/Component.h"

namespace Halvik::DevConsole {

// Keeps the console's font size across runs and announces it with ConsoleFontSizeChangedEvent.
class ConsoleFontChanger : public Component {
 public:
  static constexpr std::string_view SETTING_KEY = "Halvik.Console.FontSize";
  static constexpr int DEFAULT_FONT_SIZE = 12;
  static constexpr int MaxFontSize = 48;  // a larger font would leave no room to type the command that undoes it

  static int GetFontSize();
  static void SetFontSize(int size);  // does nothing if the scene has no font changer
  void SetSetting(int fontSize);

 protected:
  void Start() override;

 private:
  Sequence AnnounceNextFrame();
};

}  // namespace Halvik::DevConsole
