/*
 * Turns the raw text of a message into an ordered list of text and media parts. `FormatMessage`
 * finds the markers, sends the text between them through `FormatText`, which also marks web
 * addresses, and offers each marker to the supported media kinds. `GetImages` takes a shorter path
 * and collects only the picture names. Both ways read a picture marker through `FormatImageName`.
 */
#include "game/seasons/messages/MessageFormatter.h"

#include "engine/base/Format.h"
#include "engine/base/Type.h"
#include "framework/core/util/Regex.h"
#include "framework/core/util/WebAddress.h"

namespace Parts {

TYPE(MediaMessage, Component) {}
TYPE(ImageMediaMessage, MediaMessage) {}

namespace {

// No media kind handles markers of the second form, so they are left out.
constexpr std::string_view MEDIA_PATTERN = R"(\[(file=.*?|hero.*)\])";
// Narrower than the media pattern, so that `GetImages` adds no entry for a marker that is not a
// file.
constexpr std::string_view IMAGE_PATTERN = R"(\[file=.*?\])";
// The link is optional. The asset name allows letters, digits, "_", "-" and "." only, so a marker
// with a space in its name does not match.
constexpr std::string_view ImageRegex = R"(\[file=(?<asset>[a-zA-Z0-9_\-.]+)(\|url=(?<url>https?://[^\]\s"]+))?\])";
constexpr std::string_view LinkColor = "0000ff";

// Copies the text piece by piece: the stretch before an address, then the address wrapped in tags,
// and at the end whatever is left. With no address, `copied` stays 0 and the whole text comes back
// unchanged.
std::string MarkLinks(std::string_view text) {
  // An address after a quotation mark is already part of a link.
  static const Regex addresses(R"((?<!"))" + std::string(WebAddressPattern));
  std::string marked;
  std::size_t copied = 0;
  for (const RegexMatch& address : addresses.Matches(text)) {
    marked += text.substr(copied, address.Start() - copied);
    marked += Format("<link=\"{0}\"><color=#{1}><u>{0}</u></color></link>", address.Text(), LinkColor);
    copied = address.End();
  }
  return marked + std::string(text.substr(copied));
}

// Drops the line breaks that separate the text from the media around it.
std::string FormatText(std::string_view text) {
  // Takes one break from each end and no more: "\n\nHi\n" becomes "\nHi". A lone "\n" is empty
  // after the first step, so the second finds nothing to remove.
  if (text.starts_with('\n')) text.remove_prefix(1);
  if (text.ends_with('\n')) text.remove_suffix(1);
  return MarkLinks(text);
}

}  // namespace

void ImageMediaMessage::FormatImageName(std::string_view text, std::string& image, std::string& url) {
  static const Regex picture(ImageRegex);
  const auto found = picture.Match(text);
  image = found ? found->FindGroupValue("asset") : "";
  url = found ? found->FindGroupValue("url") : "";
}

MessageConfigPtr ImageMediaMessage::GetMessageBlock(std::string_view message) const {
  // Null tells `FormatMessage` to try the next kind, so this test must come before a block is
  // made.
  if (message.find("[file=") == message.npos) return nullptr;
  std::string image, url;
  FormatImageName(message, image, url);
  return std::make_shared<FileMessageConfig>(image, url);
}

std::vector<MessageConfigPtr> MessageFormatter::FormatMessage(std::string_view message) const {
  static const Regex media(MEDIA_PATTERN);
  std::vector<MessageConfigPtr> parts;
  if (message.empty()) return parts;
  const std::vector<RegexMatch> markers = media.Matches(message);
  if (markers.empty()) return {std::make_shared<TextMessageConfig>(FormatText(message))};

  // Adjacent markers, or markers with just a line break between them, would otherwise leave empty
  // text parts.
  const auto addText = [&](std::string_view text) {
    std::string formatted = FormatText(text);
    if (!formatted.empty()) parts.push_back(std::make_shared<TextMessageConfig>(std::move(formatted)));
  };
  std::size_t textStart = 0;
  // For "Hi\n[file=a.png]\nBye" the marker spans 3 to 15. The loop adds "Hi" and the picture
  // "a.png", and the call after it adds "Bye".
  for (const RegexMatch& marker : markers) {
    addText(message.substr(textStart, marker.Start() - textStart));
    textStart = marker.End();
    // The first kind that returns a block wins, so the order of the list matters. A marker that no
    // kind accepts disappears, and the texts on its two sides stay separate parts.
    for (const Ref<MediaMessage>& kind : _supportedMedia) {
      const MessageConfigPtr block = kind ? kind->GetMessageBlock(marker.Text()) : nullptr;
      if (!block) continue;
      parts.push_back(block);
      break;
    }
  }
  addText(message.substr(textStart));
  return parts;
}

std::vector<std::string> MessageFormatter::GetImages(std::string_view message) {
  static const Regex images(IMAGE_PATTERN);
  std::vector<std::string> names;
  for (const RegexMatch& marker : images.Matches(message)) {
    std::string url;
    // The name is written straight into the new list entry. Repeated pictures are listed
    // repeatedly, in the order of the text.
    ImageMediaMessage::FormatImageName(marker.Text(), names.emplace_back(), url);
  }
  return names;
}

}  // namespace Parts
