/*
 * Turns one SVG file into finished pictures, one for each combination of colour look and layer
 * that its root element lists. DrawPictures drives the work on the SVG as text: it recolours the
 * text, checks its references, inlines embedded SVGs, and then has Draw render that text once per
 * layer. The order matters, because inlining opens the referenced files without checking them
 * itself. Errors found on the way are thrown as std::runtime_error through Fail. NewSurface is
 * shared with other code that needs a cairo surface.
 */
#include "tools/pictures/Picture.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <fstream>
#include <set>
#include <sstream>
#include <stdexcept>

#include <fmt/format.h>
#include <librsvg/rsvg.h>
#include <pugixml.hpp>

namespace {

// Lets unique_ptr drop a GObject reference. unique_ptr skips the deleter for null, so a handle
// that failed to load needs no special case.
struct Unreference {
  void operator()(gpointer object) const { g_object_unref(object); }
};

template <class T>
using Owned = std::unique_ptr<T, Unreference>;

[[noreturn]] void Fail(const std::string& reason) {
  throw std::runtime_error(reason);
}

// An empty text gives no parts, and a separator at the very end adds no empty part, so "a;b;"
// gives two.
std::vector<std::string> Split(const std::string& text, char separator) {
  std::vector<std::string> parts;
  std::istringstream stream(text);
  for (std::string part; std::getline(stream, part, separator);) parts.push_back(part);
  return parts;
}

std::vector<std::string> Words(const std::string& text) {
  std::istringstream stream(text);
  return {std::istream_iterator<std::string>(stream), {}};
}

// Reads exactly Count numbers from an attribute. A missing attribute reads as an empty string in
// pugixml, so it takes the fallback just like a blank one.
template <size_t Count>
std::array<double, Count> Numbers(const pugi::xml_node& root, const char* attribute,
                                  std::array<double, Count> fallback) {
  const auto words = Words(root.attribute(attribute).value());
  if (words.empty()) return fallback;
  std::array<double, Count> numbers;
  const auto isRead = [&](size_t i) {
    const auto end = words[i].data() + words[i].size();
    // Both the end position and the error code must match, so "28px" fails because reading stops
    // at the "p".
    return std::from_chars(words[i].data(), end, numbers[i]) == std::from_chars_result{end, std::errc()};
  };
  // The count is compared first, so that isRead cannot index past the words.
  bool good = words.size() == Count;
  for (size_t i = 0; good && i < Count; ++i) good = isRead(i);
  if (!good) Fail(fmt::format("{} needs {} numbers", attribute, Count));
  return numbers;
}

pugi::xml_document Parse(const std::string& text) {
  pugi::xml_document document;
  if (const auto result = document.load_buffer(text.data(), text.size()); !result) {
    const auto line = std::count(text.begin(), text.begin() + std::min<size_t>(result.offset, text.size()), '\n') + 1;
    Fail(fmt::format("line {}: {}", line, result.description()));
  }
  return document;
}

// A file that cannot be opened yields an empty string, which Parse then rejects because it has no
// root element.
std::string Read(const std::filesystem::path& file) {
  std::ostringstream content;
  content << std::ifstream(file, std::ios::binary).rdbuf();
  return content.str();
}

// Rejects what the renderer would silently skip: references to missing ids or files, and images nested two deep.
void CheckReferences(const pugi::xml_node& root, const std::filesystem::path& folder) {
  // Gathers ids and references in one pass and compares them afterwards, since a reference may
  // come before the element it names.
  struct Walker : pugi::xml_tree_walker {
    std::set<std::string> ids, references, files;
    bool for_each(pugi::xml_node& node) override {
      for (const auto& attribute : node.attributes()) {
        const std::string name = attribute.name(), value = attribute.value();
        if (name == "id" && !ids.insert(value).second) Fail(fmt::format("two elements have the id {}", value));
        if (name == "href") value.starts_with('#') ? references.insert(value.substr(1)) : files.insert(value);
        // The id starts after the five characters of "url(#". In "url(#rim)" the bracket is at 8,
        // so the length is 8 - 0 - 5 = 3. The loop goes on because one value, such as a style, can
        // hold several references.
        for (auto at = value.find("url(#"); at != std::string::npos; at = value.find("url(#", at + 1))
          references.insert(value.substr(at + 5, value.find(')', at) - at - 5));
      }
      return true;
    }
  } walker;
  // traverse is not const, but a node is just a handle, so this copy refers to the same tree.
  pugi::xml_node start = root;
  start.traverse(walker);
  for (const auto& file : walker.files) {
    if (!std::filesystem::exists(folder / file)) Fail(fmt::format("there is no picture {}", file));
    // InlineEmbedded makes a single pass, so an image inside an embedded picture would be left
    // unexpanded.
    if (Read(folder / file).find("<image") != std::string::npos)
      Fail(fmt::format("embedded picture {} must not embed other pictures", file));
  }
  for (const auto& reference : walker.references)
    if (!walker.ids.contains(reference)) Fail(fmt::format("no element has the id {}", reference));
}

// Entry 0 of both rows is the name of the look, so colours pair up from index 1. With rows "a #1
// #2" and "b #2 #1", #1 becomes @1@ and #2 becomes @2@, then @1@ becomes #2 and @2@ becomes #1,
// which swaps them.
std::string Recolour(std::string text, const std::vector<std::string>& from, const std::vector<std::string>& to) {
  if (from.size() != to.size()) Fail(fmt::format("data-colors: {} has a different number of colours", to.front()));
  // Replace via placeholders, because a new colour may equal one that is still to be replaced.
  const auto replace = [&text](const std::string& old, const std::string& now) {
    // Searching resumes after the inserted text, so the loop ends even if the new text contains
    // the old.
    for (auto at = text.find(old); at != std::string::npos; at = text.find(old, at + now.size()))
      text.replace(at, old.size(), now);
  };
  for (size_t i = 1; i < from.size(); ++i) replace(from[i], fmt::format("@{}@", i));
  for (size_t i = 1; i < to.size(); ++i) replace(fmt::format("@{}@", i), to[i]);
  return text;
}

// Prefixes the ids in a tree and the references to them.
void PrefixIds(const pugi::xml_node& root, const std::string& prefix) {
  struct Walker : pugi::xml_tree_walker {
    std::string prefix;
    bool for_each(pugi::xml_node& node) override {
      for (auto attribute : node.attributes()) {
        std::string value = attribute.value();
        if (std::string_view(attribute.name()) == "id") value.insert(0, prefix);
        if (std::string_view(attribute.name()) == "href" && value.starts_with('#')) value.insert(1, prefix);
        // Inserts right after "url(#", so "url(#a)" becomes "url(#embedded1-a)". Resuming at at +
        // 1 finds the next reference rather than this one again.
        for (auto at = value.find("url(#"); at != std::string::npos; at = value.find("url(#", at + 1))
          value.insert(at + 5, prefix);
        attribute.set_value(value.c_str());
      }
      return true;
    }
  } walker;
  walker.prefix = prefix;
  pugi::xml_node start = root;
  start.traverse(walker);
}

// Replaces each embedded SVG by its content. The renderer would draw it at its own size and then scale the pixels.
std::string InlineEmbedded(const std::string& text, const std::filesystem::path& folder) {
  const pugi::xml_document document = Parse(text);
  int number = 0;
  // The matches are collected before the loop starts, so it can add and remove nodes without
  // disturbing the iteration.
  for (const auto& found : document.select_nodes("//image")) {
    const pugi::xml_node image = found.node();
    const pugi::xml_document embedded = Parse(Read(folder / image.attribute("href").value()));
    // The running number keeps ids apart even when the same file is embedded twice. Ids of the
    // outer document stay as they are, so layers can still be found by name.
    PrefixIds(embedded.document_element(), fmt::format("embedded{}-", ++number));

    // The group takes over the image's other attributes, such as a transform or an id, while
    // position and size go to the nested svg element.
    pugi::xml_node group = image.parent().insert_child_before("g", image);
    pugi::xml_node picture = group.append_copy(embedded.document_element());
    for (const auto& attribute : image.attributes()) {
      const std::string_view name = attribute.name();
      const bool isPlace = name == "x" || name == "y" || name == "width" || name == "height";
      // The embedded root may have its own width or height; without removing it, append_copy would
      // leave the attribute there twice.
      if (isPlace) picture.remove_attribute(attribute.name());
      if (name != "href") (isPlace ? picture : group).append_copy(attribute);
    }
    // Comes last, because the image marks the insertion point and its attributes are read above.
    image.parent().remove_child(image);
  }
  std::ostringstream inlined;
  document.save(inlined, "", pugi::format_raw);
  return inlined.str();
}

// Looks at the raw bytes, where zero in ARGB32 is fully transparent. An opaque black pixel still
// has a non-zero alpha byte and counts as content.
bool ShowsNothing(cairo_surface_t* surface) {
  const int stride = cairo_image_surface_get_stride(surface), height = cairo_image_surface_get_height(surface);
  const unsigned char* data = cairo_image_surface_get_data(surface);
  return std::all_of(data, data + size_t(stride) * height, [](unsigned char byte) { return byte == 0; });
}

// Renders the whole document if layer is empty, otherwise just the element with that id.
Picture Draw(const std::string& text, const std::string& layer, double scale) {
  GError* error = nullptr;
  const auto check = [&error](bool done) {
    if (done) return;
    // Copied before the error is cleared, as clearing frees the message.
    const std::string reason = error ? error->message : "cannot be drawn";
    g_clear_error(&error);
    Fail(reason);
  };
  // The stream reads from text without copying it, and the null argument means it will not free
  // it.
  const Owned<GInputStream> stream(g_memory_input_stream_new_from_data(text.data(), gssize(text.size()), nullptr));
  const Owned<RsvgHandle> svg(
      rsvg_handle_new_from_stream_sync(stream.get(), nullptr, RSVG_HANDLE_FLAGS_NONE, nullptr, &error));
  check(svg != nullptr);

  double width = 0, height = 0;
  if (!rsvg_handle_get_intrinsic_size_in_pixels(svg.get(), &width, &height)) Fail("the svg has no width and height");
  Picture picture;
  // Rounds up so that a partly covered last pixel is kept: a width of 100.5 gives 101 pixels. The
  // viewport below keeps 100.5, so the drawing is not stretched.
  picture.width = int(std::ceil(width * scale));
  picture.height = int(std::ceil(height * scale));
  picture.surface = NewSurface(picture.width, picture.height);

  const RsvgRectangle viewport{0, 0, width * scale, height * scale};
  cairo_t* cairo = cairo_create(picture.surface.get());
  const bool drawn = layer.empty()
                         ? rsvg_handle_render_document(svg.get(), cairo, &viewport, &error)
                         : rsvg_handle_render_layer(svg.get(), cairo, ("#" + layer).c_str(), &viewport, &error);
  // Released before check, which may throw.
  cairo_destroy(cairo);
  check(drawn);
  // Cairo requires a flush before the pixels are read directly, as ShowsNothing does.
  cairo_surface_flush(picture.surface.get());
  if (ShowsNothing(picture.surface.get())) Fail("renders as empty");
  return picture;
}

}  // namespace

