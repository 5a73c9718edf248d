/*
 * Lists the enumerators for the engine's ENUM macro, in numerical order.
 */
#include "framework/assets/WebRequestApiType.h"

#include "engine/base/Enum.h"

namespace Halvik {

ENUM(WebRequestApiType, EngineWebRequest, WebClient, RestClient, WebClientToFile, EngineWebRequestToFile);

}  // namespace Halvik
