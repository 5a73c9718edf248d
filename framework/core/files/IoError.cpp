/*
 * Turns a system error code into an exception and recognises a full disk or an exhausted quota by
 * that code.
 */
#include "framework/core/files/IoError.h"

#include <cerrno>
#include <system_error>

namespace Halvik {

IoError::IoError(int code, const std::string& path)
    : std::runtime_error(std::generic_category().message(code) + ": " + path), _code(code) {}
IoError::IoError(const std::string& path) : IoError(errno, path) {}

bool IoError::IsDiskFull() const {
  return _code == ENOSPC || _code == EDQUOT;
}

}  // namespace Halvik
