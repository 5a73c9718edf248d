/*
 * Checks that scopes are joined with dots in full names, and that short names drop them inside
 * template arguments too.
 */
#include <gtest/gtest.h>

#include "engine/base/TypeName.h"

namespace Zemlo {
template <class TKey, class TValue>
struct Table {};
struct Guild {};
}  // namespace Zemlo

namespace Engine {

TEST(TypeName, ProducesReadableNames) {
  EXPECT_EQ(FullTypeName(typeid(Zemlo::Guild)), "Zemlo.Guild");
  EXPECT_EQ((ShortTypeName<Zemlo::Table<std::int64_t, Zemlo::Guild>>()), "Table<Int64, Guild>");
  EXPECT_EQ((ShortTypeName<Zemlo::Table<int, std::string>>()), "Table<Int32, String>");
}

}  // namespace Engine
