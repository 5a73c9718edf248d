/*
 * Turns a tag or a format string, together with parameters, into the text of a label. Parameters
 * become strings when they are set and stay in _parameters, so a language change can translate the
 * tag again and show them without the caller. SetupInitial, run by Awake and by the language
 * event, refreshes the format, while SetParameters replaces the parameters; both end in Show or
 * Write. IsolatedText and PlayerText prepare player input before it is passed in as a parameter.
 */
#include "framework/ui/base/TextSetter.h"

#include <unicode/uchar.h>

#include "engine/base/Type.h"
#include "engine/base/Utf8.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/RichText.h"
#include "engine/ui/graphic/Label.h"
#include "framework/core/FindService.h"
#include "framework/core/util/Converter.h"
#include "framework/core/util/StringUtils.h"
#include "framework/ui/text/SmartStringsFormatter.h"

namespace Halvik {

ENUM(TextFormatting, None, NumberWithSymbols, NumberWithSymbolsSigned, LongNumber, LongNumberSigned);

TYPE(TextSetter, Component) {
  Field("_translationTag", &TextSetter::_translationTag);
  Field("_textFormat", &TextSetter::_textFormat);
  Field("_formatting", &TextSetter::_formatting);
  Field("_label", &TextSetter::_label).OrOnSameObject();
  // SetText is a template and has no single address to register, so SetOne takes its place.
  Handler("SetText", &TextSetter::SetOne);
}

namespace {

std::string FormatParameter(const FormatArgument& parameter, TextFormatting formatting) {
  if (formatting == TextFormatting::None) return TextOf(parameter);
  const auto number = Converter::TryConvert<std::int64_t>(parameter);
  // Names and other texts pass through a numeric format unchanged.
  if (!number) return TextOf(parameter);
  switch (formatting) {
    case TextFormatting::LongNumber:
      return StringUtils::FormatLongNumber(*number);
    case TextFormatting::LongNumberSigned:
      return StringUtils::FormatLongNumber(*number, true);
    case TextFormatting::NumberWithSymbolsSigned:
      // Only numbers above zero get the plus, so 0 stays without a sign.
      return (*number > 0 ? "+" : "") + StringUtils::FormatBigNumberWithSymbols(*number);
    default:
      return StringUtils::FormatBigNumberWithSymbols(*number);
  }
}

bool HasRightToLeft(std::string_view text) {
  for (std::size_t at = 0; at < text.size();) {
    const UCharDirection direction = u_charDirection(static_cast<UChar32>(Utf8::Next(text, at)));
    if (direction == U_RIGHT_TO_LEFT || direction == U_RIGHT_TO_LEFT_ARABIC) return true;
  }
  return false;
}

// Removes the characters that force a direction on what follows, or that would end the isolation of a name.
std::string WithoutDirectionControls(std::string_view text) {
  std::string kept;
  for (std::size_t at = 0; at < text.size();) {
    const std::size_t begin = at;
    const auto character = Utf8::Next(text, at);
    const bool isControl = (character >= 0x202A && character <= 0x202E) || (character >= 0x2066 && character <= 0x2069);
    if (!isControl) kept += text.substr(begin, at - begin);
  }
  return kept;
}

bool WantsParameters(std::string_view format) {
  return format.find("{0}") != format.npos || SmartStringsFormatter::ContainsSmartFormat(format);
}

std::string Join(const std::vector<std::string>& texts) {
  std::string joined;
  for (const std::string& text : texts) {
    // Compares addresses, not contents, so equal parameters are still separated: "5" and "5"
    // become "5 5".
    if (&text != &texts.front()) joined += ' ';
    joined += text;
  }
  return joined;
}

}  // namespace

std::string IsolatedText(std::string_view text) {
  std::string isolated = WithoutDirectionControls(text);
  // The marks are the first strong isolate and its terminator: the text takes its direction from
  // its own first strong character. Text without right-to-left letters gets no marks.
  return HasRightToLeft(isolated) ? "\u2068" + isolated + "\u2069" : isolated;
}

std::string PlayerText(const FormatArgument& text) {
  return RichText::Escape(IsolatedText(TextOf(text)));
}

void TextSetter::Awake() {
  // List rows are filled before Awake. Keep their parameters, whichever placeholders the text has.
  std::vector<std::string> given = _parameters;
  SetupInitial();
  // They differ only if SetupInitial dropped the parameters because the text has no placeholder.
  if (_parameters != given) {
    _parameters = std::move(given);
    Show();
  }
  if (Services::Initialized()) Services::Core()->EventsHub->Subscribe<LocalizationChangedEvent>(this);
}
void TextSetter::OnEvent(LocalizationChangedEvent&) {
  SetupInitial();
}

void TextSetter::SetupInitial() {
  // Without a localization service the fallback is empty, so the format is discarded. With one, an
  // unknown tag keeps the current format.
  if (!_translationTag.empty()) Translate(FindService<ILocalization>() == nullptr ? std::string() : _textFormat);
  // Nothing is written until there are parameters, so a bare placeholder such as {0} does not
  // replace the label's text.
  if (_textFormat.empty() || WantsParameters(_textFormat)) {
    if (!_parameters.empty()) Show();
    return;
  }
  _parameters.clear();
  Write(_textFormat);
}

void TextSetter::Setup(std::string translationTag, std::string textFormat) {
  _translationTag = std::move(translationTag);
  Translate(std::move(textFormat));
}

void TextSetter::Translate(std::string otherwise) {
  ILocalization* localization = _translationTag.empty() ? nullptr : FindService<ILocalization>();
  std::string translated;
  const bool isKnown = localization != nullptr && localization->TryTranslate(translated, _translationTag);
  _textFormat = isKnown ? std::move(translated) : std::move(otherwise);
}

void TextSetter::SetParameters(TextArguments parameters) {
  _parameters.clear();
  for (const FormatArgument& parameter : parameters) _parameters.push_back(FormatParameter(parameter, _formatting));
  Show();
}

void TextSetter::Show() {
  if (_textFormat.empty()) {
    Write(Join(_parameters));
    return;
  }
  try {
    ILocalization* localization = FindService<ILocalization>();
    // Ends up in the catch below, which logs the error and shows the unformatted text.
    if (localization == nullptr) throw std::runtime_error("there is no localization");
    const std::vector<FormatArgument> arguments(_parameters.begin(), _parameters.end());
    Write(localization->FormatForTag(_translationTag, _textFormat, arguments));
  } catch (const std::exception& error) {
    Services::Log()->Error("Error while formatting text.",
                           {Format("Exception: {0}", error.what()), "Format: " + _textFormat,
                            "Text tag: " + _translationTag, Format("Parameters count: {0}", _parameters.size())},
                           &Host());
    Write(_textFormat);
  }
}

void TextSetter::Write(std::string text) {
  // Looked up on demand. If the object has no label, the text is dropped without an error.
  if (!_label) _label = Host().GetComponent<Label>();
  if (_label) _label->SetText(std::move(text));
}

}  // namespace Halvik
