#pragma once

#include <filesystem>

#include "engine/base/Namespaces.h"

namespace Engine {

// Plays the game as a finger would, by a script: one command a line, "#" starts a comment.
//
//   wait panel Shop [seconds]      until it is shown
//   wait object Shop/buy [seconds]
//   wait 1.5                       seconds
//   tap Shop/buy                   "buy" will do while there is only one; "Slot[2]/buy" is in the third slot
//   press Shop/buy 0.8             holds it for some seconds
//   drag Shop/list 0 -300 0.5      by units of its canvas, in some seconds
//   type "some text"
//   key back                       with modifiers: key a control
//   expect text Shop/price "20"
//   picture shop.png
//   command shop.open 3            what the developers' console offers
//   quit
//
// What a command needs may take some seconds to come, and longer on a machine that falls behind with its frames. Then
// it fails, tells what is on the screen instead, and the application quits.
class Driver {
 public:
  // Throws when the script cannot be read. Pictures are written into `pictures`.
  static void Start(const std::filesystem::path& script, std::filesystem::path pictures = ".");

  // To be asked after the last frame: a script that did not reach its end has failed too.
  static bool HasFailed();
};

}  // namespace Engine
