/*
 * Fills the views of a dialogue entry and registers the entry's fields for templates. Each Setup()
 * reads what it needs from the entry: pictures are set directly, tags go through ShowTag(), and
 * texts that are already final go through ShowPlain(). The choice view differs in that it also
 * keeps a callback, which it gives up on the first answer.
 */
#include "game/tutorial/narrative/dialogues/DialogueViews.h"

#include <utility>

#include "engine/base/Type.h"
#include "engine/ui/graphic/Image.h"
#include "framework/ui/base/TextSetter.h"
#include "game/config/texts/ClientStringsExt.h"
#include "game/flow/GameServices.h"
#include "game/model/Root.h"
#include "game/model/guilds/FindGuild.h"
#include "game/model/guilds/Guilds.h"
#include "game/shell/binding/PlayerProperties.h"

namespace Zemlo {

namespace {

constexpr std::string_view GuildNameTag = "<guild_name>";

// Gives an empty tag for an index outside the list, so an entry may list fewer answers or
// responses than the panel asks for. With two tags, index 1 gives the second and index 2 the empty
// one.
std::string TagAt(const std::vector<std::string>& tags, int index) {
  return index >= 0 && index < std::ssize(tags) ? tags[static_cast<std::size_t>(index)] : "";
}

// For a text that is already translated or is a name, and so must not be looked up as a tag. The
// whole text goes in as the only argument of the pattern.
void ShowPlain(TextSetter& text, const std::string& shown) {
  text.Setup("", "{0}");
  text.SetText(shown);
}

std::string MyName() {
  const auto& player = Live().Player;
  return player ? player->Name.Value() : "";
}

// Empty for a player without a guild, in which case the guild tag simply vanishes from the line.
std::string MyGuildName() {
  const auto guild = FindMyGuild();
  return guild == nullptr ? "" : guild->Name.Value();
}

}  // namespace

TYPE(DialogueSO, void) {
  Field("DialogueBackground", &DialogueSO::Background).Optional();
  Field("BackgroundSprite", &DialogueSO::BackgroundSprite);
  Field("DialogueCharacter", &DialogueSO::Character).Optional();
  Field("CharacterSprite", &DialogueSO::CharacterSprite);
  Field("Choice", &DialogueSO::Choice).Optional();
  Field("Text", &DialogueSO::Text).Optional();
  Field("TextString", &DialogueSO::TextString);
  Field("CharacterName", &DialogueSO::CharacterName);
  Field("Choices", &DialogueSO::Choices);
  Field("UseLastChoiceIndex", &DialogueSO::UseLastChoiceIndex);
  Field("KeepLast", &DialogueSO::KeepLast);
  Field("UsePlayerData", &DialogueSO::UsePlayerData);
  Field("Responses", &DialogueSO::Responses);
}
TYPE(DialoguesSO, Component) {
  Field("Entries", &DialoguesSO::_entries);
}

// --- Background

TYPE(DialogueBackground, Component) {}
TYPE(DialogueBackgroundImage, DialogueBackground) {
  Field("_image", &DialogueBackgroundImage::_image);
}
void DialogueBackgroundImage::Setup(const DialogueSO& entry) {
  // Without a sprite the template keeps its own picture.
  if (entry.BackgroundSprite) _image->SetSprite(entry.BackgroundSprite);
}

// --- Character

TYPE(DialogueCharacter, Component) {}
TYPE(DialogueCharacterSimpleImage, DialogueCharacter) {
  Field("_image", &DialogueCharacterSimpleImage::_image);
}
void DialogueCharacterSimpleImage::Setup(const DialogueSO& entry) {
  _image->SetSprite(entry.CharacterSprite);
}

TYPE(DialoguePlayerImageAsRenderTexture, DialogueCharacter) {
  Field("_heroId", &DialoguePlayerImageAsRenderTexture::_heroId);
}
void DialoguePlayerImageAsRenderTexture::Setup(const DialogueSO& /*entry*/) {
  // The entry is ignored, since the picture depends only on who is playing.
  _heroId->SetValue(MyPlayerId());
}

// --- Text

TYPE(DialogueText, Component) {}
TYPE(DefaultDialogueText, DialogueText) {
  Field("_characterName", &DefaultDialogueText::_characterName);
  Field("_text", &DefaultDialogueText::_text);
}
void DefaultDialogueText::Setup(const DialogueSO& entry, int choiceIndex) {
  if (entry.UsePlayerData) {
    ShowPlain(*_characterName, PlayerText(MyName()));
  } else {
    _characterName->ShowTag(entry.CharacterName);
  }
  // A response replaces the entry's own text entirely. The guild tag is not filled in here, only
  // in lines from TextString.
  if (entry.UseLastChoiceIndex) {
    _text->ShowTag(TagAt(entry.Responses, choiceIndex));
    return;
  }
  std::string line = ClientStringsExt::Translate(entry.TextString);
  const std::string guild = PlayerText(MyGuildName());
  // The search goes on behind the inserted name, so a name that itself contains the tag cannot
  // cause an endless loop. If the name is Owls and the tag stands at 3, its 12 characters give way
  // to 4 and the search resumes at 7.
  for (std::size_t at = line.find(GuildNameTag); at != line.npos; at = line.find(GuildNameTag, at + guild.size())) {
    line.replace(at, GuildNameTag.size(), guild);
  }
  ShowPlain(*_text, line);
}

// --- Choice

TYPE(DialogueChoice, Component) {
  Field("_first", &DialogueChoice::_first);
  Field("_second", &DialogueChoice::_second);
  Handler("PickFirst", &DialogueChoice::PickFirst);
  Handler("PickSecond", &DialogueChoice::PickSecond);
}
void DialogueChoice::Setup(const DialogueSO& entry, OnChosen onChosen) {
  _onChosen = std::move(onChosen);
  _first->ShowTag(TagAt(entry.Choices, 0));
  _second->ShowTag(TagAt(entry.Choices, 1));
}
// The answer replaces this view, so a second tap comes too late.
void DialogueChoice::Pick(int index) {
  // The callback is moved to a local variable before the call, so it stays alive even if the call
  // removes this view and the member is already empty for another tap.
  if (const OnChosen onChosen = std::exchange(_onChosen, nullptr)) onChosen(index);
}

}  // namespace Zemlo