Surface NewSurface(int width, int height) {
  // Cairo reports failure through the status of the returned surface, not by null. The shared_ptr
  // already owns it, so it is destroyed when Fail throws.
  Surface surface(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height), &cairo_surface_destroy);
  if (cairo_surface_status(surface.get()) != CAIRO_STATUS_SUCCESS)
    Fail(fmt::format("cannot allocate a {} x {} surface", width, height));
  return surface;
}

std::vector<Picture> DrawPictures(const std::filesystem::path& source, const std::filesystem::path& svg, double scale) {
  const std::string text = Read(svg);
  const pugi::xml_document document = Parse(text);
  const pugi::xml_node root = document.document_element();

  std::vector<std::vector<std::string>> looks;
  for (const auto& look : Split(root.attribute("data-colors").value(), ';')) looks.push_back(Words(look));
  // An empty look or layer stands for "none", so that the loops below still run once.
  if (looks.empty()) looks.emplace_back();
  auto layers = Words(root.attribute("data-layers").value());
  if (layers.empty()) layers.emplace_back();

  std::vector<Picture> pictures;
  for (const auto& look : looks) {
    // The first look is replaced by itself and therefore keeps the colours as drawn.
    const std::string coloured = look.empty() ? text : Recolour(text, looks.front(), look);
    CheckReferences(Parse(coloured).document_element(), source);
    const std::string drawn = InlineEmbedded(coloured, source);
    for (const auto& layer : layers) {
      Picture picture = Draw(drawn, layer, scale);
      picture.name = svg.stem().string();
      // Look and layer are appended in this order: coin.svg with look blue and layer rim is named
      // coin_blue_rim. An "@" takes the look's name instead.
      if (const auto place = picture.name.find('@'); place != std::string::npos && !look.empty())
        picture.name.replace(place, 1, look.front());
      else if (!look.empty())
        picture.name += "_" + look.front();
      if (!layer.empty()) picture.name += "_" + layer;
      picture.pivot = Numbers<2>(root, "data-pivot", {0.5, 0.5});
      picture.border = Numbers<4>(root, "data-border", {});
      // The border is given in SVG units and becomes whole pixels, whereas the pivot is a fraction
      // and needs no scaling.
      for (double& side : picture.border) side = std::round(side * scale);
      const auto& [left, top, right, bottom] = picture.border;
      // Borders may meet but not overlap: 28 + 28 fits a width of 56.
      if (left + right > picture.width || top + bottom > picture.height) Fail("data-border is larger than the picture");
      pictures.push_back(std::move(picture));
    }
  }
  return pictures;
}
