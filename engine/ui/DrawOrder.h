#pragma once

#include <string>
#include <vector>

#include "engine/draw/DrawList.h"

namespace Engine {

class Canvas;
class CanvasGroup;
class Graphic;
class RectMask;
class SceneObject;

// Keeps all visible graphics in draw order and builds the frame's draw list. Geometry of unchanged graphics is reused
// from the previous frame.
class DrawOrder {
 public:
  static DrawOrder& Shared();

  // Call when a graphic, group or mask changes.
  void MarkChanged() { _isChanged = true; }
  // Call when one is added, removed or reordered.
  void MarkStale();

  // Rebuilds the draw list. Returns false if it is unchanged.
  bool Draw(Vector2 screenSize);
  const DrawList& List() const { return _list; }

  // Draws only this subtree, with its rectangle scaled to `size`. Use a separate DrawOrder instance for this.
  const DrawList& DrawAlone(const SceneObject& object, Vector2 size);

  // Returns the graphics at the point, topmost first.
  std::vector<Graphic*> GraphicsAt(Vector2 screenPoint, Vector2 screenSize);

  struct ShownGraphic {
    const Engine::Graphic* Graphic;
    Rect Clip;  // in screen pixels
    bool TakesHits;
  };
  // All graphics that no group fades out completely, in drawing order.
  std::vector<ShownGraphic> Shown(Vector2 screenSize);

  void SetLayers(std::vector<std::string> names);

 private:
  // The combined effect of the enclosing groups and masks.
  struct Surroundings {
    int Outer = 0;
    const CanvasGroup* Group = nullptr;
    const RectMask* Mask = nullptr;
    const Canvas* Root = nullptr;  // clips to its rectangle
    bool IsUnmasked = false;       // ignores outer masks
    float Alpha = 1;
    bool TakesHits = true;
    Rect Clip;
  };
  struct Entry {
    Graphic* Shown;
    int Around;
  };
  struct Layer {
    int Rank;
    int Order;
    std::vector<Entry> Entries;
  };
  class Collector;

  void Collect();
  void UpdateSurroundings(Vector2 screenSize);
  bool IsUnchanged(const Graphic& graphic, const Surroundings& around) const;
  void Redraw(Graphic& graphic, const Surroundings& around);
  // Copies the previous frame's geometry for entries [first, end), which must be contiguous.
  void ReuseGeometry(std::size_t first, std::size_t end);

  std::vector<std::string> _layerNames{"Default"};
  std::vector<Entry> _entries;
  std::vector<Surroundings> _surroundings;
  bool _isStale = true;
  std::uint64_t _treeVersion = 0;

  Matrix _view;  // world to output transform
  DrawList _list;
  DrawList _last;
  bool _isChanged = true;
  std::uint64_t _sceneVersion = 0;
  Vector2 _screenSize;
};

}  // namespace Engine
