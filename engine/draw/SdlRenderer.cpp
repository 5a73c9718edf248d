/*
 * Paints draw lists with SDL's 2D renderer, onto the window or into a texture that is read back as
 * a picture. Draw and TakePicture share Paint, which first has UpdateCopies bring SDL's copies of
 * the pages up to date, and then draws batch by batch. The copies outlive a frame: they are found
 * by page and greyness, and _paints, which counts the calls, tells which of them the present list
 * uses. If SDL renders in software, textured batches go through PaintDivided instead.
 */
#include "engine/draw/SdlRenderer.h"

#include <atomic>
#include <numeric>
#include <stdexcept>
#include <thread>

#include <SDL.h>

#include "engine/base/Console.h"

namespace Engine {

namespace {

// Copies that the present list does not draw are freed beyond this size, the longest unused ones first.
constexpr std::size_t MaxCopiedBytes = 96 << 20;

[[noreturn]] void Fail(const char* what) {
  throw std::runtime_error(std::string(what) + ": " + SDL_GetError());
}

void SetColor(SDL_Renderer* renderer, const Color& color) {
  const auto byte = [](float part) { return static_cast<Uint8>(std::clamp(part, 0.f, 1.f) * 255 + 0.5f); };
  SDL_SetRenderDrawColor(renderer, byte(color.R), byte(color.G), byte(color.B), byte(color.A));
}

std::size_t BytesOf(const Texture& texture) {
  return sizeof(Pixel) * texture.Width() * texture.Height();
}

// Copies only the changed area. The grey variant converts a cut-out of it, so its rows are as long
// as the cut-out, while the other steps through the rows of the whole page.
void Upload(SDL_Texture* copy, const Picture& pixels, const Texture::Change& change, bool isGrey) {
  const SDL_Rect area{change.X, change.Y, change.Width, change.Height};
  if (isGrey) {
    const Picture grey = pixels.Part(area.x, area.y, area.w, area.h).Grey();
    SDL_UpdateTexture(copy, &area, grey.Pixels().data(), grey.Width() * 4);
  } else {
    SDL_UpdateTexture(copy, &area, &pixels.At(area.x, area.y), pixels.Width() * 4);
  }
}

// SDL's software renderer multiplies the area of a triangle, in quarters of a pixel, by the position in its picture. If
// that exceeds 32 bits, it reads outside the picture.
bool IsTooLarge(const SDL_Vertex& a, const SDL_Vertex& b, const SDL_Vertex& c, float pictureSize) {
  constexpr float MaxProduct = 1 << 30;
  const Vector2 one(b.position.x - a.position.x, b.position.y - a.position.y);
  const Vector2 other(c.position.x - a.position.x, c.position.y - a.position.y);
  // The cross product is twice the area. Legs of 1000 at a right angle and a picture of 1024 give
  // 4.1 billion, which is above 2^30, and one division into quarters brings that to 1.02 billion,
  // which fits.
  return std::abs(one.X * other.Y - one.Y * other.X) * 4 * pictureSize > MaxProduct;
}

SDL_Vertex Between(const SDL_Vertex& a, const SDL_Vertex& b) {
  const auto middle = [](Uint8 one, Uint8 other) { return static_cast<Uint8>((one + other) / 2); };
  return {{(a.position.x + b.position.x) / 2, (a.position.y + b.position.y) / 2},
          {middle(a.color.r, b.color.r), middle(a.color.g, b.color.g), middle(a.color.b, b.color.b),
           middle(a.color.a, b.color.a)},
          {(a.tex_coord.x + b.tex_coord.x) / 2, (a.tex_coord.y + b.tex_coord.y) / 2}};
}

// Adds a triangle, divided into small enough ones. Adds nothing where that takes too many divisions, because the
// triangle may be endless.
void AddDivided(const SDL_Vertex& a, const SDL_Vertex& b, const SDL_Vertex& c, float pictureSize,
                std::vector<SDL_Vertex>& triangles, int divisions = 8) {
  if (!IsTooLarge(a, b, c, pictureSize)) {
    triangles.insert(triangles.end(), {a, b, c});
    return;
  }
  // Eight divisions leave 1/65536 of the area, in up to 65536 parts.
  if (divisions == 0) return;
  const SDL_Vertex ab = Between(a, b), bc = Between(b, c), ca = Between(c, a);
  AddDivided(a, ab, ca, pictureSize, triangles, divisions - 1);
  AddDivided(ab, b, bc, pictureSize, triangles, divisions - 1);
  AddDivided(ca, bc, c, pictureSize, triangles, divisions - 1);
  AddDivided(ab, bc, ca, pictureSize, triangles, divisions - 1);
}

// Converts the premultiplied colours of a transparent render target to straight alpha.
void TakeAlphaOut(Picture& picture) {
  for (Pixel& pixel : picture.Pixels()) {
    if (pixel.A == 0 || pixel.A == 255) continue;
    const auto divide = [&](std::uint8_t part) {
      // A part of 64 at alpha 128 gives 127. The cap holds parts above their alpha, such as 130 at
      // 128, which would give 258.
      return static_cast<std::uint8_t>(std::min(part * 255 / pixel.A, 255));
    };
    pixel = {divide(pixel.R), divide(pixel.G), divide(pixel.B), pixel.A};
  }
}

}  // namespace

void StartSdlVideo(bool needsDisplay) {
  if (SDL_WasInit(SDL_INIT_VIDEO) != 0) return;
  SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");  // the application installs its own handlers
  if (needsDisplay) {
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) Fail("no display");
    // Without a display SDL silently falls back to an offscreen driver. Accept that only if it was requested.
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    if (SDL_getenv("SDL_VIDEODRIVER") == nullptr && (driver == "offscreen" || driver == "dummy")) {
      // Stopped again, so that a later call without need of a display does not return early.
      SDL_QuitSubSystem(SDL_INIT_VIDEO);
      throw std::runtime_error("no display");
    }
  } else {
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) {
      SDL_SetHint(SDL_HINT_VIDEODRIVER, "dummy");
      if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) Fail("cannot draw without a display");
    }
  }
  SDL_GL_LoadLibrary(nullptr);  // keeps GL loaded after the last window closes; without GL, SDL renders in software
}

