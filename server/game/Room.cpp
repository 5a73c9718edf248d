/*
 * Keeps the list of rooms that OpenRoom objects fill, sorted by name.
 */
#include "server/game/Room.h"

#include <algorithm>

namespace Server {

namespace {

std::vector<Room>& All() {
  // Created on first use, so static OpenRoom objects can register in any order.
  static std::vector<Room> rooms;
  return rooms;
}

}  // namespace

OpenRoom::OpenRoom(Room room) {
  auto place = std::lower_bound(All().begin(), All().end(), room, [](const Room& one, const Room& other) {
    return std::string_view(one.Name) < other.Name;
  });
  All().insert(place, std::move(room));
}

const std::vector<Room>& Rooms() {
  return All();
}

}  // namespace Server
