#pragma once

#include <filesystem>

#include "engine/base/Namespaces.h"

namespace Engine {

// Plays the game from a script with simulated touches. One command per line; "#" starts a comment.
//
//   wait panel Shop [seconds]      until it is shown
//   wait object Shop/buy [seconds]
//   wait 1.5                       seconds
//   tap Shop/buy                   "buy" is enough if it is unique; "Slot[2]/buy" is in the third slot
//   press Shop/buy 0.8             holds for the given seconds
//   drag Shop/list 0 -300 0.5      offset in canvas units, then duration
//   type "some text"
//   key back                       with modifiers: key a control
//   expect text Shop/price "20"
//   picture shop.png
//   command shop.open 3            runs a developer console command
//   quit
//
// A command waits several seconds for its target, longer if frames are slow. On timeout it logs what is on the screen
// and the application quits.
class Driver {
 public:
  // Throws if the script cannot be read. Screenshots are saved in `pictures`.
  static void Start(const std::filesystem::path& script, std::filesystem::path pictures = ".");

  // Call after the last frame. A script that did not finish counts as failed.
  static bool HasFailed();
};

}  // namespace Engine
