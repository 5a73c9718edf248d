#pragma once

#include <cstdint>
#include <string>
#include <type_traits>

#include "engine/base/Namespaces.h"

namespace Engine {

// A value that a message may omit. Most message fields are scalars, so while one has no listeners the JSON reader and
// the merge set it directly instead of calling through the type table.
template <class T>
struct Scalar {
  T Value{};
  bool IsSent = false;
  bool HasListeners = false;
};

enum class ScalarKind : std::uint8_t { None, Bool, Int32, Int64, UInt64, Text };

template <class T>
inline constexpr ScalarKind ScalarKindOf = std::is_same_v<T, bool>            ? ScalarKind::Bool
                                           : std::is_same_v<T, std::int32_t>  ? ScalarKind::Int32
                                           : std::is_same_v<T, std::int64_t>  ? ScalarKind::Int64
                                           : std::is_same_v<T, std::uint64_t> ? ScalarKind::UInt64
                                           : std::is_same_v<T, std::string>   ? ScalarKind::Text
                                                                              : ScalarKind::None;

// The kind of Scalar that a class wraps. Such classes specialise this variable.
template <class T>
inline constexpr ScalarKind WrappedScalar = ScalarKind::None;

// Calls `use` with the Scalar at `place`. Returns false without calling it for ScalarKind::None.
template <class F>
[[gnu::always_inline]] inline bool WithScalar(ScalarKind kind, void* place, F&& use) {
  if (kind == ScalarKind::Int64) return use(*static_cast<Scalar<std::int64_t>*>(place));
  if (kind == ScalarKind::Int32) return use(*static_cast<Scalar<std::int32_t>*>(place));
  if (kind == ScalarKind::Text) return use(*static_cast<Scalar<std::string>*>(place));
  if (kind == ScalarKind::UInt64) return use(*static_cast<Scalar<std::uint64_t>*>(place));
  return kind == ScalarKind::Bool && use(*static_cast<Scalar<bool>*>(place));
}

}  // namespace Engine
