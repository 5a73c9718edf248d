#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/base/Object.h"
#include "engine/draw/BoundedPng.h"

namespace Engine {

// An image that renderers draw from. Each renderer keeps its own copy and uploads changed regions.
//
// A texture that was made from a file keeps its pixels only until a renderer has copied them. Whatever needs them again
// decodes the file again. Any other texture keeps its pixels, because nothing else has them.
class Texture : public Object {
 public:
  explicit Texture(Picture pixels, std::string name = {});
  // Reads only the size. The file must stay where it is. Throws if it is not a PNG.
  static std::shared_ptr<Texture> FromFile(const std::string& path);
  // For a PNG from outside the app, whose file may disappear: keeps the compressed data. Decodes it at once, and throws
  // as DecodeBoundedPng does.
  static std::shared_ptr<Texture> FromPng(std::string png, std::string name = {},
                                          std::uint32_t maxSide = MaxBoundedPngSide);

  const std::string& Name() const { return _name; }
  int Width() const { return _width; }
  int Height() const { return _height; }

  // Thread-safe, so a worker thread can call it to decode in advance. A damaged file logs one error and yields a
  // placeholder pattern.
  std::shared_ptr<const Picture> Pixels() const;

  void Write(int x, int y, const Picture& part);

  // Returns the next mip level (half width and height), which avoids aliasing when drawn small.
  const std::shared_ptr<const Texture>& Half() const;

  // For renderers: the region written since a given version.
  struct Change {
    int X = 0;
    int Y = 0;
    int Width = 0;
    int Height = 0;
  };
  unsigned Version() const { return _version; }
  Change ChangeSince(unsigned version) const;
  // For renderers that have copied the pixels: frees them if they can be decoded again.
  void ReleasePixels() const;

 private:
  class File;
  Texture(std::string name, std::shared_ptr<File> file, int width, int height, int level);

  std::string _name;
  int _width;
  int _height;
  std::shared_ptr<File> _file;       // shared by all levels; null if the texture has its own pixels
  int _level = 0;                    // how often the file's picture is halved
  std::shared_ptr<Picture> _pixels;  // null if the texture has a file
  mutable std::shared_ptr<const Texture> _half;

  // _change covers all writes after _changeStart; a renderer that is further behind uploads the whole texture.
  unsigned _version = 1;
  mutable unsigned _changeStart = 1;
  mutable unsigned _lastTaken = 1;
  Change _change;
};

// Loads a PNG by its path relative to <content>/pictures, without the extension.
bool ParseText(std::string_view text, std::shared_ptr<Texture>& value);
std::string WriteText(const std::shared_ptr<Texture>& value);

}  // namespace Engine
