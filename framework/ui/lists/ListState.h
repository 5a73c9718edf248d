#pragma once

namespace Halvik {

// The states of the switch on a ScrollList template.
enum class ListState { Rows, Loading, Empty, Failed };

}  // namespace Halvik
