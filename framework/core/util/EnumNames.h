#pragma once

#include <cstdint>
#include <optional>
#include <span>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/base/Namespaces.h"

namespace Halvik {

// The members of an enumeration by name and number. The names come from the compiler, so no enumeration has to be
// registered; it sees members numbered -1 to 255 and the powers of two up to 2^30.
class EnumNames {
 public:
  struct Member {
    std::string_view Name;
    std::int64_t Number;
  };

  template <class TEnum>
  static const EnumNames& Of();

  std::span<const Member> Members() const { return _members; }         // By number.
  std::string_view NameOf(std::int64_t number) const;                  // Empty when no member has the number.
  std::optional<std::int64_t> NumberOf(std::string_view name) const;  // Letter case does not matter.

 private:
  static constexpr int CandidatesCount = 280;
  static constexpr std::int64_t Candidate(int index) {
    if (index < 256) return index;
    return index == 256 ? -1 : std::int64_t{1} << (index - 249);
  }

  // The compiler's name of this function lists the values: "{Zemlo::Color::Red, (Zemlo::Color)1, ...}".
  template <class TEnum, TEnum... values>
  static std::string_view Listing() {
    return __PRETTY_FUNCTION__;
  }

  template <class TEnum, int... indexes>
  static std::string_view ListingOfCandidates(std::integer_sequence<int, indexes...>) {
    return Listing<TEnum, static_cast<TEnum>(Candidate(indexes))...>();
  }

  // A candidate too large for the enumeration's type wraps around, so its number is asked of that type.
  template <class TEnum>
  static std::int64_t NumberAt(int index) {
    return static_cast<std::int64_t>(static_cast<TEnum>(Candidate(index)));
  }

  EnumNames(std::string_view listing, std::int64_t (*numberAt)(int index));

  std::vector<Member> _members;
};

template <class TEnum>
const EnumNames& EnumNames::Of() {
  static_assert(std::is_enum_v<TEnum>);
  static const EnumNames names(ListingOfCandidates<TEnum>(std::make_integer_sequence<int, CandidatesCount>()),
                               &NumberAt<TEnum>);
  return names;
}

}  // namespace Halvik
