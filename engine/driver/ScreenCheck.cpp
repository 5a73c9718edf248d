/*
 * Looks for visible faults in what is drawn: texts that are cut, covered or unfinished, missing
 * pictures, and buttons that are too small or out of reach. One pass over the graphics in drawing
 * order judges labels and images at once, while it collects the touch areas of buttons, which are
 * judged after the pass. The strict check also remembers the texts met so far, to compare them
 * with what is drawn over them. Most findings go through one place that drops them if the object
 * or a parent is marked as exempt.
 */
#include "engine/driver/ScreenCheck.h"

#include <algorithm>
#include <cctype>
#include <regex>

#include "engine/base/Format.h"
#include "engine/base/Type.h"
#include "engine/controls/ScrollView.h"
#include "engine/controls/Scrollbar.h"
#include "engine/controls/Slider.h"
#include "engine/controls/TextInput.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/DrawOrder.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Sprites.h"
#include "engine/ui/graphic/Image.h"
#include "engine/ui/graphic/Label.h"

namespace Engine {

// A flag silences its kind of report for the object that carries it and for everything below that
// object. A missing picture has no flag.
TYPE(ScreenCheckExemption, Component) {
  Field("cutText", &ScreenCheckExemption::CutText);
  Field("overflow", &ScreenCheckExemption::Overflow);
  Field("tinyText", &ScreenCheckExemption::TinyText);
  Field("coveredText", &ScreenCheckExemption::CoveredText);
  Field("rawText", &ScreenCheckExemption::RawText);
  Field("missingGlyph", &ScreenCheckExemption::MissingGlyph);
  Field("whiteBox", &ScreenCheckExemption::WhiteBox);
  Field("smallButton", &ScreenCheckExemption::SmallButton);
  Field("outsideSafeArea", &ScreenCheckExemption::OutsideSafeArea);
}

namespace {

constexpr float RoundingSlack = 1;
// A line is taller than its letters: this share of the font size is empty above and below them.
constexpr float LineMargin = 0.25f;
// Two texts may overlap by less than this in width or height without a report. For an image over a
// text, twice as much is let pass.
constexpr float OverlapSlack = 6;
constexpr float CutSlack = 4;
// An image whose tint has less alpha than this is taken to let the texts below it show through.
constexpr float Opaque = 0.9f;

bool HasRawMarkup(std::string_view text) {
  for (std::size_t at = text.find('<'); at != text.npos; at = text.find('<', at + 1)) {
    // Skips "<" or "</" to reach what should be the tag's name. "<b>" and "</b>" are found, but "a
    // < b" is not, as a space follows the sign.
    const std::string_view rest = text.substr(text.substr(at).starts_with("</") ? at + 2 : at + 1);
    const bool startsWithName = !rest.empty() && std::isalpha(static_cast<unsigned char>(rest.front()));
    if (startsWithName && rest.find('>') != rest.npos) return true;
  }
  return false;
}

// "{0}" or "{1:N0}".
bool HasPlaceholder(std::string_view text) {
  for (std::size_t at = text.find('{'); at != text.npos; at = text.find('{', at + 1)) {
    // In "{1:N0}" the digits end at position 2, which is past at + 1 = 1, and a "}" follows, so it
    // is found. "{name}" has no digit and is let pass.
    const std::size_t end = text.find_first_not_of("0123456789", at + 1);
    if (end != text.npos && end > at + 1 && text.find('}', end) != text.npos) return true;
  }
  return false;
}

// A word such as "T_LOADING".
bool HasTranslationTag(std::string_view text) {
  const auto isWordCharacter = [](unsigned char c) { return std::isalnum(c) || c == '_'; };
  const auto isLower = [](unsigned char c) { return std::islower(c) != 0; };
  for (auto begin = text.begin(); begin != text.end();) {
    const auto end = std::find_if_not(begin, text.end(), isWordCharacter);
    const std::string_view word(begin, end);
    // The length is tested first, as the word is empty where the text starts with another sign. In
    // "T_LOADING" the first "_" is at 1, before the last position 8. A word without "_" fails
    // because npos is larger than any position, and "ABC_" fails because 3 < 3 is false.
    const bool isTag = word.size() > 2 && std::isupper(static_cast<unsigned char>(word.front())) &&
                       word.find('_') < word.size() - 1 && std::ranges::none_of(word, isLower);
    if (isTag) return true;
    begin = std::find_if(end, text.end(), isWordCharacter);
  }
  return false;
}

// Where a name, a number or a date is missing, two spaces meet, or a space and the sign that ends the sentence. Spaces
// may follow an icon or a new line.
bool HasGap(std::string_view text) {
  // Examples are "You won  coins" for the two spaces, "Hello , you" for the lone comma, "Ready ?"
  // for the sign at the end and "Level ()" for the empty brackets. In "from .5" a digit follows
  // the point, so that is let pass. The expression is static because building it is slow.
  static const std::regex Gap(R"([\x21-\x7e]  +\S| [.,)](\s|$)| [!?]$|\(\)|""|^[,;!?)].|[,(] *$)");
  return std::regex_search(text.begin(), text.end(), Gap);
}

// Serves for one run: the findings pile up in its fields and are moved out at the end, so each
// check makes a new inspector.
class ScreenInspector {
 public:
  explicit ScreenInspector(bool isStrict) : _isStrict(isStrict) {}

