/*
 * Turns a chat message into markup for display, with colored member names, clickable addresses and
 * the wording for a gender. FormatMessage runs the steps in a fixed order: it escapes the text,
 * then marks names, then links, then picks gender forms. Each step takes the markup of the one
 * before and copies what it does not recognise. The steps are static and share no state, and the
 * colors come from the component's settings.
 */
#include "game/chat/logic/MessageFormatter.h"

#include "engine/base/Format.h"
#include "engine/text/RichText.h"
#include "framework/core/ServiceLocator.h"
#include "framework/core/util/Regex.h"
#include "framework/core/util/WebAddress.h"
#include "framework/ui/base/TextSetter.h"
#include "game/config/StaticData.h"
#include "game/config/settings/StaticGameSettings.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/model/guilds/Guilds.h"
#include "game/shell/utils/GameSettingsAccess.h"

namespace Zemlo {

TYPE(MessageFormatterSettings, void) {
  Field("UserNamesColor", &MessageFormatterSettings::UserNamesColor);
  Field("LinksColor", &MessageFormatterSettings::LinksColor);
}
TYPE(MessageFormatter, Component) {
  Field("_formatterSettings", &MessageFormatter::_formatterSettings);
}

namespace {

// The names as they stand in escaped text, in the order in which they are tried.
std::vector<std::string> MemberNames(std::int64_t guildId) {
  // An unknown guild or one without a member list gives no names, so each '@' stays plain text.
  const auto guild = GetOrDefault(Live().Guilds, guildId);
  std::vector<std::string> names;
  if (!guild || !guild->Members) return names;
  for (const auto& member : guild->Members->GetMembers(false)) {
    // An empty name must not get in: every text starts with it, so it would match after any '@'.
    if (std::string name = member->Name(); !name.empty()) names.push_back(RichText::Escape(name));
  }
  return names;
}

}  // namespace

void MessageFormatter::Awake() {
  Services::Core()->AddSceneService<IMessageFormatter>(this);
}

std::string MessageFormatter::FormatMessage(std::string_view chatMessage, std::int64_t myGuildId,
                                            std::optional<PlayerGender> gender) const {
  // Must come first. Later it would escape the tags that the other steps insert, and the member
  // names are compared in their escaped form.
  std::string markup = RichText::Escape(chatMessage);
  markup = FormatUserNames(markup, myGuildId, _formatterSettings.UserNamesColor);
  markup = FormatUrlLinks(markup, _formatterSettings.LinksColor);
  return gender ? FormatGenderForms(markup, *gender) : markup;
}

std::string MessageFormatter::FormatUserNames(std::string_view markup, std::int64_t myGuildId, const Color& color) {
  std::size_t at = markup.find('@');
  // Spares most messages the work of building the name list.
  if (at == markup.npos) return std::string(markup);
  const std::vector<std::string> names = MemberNames(myGuildId);
  const std::string opening = "<b><color=#" + ToHex(color, false) + ">@";
  std::string formatted;
  while (at != markup.npos) {
    formatted += markup.substr(0, at);
    markup.remove_prefix(at + 1);
    const auto name = std::ranges::find_if(names, [&](const std::string& one) { return markup.starts_with(one); });
    if (name == names.end()) {
      // The '@' was already cut from the markup, so it is put back when no name follows.
      formatted += '@';
    } else {
      formatted += opening + IsolatedText(*name) + "</color></b>";
      // The search goes on behind the name, so an '@' within the name does not start another
      // mention.
      markup.remove_prefix(name->size());
    }
    at = markup.find('@');
  }
  return formatted.append(markup);
}

std::string MessageFormatter::FormatUrlLinks(std::string_view markup, const Color& color) {
  // An address after a quotation mark is already part of a tag.
  static const Regex HttpRegex(R"((*UCP)(?<!"))" + std::string(WebAddressPattern));
  constexpr std::size_t MaxLinkLength = 240;  // in bytes; labels ignore longer tags
  if (markup.find("://") == markup.npos) return std::string(markup);
  const std::string tint = ToHex(color, false);
  std::string formatted;
  std::size_t done = 0;
  for (const RegexMatch& match : HttpRegex.Matches(markup)) {
    // Nothing is copied and `done` stays where it is, so the long address ends up as plain text in
    // the next piece or in the tail.
    if (match.Text().size() > MaxLinkLength) continue;
    formatted += markup.substr(done, match.Start() - done);
    formatted += Format("<link=\"{0}\"><color=#{1}><u>{0}</u></color></link>", match.Text(), tint);
    done = match.End();
  }
  return formatted.append(markup.substr(done));
}

std::string MessageFormatter::FormatGenderForms(std::string_view markup, PlayerGender gender) {
  constexpr std::string_view Opening = "[gender:";
  std::string formatted;
  const bool isEnabled = IsSettingOn(&StaticGameSettings::EnableSmartFormatter);
  // With the setting off the loop does not run and the markup is returned unchanged. Each pass
  // cuts off what it has handled, so `begin` counts from the start of the remaining text.
  for (std::size_t begin = 0; isEnabled && (begin = markup.find(Opening)) != markup.npos;) {
    const std::size_t end = markup.find(']', begin);
    // An opening without a closing bracket ends the search, and the rest is appended as it is.
    if (end == markup.npos) break;
    std::string_view forms = markup.substr(begin + Opening.size(), end - begin - Opening.size());
    const std::size_t bar = forms.find('|');
    formatted += markup.substr(0, begin);
    if (gender == PlayerGender::Male) {
      // Takes the text before the first bar, or all of it if there is no bar: "[gender:he|she]"
      // gives "he".
      formatted += forms.substr(0, bar);
    } else if (bar != forms.npos) {
      forms.remove_prefix(bar + 1);
      // Takes the second form and ignores further ones: "he|she|they" gives "she".
      formatted += forms.substr(0, forms.find('|'));
    } else {
      // Without a second form the placeholder is kept as written.
      formatted += markup.substr(begin, end + 1 - begin);
    }
    markup.remove_prefix(end + 1);
  }
  return formatted.append(markup);
}

std::string MessageFormatter::ToHex(const Color& color, bool includeAlpha) {
  // Leaves out the first character of the color's text, since callers write the '#' themselves.
  std::string hex = color.ToText().substr(1, includeAlpha ? 8 : 6);
  std::ranges::transform(hex, hex.begin(), [](char digit) { return static_cast<char>(std::tolower(digit)); });
  return hex;
}

}  // namespace Zemlo
