#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Component.h"

namespace Parts {

// A part of an inbox message. The class tells its kind.
struct MessageConfig {
  explicit MessageConfig(std::string key) : Key(std::move(key)) {}
  virtual ~MessageConfig() = default;

  const std::string Key;
};

// `Key` is rich text, in which web addresses are links.
struct TextMessageConfig : MessageConfig {
  using MessageConfig::MessageConfig;
};

// `Key` names a file of the catalogue, or is its id.
struct FileMessageConfig : MessageConfig {
  FileMessageConfig(std::string key, std::string url) : MessageConfig(std::move(key)), Url(std::move(url)) {}

  const std::string Url;  // opened by a tap; may be empty
};

using MessageConfigPtr = std::shared_ptr<const MessageConfig>;

// A kind of media that message texts may contain.
class MediaMessage : public Component {
 public:
  // Returns null if the marker is of another kind.
  virtual MessageConfigPtr GetMessageBlock(std::string_view message) const = 0;
};

// A picture, with or without a link: "[file=harbour.png]", "[file=harbour.png|url=https://example.com/news]".
class ImageMediaMessage : public MediaMessage {
 public:
  // Both results are empty if the text contains no picture.
  static void FormatImageName(std::string_view text, std::string& image, std::string& url);

  MessageConfigPtr GetMessageBlock(std::string_view message) const override;
};

// Splits the text of an inbox message at its media markers.
class MessageFormatter {
 public:
  explicit MessageFormatter(std::vector<Ref<MediaMessage>> supportedMedia)
      : _supportedMedia(std::move(supportedMedia)) {}

  std::vector<MessageConfigPtr> FormatMessage(std::string_view message) const;
  static std::vector<std::string> GetImages(std::string_view message);  // their file names

 private:
  std::vector<Ref<MediaMessage>> _supportedMedia;
};

}  // namespace Parts
