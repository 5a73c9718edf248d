/*
 * Turns the scene tree into a flat list of graphics and that list into draw commands. Collect
 * walks the tree when it has changed and gives each graphic an index into _surroundings, a table
 * of nested groups, masks and canvases. UpdateSurroundings then computes alpha, clip and hit
 * testing for that table, and Draw, Shown and GraphicsAt read both. Draw keeps two lists: each
 * graphic remembers its range in the last one, so unchanged ranges can be copied and only the
 * others drawn again. Entries hold raw pointers, so Collect has to run before they are used.
 */
#include "engine/ui/DrawOrder.h"

#include <cstdint>
#include <typeinfo>
#include <unordered_map>

#include "engine/base/Console.h"
#include "engine/base/TypeName.h"
#include "engine/scene/SceneTree.h"
#include "engine/space/SpaceView.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectMask.h"
#include "engine/ui/graphic/Graphic.h"

namespace Engine {

namespace {

// Unknown must stay first: its value 0 is both what a new map entry holds and what RoleOf takes as
// not yet looked up.
enum class DrawRole : std::uint8_t { Unknown, None, Graphic, Canvas, CanvasGroup, RectMask, SpaceView };

// The four typeid tests match the exact class, while the cast also accepts classes derived from
// Graphic.
DrawRole FindRoleOfClass(const Component& component) {
  if (typeid(component) == typeid(Canvas)) return DrawRole::Canvas;
  if (typeid(component) == typeid(CanvasGroup)) return DrawRole::CanvasGroup;
  if (typeid(component) == typeid(RectMask)) return DrawRole::RectMask;
  if (typeid(component) == typeid(SpaceView)) return DrawRole::SpaceView;
  return dynamic_cast<const Graphic*>(&component) != nullptr ? DrawRole::Graphic : DrawRole::None;
}

// Remembers the answer per class, so the cast runs once for each type and not for each component.
DrawRole FindRole(const Component& component) {
  static std::unordered_map<const std::type_info*, DrawRole> known;
  DrawRole& role = known[&typeid(component)];
  if (role == DrawRole::Unknown) role = FindRoleOfClass(component);
  return role;
}

}  // namespace

// Collects the graphics in one tree traversal and sorts them.
class DrawOrder::Collector {
 public:
  explicit Collector(DrawOrder& order) : _order(order) {}

  // A layer of -1 means that no canvas encloses the object yet, so its graphics are left out. The
  // first loop settles layer and surroundings from all components, and the second adds graphics,
  // so a group affects graphics on its own object whatever their component order.
  void Add(const SceneObject& object, int layer, int around) {
    if (!object.IsActive()) return;
    const auto& components = object.Components();
    bool isSpace = false;
    bool isDrawn = false;
    for (const auto& component : components) {
      const DrawRole role = RoleOf(*component);
      if (!component->IsRunning()) {
        if (role == DrawRole::Canvas) return;  // a disabled canvas hides its subtree
        continue;
      }
      if (role == DrawRole::Canvas) {
        const auto& canvas = static_cast<const Canvas&>(*component);
        // A nested canvas without its own sorting stays in the enclosing canvas's layer and adds
        // no surroundings.
        if (layer >= 0 && !canvas.OverridesSorting()) continue;
        // A canvas that overrides sorting also ignores outer masks.
        around = layer < 0 ? Enter({.Outer = around, .Root = &canvas}) : Enter({.Outer = around, .IsUnmasked = true});
        layer = AddLayerOf(canvas);
      } else if (role == DrawRole::CanvasGroup) {
        around = Enter({.Outer = around, .Group = static_cast<const CanvasGroup*>(component.get())});
      } else if (role == DrawRole::SpaceView) {
        isSpace = layer >= 0;
      } else if (role != DrawRole::None) {
        isDrawn = true;
      }
    }
    // Masks are chained separately, because a mask clips the children but not the graphics on its
    // own object.
    int aroundChildren = around;
    for (const auto& component : components) {
      if (!isDrawn) break;
      if (!component->IsRunning()) continue;
      const DrawRole role = RoleOf(*component);
      if (role == DrawRole::RectMask) {
        aroundChildren = Enter({.Outer = aroundChildren, .Mask = static_cast<const RectMask*>(component.get())});
      } else if (role == DrawRole::Graphic && layer >= 0) {
        EntriesOf(layer).push_back({static_cast<Graphic*>(component.get()), around});
      }
    }
    // Children append behind this index, so only they are sorted by depth, and entries already in
    // the layer, including the object's own graphics, keep their place.
    const std::size_t first = isSpace ? EntriesOf(layer).size() : 0;
    for (const auto& child : object.Children()) Add(*child, layer, aroundChildren);
    // The entries are fetched again, since a nested canvas may have grown _layers and moved them.
    if (isSpace) SortByDepth(std::span(EntriesOf(layer)).subspan(first));
  }