SdlRenderer::SdlRenderer(SDL_Window* window) {
  SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
  SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
  // The hints come first, because SDL reads them when it creates the renderer and its textures.
  // This call may already give a software renderer, so _isSoftware is taken from the flags below.
  _renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_TARGETTEXTURE | SDL_RENDERER_PRESENTVSYNC);
  if (_renderer == nullptr) _renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_SOFTWARE);
  if (_renderer == nullptr) Fail("cannot create a renderer");
  SDL_RendererInfo info;
  _isSoftware = SDL_GetRendererInfo(_renderer, &info) == 0 && (info.flags & SDL_RENDERER_SOFTWARE) != 0;
}

SdlRenderer::~SdlRenderer() {
  SDL_DestroyRenderer(_renderer);  // also frees its textures
}

Vector2 SdlRenderer::Size() const {
  int width = 0;
  int height = 0;
  SDL_GetRendererOutputSize(_renderer, &width, &height);
  return {static_cast<float>(width), static_cast<float>(height)};
}

void SdlRenderer::Draw(const DrawList& list, const Color& background) {
  // TakePicture does without this, so DrawCounts covers presented frames only.
  Count(list);
  Paint(list, Size().Y, background);
  SDL_RenderPresent(_renderer);
}

Picture SdlRenderer::TakePicture(const DrawList& list, int width, int height, const Color& background) {
  const std::unique_ptr<SDL_Texture, void (*)(SDL_Texture*)> target(
      SDL_CreateTexture(_renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_TARGET, width, height),
      SDL_DestroyTexture);
  if (target == nullptr || SDL_SetRenderTarget(_renderer, target.get()) != 0) Fail("cannot take a picture");
  Paint(list, static_cast<float>(height), background);
  Picture picture(width, height);
  // SDL reads from the current target, so this has to happen before the target is reset. The reset
  // in turn comes before the check, so that a throw does not leave the renderer on a texture about
  // to be destroyed.
  const int result =
      SDL_RenderReadPixels(_renderer, nullptr, SDL_PIXELFORMAT_RGBA32, picture.Pixels().data(), width * 4);
  SDL_SetRenderTarget(_renderer, nullptr);
  if (result != 0) Fail("cannot read the picture back");
  if (background.A < 1) TakeAlphaOut(picture);
  return picture;
}

