/*
 * Turns std::type_info into readable names with dots between namespaces, in a full and a short
 * form. The first request for a type demangles it, rewrites it by text replacement and cuts off
 * the namespaces; later requests find both forms in a map that all threads share under one mutex.
 * The public functions return views into that map, so its entries must never be erased or changed.
 */
#include "engine/base/TypeName.h"

#include <cstdlib>
#include <memory>
#include <mutex>
#include <string>
#include <typeindex>
#include <unordered_map>
#include <utility>

#include <cxxabi.h>

namespace Engine {
namespace {

struct Names {
  std::string Full;
  std::string Short;
};

void ReplaceAll(std::string& text, std::string_view from, std::string_view to) {
  // The search goes on behind the inserted text, so the loop ends even if `to` contains `from`.
  for (std::size_t at = text.find(from); at != std::string::npos; at = text.find(from, at + to.size())) {
    text.replace(at, from.size(), to);
  }
}

std::string Demangled(const std::type_info& type) {
  int status = 0;
  std::unique_ptr<char, void (*)(void*)> text(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status), std::free);
  std::string name = status == 0 ? text.get() : type.name();
  // Longest first, because "unsigned long" contains "long".
  static constexpr std::pair<std::string_view, std::string_view> PlainWords[] = {
      {"std::__cxx11::basic_string<char, std::char_traits<char>, std::allocator<char> >", "String"},
      {"std::basic_string_view<char, std::char_traits<char> >", "String"},
      {"(anonymous namespace)::", ""},
      {"unsigned long", "UInt64"},
      {"unsigned int", "UInt32"},
      {"unsigned short", "UInt16"},
      {"unsigned char", "Byte"},
      {"long", "Int64"},
      {"short", "Int16"},
      {" >", ">"},
      {"::", "."},
  };
  for (auto [from, to] : PlainWords) ReplaceAll(name, from, to);
  // Replacing "int" everywhere would also hit names such as "Point", so it is replaced only as the
  // whole name or at the start of a template argument.
  if (name == "int") return "Int32";
  ReplaceAll(name, "<int", "<Int32");
  ReplaceAll(name, ", int", ", Int32");
  return name;
}

// "A.B<C.D, E.F>" -> "B<D, F>"
std::string WithoutNamespaces(std::string_view full) {
  std::string result;
  std::size_t word = 0;
  for (char c : full) {
    if (c == '.') {
      // In the example, "B<" ends at 2, so the dot behind C cuts the text back to 2 and D follows.
      result.resize(word);
      continue;
    }
    result += c;
    if (c == '<' || c == ' ' || c == ',') word = result.size();
  }
  return result;
}

const Names& NamesOf(const std::type_info& type) {
  static std::mutex lock;
  static std::unordered_map<std::type_index, Names> names;
  std::scoped_lock guard(lock);
  auto [at, isNew] = names.try_emplace(type);
  if (isNew) {
    at->second.Full = Demangled(type);
    at->second.Short = WithoutNamespaces(at->second.Full);
  }
  // Rehashing does not move the elements of std::unordered_map, so the reference stays valid after
  // the lock is released.
  return at->second;
}

}  // namespace

std::string_view FullTypeName(const std::type_info& type) {
  return NamesOf(type).Full;
}
std::string_view ShortTypeName(const std::type_info& type) {
  return NamesOf(type).Short;
}

}  // namespace Engine
