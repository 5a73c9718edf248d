#pragma once

#include <cstddef>
#include <string>
#include <string_view>

#include "engine/base/Namespaces.h"

// UTF-8 by code points. All functions accept ill-formed text. For characters as a reader sees them (with accents, or
// joined emoji) use CharacterStarts in engine/text/ShapedText.h.
namespace Engine::Utf8 {

inline constexpr char32_t ReplacementCharacter = U'\uFFFD';

// Decodes the code point at byte offset `at`, which must be inside the text, and moves `at` behind it. Returns
// ReplacementCharacter for an ill-formed sequence.
char32_t Next(std::string_view text, std::size_t& at);
// Appends ReplacementCharacter in place of a surrogate or a value beyond Unicode.
void Append(std::string& text, char32_t codePoint);
void AppendAsUtf16(std::u16string& target, std::string_view text);

// The length in code points, and in UTF-16 code units.
std::size_t Length(std::string_view text);
std::size_t Utf16Length(std::string_view text);

// The longest prefix of whole code points that is not longer than the limit.
std::string_view Prefix(std::string_view text, std::size_t maxCodePoints);
std::string_view Utf16Prefix(std::string_view text, std::size_t maxUnits);

// Replaces each ill-formed sequence, together with the continuation bytes that follow it.
std::string ReplaceInvalid(std::string_view text, char32_t replacement = ReplacementCharacter);

}  // namespace Engine::Utf8