  std::vector<Entry> Sorted() {
    // Stable, so layers with equal rank and order stay in tree order. Layers (1,0), (0,5) and
    // (0,0) are drawn as (0,0), (0,5), (1,0).
    std::ranges::stable_sort(_layers, {}, [](const Layer& layer) { return std::pair(layer.Rank, layer.Order); });
    std::vector<Entry> all;
    all.reserve(_order._entries.size() + 64);
    for (const Layer& layer : _layers) all.insert(all.end(), layer.Entries.begin(), layer.Entries.end());
    return all;
  }

  int AddLayer(int rank = 0, int order = 0) {
    _layers.push_back({rank, order, {}});
    _layers.back().Entries.reserve(128);
    return static_cast<int>(_layers.size()) - 1;
  }

 private:
  static DrawRole RoleOf(const Component& component) {
    if (component._drawRole == 0) component._drawRole = static_cast<std::uint8_t>(FindRole(component));
    return static_cast<DrawRole>(component._drawRole);
  }
  // The outer element must already be in the table, so its index is lower than the new one.
  // UpdateSurroundings relies on this to finish in one forward pass.
  int Enter(const Surroundings& around) {
    _order._surroundings.push_back(around);
    return static_cast<int>(_order._surroundings.size()) - 1;
  }
  std::vector<Entry>& EntriesOf(int layer) { return _layers[static_cast<std::size_t>(layer)].Entries; }
  // Sorts by ascending depth, so the smallest is drawn first and ties keep tree order. Each depth
  // is read once, before sorting.
  static void SortByDepth(std::span<Entry> entries) {
    std::vector<std::pair<float, Entry>> sorted;
    for (const Entry& entry : entries) sorted.emplace_back(entry.Shown->Host().Rect().WorldDepth(), entry);
    std::ranges::stable_sort(sorted, {}, &std::pair<float, Entry>::first);
    std::ranges::transform(sorted, entries.begin(), &std::pair<float, Entry>::second);
  }
  int AddLayerOf(const Canvas& canvas) {
    const std::vector<std::string>& names = _order._layerNames;
    auto rank = std::ranges::find(names, canvas.SortingLayer());
    // An unknown layer name falls back to Default. If that is missing too, the rank is the number
    // of names, which sorts behind every named layer.
    if (rank == names.end()) rank = std::ranges::find(names, "Default");
    return AddLayer(static_cast<int>(rank - names.begin()), canvas.SortingOrder());
  }

