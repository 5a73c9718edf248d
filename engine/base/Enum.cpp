/*
 * Translates between enumeration values and their names through one table per type in a
 * process-wide registry. ENUM declarations fill the tables through Declare and may extend the
 * returned table, and Of finds them later. The lock guards the map but not a table's contents, so
 * a table must be complete before other threads read it.
 */
#include "engine/base/Enum.h"

#include <algorithm>
#include <cctype>
#include <deque>
#include <mutex>
#include <stdexcept>
#include <string>
#include <typeindex>
#include <unordered_map>

#include "engine/base/TypeName.h"

namespace Engine {
namespace {

struct Registry {
  std::mutex Lock;
  // References to elements of an unordered_map survive rehashing, so tables handed out by Of and
  // Declare stay valid as more are added.
  std::unordered_map<std::type_index, EnumTable> Tables;
};

Registry& Enums() {
  // Construction on first use lets Declare run from static initializers in any order.
  static Registry registry;
  return registry;
}

bool EqualsIgnoringCase(std::string_view a, std::string_view b) {
  return std::equal(a.begin(), a.end(), b.begin(), b.end(),
                    [](unsigned char x, unsigned char y) { return std::tolower(x) == std::tolower(y); });
}

}  // namespace

EnumTable& EnumTable::Alias(std::string_view name, std::int64_t value) {
  _aliases.emplace_back(name, value);
  return *this;
}

EnumTable& EnumTable::UnknownIsZero() {
  _unknownIsZero = true;
  return *this;
}

// An exact name wins over an alias, and an alias over a name that differs in case. With None = 0
// and an alias NONE = 2, "None" gives 0 but "none" gives 2.
std::optional<std::int64_t> EnumTable::Parse(std::string_view name) const {
  for (const auto& [known, value] : _names) {
    if (known == name) return value;
  }
  // Later aliases override earlier ones.
  for (auto at = _aliases.rbegin(); at != _aliases.rend(); ++at) {
    if (EqualsIgnoringCase(at->first, name)) return at->second;
  }
  for (const auto& [known, value] : _names) {
    if (EqualsIgnoringCase(known, name)) return value;
  }
  // This holds even after UnknownIsZero, so the caller has to consult ReadsUnknownAsZero.
  return std::nullopt;
}

std::string_view EnumTable::NameOf(std::int64_t value) const {
  for (const auto& [name, number] : _names) {
    if (number == value) return name;
  }
  return {};
}

const EnumTable& EnumTable::Of(const std::type_info& id) {
  Registry& registry = Enums();
  std::scoped_lock guard(registry.Lock);
  auto found = registry.Tables.find(id);
  if (found == registry.Tables.end()) {
    throw std::logic_error("the enumeration " + std::string(ShortTypeName(id)) + " has no names: add ENUM(" +
                           std::string(ShortTypeName(id)) + ", ...) to its .cpp");
  }
  return found->second;
}

EnumTable& EnumTable::Declare(const std::type_info& id, std::string_view names,
                              std::initializer_list<std::int64_t> values) {
  Registry& registry = Enums();
  std::scoped_lock guard(registry.Lock);
  EnumTable& table = registry.Tables[id];
  // Needs one name per value. From "None, ItemSent" the first pass takes "None" and leaves ",
  // ItemSent". The table keeps views into `names`, so that text must outlive it.
  for (std::int64_t value : values) {
    std::size_t start = names.find_first_not_of(", \n");
    names.remove_prefix(start);
    std::size_t end = std::min(names.find_first_of(", \n"), names.size());
    table._names.emplace_back(names.substr(0, end), value);
    names.remove_prefix(end);
  }
  return table;
}

}  // namespace Engine
