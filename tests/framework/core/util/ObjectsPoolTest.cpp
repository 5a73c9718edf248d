/*
 * Exercises an object pool through callbacks that number the objects they create and record the
 * ones destroyed. GetOrCreate hands out a free object that passes Validate or makes a new one, and
 * Return puts it back. The last test pools references that don't own their objects, so one can die
 * while it is free.
 */
#include "framework/core/util/ObjectsPool.h"
#include "tests/framework/core/CoreFixture.h"

namespace Halvik {
namespace {

class ObjectsPoolTest : public CoreTest {
 protected:
  using Item = std::shared_ptr<int>;

  // Declared before Pool and so destroyed after it, which keeps the string valid for the Destroy
  // callback as long as the pool lives.
  std::string Destroyed;
  ObjectsPool<Item> Pool{Core->Logger,
                         {.Create = [this] { return std::make_shared<int>(++_last); },
                          .Destroy = [this](const Item& item) { Destroyed += std::to_string(*item) + " "; },
                          .Validate = [](const Item& item) { return *item > 0; }}};

 private:
  int _last = 0;
};

TEST_F(ObjectsPoolTest, ReusesTheLastReturnedValidObject) {
  const Item one = Pool.GetOrCreate(), two = Pool.GetOrCreate(), three = Pool.GetOrCreate();
  Pool.ReturnAll();
  EXPECT_EQ(Pool.GetOrCreate(), one);
  *two = -1;
  // With -1 in it, two fails Validate, so the pool passes it over for three and stops counting it
  // as free.
  EXPECT_EQ(Pool.GetOrCreate(), three);
  EXPECT_EQ(Pool.FreeItemsCount(), 0u);
  EXPECT_EQ(Pool.GetDispatchedObjects(), (std::vector{one, three}));
}

TEST_F(ObjectsPoolTest, LogsInvalidReturns) {
  const Item item = Pool.GetOrCreate();
  Logged();
  Pool.Return(item);
  Pool.Return(item);
  Pool.Return(std::make_shared<int>(7));
  Pool.Return(nullptr);
  EXPECT_EQ(Logged(),
            "[ERROR] Cannot return item to pool: already returned\n"
            "[ERROR] Cannot find object in dispatched objects\n"
            "[ERROR] Trying to return invalid object\n");
  // Three of the four returns are logged as errors, yet two items are free, so a logged return can
  // still add its item.
  EXPECT_EQ(Pool.FreeItemsCount(), 2u);
}

TEST_F(ObjectsPoolTest, TrimAndClearDestroyObjects) {
  EXPECT_EQ(Pool.WarmUp(4), 4u);
  Pool.TrimFreeInstancesToValue(2);
  EXPECT_EQ(std::exchange(Destroyed, {}), "4 3 ");
  EXPECT_NE(Logged().find("Trimmed count: 2"), std::string::npos);
  Pool.GetOrCreate();
  Pool.ClearAll();
  // ClearAll destroys the object that was handed out as well as the one still free.
  EXPECT_EQ(Destroyed, "2 1 ");
  EXPECT_EQ(Pool.FreeItemsCount() + Pool.DispatchedItemsCount(), 0u);
}

TEST(ObjectsPool, SkipsObjectsDestroyedWhileInThePool) {
  std::vector<std::unique_ptr<Object>> made;
  struct Thing : Object {};
  ObjectsPool<Ref<Object>> pool(nullptr, {.Create = [&] { return made.emplace_back(new Thing).get(); }});
  pool.WarmUp(2);
  // The vector owns the objects, so this destroys the second one while the pool still refers to
  // it.
  made[1].reset();
  EXPECT_EQ(pool.GetOrCreate().Get(), made[0].get());
}

}  // namespace
}  // namespace Halvik