// Draw lists count y upwards and SDL counts it downwards, so height, which is that of the window
// or the picture, turns positions and clips over.
void SdlRenderer::Paint(const DrawList& list, float height, const Color& background) {
  // Gives every page in the list an entry, on which the lookup below relies.
  UpdateCopies(list);
  SetColor(_renderer, background);
  SDL_RenderSetClipRect(_renderer, nullptr);
  SDL_RenderClear(_renderer);

  const std::span<const Vertex> vertices = list.Vertices();
  _positions.clear();
  for (const Vertex& vertex : vertices) _positions.push_back({vertex.Position.X, height - vertex.Position.Y});

  for (const DrawBatch& batch : list.Batches()) {
    const Rect area = batch.Clip.Intersection({0, 0, 1e5f, height});
    // The edges are rounded and the size is taken from them, so that neighbouring clips meet
    // without a gap: 10.4 to 20.6 becomes 10 to 21, a width of 11.
    const int left = static_cast<int>(std::lround(area.X));
    const int top = static_cast<int>(std::lround(height - area.Top()));
    const SDL_Rect clip{left, top, static_cast<int>(std::lround(area.Right())) - left,
                        static_cast<int>(std::lround(height - area.Y)) - top};
    // An empty batch must not go on, because minmax needs at least one index.
    if (clip.w <= 0 || clip.h <= 0 || batch.IndexCount == 0) continue;
    SDL_RenderSetClipRect(_renderer, &clip);

    const SDL_BlendMode blend = batch.Blend == BlendMode::Additive ? SDL_BLENDMODE_ADD : SDL_BLENDMODE_BLEND;
    SDL_Texture* texture = nullptr;
    if (batch.Page != nullptr) {
      texture = _copies.at({batch.Page.get(), batch.IsGrey}).Texture;
      if (texture == nullptr) continue;
      SDL_SetTextureBlendMode(texture, blend);
    }
    // Counts for batches without a texture; with one, SDL uses the mode of the texture.
    SDL_SetRenderDrawBlendMode(_renderer, blend);
    // SDL processes every vertex it is given, so pass only this batch's range.
    const std::span<const std::uint32_t> indices = list.Indices().subspan(batch.FirstIndex, batch.IndexCount);
    const auto [low, high] = std::ranges::minmax(indices);
    if (_isSoftware && texture != nullptr) {
      PaintDivided(texture, vertices, indices);
      continue;
    }
    _indices.clear();
    // Relative to low, because the arrays passed to SDL start at that vertex: 40, 41 and 43 become
    // 0, 1 and 3, with 4 vertices passed.
    for (const std::uint32_t index : indices) _indices.push_back(index - low);
    const Vertex& first = vertices[low];
    SDL_RenderGeometryRaw(_renderer, texture, &_positions[low].X, sizeof(Vector2),
                          reinterpret_cast<const SDL_Color*>(&first.Tint), sizeof(Vertex), &first.Uv.X, sizeof(Vertex),
                          static_cast<int>(high - low + 1), _indices.data(), static_cast<int>(_indices.size()),
                          sizeof(std::uint32_t));
  }
  SDL_RenderSetClipRect(_renderer, nullptr);
}

void SdlRenderer::PaintDivided(SDL_Texture* texture, std::span<const Vertex> vertices,
                               std::span<const std::uint32_t> indices) const {
  int width = 0, height = 0;
  SDL_QueryTexture(texture, nullptr, nullptr, &width, &height);
  const auto size = static_cast<float>(std::max(width, height));
  const auto corner = [&](std::uint32_t index) {
    const Vertex& vertex = vertices[index];
    return SDL_Vertex{{_positions[index].X, _positions[index].Y},
                      {vertex.Tint.R, vertex.Tint.G, vertex.Tint.B, vertex.Tint.A},
                      {vertex.Uv.X, vertex.Uv.Y}};
  };
  std::vector<SDL_Vertex> triangles;
  for (std::size_t at = 0; at + 2 < indices.size(); at += 3) {
    AddDivided(corner(indices[at]), corner(indices[at + 1]), corner(indices[at + 2]), size, triangles);
  }
  // Without indices, SDL's software renderer takes neighbours with equal corners for one rectangle, and loses parts.
  std::vector<int> order(triangles.size());
  std::iota(order.begin(), order.end(), 0);
  SDL_RenderGeometry(_renderer, texture, triangles.data(), static_cast<int>(triangles.size()), order.data(),
                     static_cast<int>(order.size()));
}

