/*
 * Carries chat configs and a tab's controller to child views. Each write raises the event, even
 * when the same object is written again.
 */
#pragma once

#include <memory>

#include "game/shell/binding/Property.h"

namespace Zemlo {

class ChatConfig;
class IChatTabController;
struct ChatSlotConfig;

class ChatSlotConfigProperty : public AlwaysChangedProperty<std::shared_ptr<const ChatSlotConfig>> {};
class ChatTabConfigProperty : public AlwaysChangedProperty<std::shared_ptr<const ChatConfig>> {};
class ChatTabControllerProperty : public AlwaysChangedProperty<Ref<IChatTabController>> {};

}  // namespace Zemlo
