/*
 * Reads a storyboard from XML and draws single frames of it with cairo. Reading turns each picture
 * element into an actor, which has keys in order of time and one surface rendered in advance for
 * the largest size among them, within limits. Drawing a frame fills the background, asks each
 * actor for its state at that moment and paints its surface moved, turned and scaled. Both steps
 * work out the largest size in the same way, so a change to one needs the same change in the
 * other.
 */
#include "tools/videos/Storyboard.h"

#include <algorithm>
#include <array>
#include <map>
#include <numbers>
#include <sstream>
#include <stdexcept>

#include <fmt/format.h>
#include <pugixml.hpp>

namespace {

constexpr double SharpestSize = 2;  // pictures are rendered once, at no more than this factor

// Being noreturn lets functions that must return a value end with a call to this.
[[noreturn]] void Fail(const std::string& reason) {
  throw std::runtime_error(reason);
}

// The fallback is only for a missing attribute. One that is present must be a number and nothing
// else but whitespace: "12 " passes, while "12px" and "" fail.
double Number(const pugi::xml_node& node, const char* name, double fallback) {
  const pugi::xml_attribute attribute = node.attribute(name);
  if (!attribute) return fallback;
  std::istringstream text(attribute.value());
  double number = 0;
  if (!(text >> number) || !(text >> std::ws).eof())
    Fail(fmt::format("{}=\"{}\" is not a number", name, attribute.value()));
  return number;
}

std::array<double, 2> Pair(const pugi::xml_node& node, const char* name, std::array<double, 2> fallback) {
  const pugi::xml_attribute attribute = node.attribute(name);
  if (!attribute) return fallback;
  std::istringstream text(attribute.value());
  std::array<double, 2> pair{};
  if (!(text >> pair[0] >> pair[1]) || !(text >> std::ws).eof()) {
    Fail(fmt::format("{}=\"{}\" are not two numbers", name, attribute.value()));
  }
  return pair;
}

Storyboard::Ease EaseOf(const pugi::xml_node& key) {
  using enum Storyboard::Ease;
  static const std::map<std::string, Storyboard::Ease> names{
      {"smooth", Smooth}, {"linear", Linear}, {"in", In}, {"out", Out}, {"jump", Jump}};
  const auto found = names.find(key.attribute("ease").as_string("smooth"));
  if (found == names.end()) Fail(fmt::format("there is no ease \"{}\"", key.attribute("ease").value()));
  return found->second;
}

// Maps the share of time passed to the share of the way covered, both from 0 to 1. At half time,
// In gives 0.25, Out 0.75 and Smooth 0.5, while Jump stays at 0 until the end.
double Eased(Storyboard::Ease ease, double share) {
  switch (ease) {
    case Storyboard::Ease::Linear:
      return share;
    case Storyboard::Ease::In:
      return share * share;
    case Storyboard::Ease::Out:
      return share * (2 - share);
    case Storyboard::Ease::Jump:
      return share < 1 ? 0 : 1;
    case Storyboard::Ease::Smooth:
      break;
  }
  return share * share * (3 - 2 * share);
}

std::vector<Storyboard::Key> ReadKeys(const pugi::xml_node& actor) {
  std::vector<Storyboard::Key> keys;
  for (const auto& node : actor.children("key")) {
    // Starting from a copy of the previous key carries over what this one leaves out. The ease is
    // not carried over: without the attribute it is smooth again.
    Storyboard::Key key = keys.empty() ? Storyboard::Key() : keys.back();
    key.at = Number(node, "at", 0);
    // Times must strictly increase, as At() searches them in order and divides by the gap between
    // two keys. An omitted time counts as 0.
    if (!keys.empty() && key.at <= keys.back().at)
      Fail(fmt::format("the key at {} does not follow the previous one", key.at));
    const auto [x, y] = Pair(node, "pos", {key.x, key.y});
    key.x = x;
    key.y = y;
    key.size = Number(node, "size", key.size);
    key.turn = Number(node, "turn", key.turn);
    key.alpha = Number(node, "alpha", key.alpha);
    key.ease = EaseOf(node);
    keys.push_back(key);
  }
  // At() and the search for the largest size both rely on there being at least one key.
  if (keys.empty()) Fail("a picture needs a key");
  return keys;
}

Picture Draw(const std::filesystem::path& pictures, const pugi::xml_node& actor, double scale) {
  const std::string file = actor.attribute("file").value();
  // Without a layer, the picture must be named like the file: "pitch/pitch_ball" looks for
  // "pitch_ball".
  const std::string layer = actor.attribute("layer").as_string(std::filesystem::path(file).stem().c_str());
  for (Picture& picture : DrawPictures(pictures, pictures / (file + ".svg"), scale)) {
    if (picture.name == layer) return std::move(picture);
  }
  Fail(fmt::format("{} has no picture \"{}\"", file, layer));
}

}  // namespace

