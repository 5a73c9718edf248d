/*
 * Draws small scenes from a DrawList into an offscreen picture and compares single pixels, then
 * covers decoding of PNG and JPEG files and loading of atlases. Draw renders a list on one 64x64
 * renderer that outlives the single test, so texture copies it holds carry over from one call to
 * the next, and the tests on changed, released and evicted textures depend on that. Drawing counts
 * y upwards from the lower left corner while Picture::At counts rows downwards, so height y is
 * found in row 63 - y.
 */
#include <filesystem>
#include <fstream>

#include <gtest/gtest.h>

#include "engine/base/Console.h"
#include "engine/draw/OffscreenRenderer.h"
#include "engine/draw/SpriteAtlas.h"
#include "tests/support/TemporaryFolder.h"

namespace Engine {

// Googletest finds this through argument-dependent lookup, so it has to stay outside the unnamed
// namespace below. The conversion to int is needed because 8-bit channels would be written as
// characters.
void PrintTo(const Pixel& p, std::ostream* out) {
  *out << '(' << int{p.R} << ", " << int{p.G} << ", " << int{p.B} << ", " << int{p.A} << ')';
}

namespace {

constexpr Pixel Red{255, 0, 0, 255};
constexpr Pixel Green{0, 255, 0, 255};
constexpr Pixel Blue{0, 0, 255, 255};
constexpr Pixel BlackPixel{0, 0, 0, 255};

// The renderer is shared because creating one is slower than any of these tests.
Picture Draw(const DrawList& list, const Color& background = Colors::Black) {
  // Being static, it is created on the first call and keeps its texture copies between calls and
  // tests.
  static OffscreenRenderer renderer(64, 64);
  return renderer.TakePicture(list, background);
}

// Four 2x2 quadrants: red and green on top, blue and white below.
std::shared_ptr<Sprite> MakeFourColors() {
  // The picture starts out white, so the lower right quadrant needs no assignment in the loop.
  Picture picture(4, 4, {255, 255, 255, 255});
  for (int y = 0; y < 4; ++y) {
    for (int x = 0; x < 4; ++x) {
      if (y < 2) picture.At(x, y) = x < 2 ? Red : Green;
      if (y >= 2 && x < 2) picture.At(x, y) = Blue;
    }
  }
  return std::make_shared<Sprite>(std::make_shared<Texture>(picture));
}

TEST(Drawing, DrawsASpriteUprightAtItsPosition) {
  DrawList list;
  // Moving by 32 in both directions puts the sprite at x 32 to 63 and y 32 to 63, which are the
  // picture's rows 0 to 31. Its red corner therefore shows up near (34, 2).
  list.SetTransform(Matrix::Move({32, 32}));
  list.DrawSprite(*MakeFourColors(), {0, 0, 32, 32});
  const Picture picture = Draw(list);
  EXPECT_EQ(picture.At(34, 2), Red) << "the upper right quarter of the surface holds the picture";
  EXPECT_EQ(picture.At(61, 2), Green);
  EXPECT_EQ(picture.At(34, 29), Blue);
  EXPECT_EQ(picture.At(10, 10), BlackPixel);
  EXPECT_EQ(picture.At(40, 40), BlackPixel);
}

TEST(Drawing, DrawsALargeTurnedPictureWithoutGraphicsHardwareToo) {
  constexpr int Size = 2048;
  Picture page(Size, Size, Red);
  // Only the right half of each row is overwritten, so the left half stays red. Red in the result
  // would mean that pixels outside the sprite's part of the page were read. The fill relies on the
  // pixels of a row lying next to each other.
  for (int y = 0; y < Size; ++y) std::fill_n(&page.At(Size / 2, y), Size / 2, y < Size / 2 ? Green : Blue);
  const Sprite sprite("right half", std::make_shared<Texture>(page), {Size / 2, 0, Size / 2, Size});
  DrawList list;
  list.SetTransform(Matrix::Rotate(1));
  list.DrawSprite(sprite, {0, 0, Size, Size});
  list.SetTransform(Matrix::Scale(1e12f));  // cannot be divided far enough
  // The rectangle starts at 1, so scaled it begins at 1e12, far beyond the surface. It must leave
  // the first sprite's pixels as they are.
  list.DrawSprite(sprite, {1, 1, Size, Size});
  // SDL reads this variable when a renderer is created, so the test makes its own renderer instead
  // of calling Draw, and unsets the variable before other tests run.
  setenv("SDL_RENDER_DRIVER", "software", 1);
  const Picture picture = OffscreenRenderer(Size, Size).TakePicture(list);
  unsetenv("SDL_RENDER_DRIVER");
  // The border between green and blue starts at row 1024 and is tilted by the rotation. Rows 900
  // and 1100 keep 124 and 76 rows of distance from it, enough for the tilt even at x = 1900.
  for (const int x : {100, 1000, 1900}) {
    EXPECT_EQ(picture.At(x, 900), Green) << x;
    EXPECT_EQ(picture.At(x, 1100), Blue) << x;
  }
}

TEST(Drawing, DrawsMirroredHalvesWithoutGraphicsHardwareToo) {
  constexpr Pixel White{255, 255, 255, 255};
  const auto page = std::make_shared<Texture>(Picture(8, 8, Red));
  // Builds a quad between x = outer and the middle at 32. With outer = 54 the corners run from
  // right to left, so the texture is mirrored.
  const auto half = [&](float outer) {
    return std::array<Vertex, 4>{{{{outer, 10}, White, {0, 1}},
                                  {{32, 10}, White, {1, 1}},
                                  {{32, 50}, White, {1, 0}},
                                  {{outer, 50}, White, {0, 0}}}};
  };
  DrawList list;
  // The two index orders differ because the second quad is mirrored: on the surface, the triangles
  // of both turn clockwise.
  list.DrawTriangles(page, half(10), std::array<std::uint32_t, 6>{3, 2, 0, 2, 1, 0});
  list.DrawTriangles(page, half(54), std::array<std::uint32_t, 6>{0, 1, 2, 0, 2, 3});
  setenv("SDL_RENDER_DRIVER", "software", 1);
  const Picture picture = OffscreenRenderer(64, 64).TakePicture(list);
  unsetenv("SDL_RENDER_DRIVER");
  // Two columns on either side of the seam at x = 32. Rows 17 and 50 are heights 46 and 13, both
  // inside the quads' range of 10 to 50.
  for (const int x : {22, 30, 34, 42}) {
    for (const int y : {17, 50}) EXPECT_EQ(picture.At(x, y), Red) << x << " " << y;
  }
}

TEST(Drawing, IntersectsNestedClips) {
  DrawList list;
  list.PushClip({10, 10, 30, 30});
  // The first clip spans 10 to 40 in both directions, the second x 20 to 84 and y 0 to 64. What
  // remains is x 20 to 40 and y 10 to 40, and the samples below lie just inside and just outside
  // those edges.
  list.PushClip({20, 0, 64, 64});
  list.DrawBox({0, 0, 64, 64}, {Color{1, 0, 0}});
  // This area spans x 10 to 20 and only touches the remaining clip at its left edge, which does
  // not count as shown.
  EXPECT_FALSE(list.Shows({10, 10, 10, 30}));
  list.PopClip();
  list.PopClip();
  // Lies outside both clips, so it appears only if each PopClip really removed one.
  list.DrawBox({0, 0, 2, 2}, {Color{0, 0, 1}});
  const Picture picture = Draw(list);
  EXPECT_EQ(picture.At(20, 63 - 10), Red);
  EXPECT_EQ(picture.At(39, 63 - 39), Red);
  EXPECT_EQ(picture.At(19, 63 - 20), BlackPixel);
  EXPECT_EQ(picture.At(40, 63 - 20), BlackPixel);
  EXPECT_EQ(picture.At(1, 62), Blue);
}

TEST(Drawing, MixesGreyAndAdditiveColors) {
  const auto sprite = MakeFourColors();
  DrawList list;
  list.DrawSprite(*sprite, {0, 0, 32, 32}, {.IsGrey = true});
  list.DrawBox({32, 0, 32, 32}, {Color{0.5f, 0, 0}});
  // Adding keeps the half red below: 0.5 becomes 128 and blue adds 255. Ordinary blending of this
  // opaque box would give pure blue.
  list.DrawBox({32, 0, 32, 32}, {.Tint = {0, 0, 1}, .Blend = BlendMode::Additive});
  const Picture picture = Draw(list);
  // Row 34 is near the top of the sprite, in its red quadrant. The range leaves the exact weight
  // of red open but rules out an unchanged 255 or 0.
  const Pixel grey = picture.At(3, 34);
  EXPECT_TRUE(grey.R == grey.G && grey.G == grey.B && grey.R > 60 && grey.R < 90) << testing::PrintToString(grey);
  EXPECT_EQ(picture.At(40, 60), (Pixel{128, 0, 255, 255}));
}

TEST(Drawing, KeepsTheCornersOfASlicedSprite) {
  Picture picture(12, 12, Green);
  for (int i = 0; i < 12; ++i) picture.At(i, 0) = picture.At(i, 11) = picture.At(0, i) = picture.At(11, i) = Red;
  const Sprite frame("frame", std::make_shared<Texture>(picture), {0, 0, 12, 12}, {4, 4, 4, 4});
  DrawList list;
  // Plain stretching from 12 to 64 pixels would make the red edge more than 5 pixels wide, and
  // column 2 would be red. The slices keep the borders at their own size and stretch only what
  // lies between them.
  list.DrawSliced(frame, {0, 0, 64, 32});
  const Picture drawn = Draw(list);
  EXPECT_EQ(drawn.At(0, 40), Red);
  EXPECT_EQ(drawn.At(2, 40), Green) << "the frame stays one pixel thin";
  EXPECT_EQ(drawn.At(30, 63), Red);
  EXPECT_EQ(drawn.At(30, 61), Green);

  DrawList narrow;
  // Both borders together need 8 pixels but only 4 are there. Each has to shrink to 2, or vertices
  // would lie beyond x = 4.
  narrow.DrawSliced(frame, {0, 0, 4, 64});
  for (const Vertex& vertex : narrow.Vertices()) EXPECT_LE(vertex.Position.X, 4) << "borders shrink together";
}

TEST(Drawing, FillsFromTheChosenSide) {
  const Sprite sprite(std::make_shared<Texture>(Picture(4, 4, Red)));
  using Method = Fill::Method;
  using Side = Fill::Side;
  // The third value of a fill makes a radial one run clockwise. From the top, a quarter covers the
  // upper right; from the left, three quarters cover the upper left, upper right and lower right.
  // The amounts 0 and 1 check that nothing and everything is drawn.
  const struct {
    Fill How;
    bool ShowsUpperLeft, ShowsUpperRight, ShowsLowerLeft, ShowsLowerRight;
  } cases[] = {
      {{Method::Horizontal, Side::Left, true, 0.5f}, true, false, true, false},
      {{Method::Horizontal, Side::Right, true, 0.5f}, false, true, false, true},
      {{Method::Vertical, Side::Top, true, 0.5f}, true, true, false, false},
      {{Method::Radial, Side::Top, true, 0.25f}, false, true, false, false},
      {{Method::Radial, Side::Top, false, 0.5f}, true, false, true, false},
      {{Method::Radial, Side::Left, true, 0.75f}, true, true, false, true},
      {{Method::Radial, Side::Left, true, 0}, false, false, false, false},
      {{Method::Radial, Side::Left, true, 1}, true, true, true, true},
  };
  for (const auto& c : cases) {
    DrawList list;
    list.DrawFilled(sprite, {0, 0, 64, 64}, c.How);
    const Picture picture = Draw(list);
    // The four samples lie one in each quadrant, away from the middle lines where a fill may end.
    const auto shows = [&](int x, int y) { return picture.At(x, y) == Red; };
    // Comparing all four at once shows the whole pattern on failure. The difference between the
    // address of c and the array is the index of the case, which works because c is a reference.
    EXPECT_EQ(std::tuple(shows(20, 10), shows(44, 10), shows(20, 54), shows(44, 54)),
              std::tuple(c.ShowsUpperLeft, c.ShowsUpperRight, c.ShowsLowerLeft, c.ShowsLowerRight))
        << "case " << &c - cases;
  }
}

TEST(Drawing, FillsASlicedBarWithoutStretchingItsEnd) {
  Picture picture(12, 4, Green);
  for (int y = 0; y < 4; ++y) picture.At(0, y) = Red;
  const Sprite bar("bar", std::make_shared<Texture>(picture), {0, 0, 12, 4}, {4, 0, 4, 0});
  DrawList list;
  // With only the amount given, the fill runs from the left and ends at 64 * 0.5 = 32, so column
  // 31 is the last one drawn. The red column stays one pixel wide; stretched with the bar it would
  // reach past column 2.
  list.DrawFilled(bar, {0, 0, 64, 64}, {.Amount = 0.5f});
  const Picture drawn = Draw(list);
  EXPECT_EQ(drawn.At(0, 30), Red);
  EXPECT_EQ(drawn.At(2, 30), Green);
  EXPECT_EQ(drawn.At(31, 30), Green);
  EXPECT_EQ(drawn.At(32, 30), BlackPixel);
}

TEST(Drawing, DrawsLinesWithTheGivenWidth) {
  // A width of 6 reaches 3 to each side, so the lower line covers heights 7 to 13 and the right
  // one x 47 to 53.
  const LinePoint corner[] = {{{10, 10}, 6, {1, 0, 0}}, {{50, 10}, 6, {1, 0, 0}}, {{50, 60}, 6, {1, 0, 0}}};
  DrawList list;
  list.DrawLine(corner);
  const Picture drawn = Draw(list);
  const auto at = [&](int x, int y) { return drawn.At(x, 63 - y); };
  EXPECT_EQ(at(30, 12), Red);
  EXPECT_EQ(at(30, 7), Red);
  EXPECT_EQ(at(30, 14), BlackPixel);
  EXPECT_EQ(at(30, 5), BlackPixel);
  // Past the end of the first segment (x = 50) and below the start of the second (y = 10), so only
  // the joint can fill it.
  EXPECT_EQ(at(51, 8), Red) << "the corner is filled";
  EXPECT_EQ(at(48, 40), Red);
  EXPECT_EQ(at(20, 40), BlackPixel);
  list.Clear();
  list.DrawLine(corner, true);
  // The closing line runs from (50, 60) to (10, 10), and its middle is (30, 35).
  EXPECT_EQ(Draw(list).At(30, 63 - 35), Red) << "a closed line returns to its start";
  list.Clear();
  // A single point has no segment, so nothing may be added to the list.
  list.DrawLine(std::span(corner).first(1));
  EXPECT_TRUE(list.IsEmpty());
}

TEST(Drawing, BatchesQuadsThatShareATexture) {
  const auto sprite = MakeFourColors();
  DrawList part;
  part.DrawSprite(*sprite, {0, 0, 8, 8});
  DrawList list;
  list.DrawSprite(*sprite, {0, 0, 8, 8});
  list.DrawSprite(*sprite, {8, 0, 8, 8}, {Color{1, 1, 1, 0.5f}});
  list.SetTransform(Matrix::Move({16, 0}));
  // Append applies the list's transform and the given tint to the vertices it takes over. The
  // third quad starts at vertex 8, so its first corner moves from (0, 0) to (16, 0) and its alpha
  // becomes 0.5 * 255, rounded to 128.
  list.Append(part, {1, 1, 1, 0.5f});
  ASSERT_EQ(list.Batches().size(), 1u);
  // Three quads of two triangles each give 3 * 6 = 18 indices.
  EXPECT_EQ(list.Batches()[0].IndexCount, 18u);
  EXPECT_EQ(list.Vertices()[8].Position, (Vector2{16, 0}));
  EXPECT_EQ(list.Vertices()[8].Tint.A, 128);
}

TEST(Drawing, UploadsTextureChanges) {
  const auto texture = std::make_shared<Texture>(Picture(8, 8, Red));
  DrawList list;
  list.DrawSprite(Sprite(texture), {0, 0, 64, 64});
  EXPECT_EQ(Draw(list).At(60, 60), Red);
  // The shared renderer already has a copy by now, and the list is not recorded again, so both
  // writes must reach that copy. One texel covers 8x8 pixels: (60, 60) shows texel (7, 7), and
  // (60, 2) shows texel (7, 0), which neither write touches.
  texture->Write(4, 4, Picture(4, 4, Blue));
  texture->Write(0, 0, Picture(1, 1, Green));
  const Picture picture = Draw(list);
  EXPECT_EQ(picture.At(60, 60), Blue);
  EXPECT_EQ(picture.At(2, 2), Green);
  EXPECT_EQ(picture.At(60, 2), Red);
}

TEST(Drawing, UsesMipLevelsWhenScaledDown) {
  // One-pixel stripes would alias to black or white without mip levels.
  Picture picture(64, 64, {0, 0, 0, 255});
  for (int y = 0; y < 64; ++y) {
    for (int x = 0; x < 64; x += 2) picture.At(x, y) = {255, 255, 255, 255};
  }
  const Sprite sprite(std::make_shared<Texture>(picture));
  DrawList list;
  list.DrawSprite(sprite, {0, 0, 16, 16});
  const Picture drawn = Draw(list);
  // Half black and half white average to 127.5. Every fourth texel alone would hit stripes of one
  // color only.
  for (int x = 0; x < 16; ++x) EXPECT_NEAR(drawn.At(x, 55).R, 128, 2);
}

TEST(Drawing, KeepsThePixelsOfAFileOnlyUntilTheyAreCopied) {
  const TemporaryFolder folder;
  const Picture red(8, 8, Red);
  red.Save(folder / "red.png");
  for (const auto& texture : {Texture::FromFile(folder / "red.png"), Texture::FromPng(red.EncodePng())}) {
    // The weak pointer watches the pixels without keeping them alive, so it expires once the
    // texture lets go of them after the renderer's copy.
    const std::weak_ptr<const Picture> pixels = texture->Pixels();
    EXPECT_FALSE(pixels.expired()) << "decoded in advance";
    DrawList list;
    list.DrawSprite(Sprite(texture), {0, 0, 64, 64});
    EXPECT_EQ(Draw(list).At(30, 30), Red);
    EXPECT_TRUE(pixels.expired());
    EXPECT_EQ(OffscreenRenderer(64, 64).TakePicture(list).At(30, 30), Red) << "another renderer decodes the file again";
  }
}

TEST(Drawing, UsesTheHalfSizeMadeByTheBuild) {
  const TemporaryFolder folder;
  for (const char* name : {"pictures", "half_pictures"}) std::filesystem::create_directory(folder / name);
  Picture(64, 64, Red).Save(folder / "pictures/page.png");
  // Green instead of a smaller red page, so that the color tells which file was used. At 48 pixels
  // the full size is needed; at 16 pixels, a quarter, the half size is enough.
  Picture(32, 32, Green).Save(folder / "half_pictures/page.png");
  DrawList list;
  const Sprite sprite(Texture::FromFile(folder / "pictures/page.png"));
  list.DrawSprite(sprite, {0, 0, 48, 48});
  list.DrawSprite(sprite, {48, 0, 16, 16});
  const Picture drawn = Draw(list);
  EXPECT_EQ(drawn.At(20, 50), Red);
  EXPECT_EQ(drawn.At(56, 56), Green);
}

TEST(Drawing, ReportsAFileThatNoLongerFits) {
  const TemporaryFolder folder;
  Picture(8, 8, Red).Save(folder / "page.png");
  const auto texture = Texture::FromFile(folder / "page.png");
  // The texture already knows its size of 8x8, but the pixels are read only below, from the
  // smaller file.
  Picture(4, 4, Green).Save(folder / "page.png");
  std::string written;
  Console::SetListeners([&](const ConsoleMessage& message) { written += message.Text; }, {});
  EXPECT_EQ(texture->Pixels()->Width(), 8) << "a placeholder";
  // The listener refers to the local string, so it has to be removed before the test ends.
  Console::SetListeners({}, {});
  EXPECT_NE(written.find("page.png"), written.npos);
}

TEST(Drawing, FreesTheCopiesThatWereUnusedForLongest) {
  const TemporaryFolder folder;
  Picture(8, 8, Red).Save(folder / "small.png");
  DrawList small;
  small.DrawSprite(Sprite(Texture::FromFile(folder / "small.png")), {0, 0, 64, 64});
  EXPECT_EQ(Draw(small).At(30, 30), Red);
  // Changing the file reveals whether the renderer still uses its copy (red) or decodes again
  // (green).
  Picture(8, 8, Green).Save(folder / "small.png");
  EXPECT_EQ(Draw(small).At(30, 30), Red) << "still copied";

  // More than the renderer keeps, but all of it is drawn.
  DrawList large;
  for (int page = 0; page < 7; ++page) {
    const auto texture = std::make_shared<Texture>(Picture(2048, 2048, Blue));
    // The texture pointer ends with each round, so the list has to keep the page alive until it is
    // drawn. The lower corner gets v = 1 because texture coordinates run downwards.
    large.DrawPiece(texture, {page * 8.f, 0, 8, 64}, {0, 1}, {1, 0});
  }
  const Picture drawn = Draw(large);
  for (int page = 0; page < 7; ++page) EXPECT_EQ(drawn.At(page * 8 + 4, 30), Blue);
  EXPECT_EQ(Draw(small).At(30, 30), Green) << "decoded again";
}

TEST(Drawing, TransparentBackgroundGivesStraightAlpha) {
  DrawList list;
  list.DrawBox({0, 0, 32, 64}, {Color{1, 0, 0, 0.5f}});
  const Picture picture = Draw(list, Colors::Clear);
  EXPECT_EQ(picture.At(50, 5).A, 0);
  EXPECT_EQ(picture.At(5, 5).A, 128);
  // Red stays near 255 beside an alpha of 128. Premultiplied color would have halved it.
  EXPECT_GT(picture.At(5, 5).R, 250);
}

TEST(Picture, DecodesEveryKindOfPng) {
  // Edges, ramps and noise, so that the encoder stores rows in different ways.
  Picture picture(96, 96);
  std::uint32_t noise = 1;
  for (int y = 0; y < picture.Height(); ++y) {
    for (int x = 0; x < picture.Width(); ++x) {
      // A fixed start value makes the noise the same in every run; unsigned overflow simply wraps
      // around.
      noise = noise * 1664525 + 1013904223;
      const auto byte = [](int value) { return static_cast<std::uint8_t>(value); };
      Pixel& pixel = picture.At(x, y);
      if (y < 32) {
        pixel = {byte(x * 3), byte(x * 5), 7, 255};
      } else if (y < 64) {
        pixel = {byte(x * 2 + y * 3), byte(x * y / 9), byte(y * 5 + (noise >> 30)), byte(x + y)};
      } else {
        pixel = {byte(noise >> 24), byte(noise >> 16), byte(y), byte(noise >> 8)};
      }
    }
  }
  const std::string png = picture.EncodePng();
  EXPECT_TRUE(std::ranges::equal(Picture::Decode(png).Pixels(), picture.Pixels()));
  std::string damaged = png;
  // One flipped bit in the middle must not pass unnoticed; PNG protects each chunk with a
  // checksum.
  damaged[png.size() / 2] ^= 1;
  EXPECT_THROW(Picture::Decode(damaged), std::runtime_error);
  // The path is relative, so the tests must run in the folder that contains "tests".
  EXPECT_EQ(Picture::Load("tests/support/grey.png").At(0, 0), (Pixel{128, 128, 128, 255}));
}

TEST(Picture, RoundTripsThroughPng) {
  Picture picture(3, 2, {10, 20, 30, 40});
  picture.At(2, 1) = Red;
  const Picture same = Picture::Decode(picture.EncodePng());
  EXPECT_EQ(same.At(2, 1), Red);
  EXPECT_EQ(same.At(0, 0), (Pixel{10, 20, 30, 40}));
  // Doubling maps pixel (5, 3) back to (2, 1).
  EXPECT_EQ(same.Resized(6, 4).At(5, 3), Red);
  EXPECT_THROW(Picture::Decode("GIF89a"), std::runtime_error);
  EXPECT_THROW(Picture::Decode(""), std::runtime_error);
  // The signature and header chunk of a PNG take 33 bytes, so this cut falls inside the start of
  // the next chunk.
  EXPECT_THROW(Picture::Decode(picture.EncodePng().substr(0, 40)), std::runtime_error);
  EXPECT_EQ(Picture::Load("tests/support/sample.jpg").Width(), 40);
  // A chunk that ends past the file, 16000x16000 pixels, and 8192x8192 pixels of which 630 bytes say nothing.
  for (const char* hostile : {"endless.png", "huge.jpg", "hollow.jpg"}) {
    EXPECT_THROW(Picture::Load(std::string("tests/support/hostile/") + hostile), std::runtime_error) << hostile;
  }
}

// Provides a folder with one green 16x16 page; each test writes its own description beside it.
class AtlasTest : public testing::Test {
 protected:
  AtlasTest() { Picture(16, 16, Green).Save(_folder / "ui-0.png"); }

