#pragma once

#include <string>

#include "engine/scene/Component.h"

namespace Zemlo {

// A question-mark button that opens a help text.
class Qmark : public Component {
 public:
  void SetupTag(std::string tag) { _tag = std::move(tag); }
  void OnClick();

 private:
  friend struct QmarkType;

  std::string _tag;  // of the help text
};

}  // namespace Zemlo