Storyboard::Key Storyboard::Actor::At(double second) const {
  // Finds the first key still to come. A key whose time is exactly now counts as reached. Before
  // the first key and after the last one, the picture holds that key's state.
  const auto next = std::ranges::find_if(keys, [&](const Key& key) { return second < key.at; });
  if (next == keys.begin()) return keys.front();
  if (next == keys.end()) return keys.back();
  const Key& from = *std::prev(next);
  // The ease belongs to the key being approached. From y 900 at second 1 to y 1500 at 2.5 with In,
  // second 1.75 is half the time, so a quarter of the way: y is 1050.
  const double share = Eased(next->ease, (second - from.at) / (next->at - from.at));
  const auto between = [&](double Key::* value) { return from.*value + (*next.*value - from.*value) * share; };
  return {.at = second,
          .x = between(&Key::x),
          .y = between(&Key::y),
          .size = between(&Key::size),
          .turn = between(&Key::turn),
          .alpha = between(&Key::alpha)};
}

Storyboard Storyboard::Read(const std::filesystem::path& pictures, const std::filesystem::path& file) {
  pugi::xml_document document;
  if (const auto result = document.load_file(file.c_str()); !result) Fail(result.description());
  const pugi::xml_node root = document.child("video");
  Storyboard board;
  const auto [width, height] = Pair(root, "size", {0, 0});
  board.width = width;
  board.height = height;
  board.scale = Number(root, "scale", 1);
  board.seconds = Number(root, "seconds", 0);
  board.rate = Number(root, "rate", 15);
  if (width <= 0 || height <= 0 || board.scale <= 0 || board.FrameCount() < 2)
    Fail("needs a size, a scale and seconds");
  unsigned colour = 0;
  if (std::istringstream text(root.attribute("colour").as_string("#000000") + 1); !(text >> std::hex >> colour)) {
    Fail("the colour must look like #0B1240");
  }
  // Each channel is one byte of the number, scaled to cairo's range of 0 to 1: #0B1240 gives
  // 11/255, 18/255 and 64/255.
  board.red = (colour >> 16 & 255) / 255.0;
  board.green = (colour >> 8 & 255) / 255.0;
  board.blue = (colour & 255) / 255.0;
  for (const auto& node : root.children("picture")) {
    Actor actor{.keys = ReadKeys(node)};
    const double largest = std::ranges::max(actor.keys, {}, &Key::size).size;
    // Sizes between keys never exceed the largest key, so up to SharpestSize the picture is only
    // ever shrunk later, which keeps it sharp. The lower bound keeps the factor above zero.
    actor.picture = ::Draw(pictures, node, board.scale * std::clamp(largest, 0.1, SharpestSize));
    board.actors.push_back(std::move(actor));
  }
  return board;
}

Surface Storyboard::Draw(int frame) const {
  const Surface surface = NewSurface(static_cast<int>(width * scale), static_cast<int>(height * scale));
  cairo_t* cairo = cairo_create(surface.get());
  cairo_set_source_rgb(cairo, red, green, blue);
  cairo_paint(cairo);
  for (const Actor& actor : actors) {
    const Key key = actor.At(frame / rate);
    // Besides saving work, this keeps a scale of zero from cairo, which would put the context into
    // an error state.
    if (key.alpha <= 0 || key.size <= 0) continue;
    // The surface already includes this factor and the board's scale, so only size / largest is
    // left to apply. With a largest key of 3 it was rendered at 2, and size 3 enlarges it 1.5
    // times.
    const double largest = std::clamp(std::ranges::max(actor.keys, {}, &Key::size).size, 0.1, SharpestSize);
    cairo_save(cairo);
    // Cairo applies these to the picture in reverse: scale, turn, then move. The pivot lies at the
    // origin, so the picture turns and grows around it.
    cairo_translate(cairo, key.x * scale, key.y * scale);
    cairo_rotate(cairo, key.turn * std::numbers::pi / 180);
    cairo_scale(cairo, key.size / largest, key.size / largest);
    const Picture& picture = actor.picture;
    cairo_set_source_surface(cairo, picture.surface.get(), -picture.pivot[0] * picture.width,
                             -picture.pivot[1] * picture.height);
    cairo_pattern_set_filter(cairo_get_source(cairo), CAIRO_FILTER_GOOD);
    cairo_paint_with_alpha(cairo, key.alpha);
    cairo_restore(cairo);
  }
  cairo_destroy(cairo);
  // Needed before a caller reads the pixels directly from the surface's memory.
  cairo_surface_flush(surface.get());
  return surface;
}
