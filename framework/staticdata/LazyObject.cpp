/*
 * Keeps the JSON text of one named value and decides when to parse it: on first access, or at once
 * when new text replaces a value that was already parsed.
 */
#include "framework/staticdata/LazyObject.h"

#include "engine/base/Console.h"
#include "engine/base/TypeName.h"
#include "framework/core/ILogger.h"
#include "framework/core/Services.h"
#include "framework/staticdata/GroupFile.h"
#include "framework/staticdata/LazyContainer.h"

namespace Halvik {

ILazyObject::ILazyObject(LazyObjectOwner& owner, std::string key) : Key(std::move(key)) {
  owner.Add(*this);
}

void ILazyObject::SetData(std::string_view line, std::size_t startIndex) {
  const std::string_view json = line.substr(startIndex);
  // Unchanged text needs no new parse, so reloading the same file costs little.
  if (json == _json) return;
  _json = json;
  if (_wasParsed) Parse();
}

void ILazyObject::Clear() {
  _json.clear();
  _wasParsed = false;
  Forget();
}

void ILazyObject::Parse() {
  const Stopwatch stopwatch;
  try {
    if (GroupFile::IsDeleted(_json)) {
      Delete();
    } else {
      Read(_json);
    }
    // Not reached when parsing throws, so a failed first parse is tried again on the next access.
    _wasParsed = true;
  } catch (...) {
    const std::string_view type = ShortTypeName(typeid(*this));
    Services::Log()->Error(std::string("error deserializing data type: ").append(type),
                           {Key, _json, DescribeException()});
  }
  ++_parsing.Count;
  _parsing.Ms += stopwatch.Ms();
}

}  // namespace Halvik
