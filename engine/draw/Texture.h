#pragma once

#include <memory>
#include <mutex>
#include <string>
#include <string_view>

#include "engine/base/Object.h"
#include "engine/draw/Picture.h"

namespace Engine {

// A picture that renderers draw from; each keeps its own copy where it draws, and takes over what has changed.
class Texture : public Object {
 public:
  explicit Texture(Picture pixels, std::string name = {});
  // Reads only the size; the pixels are decoded when they are first needed. Throws when the file is no PNG.
  static std::shared_ptr<Texture> FromFile(const std::string& path);

  const std::string& Name() const { return _name; }
  int Width() const { return _width; }
  int Height() const { return _height; }

  // Safe on any thread: decode ahead of use by asking on a pool thread. A damaged file gives a glaring pattern and one
  // error in the log.
  const Picture& Pixels() const;

  void Write(int x, int y, const Picture& part);

  // The same at half the width and height: drawn small from the whole, a picture would flicker and look ragged. Made
  // when it is first asked for.
  const std::shared_ptr<const Texture>& Half() const;

  // For renderers: the part that was written since `version`, and the version that it leads to.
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

  // Everything written after _changeStart; a renderer that is further behind takes the whole.
  unsigned _version = 1;
  mutable unsigned _changeStart = 1;
  mutable unsigned _lastTaken = 1;
  Change _change;
};

// A PNG by its path below <content>/pictures, without its ending.
bool ParseText(std::string_view text, std::shared_ptr<Texture>& value);
std::string WriteText(const std::shared_ptr<Texture>& value);

}  // namespace Engine
