/*
 * Builds a grid of the given room, lets one frame lay it out and compares the places of its cells
 * as text. Each call creates and destroys its own grid, so the cases do not influence one another.
 */
#include "game/shell/items/ItemLayouts.h"
#include "tests/framework/ui/ViewTest.h"

namespace Zemlo {
namespace {

// A grid of at most four cells of 100 in a row, with 20 between them.
class BalancedGridTest : public ViewTest {
 protected:
  // The left and top edge of each cell and their size, e.g. "0,0 120,0 (100)".
  std::string Arranged(int count, Vector2 room, bool fillsWidth = false) {
    SceneObject& grid = SceneObject::Create("grid", Root);
    grid.Rect().SetSizeDelta(room);
    auto& group = grid.AddComponent<BalancedGridGroup>();
    Write(group, "cellSize", "100 100");
    Write(group, "spacing", "20");
    Write(group, "align", "UpperCenter");
    Write(group, "fillsWidth", fillsWidth ? "true" : "false");
    for (int index = 0; index < count; ++index) SceneObject::Create("cell", &grid);
    FrameLoop::Step();
    std::string text;
    for (const auto& cell : grid.Children()) {
      // Corner 1 is the top left one. Local points count from the grid's centre with Y upwards, so
      // half the room is added: in 460 by 220 the corner -230,110 becomes 0,0.
      const Vector2 corner = grid.Rect().ToLocal(cell->Rect().WorldCorners()[1]) + room * Vector2{0.5f, -0.5f};
      text += Format("{0},{1} ", std::lround(corner.X), std::lround(-corner.Y));
    }
    // The first cell gives the size, so the count must be at least 1.
    text += Format("({0})", std::lround(grid.Children().front()->Rect().Width()));
    grid.Destroy();
    return text;
  }
};

TEST_F(BalancedGridTest, RowsAreCentredAndAlmostEqual) {
  EXPECT_EQ(Arranged(1, {460, 220}), "180,0 (100)");
  EXPECT_EQ(Arranged(4, {460, 220}), "0,0 120,0 240,0 360,0 (100)");
  // Five cells split into 3 and 2. Three take 340 of 460 and start at 60, two take 220 and start
  // at 120.
  EXPECT_EQ(Arranged(5, {460, 220}), "60,0 180,0 300,0 120,120 240,120 (100)");
  EXPECT_EQ(Arranged(8, {460, 220}), "0,0 120,0 240,0 360,0 0,120 120,120 240,120 360,120 (100)");
}

TEST_F(BalancedGridTest, CellsShrinkWhenThereIsNoRoom) {
  EXPECT_EQ(Arranged(4, {230, 220}), "0,0 60,0 120,0 180,0 (50)");
  // Two rows need 220 but get 110, so cells and spacing are halved. Three cells then take 170 and
  // start at 145.
  EXPECT_EQ(Arranged(5, {460, 110}), "145,0 205,0 265,0 175,60 235,60 (50)");
}

TEST_F(BalancedGridTest, RowsFillTheWidthAtFullSize) {
  // Five cells at full size need 5 * 100 + 4 * 20 = 580. With one unit less they go back to rows
  // of 3 and 2.
  EXPECT_EQ(Arranged(5, {580, 220}, true), "0,0 120,0 240,0 360,0 480,0 (100)");
  EXPECT_EQ(Arranged(5, {579, 220}, true), "120,0 240,0 360,0 180,120 300,120 (100)");
  EXPECT_EQ(Arranged(4, {230, 220}, true), "0,0 60,0 120,0 180,0 (50)");
}

}  // namespace
}  // namespace Zemlo
