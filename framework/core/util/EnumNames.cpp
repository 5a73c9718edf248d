/*
 * Builds a two-way table between enum names and numbers from a textual list of values. The
 * constructor cuts the list at its top-level commas, asks numberAt for the number at each position
 * and keeps the entries that have a name. NameOf and NumberOf then search the members.
 */
#include "framework/core/util/EnumNames.h"

#include <strings.h>

#include <algorithm>

namespace Halvik {

EnumNames::EnumNames(std::string_view listing, std::int64_t (*numberAt)(int index)) {
  constexpr std::string_view Start = "values = {";
  listing.remove_prefix(listing.find(Start) + Start.size());

  // Commas inside brackets belong to a type's name: "Table<int, bool>::Kind::Red".
  int depth = 0;
  int index = 0;
  std::size_t start = 0;
  // The bracket that closes the list takes depth below 0 and is the only way out, so the listing
  // must contain it.
  for (std::size_t at = 0; depth >= 0; ++at) {
    const char c = listing[at];
    if (c == '<' || c == '(' || c == '{') ++depth;
    if (c == '>' || c == ')' || c == '}') --depth;
    const bool isEndOfValue = depth < 0 || (depth == 0 && c == ',');
    if (!isEndOfValue) continue;

    const std::string_view value = listing.substr(start, at - start);
    const std::int64_t number = numberAt(index++);
    start = at + 2;
    // A value starting with '(' has no name to keep. Of several names for one number, the first
    // listed stays.
    if (value.front() == '(' || !NameOf(number).empty()) continue;
    _members.push_back({value.substr(value.rfind(':') + 1), number});
  }
  std::sort(_members.begin(), _members.end(), [](auto& a, auto& b) { return a.Number < b.Number; });
}

// The constructor calls this before sorting, so the search must not rely on order.
std::string_view EnumNames::NameOf(std::int64_t number) const {
  auto found = std::find_if(_members.begin(), _members.end(), [&](auto& member) { return member.Number == number; });
  return found == _members.end() ? std::string_view() : found->Name;
}

std::optional<std::int64_t> EnumNames::NumberOf(std::string_view name) const {
  for (const Member& member : _members) {
    // Lengths are compared first, or a name could match the start of a longer one.
    if (member.Name.size() == name.size() && strncasecmp(member.Name.data(), name.data(), name.size()) == 0) {
      return member.Number;
    }
  }
  return std::nullopt;
}

}  // namespace Halvik
