#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/draw/Picture.h"

struct WebPAnimDecoder;

namespace Zemlo {

// An animated WebP of <content>/videos. It stays compressed in memory.
class VideoClip {
 public:
  // Throws if the file cannot be read or is damaged.
  static std::shared_ptr<VideoClip> FromFile(const std::string& path);

  const std::string& Name() const { return _name; }
  std::string_view Bytes() const { return _bytes; }
  int Width() const { return _width; }
  int Height() const { return _height; }
  double Length() const { return _length; }  // in seconds

 private:
  std::string _name;
  std::string _bytes;
  int _width = 0;
  int _height = 0;
  double _length = 0;
};

// Decodes a clip's pictures in order. One thread at a time may use it, and the first call of Decode is the slowest.
class VideoDecoder {
 public:
  explicit VideoDecoder(std::shared_ptr<const VideoClip> clip) : _clip(std::move(clip)) {}
  ~VideoDecoder();
  VideoDecoder(const VideoDecoder&) = delete;
  VideoDecoder& operator=(const VideoDecoder&) = delete;

  // Returns true if the last picture is still the right one.
  bool IsCurrent(double seconds) const { return seconds >= _begin && seconds < _end; }
  // Returns the picture at this time, or null if it is the same as before. After a long jump it returns the pictures on
  // the way there, so that no call takes long. Throws if the clip cannot be decoded.
  const Picture* Decode(double seconds);

 private:
  void Open();
  bool DecodeNext();

  const std::shared_ptr<const VideoClip> _clip;
  WebPAnimDecoder* _decoder = nullptr;
  Picture _picture;
  double _begin = 0;  // when the picture appears
  double _end = 0;    // 0 before the first one
};

// Loads a clip by its path relative to <content>/videos, without the extension.
bool ParseText(std::string_view text, std::shared_ptr<VideoClip>& value);
std::string WriteText(const std::shared_ptr<VideoClip>& value);

}  // namespace Zemlo
