#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Namespaces.h"

namespace Engine {

class TemplateFile;

// The template files anywhere under <content>/templates. Each file is named after its template.
class TemplateFiles {
 public:
  static TemplateFile* Find(std::string_view name);  // null if there is no such file
  static std::vector<std::string> Names();
  // Returns the errors found since the last call.
  static std::vector<std::string> TakeErrors();
  static void Forget();

  // Parsed files stay in memory while there is such an object. Templates share most of the files that they use.
  class Use {
   public:
    Use();
    ~Use();
    Use(const Use&) = delete;
    Use& operator=(const Use&) = delete;
  };
};

}  // namespace Engine
