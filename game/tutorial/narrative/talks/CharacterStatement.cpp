/*
 * Plays one line of a talk with its name, animated text, voice, avatar and emote. Setup() must
 * come first: it stores the line, separates the speed tags from the text and makes the promise
 * that Play() returns. Text and voice each report their end to CheckFinished(), which stops the
 * avatar once both are done and resolves the promise, after a delay if one is set. Skip() halts
 * all this and resolves at once.
 */
#include "game/tutorial/narrative/talks/CharacterStatement.h"

#include <charconv>

#include "engine/base/Type.h"
#include "engine/base/Utf8.h"
#include "engine/ui/graphic/Label.h"
#include "framework/audio/IAudioManager.h"
#include "framework/core/FindService.h"
#include "framework/ui/base/TextSetter.h"
#include "game/tutorial/narrative/talks/TalksController.h"
#include "parts/core/contracts/PlayerContracts.h"
#include "parts/core/controller/GameBridges.h"
#include "parts/core/controller/PartsContainer.h"
#include "parts/view/animated/AnimateText.h"

namespace Zemlo {

TYPE(CharacterStatement, Component) {
  Field("_name", &CharacterStatement::_name);
  Field("_animateText", &CharacterStatement::_animateText);
  Field("_finishDelay", &CharacterStatement::_finishDelay);
  Field("_avatarBundleLoader", &CharacterStatement::_avatarBundleLoader);
  Field("_avatarImage", &CharacterStatement::_avatarImage);
  Field("_emoteBundleLoader", &CharacterStatement::_emoteBundleLoader);
  Field("_emoteImage", &CharacterStatement::_emoteImage);
  Handler("AnimationFinished", &CharacterStatement::AnimationFinished);
}

namespace {

constexpr std::string_view PlayerTag = "[player]";

std::string PlayerName() {
  const TalksController* talks = PartsContainer::Get<TalksController>();
  const auto player = talks == nullptr || talks->Model() == nullptr ? nullptr : talks->Model()->Gameplay().Player();
  return player ? player->Name.Value() : "";
}

struct SpeedTag {
  std::size_t Length = 0;  // 0 if the text does not begin with a tag
  float Value = 0;
  bool IsDelay = false;
};

// Reads a tag only at the very start of the text. Both prefixes have 7 characters, so one length
// serves for either. For a delay of 0.5 the closing bracket is at index 10, the number is the 3
// characters before it and Length is 11. A malformed number gives Length 0, and the caller then
// treats the tag as ordinary markup.
SpeedTag ReadSpeedTag(std::string_view text) {
  constexpr std::string_view Delay = "<delay=";
  constexpr std::string_view Speed = "<speed=";
  const std::size_t end = text.find('>');
  const bool isDelay = text.starts_with(Delay);
  if (end == text.npos || (!isDelay && !text.starts_with(Speed))) return {};
  const std::string_view number = text.substr(Speed.size(), end - Speed.size());
  // from_chars would also take a minus sign, an exponent or words such as inf, so only digits with
  // inner points are let through. Two points pass this test but fail below, because the number is
  // then not read to its end.
  const bool isPlain =
      number.find_first_not_of("0123456789.") == number.npos && !number.starts_with('.') && !number.ends_with('.');
  float value = 0;
  const auto [rest, error] = std::from_chars(number.data(), number.data() + number.size(), value);
  if (!isPlain || error != std::errc() || rest != number.data() + number.size()) return {};
  return {end + 1, value, isDelay};
}

}  // namespace

// --- Texts

std::string CharacterStatement::ReplaceTags(std::string_view text) {
  return ParseSpeedTags(text).Text;
}

// Removes the speed tags and notes each at the number of visible characters before it. Markup is
// copied without being counted, and a character of several bytes counts once. Hi, a delay of 0.5,
// a space with you, and a delay of 2 give the text Hi you, a change at position 2 and a final
// delay of 2.
SpokenText CharacterStatement::ParseSpeedTags(std::string_view text) {
  SpokenText spoken;
  std::size_t shown = 0;
  while (!text.empty()) {
    std::size_t length = 1;
    if (const SpeedTag tag = ReadSpeedTag(text); tag.Length > 0) {
      spoken.Changes.push_back({static_cast<int>(shown), tag.Value, tag.IsDelay});
      text.remove_prefix(tag.Length);
      continue;
    }
    if (text.starts_with(PlayerTag)) {
      const std::string name = PlayerName();
      // The length is that of the bare name in characters, since bytes would shift all later
      // positions for names outside ASCII.
      shown += Utf8::Length(name);
      spoken.Text += PlayerText(name);
      text.remove_prefix(PlayerTag.size());
      continue;
    }
    // A bracket that is never closed is an ordinary character and is counted as one.
    const std::size_t end = text.starts_with('<') ? text.find('>') : text.npos;
    if (end != text.npos) {
      length = end + 1;  // markup such as <b>
    } else {
      length = Utf8::Prefix(text, 1).size();
      ++shown;
    }
    spoken.Text += text.substr(0, length);
    text.remove_prefix(length);
  }
  // A delay at the end, or just before the last character, becomes the pause after the line. The
  // count is made signed before 1 is subtracted, as an unsigned 0 would wrap around for a text
  // without visible characters.
  if (!spoken.Changes.empty() && spoken.Changes.back().IsDelay &&
      spoken.Changes.back().Position >= static_cast<int>(shown) - 1) {
    spoken.FinalDelay = spoken.Changes.back().Value;
    spoken.Changes.pop_back();
  }
  return spoken;
}

// --- Playing

void CharacterStatement::Setup(std::shared_ptr<const DialogueLine> line) {
  _dialogueLine = std::move(line);
  // Each line gets its own promise, as the one before may already be resolved.
  _finished = Promise<>();
  _name->SetText(ReplaceTags(Localize(_dialogueLine->NameTag.Value())));
  const std::string& voice = _dialogueLine->VoiceEventPath.Value();
  _voiceOver = voice.empty() ? nullptr : std::make_unique<StringAudioResource>(voice);
  // A missing voice or text will never report its end, so it counts as finished from the start.
  _voiceOverFinished = !_voiceOver;
  _textAnimationFinished = _dialogueLine->TextTag.Value().empty();

  // Tags are read after translation, so each language can set its own speeds and delays.
  const SpokenText text =
      _dialogueLine->TextTag.Value().empty() ? SpokenText() : ParseSpeedTags(Localize(_dialogueLine->TextTag.Value()));
  _endDelay = text.FinalDelay.value_or(_finishDelay);
  _animateText->SetupTranslated(text.Text);
  for (const SpokenText::Change& change : text.Changes) {
    if (change.IsDelay) {
      _animateText->SetDelayAtPosition(change.Position, change.Value);
    } else {
      _animateText->SetSpeedAtPosition(change.Position, change.Value);
    }
  }
  _animateText->OnAnimationFinished().Subscribe(this, &CharacterStatement::OnTextAnimationFinished);

  ShowAvatar();
  if (!_emoteLoader) {
    _emoteLoader =
        std::make_unique<ResourceLoader<const DialogueLine, Component>>(_emoteBundleLoader, _emoteImage, this, nullptr);
  }
  if (_dialogueLine->EmotionFileId != 0) {
    _emoteLoader->LoadResourceAsync(_dialogueLine->EmotionFileId, {}, _dialogueLine);
  }
}

// Prefers the avatar file that the line names and otherwise uses a template from the talks
// controller. An instance made from a template belongs to this class, so the previous one is
// destroyed here first.
void CharacterStatement::ShowAvatar() {
  if (!_avatarLoader) {
    _avatarLoader = std::make_unique<ResourceLoader<const DialogueLine, AvatarPlayer>>(_avatarBundleLoader,
                                                                                       _avatarImage, this, nullptr);
  }
  if (_avatarPlayer) ResourceManager::Destroy(_avatarPlayer->Host());
  _avatarPlayer = nullptr;
  if (_dialogueLine->AvatarFileId != 0) {
    const auto onLoaded = [this](AvatarPlayer& avatar) {
      // The file may arrive after the line has ended or been skipped, and the avatar must then
      // stay still.
      if (IsRunning() && _finished.IsPending()) avatar.Play();
    };
    _avatarLoader->LoadResourceAsync(_dialogueLine->AvatarFileId, onLoaded, _dialogueLine);
    return;
  }
  const TalksController* talks = PartsContainer::Get<TalksController>();
  const SceneObject* avatar = talks == nullptr ? nullptr : talks->GetAvatarTemplate(*_dialogueLine);
  if (avatar == nullptr) return;
  // The loader's object is the parent of the new instance, which would not be shown under an
  // inactive one.
  _avatarBundleLoader->Host().SetActive(true);
  _avatarPlayer = ResourceManager::Instantiate(*avatar, &_avatarBundleLoader->Host()).GetComponent<AvatarPlayer>();
}

Promise<> CharacterStatement::Play() {
  // Taken before anything can finish, since whoever waits for the promise may set up the next line
  // and so replace the member. The caller thus gets the promise of its own line.
  const Promise<> finished = _finished;
  AnimationFinished();
  if (_voiceOver) {
    auto* audio = FindService<IAudioManager>();
    // Without an audio manager the voice counts as played, so the line cannot hang.
    const Promise<> played = audio == nullptr ? Promise<>::Resolved() : audio->PlaySound(_voiceOver.get(), this);
    played.Then(this, [this] { OnVoiceOverFinished(); });
  }
  // Needed for a line with neither text nor voice, for which no callback would ever come.
  CheckFinished();
  return finished;
}

// An instance from a template goes before one from a bundle. Null while a bundle is still loading
// or if the line has no avatar.
AvatarPlayer* CharacterStatement::Avatar() const {
  return _avatarPlayer ? _avatarPlayer.Get() : _avatarBundleLoader->ItemInstance().Get();
}

void CharacterStatement::AnimationFinished() {
  if (AvatarPlayer* avatar = Avatar()) avatar->Play();
}

void CharacterStatement::StopAvatar() {
  if (AvatarPlayer* avatar = Avatar()) avatar->Stop();
}

void CharacterStatement::OnTextAnimationFinished() {
  _textAnimationFinished = true;
  Services::Log()->Info("[dialogue] text animation finished", this);
  CheckFinished();
}

void CharacterStatement::OnVoiceOverFinished() {
  _voiceOverFinished = true;
  Services::Log()->Info("[dialogue] voice over finished", this);
  CheckFinished();
}

void CharacterStatement::CheckFinished() {
  // Called from several places in any order, so it does nothing until both parts are done, and
  // nothing again once the promise is resolved or the final delay is running.
  if (!_textAnimationFinished || !_voiceOverFinished || !_finished.IsPending() || _delayedFinish.IsRunning()) return;
  StopAvatar();
  if (_endDelay <= 0) {
    Finish();
  } else {
    _delayedFinish = StartSequence(FinishAfter(_endDelay));
  }
}

Sequence CharacterStatement::FinishAfter(float seconds) {
  co_await Seconds(seconds);
  Finish();
}

void CharacterStatement::Finish() {
  // The local copy keeps the promise alive while it resolves, even if a continuation calls Setup()
  // and replaces the member.
  const Promise<> finished = _finished;
  finished.Resolve();
}

void CharacterStatement::Skip() {
  // The pending delay is stopped first, or it would call Finish() later, perhaps when the next
  // line is already set up.
  StopSequence(_delayedFinish);
  _animateText->StopAnimation();
  StopAvatar();
  auto* audio = FindService<IAudioManager>();
  if (_voiceOver && audio != nullptr) audio->StopSound(_voiceOver.get(), this);
  Finish();
}

}  // namespace Zemlo
