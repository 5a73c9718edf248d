/*
 * Turns PNG and JPEG files into RGBA pixels, writes pixels as PNG, and derives resized, halved,
 * cropped and grey copies. Decode picks a path by the file's signature: a PNG first goes to
 * DecodeUsualPng, and what that declines goes to DecodePng, whose libpng settles whether the file
 * is damaged. A JPEG has to pass CheckJpegSize before SDL_image decodes it. Sizes are checked
 * before pixel memory is allocated for them. The paths that use SDL surfaces call PrepareSdl
 * first.
 */
#include "engine/draw/Picture.h"

#include <algorithm>
#include <cstring>
#include <fstream>
#include <stdexcept>

#include <SDL.h>
#include <SDL_image.h>
#include <libdeflate.h>
#include <png.h>

#include "engine/base/File.h"

namespace Engine {

namespace {

constexpr int MaxPictureSide = 8192;  // stops a malicious file from exhausting memory
constexpr std::string_view PngSignature = "\x89PNG\r\n\x1a\n";
constexpr std::string_view JpegSignature = "\xFF\xD8\xFF";

struct SurfaceCloser {
  void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, SurfaceCloser>;

// Reads a big-endian 32-bit integer.
int NumberAt(std::string_view data, std::size_t at) {
  // The cast to an unsigned byte keeps bytes above 0x7F from spreading their sign. The bytes 00 00
  // 01 02 give 258. Callers check the length beforehand.
  std::uint32_t value = 0;
  for (std::size_t i = at; i < at + 4; ++i) value = value << 8 | static_cast<std::uint8_t>(data[i]);
  return static_cast<int>(std::min<std::uint32_t>(value, INT32_MAX));
}

std::pair<int, int> CheckSize(int width, int height) {
  if (width <= 0 || height <= 0 || width > MaxPictureSide || height > MaxPictureSide) {
    throw std::runtime_error("unsupported picture size");
  }
  return {width, height};
}

// Needs 24 bytes: the signature takes 8, the length and type of the first chunk another 8, then
// follow width and height.
std::pair<int, int> ReadPngSize(std::string_view head) {
  if (head.size() < 24 || !head.starts_with(PngSignature)) throw std::runtime_error("not a PNG");
  return CheckSize(NumberAt(head, 16), NumberAt(head, 20));
}

// Returns the data of a PNG's IDAT chunks. Returns an empty string if the file is incomplete, or if its colours may
// need a conversion.
std::string JoinPixelData(std::string_view file) {
  constexpr std::size_t lengthAndType = 8, checksum = 4;
  std::string data;
  for (std::size_t at = PngSignature.size(); at + lengthAndType <= file.size();) {
    const auto length = static_cast<std::size_t>(NumberAt(file, at));
    const std::string_view type = file.substr(at + 4, 4);
    if (type == "IEND") return data;
    at += lengthAndType;
    // The length is compared with what is left, so a false one cannot lead past the end. Other
    // chunk types, such as gAMA, also end the walk, and libpng decodes the file instead.
    if (length > file.size() - at || (type != "IHDR" && type != "sRGB" && type != "IDAT")) break;
    if (type == "IDAT") data += file.substr(at, length);
    at += length + checksum;
  }
  return {};
}

// Predicts a colour from those to the left, above, and above to the left.
int PredictNearest(int left, int above, int corner) {
  // The estimate is left + above - corner, and the nearest of the three wins, in the order left,
  // above, corner on a tie. For 10, 20 and 12 it is 18, with distances of 8, 2 and 6, so the
  // result is 20.
  const int fromLeft = std::abs(above - corner);
  const int fromAbove = std::abs(left - corner);
  const int fromCorner = std::abs(left + above - 2 * corner);
  if (fromLeft <= fromAbove && fromLeft <= fromCorner) return left;
  return fromAbove <= fromCorner ? above : corner;
}

// Calls predict for each channel. Left and corner start at zero, as PNG defines them before the
// first pixel. The row must hold whole pixels, and above must be as long as the row.
template <class F>
void AddPrediction(std::span<std::uint8_t> row, const std::uint8_t* above, F predict) {
  std::array<std::uint8_t, sizeof(Pixel)> left{}, corner{};
  for (std::size_t at = 0; at < row.size(); at += sizeof(Pixel)) {
    for (std::size_t part = 0; part < sizeof(Pixel); ++part) {
      const std::uint8_t upper = above[at + part];
      // Left takes the restored byte, not the stored difference, because the next pixel was
      // predicted from it. Sums wrap at 256: a difference of 10 after 250 gives 4.
      left[part] = row[at + part] += static_cast<std::uint8_t>(predict(left[part], upper, corner[part]));
      corner[part] = upper;
    }
  }
}

// Restores a row that a PNG stores as differences from predicted colours. Returns false for an unknown filter.
bool RestoreRow(int filter, std::span<std::uint8_t> row, const std::uint8_t* above) {
  switch (filter) {
    case PNG_FILTER_VALUE_NONE:
      return true;
    case PNG_FILTER_VALUE_SUB:
      AddPrediction(row, above, [](int left, int, int) { return left; });
      return true;
    case PNG_FILTER_VALUE_UP:
      for (std::size_t at = 0; at < row.size(); ++at) row[at] += above[at];
      return true;
    case PNG_FILTER_VALUE_AVG:
      AddPrediction(row, above, [](int left, int upper, int) { return (left + upper) / 2; });
      return true;
    case PNG_FILTER_VALUE_PAETH:
      AddPrediction(row, above, PredictNearest);
      return true;
    default:
      return false;
  }
}

Picture DecodePng(std::string_view file) {
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  const std::unique_ptr<png_image, decltype(&png_image_free)> closer(&image, png_image_free);
  const auto check = [&](int isFine) {
    if (isFine == 0) throw std::runtime_error(std::string("damaged picture: ") + image.message);
  };
  check(png_image_begin_read_from_memory(&image, file.data(), file.size()));
  const auto [width, height] = CheckSize(static_cast<int>(image.width), static_cast<int>(image.height));
  image.format = PNG_FORMAT_RGBA;
  Picture picture(width, height);
  check(png_image_finish_read(&image, nullptr, picture.Pixels().data(), 0, nullptr));
  return picture;
}

// Finds the frame header, which states the size, and skips the segments before it as libjpeg does.
void CheckJpegSize(std::string_view file) {
  const auto byteAt = [&](std::size_t at) { return static_cast<std::uint8_t>(file[at]); };
  const auto shortAt = [&](std::size_t at) { return byteAt(at) << 8 | byteAt(at + 1); };
  constexpr std::size_t headerSize = 9;
  // Starts after the two bytes of the start marker. The nine bytes reach to the end of the width
  // in a frame header, so all reads in the loop stay inside the file.
  for (std::size_t at = 2; at + headerSize <= file.size();) {
    const int marker = byteAt(at) == 0xFF ? byteAt(at + 1) : 0xFF;
    const bool isFrame = marker >= 0xC0 && marker <= 0xCF && marker != 0xC4 && marker != 0xC8 && marker != 0xCC;
    if (isFrame) {
      // The height comes before the width. For 800 x 600 the file must have at least 800 * 600 /
      // 64 / 8 = 937 bytes.
      const auto [width, height] = CheckSize(shortAt(at + 7), shortAt(at + 5));
      // Each block of 64 pixels takes at least a bit. The library would fill in what is missing, which takes long.
      if (std::int64_t{width} * height / 64 / 8 > std::ssize(file)) break;
      return;
    }
    if (marker == 0xFF) {
      ++at;  // padding
    } else if (marker <= 0x01 || (marker >= 0xD0 && marker <= 0xD8)) {
      at += 2;  // no segment follows
    } else {
      at += 2 + std::max(shortAt(at + 2), 2);
    }
  }
  throw std::runtime_error("damaged picture: the JPEG is incomplete");
}

// Call before creating a surface on any thread.
void PrepareSdl() {
  // SDL keeps an error buffer per thread, and frees it only for the threads that it has started itself.
  struct ThreadCleanup {
    ~ThreadCleanup() { SDL_TLSCleanup(); }
  };
  thread_local const ThreadCleanup cleanup;
  // SDL shares pixel formats between surfaces, under a lock that the thread sanitizer cannot see. Holding the usual
  // ones for good keeps them from being created on one thread and read or freed on another.
  [[maybe_unused]] static const SDL_PixelFormat* const sharedFormats[] = {SDL_AllocFormat(SDL_PIXELFORMAT_RGBA32),
                                                                          SDL_AllocFormat(SDL_PIXELFORMAT_RGB24)};
}

Picture DecodeJpeg(std::string_view file) {
  CheckJpegSize(file);
  PrepareSdl();

  SDL_RWops* stream = SDL_RWFromConstMem(file.data(), static_cast<int>(file.size()));
  if (stream == nullptr) throw std::bad_alloc();
  // IMG_LoadJPG_RW leaves the stream open, so this closes it on return and on a throw.
  const std::unique_ptr<SDL_RWops, void (*)(SDL_RWops*)> closer(stream, [](SDL_RWops* s) { SDL_RWclose(s); });

  Surface surface(IMG_LoadJPG_RW(stream));
  if (surface != nullptr && surface->format->format != SDL_PIXELFORMAT_RGBA32) {
    surface.reset(SDL_ConvertSurfaceFormat(surface.get(), SDL_PIXELFORMAT_RGBA32, 0));
  }
  if (surface == nullptr) throw std::runtime_error(std::string("damaged picture: ") + SDL_GetError());

  Picture picture(surface->w, surface->h);
  for (int y = 0; y < surface->h; ++y) {
    std::memcpy(&picture.At(0, y), static_cast<const char*>(surface->pixels) + std::ptrdiff_t{surface->pitch} * y,
                sizeof(Pixel) * surface->w);
  }
  return picture;
}

// Returns an SDL stream that appends to a string.
SDL_RWops* OpenForWriting(std::string& target) {
  SDL_RWops* stream = SDL_AllocRW();
  if (stream == nullptr) throw std::bad_alloc();
  stream->hidden.unknown.data1 = &target;
  stream->size = [](SDL_RWops* s) {
    return static_cast<Sint64>(static_cast<std::string*>(s->hidden.unknown.data1)->size());
  };
  stream->seek = [](SDL_RWops* s, Sint64, int) { return s->size(s); };
  stream->read = [](SDL_RWops*, void*, std::size_t, std::size_t) { return std::size_t{0}; };
  stream->write = [](SDL_RWops* s, const void* data, std::size_t size, std::size_t count) {
    static_cast<std::string*>(s->hidden.unknown.data1)->append(static_cast<const char*>(data), size * count);
    return count;
  };
  stream->close = [](SDL_RWops* s) {
    SDL_FreeRW(s);
    return 0;
  };
  return stream;
}

}  // namespace

Picture::Picture(int width, int height, Pixel fill)
    : _width(width), _height(height), _pixels(static_cast<std::size_t>(width) * height, fill) {}

// Joins the pixel data, inflates it in one call and then undoes the filters row by row. A bad
// header or size throws from ReadPngSize, whereas later trouble in the file gives nullopt.
std::optional<Picture> Picture::DecodeUsualPng(std::string_view file) {
  // The length is given because the view would otherwise end at the first zero. The last zero
  // means that the rows are not interlaced, on which the loop below depends.
  constexpr std::string_view eightBitRgba{"\x08\x06\0\0\0", 5};
  const auto [width, height] = ReadPngSize(file);
  const std::string data = file.substr(24, 5) == eightBitRgba ? JoinPixelData(file) : std::string();
  if (data.empty()) return std::nullopt;

  // Each row begins with its filter. The rows are restored in place, because mapping a second block would take longer.
  const std::size_t size = sizeof(Pixel) * width;
  Picture picture;
  picture._width = width;
  picture._height = height;
  // Leaves room for a filter byte per row, rounded up to whole pixels. A picture of 3 x 2 needs
  // (12 + 1) * 2 = 26 bytes, so 7 pixels.
  picture._pixels.resize(((size + 1) * height + sizeof(Pixel) - 1) / sizeof(Pixel));
  auto* const bytes = reinterpret_cast<std::uint8_t*>(picture._pixels.data());
  const std::unique_ptr<libdeflate_decompressor, decltype(&libdeflate_free_decompressor)> decompressor(
      libdeflate_alloc_decompressor(), libdeflate_free_decompressor);
  // With a null pointer for the actual size, libdeflate also fails if the data is shorter than the
  // expected size.
  if (decompressor == nullptr || libdeflate_zlib_decompress(decompressor.get(), data.data(), data.size(), bytes,
                                                            (size + 1) * height, nullptr) != LIBDEFLATE_SUCCESS) {
    return std::nullopt;
  }
  std::vector<std::uint8_t> row(size), above(size);
  for (std::size_t y = 0; y < static_cast<std::size_t>(height); ++y) {
    const std::uint8_t* const stored = bytes + (size + 1) * y;
    std::copy_n(stored + 1, size, row.data());
    if (!RestoreRow(*stored, row, above.data())) return std::nullopt;
    // Writing stays behind reading, because each row moves back over the filter bytes before it.
    // With 12 bytes a row, row 2 is read from 27 to 38 and written to 24 to 35, and row 3 begins
    // at 39.
    std::copy_n(row.data(), size, bytes + size * y);
    row.swap(above);
  }
  // Drops the room for the filters, so that the vector has exactly width * height pixels, as At
  // and Pixels expect.
  picture._pixels.resize(static_cast<std::size_t>(width) * height);
  return picture;
}

Picture Picture::Decode(std::string_view file) {
  if (file.starts_with(PngSignature)) {
    if (std::optional<Picture> picture = DecodeUsualPng(file)) return std::move(*picture);
    return DecodePng(file);
  }
  if (file.starts_with(JpegSignature)) return DecodeJpeg(file);
  throw std::runtime_error("not a PNG or JPEG file");
}

Picture Picture::Load(const std::string& path) {
  try {
    const std::optional<std::string> file = ReadFile(path);
    if (!file) throw std::runtime_error("cannot read the file");
    return Decode(*file);
  } catch (const std::runtime_error& error) {
    throw std::runtime_error(path + ": " + error.what());
  }
}

std::string Picture::EncodePng() const {
  if (IsEmpty()) throw std::runtime_error("cannot encode an empty picture");
  PrepareSdl();
  const Surface surface(SDL_CreateRGBSurfaceWithFormatFrom(const_cast<Pixel*>(_pixels.data()), _width, _height, 32,
                                                           _width * 4, SDL_PIXELFORMAT_RGBA32));
  std::string file;
  // The 1 makes SDL_image close the stream, which frees it. No stream is opened if there is no
  // surface.
  if (surface == nullptr || IMG_SavePNG_RW(surface.get(), OpenForWriting(file), 1) != 0) {
    throw std::runtime_error(std::string("cannot write a PNG: ") + SDL_GetError());
  }
  return file;
}

void Picture::Save(const std::string& path) const {
  // Encoded before the file is opened, so that a failure here does not truncate an existing file.
  const std::string png = EncodePng();
  std::ofstream file(path, std::ios::binary);
  file.write(png.data(), static_cast<std::streamsize>(png.size()));
  // Closing writes out what is still buffered, so the check has to come after it.
  file.close();
  if (!file) throw std::runtime_error("cannot write " + path);
}

// Takes the source pixel at the rounded-down position: 10 columns shrunk to 4 come from 0, 2, 5
// and 7. An empty source gives transparent pixels in the wanted size.
Picture Picture::Resized(int width, int height) const {
  Picture result(width, height);
  if (IsEmpty()) return result;
  for (int y = 0; y < height; ++y) {
    const int fromY = static_cast<int>(std::int64_t{y} * _height / height);
    for (int x = 0; x < width; ++x) result.At(x, y) = At(static_cast<int>(std::int64_t{x} * _width / width), fromY);
  }
  return result;
}

// An odd last row or column is left out, so a width of 5 gives 2, but a side of 1 stays 1 and is
// read twice. The picture must not be empty, because the result has at least one pixel.
Picture Picture::Halved() const {
  Picture result(std::max(_width / 2, 1), std::max(_height / 2, 1));
  for (int y = 0; y < result._height; ++y) {
    const Pixel* const upper = &At(0, 2 * y);
    const Pixel* const lower = &At(0, std::min(2 * y + 1, _height - 1));
    for (int x = 0; x < result._width; ++x) {
      const int left = 2 * x;
      const int right = std::min(left + 1, _width - 1);
      const Pixel four[] = {upper[left], upper[right], lower[left], lower[right]};
      const std::uint8_t first = four[0].A;
      if (four[1].A == first && four[2].A == first && four[3].A == first) {  // the usual case, without divisions
        const auto mean = [&](std::uint8_t Pixel::* part) {
          return static_cast<std::uint8_t>((four[0].*part + four[1].*part + four[2].*part + four[3].*part + 2) / 4);
        };
        result.At(x, y) = {mean(&Pixel::R), mean(&Pixel::G), mean(&Pixel::B), first};
        continue;
      }
      // Colours are weighted by alpha, or equally if all four pixels are transparent.
      unsigned alpha = 0;
      for (const Pixel& pixel : four) alpha += pixel.A;
      unsigned sum[3] = {};
      for (const Pixel& pixel : four) {
        // Keeps transparent pixels from tinting the edge of a shape. One opaque pixel with a red
        // of 200 among three transparent ones gives a red of 200 and an alpha of 64.
        const unsigned weight = alpha == 0 ? 1 : pixel.A;
        sum[0] += pixel.R * weight;
        sum[1] += pixel.G * weight;
        sum[2] += pixel.B * weight;
      }
      const unsigned total = alpha == 0 ? 4 : alpha;
      const auto mean = [&](unsigned part) { return static_cast<std::uint8_t>((part + total / 2) / total); };
      result.At(x, y) = {mean(sum[0]), mean(sum[1]), mean(sum[2]), static_cast<std::uint8_t>((alpha + 2) / 4)};
    }
  }
  return result;
}

// The result is smaller than asked where the region lies outside: x = -3 and a width of 10 give
// columns 0 to 6. A negative size gives an empty picture, because right and bottom are kept from
// falling below left and top.
Picture Picture::Part(int x, int y, int width, int height) const {
  const int left = std::clamp(x, 0, _width);
  const int top = std::clamp(y, 0, _height);
  const int right = std::clamp(x + width, left, _width);
  const int bottom = std::clamp(y + height, top, _height);
  Picture result(right - left, bottom - top);
  if (result.IsEmpty()) return result;
  for (int row = top; row < bottom; ++row) std::copy_n(&At(left, row), right - left, &result.At(0, row - top));
  return result;
}

Picture Picture::Grey() const {
  Picture result = *this;
  for (Pixel& pixel : result._pixels) {
    // The weights add up to 256, so white stays 255 after the shift.
    const auto grey = static_cast<std::uint8_t>((pixel.R * 77 + pixel.G * 150 + pixel.B * 29) >> 8);
    pixel = {grey, grey, grey, pixel.A};
  }
  return result;
}

std::pair<int, int> Picture::SizeOfPng(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  if (!file) throw std::runtime_error("cannot read picture " + path);
  std::string head(24, '\0');
  file.read(head.data(), static_cast<std::streamsize>(head.size()));
  try {
    // Cut to the bytes actually read, so that a short file fails the length check instead of being
    // read as zeros.
    return ReadPngSize(std::string_view(head).substr(0, static_cast<std::size_t>(file.gcount())));
  } catch (const std::runtime_error& error) {
    throw std::runtime_error(path + ": " + error.what());
  }
}

}  // namespace Engine
