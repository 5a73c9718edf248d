#pragma once

#include <string_view>

namespace Halvik {

// A regular expression for a web address in a text. It ends at white space, a quotation mark or a bracket, and leaves
// out the punctuation after the address.
inline constexpr std::string_view WebAddressPattern = R"(https?://[^\s"<>()\[\]]*[^\s"<>()\[\].,;:!?'])";

}  // namespace Halvik
