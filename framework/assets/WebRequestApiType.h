#pragma once

namespace Halvik {

// How the asset loader downloads files. The numbers are sent by the server.
enum class WebRequestApiType {
  EngineWebRequest = 0,
  WebClient = 1,
  RestClient = 2,
  WebClientToFile = 3,
  EngineWebRequestToFile = 4,
};

}  // namespace Halvik
