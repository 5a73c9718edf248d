/*
 * Reads a JSON theme into plain structs, turns them into fonts and text looks, and answers lookups
 * by name. Loading builds a complete new state, swaps it in and then refreshes the labels in the
 * scene. Lookups go through ThemeState::Get, which loads the default theme if none is current. A
 * look keeps only the name of its font, which is resolved at each lookup, so a font replacement
 * takes effect without rebuilding the looks.
 */
#include "engine/ui/Theme.h"

#include <set>

#include "engine/app/Application.h"
#include "engine/base/Console.h"
#include "engine/base/File.h"
#include "engine/base/Type.h"
#include "engine/scene/SceneTree.h"
#include "engine/ui/Sprites.h"
#include "engine/ui/graphic/Label.h"

namespace Engine {
namespace {

// The transparent comparison allows lookups by string_view without building a string. The map is
// sorted, so its first entry is the lowest name, not the first in the JSON.
template <class T>
using ByName = std::map<std::string, T, std::less<>>;

// The structs below mirror the JSON file.
struct ThemeFont {
  std::string File;
  std::string Bold;  // name of the bold font
};
struct ThemeEdge {  // an outline or a shadow
  std::string Tint = "black";
  float Width = 0;
  float X = 0;
  float Y = 0;  // positive is down
};
struct ThemeStyle {
  std::string Font;
  std::string Tint = "black";
  float Size = 32;
  ThemeEdge Outline;
  ThemeEdge Shadow;
};
struct ThemeFile {
  ByName<Color> Colors;
  ByName<ThemeFont> Fonts;
  std::vector<std::string> Fallbacks;
  ByName<ThemeStyle> Styles;
  ByName<float> Spacing;
};

// These tables tie JSON keys to members. Some differ, such as "color" for Tint, so renaming a
// member does not change the file format.
TYPE(ThemeFont, void) {
  Member("file", &ThemeFont::File);
  Member("bold", &ThemeFont::Bold);
}
TYPE(ThemeEdge, void) {
  Member("color", &ThemeEdge::Tint);
  Member("width", &ThemeEdge::Width);
  Member("x", &ThemeEdge::X);
  Member("y", &ThemeEdge::Y);
}
TYPE(ThemeStyle, void) {
  Member("font", &ThemeStyle::Font);
  Member("color", &ThemeStyle::Tint);
  Member("size", &ThemeStyle::Size);
  Member("outline", &ThemeStyle::Outline);
  Member("shadow", &ThemeStyle::Shadow);
}
TYPE(ThemeFile, void) {
  Member("colors", &ThemeFile::Colors);
  Member("fonts", &ThemeFile::Fonts);
  Member("fallbacks", &ThemeFile::Fallbacks);
  Member("styles", &ThemeFile::Styles);
  Member("spacing", &ThemeFile::Spacing);
}

struct NamedLook {
  // Kept apart from Look.Style.Font, which stays unset here and is filled in by Theme::Look.
  std::string Font;
  TextLook Look;
};

struct ThemeState {
  ByName<float> Spacing;
  ByName<std::shared_ptr<const Font>> Fonts;
  ByName<std::string> Replaced;  // font name -> substitute
  ByName<NamedLook> Looks;
  std::set<std::string, std::less<>> Missed;  // unknown names already logged

