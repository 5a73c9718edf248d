#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/scene/Component.h"

namespace Engine {
class Image;
class Label;
class Sprite;
}  // namespace Engine

namespace Halvik {

struct InfinityGridElement;

// A row, a card or a line of the gallery's lists.
class GalleryRow : public Component {
 public:
  void Show(int index);

 private:
  friend struct GalleryRowType;

  Ref<Label> _name;
  Ref<Label> _place;
  Ref<Image> _picture;
};
class GalleryAnswer : public GalleryRow {};

// Fills the list or tabs view on its object with sample rows.
class GalleryRows : public Component {
 public:
  void Fill(int count);

 protected:
  void Start() override { Fill(_count); }

 private:
  friend struct GalleryRowsType;
  void Add() { Fill(_count + 1); }
  void Remove() { Fill(_count - 1); }
  void OnSetupSlot(const InfinityGridElement& element);

  int _count = 0;
  std::vector<Ref<GalleryRow>> _templates;  // used in rotation by multi-template lists
};

}  // namespace Halvik
