#pragma once

#include <memory>
#include <mutex>
#include <string>
#include <string_view>

#include "engine/base/Object.h"
#include "engine/draw/Picture.h"

namespace Engine {

// An image that renderers draw from. Each renderer keeps its own copy and uploads changed regions.
class Texture : public Object {
 public:
  explicit Texture(Picture pixels, std::string name = {});
  // Reads only the size; the pixels are decoded on first use. Throws if the file is not a PNG.
  static std::shared_ptr<Texture> FromFile(const std::string& path);

  const std::string& Name() const { return _name; }
  int Width() const { return _width; }
  int Height() const { return _height; }

  // Thread-safe, so a worker thread can call it to decode in advance. A damaged file logs one error and yields a
  // placeholder pattern.
  const Picture& Pixels() const;

  void Write(int x, int y, const Picture& part);

  // Returns the next mip level (half width and height), which avoids aliasing when drawn small. Created on first use.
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

 private:
  Texture(std::string path, int width, int height);

  std::string _name;
  int _width;
  int _height;
  mutable std::once_flag _isDecoded;
  mutable Picture _pixels;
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