  static std::unique_ptr<ThemeState>& Current() {
    // Allocated once and not destroyed, so it stays valid while other static objects are torn down
    // at exit.
    static auto& current = *new std::unique_ptr<ThemeState>;
    return current;
  }
  static ThemeState& Get() {
    if (Current() == nullptr) Theme::Load(Application::ContentFolder() / "theme.json");
    return *Current();
  }
};

// Logs an unknown name once and falls back to the first entry.
template <class T>
const T& FindOr(const ByName<T>& all, std::string_view name, std::string_view kind, const T& otherwise) {
  if (const auto found = all.find(name); found != all.end()) return found->second;
  // The set belongs to the current state, so a newly loaded theme reports its unknown names
  // afresh.
  if (ThemeState::Get().Missed.emplace(name).second) {
    Console::Write(LogType::Error, "the theme has no " + std::string(kind) + " \"" + std::string(name) + "\"");
  }
  // With the styles "title" and "body", an unknown style gets "body". The result can refer to
  // `otherwise`, which must therefore outlive its use.
  return all.empty() ? otherwise : all.begin()->second;
}

ThemeFile Read(const std::filesystem::path& file) {
  ThemeFile theme;
  const std::optional<std::string> text = ReadFile(file);
  // A missing file gives an empty theme, so later lookups end at the defaults their callers pass
  // to FindOr.
  if (!text) {
    Console::Write(LogType::Error, "there is no theme " + file.string());
    return theme;
  }
  FromJson(*text, theme, [&](std::string_view message, std::string_view where) {
    Console::Write(LogType::Error, file.string() + ": " + std::string(where) + ": " + std::string(message));
  });
  return theme;
}

ByName<std::shared_ptr<const Font>> MakeFonts(const ThemeFile& theme, const std::filesystem::path& folder) {
  // Bold is the name of another entry in the font table, not a file. If there is no such entry,
  // the bold path stays empty.
  const auto filesOf = [&](std::string_view name) -> FontFiles {
    const auto font = theme.Fonts.find(name);
    if (font == theme.Fonts.end()) return {};
    const auto bold = theme.Fonts.find(font->second.Bold);
    return {(folder / font->second.File).string(),
            bold == theme.Fonts.end() ? std::string() : (folder / bold->second.File).string()};
  };
  const std::shared_ptr<SpriteAtlas> icons = Sprites::FindAtlas("icons");
  ByName<std::shared_ptr<const Font>> fonts;
  for (const auto& [name, font] : theme.Fonts) {
    // The font's own files come first, then the fallbacks in file order. With two fallbacks, each
    // font gets three families.
    std::vector<FontFiles> families{filesOf(name)};
    for (const std::string& fallback : theme.Fallbacks) families.push_back(filesOf(fallback));
    fonts[name] = std::make_shared<Font>(std::move(families), icons);
  }
  return fonts;
}

TextLook MakeLook(const ThemeStyle& style) {
  // A colour that can't be parsed becomes black.
  const auto tint = [](const std::string& name) { return Color::Parse(name).value_or(Colors::Black); };
  TextLook look;
  look.Style.Size = style.Size;
  // The file measures the shadow downwards but the paint upwards, so a y of 2 becomes an offset of
  // -2.
  look.Paint = {.Tint = tint(style.Tint),
                .OutlineWidth = style.Outline.Width,
                .OutlineTint = tint(style.Outline.Tint),
                .ShadowOffset = {style.Shadow.X, -style.Shadow.Y},
                .ShadowTint = tint(style.Shadow.Tint)};
  return look;
}

// Labels cache their style, so without this they would keep the old look until one of their own
// fields changed.
void ShowAgain() {
  for (const auto& root : SceneTree::Roots()) {
    for (Label* label : root->GetComponentsInChildren<Label>(true)) label->RefreshStyle();
  }
}

}  // namespace

void Theme::Load(const std::filesystem::path& file) {
  const ThemeFile theme = Read(file);
  // Must come before MakeLook, which parses tints that may be names from this theme.
  Color::SetNames(theme.Colors);
  auto state = std::make_unique<ThemeState>();
  state->Spacing = theme.Spacing;
  state->Fonts = MakeFonts(theme, file.parent_path() / "fonts");
  for (const auto& [name, style] : theme.Styles) state->Looks[name] = {style.Font, MakeLook(style)};
  // Until this line a first load has no current state, so nothing above may call ThemeState::Get:
  // it would start loading again. The swap must also precede ShowAgain, so that refreshed labels
  // find the new theme.
  ThemeState::Current() = std::move(state);
  ShowAgain();
}

TextLook Theme::Look(std::string_view style) {
  static const NamedLook none;
  const NamedLook& named = FindOr(ThemeState::Get().Looks, style, "text style", none);
  TextLook look = named.Look;
  look.Style.Font = FindFont(named.Font);
  return look;
}

std::shared_ptr<const Font> Theme::FindFont(std::string_view name) {
  // One family without files, used only if the theme has no fonts at all.
  static const auto none = std::make_shared<const Font>(std::vector<FontFiles>(1));
  ThemeState& state = ThemeState::Get();
  const auto other = state.Replaced.find(name);
  // Only one replacement step is taken: with A replaced by B and B by C, looking up A gives B.
  return FindOr(state.Fonts, other == state.Replaced.end() ? name : other->second, "font", none);
}

float Theme::Spacing(std::string_view name) {
  // Zero is returned only if the theme has no spacing entries. Otherwise an unknown name gets the
  // first one.
  return FindOr(ThemeState::Get().Spacing, name, "spacing", 0.f);
}

// Unlike the lookups, these checks neither log nor fall back.
bool Theme::HasStyle(std::string_view name) {
  return ThemeState::Get().Looks.contains(name);
}
bool Theme::HasFont(std::string_view name) {
  return ThemeState::Get().Fonts.contains(name);
}
bool Theme::HasSpacing(std::string_view name) {
  return ThemeState::Get().Spacing.contains(name);
}

void Theme::ReplaceFont(std::string_view name, std::string_view by) {
  // Replacements are part of the state, so loading a theme starts without them.
  ThemeState::Get().Replaced.insert_or_assign(std::string(name), std::string(by));
  ShowAgain();
}

}  // namespace Engine
