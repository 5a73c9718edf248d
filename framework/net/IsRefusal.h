#pragma once

#include <exception>

namespace Halvik {

// Whether the server refused the request, instead of the connection being lost.
bool IsRefusal(const std::exception_ptr& error);

}  // namespace Halvik
