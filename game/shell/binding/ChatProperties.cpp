/*
 * Registers the chat properties under PropertyBase, which holds their event and handlers.
 */
#include "game/shell/binding/ChatProperties.h"

namespace Zemlo {

TYPE(ChatSlotConfigProperty, PropertyBase) {}
TYPE(ChatTabConfigProperty, PropertyBase) {}
TYPE(ChatTabControllerProperty, PropertyBase) {}

}  // namespace Zemlo
