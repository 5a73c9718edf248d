/*
 * Keeps a texture's pixels, either as its own picture or through a File that can decode them
 * again, and derives smaller levels and changed regions from them. Pixels() gets the picture from
 * whichever source is in use, and a renderer calls ReleasePixels() once it has its copy. The first
 * Write gives a texture with a file its own pixels for good. Versions tell renderers how much to
 * upload after writes.
 */
#include "engine/draw/Texture.h"

#include <filesystem>
#include <mutex>

#include "engine/base/Console.h"
#include "engine/draw/MissingPicture.h"

namespace Engine {

// The picture that the levels of a texture are made from. Thread-safe.
class Texture::File {
 public:
  File(std::string path, int width, int height) : _path(std::move(path)), _width(width), _height(height) {}
  // The size is read before the picture is moved, which relies on _width and _height being
  // declared before _kept.
  File(std::string png, Picture pixels)
      : _png(std::move(png)),
        _width(pixels.Width()),
        _height(pixels.Height()),
        _kept(std::make_shared<const Picture>(std::move(pixels))),
        _pixels(_kept) {}

  // Returns null unless the build has made one.
  static std::shared_ptr<File> HalfOf(const std::shared_ptr<File>& whole) {
    if (whole->_path.empty()) return nullptr;
    const std::filesystem::path path(whole->_path);
    // "content/pictures/gem.png" leads to "content/half_pictures/gem.png". A file that is already
    // in half_pictures leads to itself, which the next check refuses, so its own half is computed
    // instead.
    const std::filesystem::path half = path.parent_path().parent_path() / "half_pictures" / path.filename();
    std::error_code ignored;
    if (half == path || !std::filesystem::exists(half, ignored)) return nullptr;
    auto file = std::make_shared<File>(half.string(), std::max(whole->_width / 2, 1), std::max(whole->_height / 2, 1));
    file->_whole = whole;
    return file;
  }

  std::shared_ptr<const Picture> Pixels() {
    // Held while decoding, so that a second thread waits and then shares the result instead of
    // decoding again.
    const std::scoped_lock lock(_mutex);
    std::shared_ptr<const Picture> pixels = _pixels.lock();
    if (pixels == nullptr) _pixels = pixels = std::make_shared<const Picture>(Decode());
    // Before the first release, the pixels stay for the renderer even if a worker that decoded
    // them drops its pointer. Afterwards they live only as long as a caller holds them.
    if (!_isCopied) _kept = pixels;
    return pixels;
  }
  void ReleasePixels() {
    const std::scoped_lock lock(_mutex);
    _isCopied = true;
    _kept = nullptr;
    // Locks the whole file while holding this lock. The whole file does not know its halves, so
    // the locks are never taken in the opposite order.
    if (_whole != nullptr) _whole->ReleasePixels();  // may have been decoded in advance too, but is not drawn
  }

 private:
  Picture Decode() {
    if (!_isDamaged) {
      try {
        Picture pixels = _png.empty() ? Picture::Load(_path) : Picture::Decode(_png);
        // Texture sizes were fixed when the file was first examined, so another size counts as
        // damage and leads to the placeholder.
        if (pixels.Width() == _width && pixels.Height() == _height) return pixels;
        throw std::runtime_error(_path + ": the picture has another size than before");
      } catch (const std::exception& error) {
        Console::Write(LogType::Error, error.what());
      }
      // Later calls go straight to the placeholder, so the error is logged once and decoding is
      // not tried again.
      _isDamaged = true;
    }
    return MissingPicture(_width, _height);
  }

