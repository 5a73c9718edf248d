#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Namespaces.h"

namespace Engine {

class TemplateFile;

// The files below <content>/templates, in any folder. A file is named after its template.
class TemplateFiles {
 public:
  static TemplateFile* Find(std::string_view name);  // none when there is no such file
  static std::vector<std::string> Names();
  // What was found wrong since the last call.
  static std::vector<std::string> TakeErrors();
  static void Forget();
};

}  // namespace Engine
