/*
 * Loads animated WebP files and decodes them picture by picture. FromFile keeps the compressed
 * bytes and reads only the size and the length, while a VideoDecoder unpacks pictures on demand
 * into one buffer that it reuses. ParseText and WriteText convert between a clip and its name.
 */
#include "game/tutorial/narrative/video/VideoClip.h"

#include <cstring>
#include <filesystem>
#include <stdexcept>

#include <webp/demux.h>

#include "engine/app/Application.h"
#include "engine/base/File.h"

namespace Zemlo {

namespace {

constexpr const char* ClipExtension = ".webp";
constexpr int MostPicturesAtOnce = 12;

WebPData DataOf(std::string_view bytes) {
  return {reinterpret_cast<const std::uint8_t*>(bytes.data()), bytes.size()};
}

double LengthOf(WebPDemuxer* frames) {
  std::int64_t milliseconds = 0;
  WebPIterator frame;
  // Frame numbers start at 1 in this library. The length is the sum of all durations.
  if (WebPDemuxGetFrame(frames, 1, &frame) != 0) {
    do milliseconds += frame.duration;
    while (WebPDemuxNextFrame(&frame) != 0);
    WebPDemuxReleaseIterator(&frame);
  }
  return static_cast<double>(milliseconds) / 1000;
}

}  // namespace

std::shared_ptr<VideoClip> VideoClip::FromFile(const std::string& path) {
  auto clip = std::make_shared<VideoClip>();
  clip->_name = std::filesystem::path(path).stem().string();
  // An unreadable file becomes empty bytes, which the demuxer refuses, so both cases end in the
  // same exception below.
  clip->_bytes = ReadFile(path).value_or("");
  const WebPData data = DataOf(clip->_bytes);
  const std::unique_ptr<WebPDemuxer, void (*)(WebPDemuxer*)> frames(WebPDemux(&data), WebPDemuxDelete);
  if (!frames) throw std::runtime_error(path + ": not a WebP file");
  clip->_width = static_cast<int>(WebPDemuxGetI(frames.get(), WEBP_FF_CANVAS_WIDTH));
  clip->_height = static_cast<int>(WebPDemuxGetI(frames.get(), WEBP_FF_CANVAS_HEIGHT));
  clip->_length = LengthOf(frames.get());
  // A still picture has no duration and is refused here, so a loaded clip has a length above 0.
  if (clip->_length <= 0) throw std::runtime_error(path + ": not an animation");
  return clip;
}

VideoDecoder::~VideoDecoder() {
  WebPAnimDecoderDelete(_decoder);
}

const Picture* VideoDecoder::Decode(double seconds) {
  if (_decoder == nullptr) Open();
  // The decoder only runs forwards. To go back, it starts again from the first picture.
  if (seconds < _begin) {
    WebPAnimDecoderReset(_decoder);
    _begin = _end = 0;
  }
  bool isNew = false;
  // With pictures of 40 ms, a first call for 0.5 s stops at the limit of 12 with _end at 0.48. The
  // next call decodes one more, reaches 0.52 and is there.
  for (int count = 0; count < MostPicturesAtOnce && seconds >= _end && DecodeNext(); ++count) isNew = true;
  return isNew ? &_picture : nullptr;
}

void VideoDecoder::Open() {
  const WebPData data = DataOf(_clip->Bytes());
  _decoder = WebPAnimDecoderNew(&data, nullptr);
  if (_decoder == nullptr) throw std::runtime_error(_clip->Name() + ": the clip cannot be decoded");
  _picture = Picture(_clip->Width(), _clip->Height());
}

bool VideoDecoder::DecodeNext() {
  if (WebPAnimDecoderHasMoreFrames(_decoder) == 0) return false;
  std::uint8_t* pixels = nullptr;
  int end = 0;
  if (WebPAnimDecoderGetNext(_decoder, &pixels, &end) == 0) return false;
  // The pixels belong to the decoder and last only until its next call, so they are copied.
  std::memcpy(_picture.Pixels().data(), pixels, _picture.Pixels().size_bytes());
  _begin = _end;
  // The library reports when a picture ends, counted from the start of the clip: 40, then 80 gives
  // a second picture from 0.04 to 0.08 s.
  _end = end / 1000.0;
  return true;
}

bool ParseText(std::string_view text, std::shared_ptr<VideoClip>& value) {
  if (text.empty()) {
    value = nullptr;
    return true;
  }
  const std::filesystem::path file = Application::ContentFolder() / "videos" / (std::string(text) + ClipExtension);
  if (!std::filesystem::exists(file)) return false;
  value = VideoClip::FromFile(file.string());
  return true;
}

std::string WriteText(const std::shared_ptr<VideoClip>& value) {
  return value == nullptr ? std::string() : value->Name();
}

}  // namespace Zemlo
