/*
 * Declares the scene service that formats chat messages as markup, with its colors as settings.
 */
#pragma once

#include "engine/math/Color.h"
#include "engine/scene/Component.h"
#include "game/shell/contracts/services/IMessageFormatter.h"

namespace Zemlo {

struct MessageFormatterSettings {
  // These defaults hold unless the component's data sets other colors.
  Color UserNamesColor = Color::FromHex(0x03688E);
  Color LinksColor = Color::FromHex(0x0000FF);
};

class MessageFormatter : public Component, public IMessageFormatter {
 public:
  using Settings = MessageFormatterSettings;

  // Without a gender the gender placeholders stay in the result as they were written.
  std::string FormatMessage(std::string_view chatMessage, std::int64_t myGuildId,
                            std::optional<PlayerGender> gender = {}) const override;

  // The steps of FormatMessage. They take and return markup.
  static std::string FormatUserNames(std::string_view markup, std::int64_t myGuildId, const Color& color);
  // Addresses longer than the limit for tags stay plain text.
  static std::string FormatUrlLinks(std::string_view markup, const Color& color);
  static std::string FormatGenderForms(std::string_view markup, PlayerGender gender);
  // Lower case without a leading '#', six digits or eight with alpha.
  static std::string ToHex(const Color& color, bool includeAlpha);  // "03688e"

 protected:
  void Awake() override;

 private:
  // Describes the private settings field to the engine, so it needs access.
  friend struct MessageFormatterType;

  Settings _formatterSettings;
};

}  // namespace Zemlo
