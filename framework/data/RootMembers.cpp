/*
 * Keeps one shared list of registered members and gives each instance a slot per entry,
 * constructed as a null pointer of the member's type.
 */
#include "framework/data/RootMembers.h"

#include <stdexcept>
#include <string>

namespace Halvik::Data {

// A local static, because registrations run during static initialization, before a global here
// might be constructed.
std::vector<RootMembers::Entry>& RootMembers::Entries() {
  static std::vector<Entry> entries;
  return entries;
}

std::size_t RootMembers::Add(Entry entry) {
  if (Entries().size() == MaxMembers) throw std::logic_error("too many members of the live root: raise MaxMembers");
  Entries().push_back(entry);
  return Entries().size() - 1;
}

RootMembers::RootMembers() : _count(Entries().size()) {
  for (std::size_t index = 0; index < _count; ++index) Entries()[index].Construct(&_places[index * sizeof(Place)]);
}

RootMembers::~RootMembers() {
  for (std::size_t index = 0; index < _count; ++index) Entries()[index].Destroy(&_places[index * sizeof(Place)]);
}

const void* RootMembers::At(std::size_t index) const {
  // Types never registered have index 96, which _count cannot exceed. Types registered after this
  // instance was constructed fail too.
  if (index >= _count) throw std::logic_error("not registered as a member of the live root");
  return &_places[index * sizeof(Place)];
}

}  // namespace Halvik::Data
