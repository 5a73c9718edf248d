#include "framework/diagnostics/perf/recorders/IRecorder.h"

#include "engine/base/Format.h"
#include "engine/base/Type.h"

namespace Halvik::PerformanceMonitoring {

TYPE(RecorderData, void) {
  Member("min", &RecorderData::Min);
  Member("max", &RecorderData::Max);
  Member("avg", &RecorderData::Avg);
  Member("cnt", &RecorderData::Count);
  Member("n", &RecorderData::Name);
  Member("t", &RecorderData::Type);
}

template <class T>
std::string NumberText(const std::optional<T>& number) {
  return number ? Format("{0}", *number) : "";
}
template std::string NumberText(const std::optional<std::int64_t>&);
template std::string NumberText(const std::optional<float>&);

std::string RecorderData::ToString() const {
  return Format("min:{0} max:{1} last:{2} avg:{3} count:{4}", NumberText(Min), NumberText(Max), NumberText(Last),
                NumberText(Avg), NumberText(Count));
}

}  // namespace Halvik::PerformanceMonitoring
