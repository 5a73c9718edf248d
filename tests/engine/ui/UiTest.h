/*
 * Provides the fixture and the content that the UI tests share. UiContent writes a sprite atlas
 * and a theme into a temporary folder, and UiTest starts the application on it, sets up a black
 * screen and adds a canvas as Root. Tests then place objects below Root with Add and read the
 * result back with PixelAt. Positions count from the lower left corner in both, so a place given
 * to Add can be checked at the same numbers.
 */
#pragma once

#include <filesystem>
#include <fstream>

#include "engine/app/Application.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Theme.h"
#include "engine/ui/graphic/Image.h"
#include "tests/engine/scene/SceneTest.h"
#include "tests/support/TemporaryFolder.h"

namespace Engine {

constexpr Color Red{1, 0, 0};
constexpr Color Green{0, 1, 0};
constexpr Color Blue{0, 0, 1};

// Minimal content: one sprite atlas and a theme.
class UiContent : public TemporaryFolder {
 public:
  UiContent() {
    std::filesystem::create_directories(*this / "pictures");
    Picture picture(8, 8, {255, 0, 0, 255});
    // The left four columns are green and the rest red. All rows are alike, so this sprite can't
    // reveal a picture drawn upside down.
    for (int x = 0; x < 4; ++x) {
      for (int y = 0; y < 8; ++y) picture.At(x, y) = {0, 255, 0, 255};
    }
    picture.Save(*this / "pictures/shapes-0.png");
    // Both sprites show the same pixels; they differ in the border of 2, which makes "framed" a
    // sliced one.
    std::ofstream(*this / "pictures/shapes.json") << R"({"pages": ["shapes-0.png"], "sprites": {
      "halves": {"page": 0, "x": 0, "y": 0, "w": 8, "h": 8},
      "framed": {"page": 0, "x": 0, "y": 0, "w": 8, "h": 8, "border": [2, 2, 2, 2]}}})";
    std::ofstream(*this / "theme.json") << R"({
      "colors": {"ink": "#102030", "good": "#00FF00"},
      "fonts": {"text": {"file": "/usr/share/fonts/truetype/noto/NotoSans-Regular.ttf"},
                "wide": {"file": "/usr/share/fonts/truetype/noto/NotoSans-Bold.ttf"}},
      "fallbacks": [],
      "styles": {"body": {"font": "text", "size": 20, "color": "ink"},
                 "title": {"font": "text", "size": 40, "color": "good", "outline": {"color": "ink", "width": 2}}},
      "spacing": {"small": 16}})";
  }
};

// A 100 x 200 screen with a 1:1 canvas.
class UiTest : public SceneTest {
 protected:
  UiTest() {
    // Static, so the files are written once and stay until the process ends. Whatever a test adds
    // to the folder remains for later ones.
    static const UiContent content;
    Application::Start({.DataFolder = content / "data", .ContentFolder = content});
    Theme::Load(content / "theme.json");
    Screen::SetSize({100, 200});
    Screen::SetBackground(Colors::Black);
    Root = &AddCanvas("canvas", {100, 200});
  }

  SceneObject& AddCanvas(const std::string& name, Vector2 size) {
    // The canvas is created inactive and gets its reference size before it is activated.
    SceneObject& object = SceneObject::Create(name, nullptr, false);
    object.AddComponent<Canvas>().SetReferenceSize(size);
    object.SetActive(true);
    return object;
  }
  // `place` is relative to the parent's lower left corner.
  static SceneObject& Add(const std::string& name, SceneObject& parent, const Rect& place) {
    SceneObject& object = SceneObject::Create(name, &parent);
    // With anchors and pivot at zero, the anchored position is the lower left corner and the size
    // delta is the whole size.
    object.Rect().SetAnchors({0, 0}, {0, 0});
    object.Rect().SetPivot({0, 0});
    object.Rect().SetSizeDelta(place.Size());
    object.Rect().SetAnchoredPosition(place.LowerLeft());
    return object;
  }
  static Image& AddBox(const std::string& name, SceneObject& parent, const Rect& place, const Color& tint) {
    Image& box = Add(name, parent, place).AddComponent<Image>();
    box.SetTint(tint);
    return box;
  }
  // Coordinates are from the lower left corner, as elsewhere in the UI.
  static Color PixelAt(const Picture& picture, int x, int y) {
    // Picture rows count from the top, so on the 200 pixels of the screen y = 0 reads row 199.
    const Pixel pixel = picture.At(x, picture.Height() - 1 - y);
    return Color::FromHex(static_cast<std::uint32_t>(pixel.R << 16 | pixel.G << 8 | pixel.B));
  }

  // Set by the constructor, so test bodies can use it right away; the fixture doesn't delete it.
  SceneObject* Root;
};

}  // namespace Engine