  std::shared_ptr<SpriteAtlas> Load(std::string_view json) const {
    // The temporary stream closes at the end of this statement, so the file is complete before it
    // is loaded.
    std::ofstream(_folder / "ui.json") << json;
    return SpriteAtlas::Load(_folder / "ui.json");
  }

  const TemporaryFolder _folder;
};

TEST_F(AtlasTest, LoadsSprites) {
  // The scale of 2 divides sizes and borders, so 8x6 becomes 4x3, while the pivot stays as it is.
  // "outside" would end at 12 + 8 = 20 on a page 16 wide, and "elsewhere" names a second page that
  // does not exist.
  const auto atlas = Load(R"({"pages":["ui-0.png"],"scale":2,"sprites":{
    "button":{"page":0,"x":2,"y":4,"w":8,"h":6,"border":[2,4,2,0],"pivot":[0,1]},
    "outside":{"page":0,"x":12,"y":0,"w":8,"h":6},
    "elsewhere":{"page":1,"x":0,"y":0,"w":1,"h":1}}})");
  ASSERT_EQ(atlas->Sprites().size(), 1u) << "sprites outside their page are skipped";
  const auto button = atlas->Find("button");
  EXPECT_EQ(button->Size(), (Vector2{4, 3}));
  EXPECT_EQ(button->Edges(), (Border{1, 2, 1, 0}));
  EXPECT_EQ(button->Pivot(), (Vector2{0, 1}));
  // The sprite's lower edge is at 4 + 6 = 10 pixels from the top of the page.
  EXPECT_EQ(button->Map({0, 0}), (Vector2{2 / 16.f, 10 / 16.f})) << "lower left, measured downwards";
  EXPECT_EQ(atlas->Find("none"), nullptr);
  EXPECT_EQ(button->Page()->Pixels()->At(3, 3), Green);
}

TEST_F(AtlasTest, ThrowsOnInvalidOrMissingFiles) {
  EXPECT_THROW(Load("nonsense"), std::runtime_error);
  // Although no sprite uses the page, its missing file already fails the load.
  EXPECT_THROW(Load(R"({"pages":["gone.png"],"sprites":{}})"), std::runtime_error);
  EXPECT_THROW(SpriteAtlas::Load("/nowhere.json"), std::runtime_error);
}

}  // namespace
}  // namespace Engine