  // Checks only the wording, so neither layout nor drawing order matters here.
  std::vector<std::string> InspectTexts() {
    for (const DrawOrder::ShownGraphic& shown : DrawOrder::Shared().Shown(Screen::Size())) {
      const auto* label = dynamic_cast<const Label*>(shown.Graphic);
      const bool isSeen = label != nullptr && label->Tint().A > 0 &&
                          shown.Clip.Overlaps(OnScreenRect(*label, label->Host().Rect().LocalRect()));
      if (isSeen) InspectWords(*label);
    }
    return std::move(_problems);
  }

  std::vector<std::string> Inspect() {
    for (const DrawOrder::ShownGraphic& shown : DrawOrder::Shared().Shown(Screen::Size())) {
      const Graphic& graphic = *shown.Graphic;
      // Comes before the clip test, which would drop a button that lies wholly beyond the side of
      // its list.
      if (shown.TakesHits && graphic.IsRaycastTarget()) InspectSides(graphic);
      if (!shown.Clip.Overlaps(OnScreenRect(graphic, graphic.Host().Rect().LocalRect()).Grown(RoundingSlack))) continue;
      // Comes before the tint test, as an invisible graphic can still take touches and so enlarge
      // its button.
      if (shown.TakesHits && graphic.IsRaycastTarget()) AddToButton(graphic);
      if (graphic.Tint().A <= 0) continue;
      if (const auto* label = dynamic_cast<const Label*>(&graphic)) InspectLabel(*label, shown.Clip);
      if (const auto* image = dynamic_cast<const Image*>(&graphic)) InspectImage(*image, shown.Clip);
    }
    // Has to wait for the end of the pass, since several graphics may add to the area of one
    // button.
    for (const auto& [button, area] : _buttons) InspectButton(*button, area);
    return std::move(_problems);
  }

 private:
  using Exemption = ScreenCheckExemption;

  // World units serve as screen units here: the result is compared with clip areas and with the
  // safe area.
  static Rect OnScreenRect(const Component& component, const Rect& local) {
    return component.Host().Rect().ToWorld().Bounds(local);
  }
  static bool Scrolls(const Component& component) { return component.Host().GetComponentInParent<ScrollView>(); }

