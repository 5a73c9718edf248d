#pragma once

#include <string>

#include "engine/scene/Component.h"

namespace Wavecrest {

// Shows every page of the gallery: the templates whose names begin with "Gallery" and that fill the screen. Whoever
// adds such a file finds it in the list.
class Gallery : public Component {
 public:
  void Open(const std::string& page);
  // To the list, and from there out of the game.
  void Back();

 private:
  void Awake() override;
  void List();

  Ref<SceneObject> _list;
  Ref<SceneObject> _page;
  Ref<SceneObject> _back;
};

}  // namespace Wavecrest
