#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "framework/assets/views/ObjectLoader.h"
#include "framework/assets/views/ResourceLoader.h"
#include "game/seasons/messages/MessageFormatter.h"

namespace Engine {
class Button;
class Label;
}  // namespace Engine

namespace Zemlo {

// Shows one part of a message's text.
class MessagePart : public Component {
 public:
  using OnLoaded = std::function<void()>;  // may be empty

  virtual bool CanHandle(const MessageConfig& config) const = 0;
  virtual void Setup(const MessageConfigPtr& config, OnLoaded onLoaded) = 0;
};

class TextMessagePart : public MessagePart {
 public:
  bool CanHandle(const MessageConfig& config) const override;
  void Setup(const MessageConfigPtr& config, OnLoaded onLoaded) override;

 private:
  friend struct TextMessagePartType;

  Ref<Label> _text;
};

// Creates the template that a message names by its file id.
class MessageBundleLoader : public BundleLoader<const FileMessageConfig, Component> {
 protected:
  std::uint64_t GetFileId(const FileMessageConfig& config) const override;
  void SetupBundle(const std::shared_ptr<const FileMessageConfig>&, Component&) override {}
};

// A picture or a template, which a tap may lead on to a web page.
class AssetBundleMessagePart : public MessagePart {
 public:
  bool CanHandle(const MessageConfig& config) const override;
  void Setup(const MessageConfigPtr& config, OnLoaded onLoaded) override;
  void Setup(std::uint64_t assetId, OnLoaded onLoaded);  // a picture without a link
  void OpenUrl();

 private:
  friend struct AssetBundleMessagePartType;

  ResourceLoader<const FileMessageConfig, Component>& Loader();
  void SetUrl(const std::string& url);

  Ref<MessageBundleLoader> _loader;
  Ref<AssetImageLoaderHalvik> _image;
  Ref<Button> _button;
  Ref<AssetBundleMessagePart> _duplicate;  // shows the same picture

  std::string _url;
  std::unique_ptr<ResourceLoader<const FileMessageConfig, Component>> _resourceLoader;  // created on first use
};

}  // namespace Zemlo