  static bool IsExempt(const Component& component, bool Exemption::* exemption) {
    // Goes on up to the root even past a marker that lacks this flag, so an inner marker cannot
    // undo an outer one.
    for (const SceneObject* object = &component.Host(); object != nullptr; object = object->Parent()) {
      const auto* marked = object->GetComponent<Exemption>();
      if (marked != nullptr && marked->*exemption) return true;
    }
    return false;
  }

  void Report(const Component& component, bool Exemption::* exemption, const std::string& problem) {
    if (!IsExempt(component, exemption)) _problems.push_back(component.Host().ScenePath() + ": " + problem);
  }

  // Typed text may say anything, and scrolls within its field.
  static bool IsTyped(const Label& label) {
    const auto* input = label.Host().GetComponentInParent<TextInput>();
    // While the field is empty, a label in it, such as a hint, is checked like any other.
    return input != nullptr && !input->Text().empty();
  }

  void ReportText(const Label& label, bool Exemption::* exemption, const std::string& problem) {
    Report(label, exemption, problem + ": \"" + label.TextBox().PlainText() + "\"");
  }

  void InspectWords(const Label& label) {
    const std::string& text = label.TextBox().PlainText();
    // InspectLabel has already tested this, but InspectTexts comes here directly.
    if (IsTyped(label)) return;
    if (HasRawMarkup(text) || HasTranslationTag(text)) ReportText(label, &Exemption::RawText, "raw tag");
    if (HasPlaceholder(text)) ReportText(label, &Exemption::RawText, "unfilled placeholder");
    if (HasGap(text)) ReportText(label, &Exemption::RawText, "something is missing");
  }

  void InspectLabel(const Label& label, const Rect& clip) {
    const TextLayout& layout = label.TextBox();
    if (layout.PlainText().empty()) return;
    const auto report = [&](bool Exemption::* exemption, const std::string& problem) {
      ReportText(label, exemption, problem);
    };
    // Tested before typed text is let go, so a glyph that is missing from typed text is reported
    // too.
    if (layout.HasMissingGlyph()) report(&Exemption::MissingGlyph, "missing glyph");
    if (IsTyped(label)) return;
    InspectWords(label);

    const Rect letters = LettersOf(label);
    // Only the letters left by the clip can cover or be covered, so a row scrolled out of view
    // does not collide with what is drawn there.
    if (_isStrict) AddText(label, letters.Intersection(clip));
    if (_isStrict && layout.FontSize() < ScreenCheck::SmallestFontSize) {
      report(&Exemption::TinyText, Format("text has a size of only {0:F0}", layout.FontSize()));
    }
    const Rect box = label.Host().Rect().LocalRect();
    const Vector2 size = layout.TextSize();
    const float margin = LineMargin * layout.FontSize();
    // At most one of these three is reported for a label. With a font size of 20 the margin is 5,
    // so a box 20 high may hold text up to 30 high, as the excess is only the empty part of the
    // lines. Clipping is not reported inside a scroll view, which cuts its content as it scrolls.
    if (layout.IsCut()) {
      report(&Exemption::CutText, "text is cut off");
    } else if (size.X > box.Width + RoundingSlack || size.Y > box.Height + 2 * margin) {
      report(&Exemption::Overflow, Format("text of {0:F0} x {1:F0} overflows its box of {2:F0} x {3:F0}", size.X,
                                          size.Y, box.Width, box.Height));
    } else if (!Scrolls(label) && !clip.Contains(letters)) {
      report(&Exemption::CutText, "text is clipped");
    }
  }

  // On the screen, without the empty part of the lines.
  static Rect LettersOf(const Label& label) {
    const TextLayout& layout = label.TextBox();
    Rect letters;
    for (std::size_t index = 0; index < layout.CharacterCount(); ++index) {
      letters = letters.Union(layout.CharacterBox(index).value_or(Rect{}));
    }
    // The character boxes are measured from the lower left corner of the label's box, so they are
    // moved there first. The margin is taken off before the change to the screen, so that it
    // scales with the label.
    const Vector2 corner = label.Host().Rect().LocalRect().LowerLeft();
    return OnScreenRect(label, letters.Moved(corner).Grown(-LineMargin * layout.FontSize()));
  }