  DrawOrder& _order;
  std::vector<Layer> _layers;
};

DrawOrder& DrawOrder::Shared() {
  static DrawOrder& shared = *new DrawOrder;  // never destroyed, since static objects may still hold graphics
  return shared;
}

// Both flags are needed: _isStale makes Collect walk the tree, and _isChanged keeps Draw from
// returning before it gets there.
void DrawOrder::MarkStale() {
  _isStale = true;
  _isChanged = true;
}

void DrawOrder::SetLayers(std::vector<std::string> names) {
  _layerNames = std::move(names);
  MarkStale();
}

void DrawOrder::Collect() {
  if (!_isStale && _treeVersion == SceneTree::TreeVersion()) return;
  _isStale = false;
  _treeVersion = SceneTree::TreeVersion();
  // Element 0 stands for having no group, mask or canvas around, and roots start from it.
  _surroundings.assign(1, {});
  Collector collector(*this);
  for (const auto& root : SceneTree::Roots()) collector.Add(*root, -1, 0);
  _entries = collector.Sorted();
}

void DrawOrder::UpdateSurroundings(Vector2 screenSize) {
  const Rect screen{0, 0, screenSize.X, screenSize.Y};
  _surroundings.front().Clip = screen;
  for (Surroundings& around : std::span(_surroundings).subspan(1)) {
    const Surroundings& outer = _surroundings[static_cast<std::size_t>(around.Outer)];
    around.Alpha = outer.Alpha;
    around.TakesHits = outer.TakesHits;
    around.Clip = around.IsUnmasked ? screen : outer.Clip;
    if (around.Root != nullptr) {
      const RectTransform& rect = around.Root->Host().Rect();
      constexpr float Slack = 0.01f;  // pixels; keeps rounding from clipping the screen's last row
      around.Clip = around.Clip.Intersection(_view.Bounds(rect.ToWorld().Bounds(rect.LocalRect())).Grown(Slack));
    }
    if (around.Mask != nullptr) around.Clip = around.Clip.Intersection(_view.Bounds(around.Mask->Area()));
    if (around.Group == nullptr) continue;
    const bool standsAlone = around.Group->IgnoresParentGroups();
    around.Alpha = around.Group->Alpha() * (standsAlone ? 1 : outer.Alpha);
    around.TakesHits = around.Group->BlocksRaycasts() && (standsAlone || outer.TakesHits);
  }
}

// Compares everything recorded by Redraw, since a moved, faded or newly clipped graphic needs new
// geometry even if it was not marked itself.
bool DrawOrder::IsUnchanged(const Graphic& graphic, const Surroundings& around) const {
  const Graphic::Drawn& drawn = graphic._drawn;
  return !graphic._isChanged && drawn.Version == graphic.Host().Rect().Version() && drawn.Alpha == around.Alpha &&
         drawn.Clip == around.Clip;
}

bool DrawOrder::Draw(Vector2 screenSize) {
  if (!_isChanged && _sceneVersion == SceneTree::Version() && _screenSize == screenSize) return false;
  // Cleared before drawing, so a change marked while graphics draw survives until the next call.
  _isChanged = false;
  _screenSize = screenSize;
  Collect();
  UpdateSurroundings(screenSize);

  // After the swap, _last holds the previous frame, which the marks in each graphic still refer
  // to.
  std::swap(_list, _last);
  _list.Clear();
  std::size_t first = 0;  // start of the current run of unchanged, contiguous entries
  // Unchanged entries extend the run [first, i) while they were also neighbours in the old list.
  // With A, C and D unchanged and B changed, i = 1 copies A and redraws B, then C and D form a run
  // that is copied after the loop.
  for (std::size_t i = 0; i < _entries.size(); ++i) {
    Graphic& graphic = *_entries[i].Shown;
    const Surroundings& around = _surroundings[static_cast<std::size_t>(_entries[i].Around)];
    const bool isUnchanged = IsUnchanged(graphic, around);
    if (isUnchanged && (i == first || _entries[i - 1].Shown->_drawn.End == graphic._drawn.Begin)) continue;
    ReuseGeometry(first, i);
    first = i;
    if (isUnchanged) continue;
    Redraw(graphic, around);
    first = i + 1;
  }

  // The old list can be kept as it is if a single run covers it from start to end. If the first
  // graphic was removed, the run begins later and has to be copied.
  const auto isWhole = [&] {
    if (first > 0 || _entries.empty()) return _entries.empty() && _last.IsEmpty();
    return _entries.front().Shown->_drawn.Begin == DrawList::Mark{} && _entries.back().Shown->_drawn.End == _last.End();
  };
  const bool isSame = isWhole();
  if (isSame) {
    // Nothing was copied or drawn in this case, so the marks still fit the old list.
    std::swap(_list, _last);
  } else {
    ReuseGeometry(first, _entries.size());
  }
  // Read the version last, because drawing may move objects that update their position lazily.
  _sceneVersion = SceneTree::Version();
  return !isSame;
}

void DrawOrder::ReuseGeometry(std::size_t first, std::size_t end) {
  if (first == end) return;
  // Both marks are copied by value, because the loop below changes the first entry's own mark. If
  // the run moves from vertex 40 to 52, a mark at 44 becomes 56.
  const DrawList::Mark from = _entries[first].Shown->_drawn.Begin;
  const DrawList::Mark now = _list.End();
  _list.AppendPart(_last, from, _entries[end - 1].Shown->_drawn.End);
  const auto move = [&](DrawList::Mark& mark) {
    mark = {mark.Vertex - from.Vertex + now.Vertex, mark.Index - from.Index + now.Index};
  };
  for (std::size_t i = first; i < end; ++i) {
    move(_entries[i].Shown->_drawn.Begin);
    move(_entries[i].Shown->_drawn.End);
  }
}

void DrawOrder::Redraw(Graphic& graphic, const Surroundings& around) {
  const RectTransform& rect = graphic.Host().Rect();
  Graphic::Drawn& drawn = graphic._drawn;
  // Records the state that IsUnchanged will compare with. The end mark is filled in last, even if
  // nothing is drawn, so the graphic can still join a run.
  drawn = {rect.Version(), around.Alpha, around.Clip, _list.End(), {}};
  graphic._isChanged = false;  // cleared first, since Draw may set it again

  const Paint paint{graphic.Tint().WithAlpha(graphic.Tint().A * around.Alpha), graphic._blend, graphic._isGrey};
  _list.PushClip(around.Clip);
  const Matrix transform = _view * rect.ToWorld();
  if (paint.Tint.A > 0 && _list.Shows(transform.Bounds(graphic.DrawnArea()))) {
    _list.SetTransform(transform);
    // An exception costs only this graphic: it is logged, the clip is popped and the following
    // entries are drawn.
    try {
      graphic.Draw(_list, paint);
    } catch (...) {
      Console::WriteException(ShortTypeName(typeid(graphic)), graphic.ScenePath());
    }
  }
  _list.PopClip();
  drawn.End = _list.End();
}

const DrawList& DrawOrder::DrawAlone(const SceneObject& object, Vector2 size) {
  const RectTransform& rect = object.Rect();
  const Vector2 own = rect.Size();
  // Read from right to left: world to local, lower left corner to the origin, then scaled. A
  // rectangle of 200 x 100 drawn at 400 x 400 is scaled by 2 and 4.
  _view = Matrix::Scale(Vector2{size.X / own.X, size.Y / own.Y}) * Matrix::Move(-rect.LocalRect().LowerLeft()) *
          rect.ToWorld().Inverse();
  _surroundings.assign(1, {});
  Collector collector(*this);
  // Starting in a layer of its own lets graphics be collected without a canvas above them. Nothing
  // clears _list here, which is why the instance must be fresh.
  collector.AddLayer();
  collector.Add(object, 0, 0);
  _entries = collector.Sorted();
  UpdateSurroundings(size);
  for (const Entry& entry : _entries) {
    Redraw(*entry.Shown, _surroundings[static_cast<std::size_t>(entry.Around)]);
    entry.Shown->MarkChanged();  // its cached range no longer refers to the screen's list
  }
  return _list;
}

// Leaves _isChanged and the draw list alone, so a pending redraw is still done by the next Draw.
std::vector<DrawOrder::ShownGraphic> DrawOrder::Shown(Vector2 screenSize) {
  Collect();
  UpdateSurroundings(screenSize);
  std::vector<ShownGraphic> shown;
  for (const Entry& entry : _entries) {
    const Surroundings& around = _surroundings[static_cast<std::size_t>(entry.Around)];
    if (around.Alpha > 0) shown.push_back({entry.Shown, around.Clip, around.TakesHits});
  }
  return shown;
}

std::vector<Graphic*> DrawOrder::GraphicsAt(Vector2 screenPoint, Vector2 screenSize) {
  Collect();
  UpdateSurroundings(screenSize);
  std::vector<Graphic*> hits;
  // Walks backwards, since what is drawn last lies on top. Alpha plays no part in the test.
  for (auto entry = _entries.rbegin(); entry != _entries.rend(); ++entry) {
    const Graphic& graphic = *entry->Shown;
    const Surroundings& around = _surroundings[static_cast<std::size_t>(entry->Around)];
    if (!graphic.IsRaycastTarget() || !around.TakesHits || !around.Clip.Contains(screenPoint)) continue;
    const Matrix& transform = graphic.Host().Rect().ToWorld();
    const bool isVisible = transform.Area() != 0;  // something scaled to zero would otherwise be hit everywhere
    if (isVisible && graphic.Touches(transform.Inverse().Point(screenPoint))) hits.push_back(entry->Shown);
  }
  return hits;
}

}  // namespace Engine
