#pragma once

#include <exception>
#include <string>

#include "engine/base/Namespaces.h"

namespace Halvik {

// Returns the exception's message, or an empty string if it has none. Unlike Describe, it omits the type.
inline std::string MessageOf(const std::exception_ptr& exception) {
  try {
    if (exception) std::rethrow_exception(exception);
  } catch (const std::exception& error) {
    return error.what();
  } catch (...) {
  }
  return {};
}

}  // namespace Halvik
