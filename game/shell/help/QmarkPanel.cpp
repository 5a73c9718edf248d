/*
 * Opens a help panel for a tag and fills it with paragraphs and pictures. A click on a Qmark
 * passes its tag in the config, Setup stores it, and Refresh translates it, splits the text into
 * parts and builds one slot for each. Picture slots then ask the image service for their sprite
 * and show a loading state until it answers. Because the tag is kept, Refresh can run again for
 * another language without a new config.
 */
#include "engine/ui/graphic/Image.h"
#include "engine/ui/graphic/Label.h"
#include "framework/core/FindService.h"
#include "framework/ui/base/WhileAlive.h"
#include "framework/ui/lists/slots/SlotsWithDifferentTemplates.h"
#include "framework/ui/switches/MultiSwitch.h"
#include "framework/ui/text/ILocalization.h"
#include "game/flow/GameServices.h"
#include "game/flow/RefreshedOn.h"
#include "game/shell/contracts/configs/QmarkPanelConfig.h"
#include "game/shell/help/GuideMessageFormatter.h"
#include "game/shell/help/Qmark.h"
#include "game/shell/help/QmarkMessageImages.h"
#include "game/shell/panels/GamePanel.h"
#include "game/shell/panels/PanelsManager.h"

// The help panel and the question-mark buttons that open it.

namespace Zemlo {

void Qmark::OnClick() {
  PanelsManager::Show(PanelType::QmarkPanel, std::make_shared<QmarkPanelConfig>(_tag));
}

TYPE(Qmark, Component) {
  Field("_tag", &Qmark::_tag);
  Handler("SetupTag", &Qmark::SetupTag);
  Handler("OnClick", &Qmark::OnClick);
}

// A picture between the paragraphs of a help text.
class QmarkMessageImage : public Component {
 public:
  void Setup(const std::string& imageName) {
    // Has to come before GetGraphic, which may run the callback at once for a cached picture or a
    // refused name; set afterwards, the loading state would stay on.
    SetStateSafe(_loading, true);
    auto* images = FindService<QmarkMessageImages>();
    if (images == nullptr) return;
    // The callback uses this component and may come much later, as pictures load one at a time, so
    // WhileAlive ties it to the component's life.
    images->GetGraphic(imageName, _image.Get(), WhileAlive(this, [this](const std::shared_ptr<Sprite>& sprite) {
                         SetStateSafe(_loading, false);
                         _image->SetEnabled(sprite != nullptr);  // takes no room without a picture
                       }));
  }

 private:
  friend struct QmarkMessageImageType;

  Ref<MultiSwitch> _loading;
  Ref<Image> _image;
};

TYPE(QmarkMessageImage, Component) {
  Field("_loading", &QmarkMessageImage::_loading);
  Field("_image", &QmarkMessageImage::_image);
}

class QmarkPanel : public RefreshedAfter<GamePanel, LocalizationChangedEvent> {
 public:
  void Setup(const PanelConfigPtr& config, int tabIndex) override {
    GamePanel::Setup(config, tabIndex);
    const auto* own = dynamic_cast<const QmarkPanelConfig*>(config.get());
    // A config of another type leaves the tag empty.
    _tag = own == nullptr ? "" : own->Tag;
    Refresh();
  }
  void Refresh() override;

 private:
  friend struct QmarkPanelType;

  Ref<SlotsWithDifferentTemplates> _content;
  Ref<Label> _textTemplate;
  Ref<QmarkMessageImage> _imageTemplate;

  std::string _tag;
};

TYPE(QmarkPanel, GamePanel) {
  Field("_content", &QmarkPanel::_content);
  Field("_textTemplate", &QmarkPanel::_textTemplate);
  Field("_imageTemplate", &QmarkPanel::_imageTemplate);
}

void QmarkPanel::Refresh() {
  std::string text;
  // Without a translation the text is cleared, which gives no parts and so an empty panel.
  if (!GameServices::Localization()->TryTranslate(text, _tag)) text.clear();
  const std::vector<GuideMessageConfig> parts = GuideMessageFormatter::FormatMessage(text);
  // Works for both kinds of part because each has a Key: the paragraph itself or the picture's
  // name.
  const auto keyOf = [&](int index) {
    return std::visit([](const auto& part) { return part.Key; }, parts[static_cast<std::size_t>(index)]);
  };
  _content->RebuildSlots<Component>(
      static_cast<int>(parts.size()),
      [&](Component& slot, int index) {
        // The slot's class tells which template it came from, so just one of the two casts
        // succeeds.
        if (auto* label = dynamic_cast<Label*>(&slot)) label->SetText(keyOf(index));
        if (auto* image = dynamic_cast<QmarkMessageImage*>(&slot)) image->Setup(keyOf(index));
      },
      [&](int index) -> Component* {
        // Picks the template by the kind of part at this index. The help text "Roll the
        // dice.\n[file=dice.png]" gives a label for index 0 and a picture for index 1.
        if (std::holds_alternative<GuideMessageTextConfig>(parts[static_cast<std::size_t>(index)])) {
          return _textTemplate.Get();
        }
        return _imageTemplate.Get();
      });
}

}  // namespace Zemlo