  const std::string _path;  // empty if the compressed data is kept
  const std::string _png;
  const int _width;
  const int _height;
  std::shared_ptr<File> _whole;  // null unless this is the half size of another file
  std::mutex _mutex;
  std::shared_ptr<const Picture> _kept;  // until a renderer has copied them for the first time
  std::weak_ptr<const Picture> _pixels;  // shared by those who need them at the same time
  bool _isCopied = false;
  bool _isDamaged = false;
};

Texture::Texture(Picture pixels, std::string name)
    : _name(std::move(name)),
      _width(pixels.Width()),
      _height(pixels.Height()),
      _pixels(std::make_shared<Picture>(std::move(pixels))) {}

Texture::Texture(std::string name, std::shared_ptr<File> file, int width, int height, int level)
    : _name(std::move(name)), _width(width), _height(height), _file(std::move(file)), _level(level) {}

std::shared_ptr<Texture> Texture::FromFile(const std::string& path) {
  const auto [width, height] = Picture::SizeOfPng(path);
  return std::shared_ptr<Texture>(new Texture(path, std::make_shared<File>(path, width, height), width, height, 0));
}

std::shared_ptr<Texture> Texture::FromPng(std::string png, std::string name, std::uint32_t maxSide) {
  Picture pixels = DecodeBoundedPng(png, maxSide);
  // Both sizes must be read before the picture is moved into the file.
  const int width = pixels.Width();
  const int height = pixels.Height();
  auto file = std::make_shared<File>(std::move(png), std::move(pixels));
  return std::shared_ptr<Texture>(new Texture(std::move(name), std::move(file), width, height, 0));
}

std::shared_ptr<const Picture> Texture::Pixels() const {
  if (_file == nullptr) return _pixels;
  std::shared_ptr<const Picture> pixels = _file->Pixels();
  // Level 2 of a 512 x 512 file is halved twice, to 128 x 128. The result is not stored, so each
  // call for such a level computes it again.
  for (int level = 0; level < _level; ++level) pixels = std::make_shared<const Picture>(pixels->Halved());
  return pixels;
}

void Texture::ReleasePixels() const {
  if (_file != nullptr) _file->ReleasePixels();
}

void Texture::Write(int x, int y, const Picture& part) {
  if (_file != nullptr) {  // from now on, the file is not enough
    // Makes a copy, because other levels and callers may share the file's picture. It already has
    // this texture's level applied.
    _pixels = std::make_shared<Picture>(*Pixels());
    _file = nullptr;
  }
  // Cuts off what reaches past the right and lower edges: at X 90 of a texture 100 wide, a part 20
  // wide writes 10 columns.
  const int width = std::min(part.Width(), _width - x);
  const int height = std::min(part.Height(), _height - y);
  if (x < 0 || y < 0 || width <= 0 || height <= 0) return;
  for (int row = 0; row < height; ++row) std::copy_n(&part.At(0, row), width, &_pixels->At(x, y + row));

  // The smaller level was made from the old pixels, so Half() has to build it again.
  _half = nullptr;

  // If the current version has been taken, a new region starts; otherwise the region grows to
  // enclose both writes. With version 5 taken, two writes lead to version 7: ChangeSince(5)
  // returns the joint region, ChangeSince(4) the whole texture.
  if (_lastTaken == _version) {
    _changeStart = _version;
    _change = {x, y, width, height};
  } else {
    // The far edges must be computed before X and Y move, because they depend on the old origin.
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
  if (_half != nullptr) return _half;
  const int width = std::max(_width / 2, 1);
  const int height = std::max(_height / 2, 1);
  // Own pixels are halved at once. A file prefers a ready-made half picture, and otherwise the
  // next level shares the file and is halved when its pixels are needed.
  if (_file == nullptr) {
    _half = std::make_shared<Texture>(_pixels->Halved(), _name);
  } else if (std::shared_ptr<File> half = _level == 0 ? File::HalfOf(_file) : nullptr) {
    _half.reset(new Texture(_name, std::move(half), width, height, 0));
  } else {
    _half.reset(new Texture(_name, _file, width, height, _level + 1));
  }
  return _half;
}

Texture::Change Texture::ChangeSince(unsigned version) const {
  // Recorded even in a const texture, so that the next Write knows that it can start a new region.
  _lastTaken = _version;
  if (version == _version) return {};
  return version < _changeStart ? Change{0, 0, _width, _height} : _change;
}

}  // namespace Engine
