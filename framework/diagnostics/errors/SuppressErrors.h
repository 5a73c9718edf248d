#pragma once

#include <string>
#include <vector>

#include "framework/staticdata/LazyMap.h"

namespace Halvik::ErrorLogger {

// The texts of errors that the server does not want reported.
class SuppressErrors : public LazyMap<std::int32_t, std::string> {
 public:
  using LazyMap::LazyMap;

  std::vector<std::string> GetAll() const {
    std::vector<std::string> texts;
    for (const auto& text : LazyMap::GetAll()) texts.push_back(*text);
    return texts;
  }
};

}  // namespace Halvik::ErrorLogger
