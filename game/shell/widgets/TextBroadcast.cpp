#include "engine/base/Type.h"
#include "engine/ui/graphic/Label.h"

namespace Zemlo {

// Can be used in place of a label, and passes its text on to several labels. It shows nothing itself.
class TextBroadcast : public Label {
 public:
  bool Touches(Vector2) const override { return false; }
  float PreferredWidth() const override { return Unset; }
  float PreferredHeight() const override { return Unset; }

 private:
  friend struct TextBroadcastType;

  void Draw(DrawList&, const Paint&) override {}
  Rect DrawnArea() const override { return {}; }
  void OnEnable() override {}
  void OnDisable() override {}

  void OnFieldsChanged() override {
    if (std::exchange(_sentText, Text()) == Text()) return;
    for (const Ref<Label>& label : _texts) {
      if (label) label->SetText(Text());
    }
  }

  std::vector<Ref<Label>> _texts;
  std::string _sentText;
};

TYPE(TextBroadcast, Label) {
  Field("_texts", &TextBroadcast::_texts);
}

}  // namespace Zemlo
