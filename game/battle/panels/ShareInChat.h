#pragma once

#include <functional>
#include <memory>

#include "engine/scene/Component.h"
#include "game/flow/chat/IChatController.h"
#include "game/model/battle/Battle.h"

namespace Zemlo {

// Returns the chat in which the player's team talks about the battle. Null if there is none.
IChatTabController* ChatAbout(const std::shared_ptr<Battle>& battle);

// Says that the message was sent. If it was not, calls `offerAgain`, unless the view is gone.
void ReportShared(const Promise<ChatMessageStatus>& shared, const Component& view, std::function<void()> offerAgain);

}  // namespace Zemlo
