/*
 * Reveals a text character by character, either by rebuilding it with a transparent colour tag or
 * by tinting the label's characters. Both setups and OnEnable stop the running reveal and start a
 * new one through Reveal, which picks the sequence for the chosen type. The sequences share
 * _currentSpeed and _nextCharacterTime: WaitBefore applies the changes set for a position, and
 * WaitFor moves the schedule on. The finished event is raised at the end of a sequence, so a
 * stopped reveal does not raise it.
 */
#include "parts/view/animated/AnimateText.h"

#include <optional>

#include "engine/base/Type.h"
#include "engine/base/Utf8.h"
#include "engine/frame/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/graphic/Label.h"
#include "parts/core/controller/GameBridges.h"

namespace Parts {

using AnimationType = AnimateText::AnimationType;
ENUM(AnimationType, ColorTags, MeshAlpha);

TYPE(AnimateText, Component) {
  Field("_label", &AnimateText::_label);
  Field("_translationTag", &AnimateText::_translationTag);
  Field("_translatedText", &AnimateText::_translatedText);
  Field("_type", &AnimateText::_type);
  Field("_speed", &AnimateText::_speed);
}

namespace {

constexpr std::string_view Opening = "<color=";
constexpr std::string_view Closing = "</color>";
// An alpha of zero makes the characters invisible while they still take part in the layout.
constexpr std::string_view Hidden = "<color=#00000000>";

// One character or one colour tag.
struct Piece {
  std::string_view Text;
  bool IsTag = false;
};

// Cuts the next piece off the front of the text, and returns nothing once the text is empty. An
// opening tag without its '>' is not a tag: its '<' is taken as an ordinary character.
std::optional<Piece> TakePiece(std::string_view& text) {
  if (text.empty()) return std::nullopt;
  Piece piece;
  std::size_t length = 1;
  if (text.starts_with(Closing)) {
    piece.IsTag = true;
    length = Closing.size();
  } else if (const std::size_t end = text.find('>'); text.starts_with(Opening) && end != text.npos) {
    piece.IsTag = true;
    length = end + 1;
  } else {
    // Takes a whole UTF-8 character, so a multi-byte character is not split.
    length = Utf8::Prefix(text, 1).size();
  }
  piece.Text = text.substr(0, length);
  text.remove_prefix(length);
  return piece;
}

int CountCharacters(std::string_view text) {
  int count = 0;
  while (const auto piece = TakePiece(text)) count += !piece->IsTag;
  return count;
}

}  // namespace

// With one visible character, "Hi" becomes "H<color=#00000000>i</color>". With two, the hiding tag
// is not inserted and the text comes back unchanged.
std::string AnimateText::PartialText(std::string_view text, int visibleCharacters) {
  std::string partial;
  int shown = 0;
  bool isHiding = visibleCharacters <= 0;
  if (isHiding) partial = Hidden;
  while (const auto piece = TakePiece(text)) {
    if (!piece->IsTag && !isHiding && shown++ == visibleCharacters) {
      isHiding = true;
      partial += Hidden;
    }
    // Tags after the hiding point are dropped, since they would give hidden characters a visible
    // colour again.
    if (!piece->IsTag || !isHiding) partial += piece->Text;
  }
  if (isHiding) partial += Closing;
  return partial;
}

void AnimateText::Setup(std::string translationTag) {
  StopAnimation();
  _translationTag = std::move(translationTag);
  _translatedText.clear();
  Reveal();
}

void AnimateText::SetupTranslated(std::string translatedText) {
  StopAnimation();
  _translatedText = std::move(translatedText);
  // Positions refer to the previous text, so they are cleared before the new reveal can read them.
  _speedChanges.clear();
  _delayChanges.clear();
  Reveal();
}

void AnimateText::StopAnimation() {
  StopSequence(_reveal);
  // Removes the tints of an interrupted mesh reveal, which would otherwise leave characters
  // invisible.
  _label->SetCharacterTints({});
  _label->SetText(FinalText());
}

void AnimateText::OnEnable() {
  StopAnimation();
  Reveal();
}

void AnimateText::Reveal() {
  // An inactive object starts nothing here; OnEnable begins the reveal later.
  if (!Host().IsActiveInHierarchy()) return;
  _currentSpeed = _speed;
  _nextCharacterTime = Time::Now();
  const bool hasTags = _type == AnimationType::ColorTags;
  const SequenceHandle reveal =
      StartSequence(hasTags ? RevealWithColorTags(FinalText()) : RevealWithMeshAlpha(FinalText()));
  // If the reveal finished immediately, a listener may already have started another one.
  if (reveal.IsRunning()) _reveal = reveal;
}

std::string AnimateText::FinalText() const {
  return _translatedText.empty() && !_translationTag.empty() ? Localize(_translationTag) : _translatedText;
}

// Shows length + 1 texts, beginning with a fully hidden one. At speed 10, "Hi" changes at about 0,
// 0.1 and 0.2 seconds.
Sequence AnimateText::RevealWithColorTags(std::string text) {
  const int length = CountCharacters(text);
  for (int visible = 0; visible <= length; ++visible) {
    if (visible > 0) co_await WaitBefore(visible - 1);
    _label->SetText(PartialText(text, visible));
    if (visible < length) co_await WaitAfterCharacter();
  }
  _onAnimationFinished.Raise();
}

Sequence AnimateText::RevealWithMeshAlpha(std::string text) {
  _label->SetText(text);
  std::vector<Color> tints(_label->CharacterCount(), Colors::Clear);
  _label->SetCharacterTints(tints);
  co_await WaitForFrames(2);
  // Restarts the schedule after the two frames. Otherwise they would count as a delay to catch up
  // on, and the first characters would appear too quickly.
  _nextCharacterTime = Time::Now();
  for (std::size_t index = 0; index < tints.size(); ++index) {
    co_await WaitBefore(static_cast<int>(index));
    tints[index] = Colors::White;
    _label->SetCharacterTints(tints);
    co_await WaitAfterCharacter();
  }
  _label->SetCharacterTints({});
  _onAnimationFinished.Raise();
}

// The delay comes before the speed change, and the new speed stays in force for later characters
// until another position changes it.
Sequence AnimateText::WaitBefore(int position) {
  const auto delay = _delayChanges.find(position);
  if (delay != _delayChanges.end()) co_await WaitFor(delay->second);
  const auto speed = _speedChanges.find(position);
  if (speed != _speedChanges.end()) _currentSpeed = speed->second;
}

Sequence AnimateText::WaitAfterCharacter() {
  if (_currentSpeed > 0) co_await WaitFor(1 / _currentSpeed);  // a speed of 0 shows everything at once
}

// Measures from the scheduled end of the previous wait, because a frame may span several characters.
Sequence AnimateText::WaitFor(float seconds) {
  // When the schedule lies in the past there is no wait. At 0.01 seconds per character, a frame of
  // 0.05 seconds lets about five characters appear together.
  _nextCharacterTime += seconds;
  const double left = _nextCharacterTime - Time::Now();
  if (left > 0) co_await Seconds(left);
}

}  // namespace Parts
