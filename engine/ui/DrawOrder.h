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

// Everything that shows, in the order in which it is drawn, and the picture made of it. What has not changed is taken
// over from the last picture.
class DrawOrder {
 public:
  static DrawOrder& Shared();

  // A graphic, a group or a mask has changed.
  void MarkChanged() { _isChanged = true; }
  // One of them came, went, or goes elsewhere.
  void MarkStale();

  // False when the picture is the same as before.
  bool Draw(Vector2 screenSize);
  const DrawList& List() const { return _list; }

  // One object alone with what is below it, as if its rectangle were a screen of this size. For an order of its own.
  const DrawList& DrawAlone(const SceneObject& object, Vector2 size);

  // The topmost first.
  std::vector<Graphic*> Hit(Vector2 screenPoint, Vector2 screenSize);

  void SetLayers(std::vector<std::string> names);

 private:
  // What groups and masks do to all that is directly below them.
  struct Surroundings {
    int Outer = 0;
    const CanvasGroup* Group = nullptr;
    const RectMask* Mask = nullptr;
    const Canvas* Root = nullptr;  // cuts off what stands out of it
    bool IsUnmasked = false;       // masks further out don't count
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
  // Takes over what the entries from `first` to `end` drew last time, which lies in one piece.
  void ReuseGeometry(std::size_t first, std::size_t end);

  std::vector<std::string> _layerNames{"Default"};
  std::vector<Entry> _entries;
  std::vector<Surroundings> _surroundings;
  bool _isStale = true;
  std::uint64_t _treeVersion = 0;

  Matrix _view;  // from the world to the picture
  DrawList _list;
  DrawList _last;
  bool _isChanged = true;
  std::uint64_t _sceneVersion = 0;
  Vector2 _screenSize;
};

}  // namespace Engine