  // Tooltips, toasts and flying rewards may cover a text. The parts of one row may not.
  static bool AreNeighbours(const Component& text, const Component& other) {
    // Goes up two levels from the covered text, or to the root if that is nearer. For
    // "Shop/Row/Price", whatever lies within "Shop" is a neighbour.
    const SceneObject* around = &text.Host();
    for (int level = 0; level < 2 && around->Parent() != nullptr; ++level) around = around->Parent();
    return other.Host().IsWithin(*around);
  }

  // Reports the texts below this one that it overlaps.
  void AddText(const Label& label, const Rect& letters) {
    if (letters.IsEmpty()) return;
    for (const ShownText& other : _texts) {
      const Rect common = letters.Intersection(other.Letters);
      // The texts already in the list were drawn earlier and so lie below this one. An overlap
      // must reach the slack in both directions to count.
      if (common.Width < OverlapSlack || common.Height < OverlapSlack || !AreNeighbours(*other.Label, label)) continue;
      Report(*other.Label, &Exemption::CoveredText,
             Format("text \"{0}\" is partly under \"{1}\"", other.Label->TextBox().PlainText(),
                    label.TextBox().PlainText()));
    }
    _texts.push_back({&label, letters});
  }

  // Forgets the texts that an opaque image hides, and reports those that it hides in part.
  void CoverTexts(const Image& image, const Rect& clip) {
    // An image that is exempt from this check covers nothing: it neither reports the texts below
    // it nor removes them.
    if (image.Tint().A < Opaque || IsExempt(image, &Exemption::CoveredText)) return;
    const Rect area = OnScreenRect(image, image.Host().Rect().LocalRect()).Intersection(clip);
    // Returning true forgets the text. One that is hidden whole must go, or a later text drawn on
    // the image would seem to collide with it. One that is hidden in part goes once it is
    // reported, so that further images do not report it again.
    std::erase_if(_texts, [&](const ShownText& text) {
      const Rect common = area.Intersection(text.Letters);
      if (common.Width < 2 * OverlapSlack || common.Height < 2 * OverlapSlack) return false;
      if (area.Grown(OverlapSlack).Contains(text.Letters)) return true;
      if (!AreNeighbours(*text.Label, image)) return false;
      Report(*text.Label, &Exemption::CoveredText,
             Format("text \"{0}\" is partly under {1}", text.Label->TextBox().PlainText(), image.Host().Name()));
      return true;
    });
  }

  void InspectImage(const Image& image, const Rect& clip) {
    if (image.CurrentSprite() == nullptr) {
      const bool drawsBox = typeid(image) == typeid(Image);  // a subclass decides for itself what to draw
      // A box without a picture in any other tint is let pass as a plain coloured area.
      if (drawsBox && image.Tint() == Colors::White) Report(image, &Exemption::WhiteBox, "image has no picture");
    } else if (image.CurrentSprite() == Sprites::Placeholder()) {
      _problems.push_back(image.Host().ScenePath() + ": missing picture");
    } else if (_isStrict) {
      // Reached only with a real picture, so a box without one does not count as covering texts.
      CoverTexts(image, clip);
    }
  }

