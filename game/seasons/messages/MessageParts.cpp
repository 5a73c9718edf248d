/*
 * Shows the parts that the formatter produced. A view is first asked through `CanHandle` whether
 * it fits a part, and `Setup` then fills it. Text goes straight into a label, while a file is
 * resolved to an asset id and loaded as a template or a picture, with the loader reporting back
 * later through `onLoaded`.
 */
#include "game/seasons/messages/MessageParts.h"

#include <charconv>

#include "engine/app/SystemLinks.h"
#include "engine/controls/Button.h"
#include "engine/ui/graphic/Label.h"
#include "game/seasons/messages/SocialInfoController.h"
#include "parts/core/controller/PartsContainer.h"

namespace Zemlo {

TYPE(MessagePart, Component) {}
TYPE(TextMessagePart, MessagePart) {
  Field("_text", &TextMessagePart::_text);
}
TYPE(MessageBundleLoader, ObjectLoader) {}
TYPE(AssetBundleMessagePart, MessagePart) {
  Field("_loader", &AssetBundleMessagePart::_loader);
  Field("_image", &AssetBundleMessagePart::_image);
  Field("_button", &AssetBundleMessagePart::_button).Optional();
  Field("_duplicate", &AssetBundleMessagePart::_duplicate).Optional();
  Handler("OpenUrl", &AssetBundleMessagePart::OpenUrl);
}

// Compares the exact class, so a new class derived from `TextMessageConfig` would need a view of
// its own or a wider test here.
bool TextMessagePart::CanHandle(const MessageConfig& config) const {
  return typeid(config) == typeid(TextMessageConfig);
}

void TextMessagePart::Setup(const MessageConfigPtr& config, OnLoaded onLoaded) {
  _text->SetText(config->Key);
  // Text needs no loading, so the callback runs before `Setup` returns.
  if (onLoaded) onLoaded();
}

// Reads the leading digits of the key: "4711" gives 4711, while "harbour.png" leaves the id at 0.
std::uint64_t MessageBundleLoader::GetFileId(const FileMessageConfig& config) const {
  std::uint64_t id = 0;
  std::from_chars(config.Key.data(), config.Key.data() + config.Key.size(), id);
  return id;
}

bool AssetBundleMessagePart::CanHandle(const MessageConfig& config) const {
  return typeid(config) == typeid(FileMessageConfig);
}

// Both `Setup` methods share this one loader. It takes `_loader` and `_image` as they are at the
// first call.
ResourceLoader<const FileMessageConfig, Component>& AssetBundleMessagePart::Loader() {
  if (!_resourceLoader) {
    _resourceLoader =
        std::make_unique<ResourceLoader<const FileMessageConfig, Component>>(_loader, _image, this, nullptr);
  }
  return *_resourceLoader;
}

void AssetBundleMessagePart::Setup(const MessageConfigPtr& config, OnLoaded onLoaded) {
  // The cast shares ownership with `config`, so the file can be handed on to the loader. A part of
  // another class changes nothing and gets no callback.
  const auto file = std::dynamic_pointer_cast<const FileMessageConfig>(config);
  if (!file) return;
  SetUrl(file->Url);
  const auto* controller = PartsContainer::Get<SocialInfoController>();
  const std::uint64_t id = file->Key.empty() || controller == nullptr ? 0 : controller->GetAssetId(*file);
  // The loader may deliver a template or a sprite. Both callbacks end in the same `onLoaded`, so
  // the caller need not know which it was.
  const auto onTemplate = [onLoaded](Component&) {
    if (onLoaded) onLoaded();
  };
  const auto onSprite = [onLoaded](const std::shared_ptr<Sprite>&) {
    if (onLoaded) onLoaded();
  };
  Loader().LoadResourceAsync(id, onTemplate, file, onSprite);
}

void AssetBundleMessagePart::Setup(std::uint64_t assetId, OnLoaded onLoaded) {
  // Clears the link of an earlier part, which would otherwise stay on a reused view.
  SetUrl("");
  const auto onSprite = [onLoaded](const std::shared_ptr<Sprite>&) {
    if (onLoaded) onLoaded();
  };
  Loader().LoadResourceAsync(assetId, onSprite);
  // The copy gets an empty callback, so `onLoaded` speaks for this view's picture alone. The copy
  // passes the id on to its own duplicate, so a chain of them must not form a circle.
  if (_duplicate) _duplicate->Setup(assetId, {});
}

void AssetBundleMessagePart::SetUrl(const std::string& url) {
  _url = url;
  if (_button) _button->SetInteractable(!url.empty());
}

void AssetBundleMessagePart::OpenUrl() {
  if (!_url.empty()) SystemLinks::Open(_url);
}

}  // namespace Zemlo
