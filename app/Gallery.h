#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/scene/Event.h"

namespace Engine {
class RawImage;
}

namespace Wavecrest {

// Shows every page of the gallery: the templates whose names begin with "Gallery" and that fill the screen. Whoever
// adds such a file finds it in the list.
class Gallery : public Component {
 public:
  // Throws when there is none of this name.
  void Open(const std::string& page);
  // To the list, and from there out of it.
  void Back();
  Event<> Left;

 private:
  void Awake() override;
  void FillList();
  void ShowList();
  // Of all pages, for the list. Each runs unseen for a moment; opening one puts it off.
  Sequence TakePictures();
  static void Close(Ref<SceneObject>& part);

  Ref<SceneObject> _list;
  Ref<SceneObject> _page;
  Ref<SceneObject> _back;

  std::vector<std::pair<std::string, Ref<RawImage>>> _pictures;  // by page
  Ref<SceneObject> _studio;
  SequenceHandle _takingPictures;
};

}  // namespace Wavecrest