  // A button's touch area is everything below it that takes touches. It is measured in the button's own units, so
  // that a button passes while an animation scales it.
  void AddToButton(const Graphic& graphic) {
    const Selectable* button = graphic.Host().GetComponentInParent<Selectable>();
    if (button == nullptr || dynamic_cast<const Scrollbar*>(button) || dynamic_cast<const Slider*>(button)) return;
    const Rect own = graphic.Host().Rect().LocalRect();
    // Positive padding widens the area: a graphic 40 wide with 4 at the left and 4 at the right
    // takes touches over 48.
    const Border& padding = graphic.RaycastPadding();
    Rect area = Rect::FromCorners(own.LowerLeft() - Vector2{padding.Left, padding.Bottom},
                                  own.UpperRight() + Vector2{padding.Right, padding.Top});
    if (&graphic.Host() != &button->Host()) {
      // Goes from the graphic's units to the world and from there to the button's units, so that
      // the areas of different children can be joined.
      area = (button->Host().Rect().ToWorld().Inverse() * graphic.Host().Rect().ToWorld()).Bounds(area);
    }
    auto entry = std::ranges::find(_buttons, button, &ButtonArea::first);
    if (entry == _buttons.end()) entry = _buttons.insert(entry, {button, {}});
    entry->second = entry->second.Union(area);
  }

  // A list cuts its rows where it scrolls. What it cuts at the side cannot be reached.
  void InspectSides(const Graphic& button) {
    const auto* list = button.Host().GetComponentInParent<ScrollView>();
    // Only a graphic on the same object as the button's Selectable is tested, not the button's
    // icons or labels. A list that scrolls sideways can bring its cut buttons into view.
    if (list == nullptr || list->ScrollsHorizontally() || !button.Host().GetComponent<Selectable>()) return;
    if (list->Content() == nullptr || !button.Host().IsWithin(*list->Content())) return;  // its scrollbar
    const RectTransform& view = list->Viewport().Rect();
    const Rect seen = view.ToWorld().Bounds(view.LocalRect());
    const Rect bounds = OnScreenRect(button, button.Host().Rect().LocalRect());
    // Top and bottom are not compared, as scrolling reaches what is cut there.
    if (bounds.Left() < seen.Left() - CutSlack || bounds.Right() > seen.Right() + CutSlack) {
      Report(button, &Exemption::OutsideSafeArea, "button is cut off at the side of its list");
    }
  }

  void InspectButton(const Selectable& button, const Rect& area) {
    const Rect bounds = OnScreenRect(button, button.Host().Rect().LocalRect());
    // A button without any extent on the screen, as when it is scaled to nothing, is not judged.
    if (bounds.IsEmpty()) return;
    // The area is in the button's own units, while the bounds are on the screen. Either side may
    // fall short by 0.5.
    if (std::min(area.Width, area.Height) < ScreenCheck::SmallestTouchArea - RoundingSlack / 2) {
      Report(button, &Exemption::SmallButton, Format("touch area is only {0:F0} x {1:F0}", area.Width, area.Height));
    }
    const Rect safe = Screen::SafeArea();
    // A button at least as high as the safe area is taken for a backdrop, which may reach beyond
    // that area.
    const bool isBackdrop = bounds.Height >= safe.Height - RoundingSlack;
    if (!isBackdrop && !Scrolls(button) && !safe.Grown(RoundingSlack).Contains(bounds)) {
      Report(button, &Exemption::OutsideSafeArea, "button is outside the safe area");
    }
  }

  // Adds the checks for tiny text and for covered text.
  const bool _isStrict;
  struct ShownText {
    const Engine::Label* Label;
    Rect Letters;  // on the screen
  };
  // In drawing order, the lowest first, without those already found to be covered.
  std::vector<ShownText> _texts;

  using ButtonArea = std::pair<const Selectable*, Rect>;
  // The areas are in the units of their own button. A vector keeps the order in which the buttons
  // were met, and so that of the reports.
  std::vector<ButtonArea> _buttons;
  std::vector<std::string> _problems;
};

}  // namespace

// The flag makes no difference here, as the checks of the wording do not read it.
std::vector<std::string> ScreenCheck::FindWrongTexts() {
  return ScreenInspector(false).InspectTexts();
}

std::vector<std::string> ScreenCheck::FindProblems(bool isStrict) {
  return ScreenInspector(isStrict).Inspect();
}

}  // namespace Engine
