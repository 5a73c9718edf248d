// videos PICTURES STORYBOARD OUT: films a storyboard into an animated WebP. PICTURES is the folder of the SVGs.

#include <fstream>
#include <memory>
#include <stdexcept>

#include <fmt/format.h>
#include <webp/encode.h>
#include <webp/mux.h>

#include "tools/videos/Storyboard.h"

namespace {

constexpr float Quality = 82;
constexpr int Effort = 3;  // 0 to 6

// The text completes a sentence that starts with "cannot".
void Check(bool isGood, const char* what) {
  if (!isGood) throw std::runtime_error(fmt::format("cannot {}", what));
}

WebPConfig MakeConfig() {
  WebPConfig config;
  // The preset fills in the whole configuration, so our own settings must come after it.
  Check(WebPConfigPreset(&config, WEBP_PRESET_DRAWING, Quality) != 0, "configure the encoder");
  config.method = Effort;
  config.thread_level = 1;
  return config;
}

std::string Film(const Storyboard& board) {
  // Must round as Storyboard::Draw() does, because the encoder and the import below take these as
  // the size of its surface.
  const int width = static_cast<int>(board.width * board.scale), height = static_cast<int>(board.height * board.scale);
  WebPAnimEncoderOptions options;
  Check(WebPAnimEncoderOptionsInit(&options) != 0, "configure the encoder");
  options.kmax = 1;  // whole frames; changes alone would add up to visible blocks
  // Owned by a smart pointer because any failing Check() below leaves by an exception.
  const std::unique_ptr<WebPAnimEncoder, void (*)(WebPAnimEncoder*)> encoder(
      WebPAnimEncoderNew(width, height, &options), WebPAnimEncoderDelete);
  Check(encoder != nullptr, "start the encoder");
  const WebPConfig config = MakeConfig();
  // Milliseconds from the start, computed from the frame number so that rounding errors do not add
  // up: at a rate of 15 the frames start at 0, 66, 133 and 200.
  const auto timeOf = [&](int frame) { return static_cast<int>(frame * 1000 / board.rate); };

  for (int frame = 0; frame < board.FrameCount(); ++frame) {
    const Surface surface = board.Draw(frame);
    WebPPicture picture;
    Check(WebPPictureInit(&picture) != 0, "create a frame");
    // Must be set before the import, which would otherwise convert the pixels to YUV.
    picture.use_argb = 1;
    picture.width = width;
    picture.height = height;
    // Frames are opaque, so premultiplied pixels are the same as straight ones.
    const bool isAdded = WebPPictureImportBGRX(&picture, cairo_image_surface_get_data(surface.get()),
                                               cairo_image_surface_get_stride(surface.get())) != 0 &&
                         WebPAnimEncoderAdd(encoder.get(), &picture, timeOf(frame), &config) != 0;
    // Freed before the check, which may throw, and whether or not the import or the encoding
    // worked.
    WebPPictureFree(&picture);
    Check(isAdded, "encode a frame");
  }
  // A null frame marks the end and gives the last frame its duration. With 75 frames at a rate of
  // 15, that one lasts from 4933 to 5000.
  Check(WebPAnimEncoderAdd(encoder.get(), nullptr, timeOf(board.FrameCount()), nullptr) != 0, "finish the video");
  WebPData data;
  WebPDataInit(&data);
  Check(WebPAnimEncoderAssemble(encoder.get(), &data) != 0, "assemble the video");
  // Copied because clearing the data frees the encoder's memory.
  std::string bytes(reinterpret_cast<const char*>(data.bytes), data.size);
  WebPDataClear(&data);
  return bytes;
}

}  // namespace

int main(int argc, char** argv) {
  const std::vector<std::string> arguments(argv + 1, argv + argc);
  try {
    if (arguments.size() != 3) throw std::runtime_error("videos PICTURES STORYBOARD OUT");
    // The video is complete before the output is opened, so a bad storyboard leaves an existing
    // file untouched.
    const std::string bytes = Film(Storyboard::Read(arguments[0], arguments[1]));
    const std::filesystem::path out = arguments[2];
    std::filesystem::create_directories(out.parent_path());
    std::ofstream file(out, std::ios::binary);
    file << bytes;
    // Closed before the check so that errors in writing the last bytes count too.
    file.close();
    Check(static_cast<bool>(file), "write the video");
  } catch (const std::exception& error) {
    fmt::print(stderr, "{}: {}\n", arguments.size() > 1 ? arguments[1] : "videos", error.what());
    return 1;
  }
}
