/*
 * Binds the reply's keys to its fields and turns its status, or the lack of a reply, into a
 * translation tag.
 */
#include "services/yurt/network/YurtMessageResponse.h"

#include "engine/base/Type.h"

namespace Halvik {

TYPE(YurtMessageResponse, void) {
  Member("assign_possible", &YurtMessageResponse::AssignPossible);
  Member("game_connected", &YurtMessageResponse::GameConnected);
  Member("status", &YurtMessageResponse::Status);
  Member("yurt_id", &YurtMessageResponse::YurtId);
  Member("email", &YurtMessageResponse::Email);
  Member("token", &YurtMessageResponse::Token);
}

// Uppercases only a to z, so digits and underscores pass through: "not_found" gives
// "T_YURT_NOT_FOUND".
std::string YurtMessageResponse::StatusTag() const {
  std::string tag = "T_YURT_";
  for (const char c : Status) tag += c >= 'a' && c <= 'z' ? static_cast<char>(c - 'a' + 'A') : c;
  return tag;
}

std::string YurtFailureTag(const YurtReply& reply) {
  return reply ? reply->StatusTag() : "T_YURT_NO_REPLY";
}

}  // namespace Halvik
