#pragma once

#include <filesystem>
#include <memory>
#include <string>
#include <vector>

#include "tools/pictures/Picture.h"

// What the pictures of a video do, in SVG units of a frame of the given size:
//
//   <video size="1080 1920" scale="0.5" seconds="5" rate="15" colour="#0B1240">
//     <picture file="pitch/pitch_ball">
//       <key at="1" pos="540 900" size="0.5"/>
//       <key at="2.5" pos="540 1500" size="1" turn="360" ease="in"/>
//     </picture>
//   </video>
//
// Later pictures are drawn on top. `pos` is where the picture's pivot is, counted from the upper left corner. `size`
// is a factor, `turn` is in degrees clockwise, and `alpha` fades. A key keeps what it does not mention. `ease` says how
// the picture gets there: smooth, linear, in, out or jump. A file with layers also needs `layer`, the picture's name.
struct Storyboard {
  enum class Ease { Smooth, Linear, In, Out, Jump };
  struct Key {
    double at = 0;
    double x = 0, y = 0, size = 1, turn = 0, alpha = 1;
    Ease ease = Ease::Smooth;
  };
  struct Actor {
    Picture picture;
    std::vector<Key> keys;

    Key At(double second) const;
  };

  double width = 0, height = 0;
  double scale = 1;  // pixels per unit
  double seconds = 0, rate = 0;
  double red = 0, green = 0, blue = 0;
  std::vector<Actor> actors;

  // Throws std::runtime_error with the reason if the file is invalid.
  static Storyboard Read(const std::filesystem::path& pictures, const std::filesystem::path& file);

  int FrameCount() const { return static_cast<int>(seconds * rate + 0.5); }
  Surface Draw(int frame) const;
};
