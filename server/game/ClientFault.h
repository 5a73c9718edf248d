#pragma once

#include "server/game/Request.h"

namespace Server {

// Rejects a request that no correct client sends: its task is unknown, or it lacks a parameter. The player sees the
// same as after a refusal, but the server also reports it as an error.
class ClientFault : public Refusal {
  using Refusal::Refusal;
};

}  // namespace Server
