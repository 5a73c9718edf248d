#include "engine/draw/Texture.h"

#include "engine/base/Console.h"
#include "engine/draw/MissingPicture.h"

namespace Engine {

Texture::Texture(Picture pixels, std::string name)
    : _name(std::move(name)), _width(pixels.Width()), _height(pixels.Height()), _pixels(std::move(pixels)) {}

Texture::Texture(std::string path, int width, int height) : _name(std::move(path)), _width(width), _height(height) {}

std::shared_ptr<Texture> Texture::FromFile(const std::string& path) {
  const auto [width, height] = Picture::SizeOfPng(path);
  return std::shared_ptr<Texture>(new Texture(path, width, height));
}

const Picture& Texture::Pixels() const {
  std::call_once(_isDecoded, [this] {
    if (!_pixels.IsEmpty() || _width == 0) return;
    try {
      _pixels = Picture::Load(_name);
    } catch (const std::exception& error) {
      Console::Write(LogType::Error, error.what());
    }
    if (_pixels.Width() != _width || _pixels.Height() != _height) _pixels = MissingPicture(_width, _height);
  });
  return _pixels;
}

void Texture::Write(int x, int y, const Picture& part) {
  Pixels();
  const int width = std::min(part.Width(), _width - x);
  const int height = std::min(part.Height(), _height - y);
  if (x < 0 || y < 0 || width <= 0 || height <= 0) return;
  for (int row = 0; row < height; ++row) std::copy_n(&part.At(0, row), width, &_pixels.At(x, y + row));

  _half = nullptr;

  if (_lastTaken == _version) {
    _changeStart = _version;
    _change = {x, y, width, height};
  } else {
    const int right = std::max(_change.X + _change.Width, x + width);
    const int bottom = std::max(_change.Y + _change.Height, y + height);
    _change.X = std::min(_change.X, x);
    _change.Y = std::min(_change.Y, y);
    _change.Width = right - _change.X;
    _change.Height = bottom - _change.Y;
  }
  ++_version;
}

const std::shared_ptr<const Texture>& Texture::Half() const {
  if (_half == nullptr) _half = std::make_shared<Texture>(Pixels().Halved(), _name);
  return _half;
}

Texture::Change Texture::ChangeSince(unsigned version) const {
  _lastTaken = _version;
  if (version == _version) return {};
  return version < _changeStart ? Change{0, 0, _width, _height} : _change;
}

}  // namespace Engine
