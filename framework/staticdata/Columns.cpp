/*
 * Logs a column that could not be converted, together with its source and the type that was
 * expected.
 */
#include "framework/staticdata/Columns.h"

#include "engine/base/TypeName.h"
#include "framework/core/ILogger.h"
#include "framework/core/Services.h"

namespace Halvik {

void Detail::WarnAboutColumn(std::string_view column, const std::type_info& type, std::string_view debugData) {
  Services::Log()->Warning(
      Format("cannot convert value in {0} of type {1}: {2}", debugData, ShortTypeName(type), column));
}

}  // namespace Halvik
