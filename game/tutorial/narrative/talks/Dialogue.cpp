/*
 * Binds the fields of dialogues and their lines to the short keys of the data, such as "t" for
 * TextTag, and declares the static group "static_dialogues" from which the dialogues are read.
 */
#include "game/tutorial/narrative/talks/Dialogue.h"

#include "engine/base/Type.h"
#include "framework/data/RootMembers.h"
#include "framework/staticdata/StaticData.h"

namespace Zemlo {

ENUM(DialogueCharacterPosition, Left).UnknownIsZero();

TYPE(DialogueLine, Bridge) {
  Member("av", &DialogueLine::AvatarFileId);
  Member("em", &DialogueLine::EmotionFileId);
  Member("pos", &DialogueLine::Position);
  Member("n", &DialogueLine::NameTag);
  Member("t", &DialogueLine::TextTag);
  Member("voice", &DialogueLine::VoiceEventPath);
}
TYPE(Dialogue, Bridge) {
  Member("lines", &Dialogue::Lines);
}

static const Data::StaticGroup<StaticDialogues> DialoguesGroup("static_dialogues");

}  // namespace Zemlo