void SdlRenderer::UpdateCopies(const DrawList& list) {
  ++_paints;
  // Copies are found by the address of their texture, which a new texture may get once the old one
  // is gone. Such entries therefore have to go before the lookups.
  for (auto copy = _copies.begin(); copy != _copies.end();) {
    const auto next = std::next(copy);
    if (copy->second.Original.IsOver()) Free(copy);
    copy = next;
  }
  std::vector<Copies::value_type*> missing;
  std::size_t missingBytes = 0;
  for (const DrawBatch& batch : list.Batches()) {
    if (batch.Page == nullptr) continue;
    const Texture& texture = *batch.Page;
    const auto found = _copies.try_emplace({&texture, batch.IsGrey}).first;
    Copy& copy = found->second;
    // Handles a page once per paint, however many batches use it, and marks it as used for
    // FreeUnused.
    if (std::exchange(copy.LastPaint, _paints) == _paints) continue;
    if (copy.Version == 0) {
      copy.Original = Life(&texture);
      missing.push_back(&*found);
      missingBytes += BytesOf(texture);
    } else if (copy.Texture != nullptr && copy.Version != texture.Version()) {
      Upload(copy.Texture, *texture.Pixels(), texture.ChangeSince(copy.Version), batch.IsGrey);
      copy.Version = texture.Version();
    }
  }
  if (missing.empty()) return;
  // Comes before Create to make room. The new entries carry the present paint number, so none of
  // them is freed and the pointers in missing stay good.
  FreeUnused(missingBytes);
  Create(missing);
}

void SdlRenderer::Create(const std::vector<Copies::value_type*>& copies) {
  // Decoding a page takes up to 50 ms, so all are decoded at the same time. The threads are the renderer's own, because
  // the actions in the pool may be waiting for this frame.
  std::vector<std::shared_ptr<const Picture>> pixels(copies.size());
  // Each thread takes the next index until none is left, and writes only to that slot, so the
  // vector needs no lock.
  std::atomic<std::size_t> next = 0;
  const auto decode = [&] {
    for (std::size_t index = next++; index < copies.size(); index = next++) {
      pixels[index] = copies[index]->first.first->Pixels();
    }
  };
  std::vector<std::jthread> helpers;
  // Counts the calling thread, so three pages on eight cores get two helpers. If the number of
  // cores is unknown and given as 0, the caller decodes alone.
  const std::size_t threads = std::min<std::size_t>(copies.size(), std::thread::hardware_concurrency());
  while (helpers.size() + 1 < threads) helpers.emplace_back(decode);
  decode();
  // Joins the threads, so that all pixels are ready for the loop below, which makes its SDL calls
  // on the calling thread.
  helpers.clear();

  for (std::size_t index = 0; index < copies.size(); ++index) {
    auto& [key, copy] = *copies[index];
    const Texture& texture = *key.first;
    copy.Texture = SDL_CreateTexture(_renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, texture.Width(),
                                     texture.Height());
    if (copy.Texture == nullptr) {
      Console::Write(LogType::Error, "cannot draw picture " + texture.Name() + ": " + SDL_GetError());
    } else {
      Upload(copy.Texture, *pixels[index], texture.ChangeSince(0), key.second);
      copy.Bytes = BytesOf(texture);
      _copiedBytes += copy.Bytes;
    }
    // Set even after a failure, so that the page is not tried and logged again in each frame.
    copy.Version = texture.Version();
    pixels[index] = nullptr;
    texture.ReleasePixels();
  }
}

// Frees the longest unused copies until the needed bytes fit. With 90 MB held and 16 MB needed, it
// goes on until at most 80 MB are left. Copies of the present list are spared, so the total can
// exceed the limit.
void SdlRenderer::FreeUnused(std::size_t neededBytes) {
  std::vector<Copies::iterator> unused;
  for (auto copy = _copies.begin(); copy != _copies.end(); ++copy) {
    if (copy->second.LastPaint != _paints) unused.push_back(copy);
  }
  std::ranges::sort(unused, {}, [](const Copies::iterator& copy) { return copy->second.LastPaint; });
  for (const Copies::iterator& copy : unused) {
    if (_copiedBytes + neededBytes <= MaxCopiedBytes) return;
    Free(copy);
  }
}

// Keeps _copiedBytes equal to the sum over the entries. The iterator is invalid afterwards, which
// is why UpdateCopies fetches the next one first.
void SdlRenderer::Free(Copies::iterator copy) {
  if (copy->second.Texture != nullptr) SDL_DestroyTexture(copy->second.Texture);
  _copiedBytes -= copy->second.Bytes;
  _copies.erase(copy);
}

}  // namespace Engine
