#pragma once

#include <exception>
#include <stdexcept>
#include <string>

#include "framework/core/IEventData.h"

namespace Halvik {

// The system refused to read or write.
class IoError : public std::runtime_error {
 public:
  IoError(int code, const std::string& path);
  // With the code that the system left in errno.
  explicit IoError(const std::string& path);

  bool IsDiskFull() const;

 private:
  int _code;
};

// Published when something could not be written for want of room; once, until a whole file can be saved again.
struct DiskIsFullEventData : IEventData {
  explicit DiskIsFullEventData(std::exception_ptr exception) : Exception(std::move(exception)) {}

  std::exception_ptr Exception;
};

}  // namespace Halvik
