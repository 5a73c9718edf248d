// pictures --atlas NAME SOURCE OUT SVG...   renders the SVGs into the atlas OUT/NAME.json and its pages
// pictures --files SOURCE OUT SVG...        renders each picture to OUT/<name>.png
// pictures --sheet SOURCE OUT               renders one contact sheet per folder under SOURCE, for review
// Embedded pictures are found relative to SOURCE.
#include <atomic>
#include <functional>
#include <map>
#include <mutex>
#include <set>
#include <stdexcept>
#include <thread>

#include <fmt/format.h>

#include "tools/pictures/Atlas.h"
#include "tools/pictures/Picture.h"

namespace fs = std::filesystem;

namespace {

// Larger pictures get their own atlas, so that a screen loads only those it shows.
constexpr int Large = 1000;
constexpr double Scale = 1;  // pixels per SVG unit

// Runs `work` for each index in parallel. Collects all failures and throws them as one error.
void ForEach(size_t count, const std::function<void(size_t)>& work) {
  // Shared counter from which the threads claim indices, so a slow item does not hold up the
  // others.
  std::atomic<size_t> next = 0;
  std::mutex guard;
  // A set merges equal messages and sorts them, so the report does not depend on thread timing.
  std::set<std::string> reasons;
  // No more threads than items. hardware_concurrency may return 0, hence the minimum of 1; a count
  // of 0 starts no threads.
  std::vector<std::jthread> threads(std::min<size_t>(count, std::max(1u, std::thread::hardware_concurrency())));
  for (auto& thread : threads)
    thread = std::jthread([&] {
      // The try is the loop body, so a failed item is recorded and the thread goes on with the
      // next. Work must throw std::exception types, since anything else leaving a thread ends the
      // program.
      for (size_t i = next++; i < count; i = next++) try {
          work(i);
        } catch (const std::exception& error) {
          const std::lock_guard lock(guard);
          reasons.insert(error.what());
        }
    });
  // Destroying a jthread joins it. This must happen before reasons is read without the lock.
  threads.clear();
  if (!reasons.empty()) throw std::runtime_error(fmt::format("{}", fmt::join(reasons, "\n")));
}

std::vector<Picture> DrawAll(const fs::path& source, const std::vector<fs::path>& files) {
  // One slot per file lets the threads store results without a lock and keeps the output in the
  // order of the input.
  std::vector<std::vector<Picture>> drawn(files.size());
  ForEach(files.size(), [&](size_t i) {
    try {
      drawn[i] = DrawPictures(source, files[i], Scale);
    } catch (const std::exception& error) {
      // ForEach merges the failures of all files, so the file name has to be added here.
      throw std::runtime_error(fmt::format("{}: {}", files[i].string(), error.what()));
    }
  });

  std::vector<Picture> pictures;
  std::map<std::string, fs::path> names;
  for (size_t i = 0; i < files.size(); ++i) {
    for (Picture& picture : drawn[i]) {
      // Names must be unique across all files, because they become file names or atlas names
      // later. emplace keeps the earlier entry, which supplies the other file for the message.
      if (const auto [first, isNew] = names.emplace(picture.name, files[i]); !isNew)
        throw std::runtime_error(
            fmt::format("{}: {} is already defined by {}", files[i].string(), picture.name, first->second.string()));
      pictures.push_back(std::move(picture));
    }
  }
  return pictures;
}

void WriteAtlases(const fs::path& out, const std::string& name, std::vector<Picture> pictures) {
  std::map<std::string, std::vector<Picture>> atlases;
  for (Picture& picture : pictures) {
    // The limit applies to the longer side in SVG units: 1000 still goes into the shared atlas,
    // 1001 gets an atlas named after the picture.
    const bool large = std::max(picture.width, picture.height) > Large * Scale;
    atlases[large ? picture.name : name].push_back(std::move(picture));
  }
  // ForEach works by index, which a map does not offer. Each job is moved from by the one thread
  // that claims it.
  std::vector<std::pair<std::string, std::vector<Picture>>> jobs(atlases.begin(), atlases.end());
  ForEach(jobs.size(), [&](size_t i) { WriteAtlas(out, jobs[i].first, Scale, std::move(jobs[i].second)); });
}

// DrawAll has made the names unique, so no two threads write the same file.
void WriteFiles(const fs::path& out, const std::vector<Picture>& pictures) {
  ForEach(pictures.size(), [&](size_t i) { WritePicture(out / (pictures[i].name + ".png"), pictures[i]); });
}

void WriteSheet(const fs::path& file, const std::vector<Picture>& pictures) {
  constexpr double Width = 3000, Gap = 24, Label = 20, Largest = 420;
  // Shrinks the longer side to 420 but does not enlarge: 1000 x 500 is scaled by 0.42 to 420 x
  // 210.
  const auto scale = [](const Picture& picture) {
    return std::min(1.0, Largest / std::max(picture.width, picture.height));
  };
  // Lays the pictures out in rows, calls draw for each position and returns the total height. It
  // runs twice, first with an empty draw to size the sheet and then to paint, so both passes agree
  // on the positions.
  const auto place = [&](const std::function<void(const Picture&, double, double)>& draw) {
    double x = Gap, y = Gap, rowHeight = 0;
    for (const Picture& picture : pictures) {
      // Narrow pictures still take 90 pixels, to leave some room for the label.
      const double width = std::max(picture.width * scale(picture), 90.0);
      // x > Gap keeps the first picture of a row from wrapping. Pictures 420 wide fit six to a
      // row, as the seventh would start at 2688 and end at 3108.
      if (x > Gap && x + width > Width) {
        x = Gap;
        y += rowHeight + Label + Gap;
        rowHeight = 0;
      }
      draw(picture, x, y);
      x += width + Gap;
      rowHeight = std::max(rowHeight, picture.height * scale(picture));
    }
    return y + rowHeight + Label + Gap;
  };
  const Surface sheet = NewSurface(int(Width), int(place([](auto&, double, double) {})));
  cairo_t* cairo = cairo_create(sheet.get());
  cairo_set_source_rgb(cairo, 0.23, 0.36, 0.78);
  cairo_paint(cairo);
  place([&](const Picture& picture, double x, double y) {
    // Save and restore confine the shift and scaling to the picture, so labels have the same size
    // everywhere.
    cairo_save(cairo);
    cairo_translate(cairo, x, y);
    cairo_scale(cairo, scale(picture), scale(picture));
    cairo_set_source_surface(cairo, picture.surface.get(), 0, 0);
    cairo_paint(cairo);
    cairo_restore(cairo);
    cairo_set_source_rgb(cairo, 1, 1, 1);
    cairo_set_font_size(cairo, 13);
    cairo_move_to(cairo, x, y + picture.height * scale(picture) + 15);
    cairo_show_text(cairo, picture.name.c_str());
  });
  cairo_destroy(cairo);
  if (cairo_surface_write_to_png(sheet.get(), file.c_str()) != CAIRO_STATUS_SUCCESS)
    throw std::runtime_error(fmt::format("cannot write {}", file.string()));
}

void WriteSheets(const fs::path& source, const fs::path& out) {
  // Grouped by the last folder name alone, so a/icons and b/icons share icons.png. The set sorts
  // the files, because directory iteration has no defined order.
  std::map<fs::path, std::set<fs::path>> folders;
  for (const auto& entry : fs::recursive_directory_iterator(source))
    if (entry.path().extension() == ".svg") folders[entry.path().parent_path().filename()].insert(entry.path());
  fs::create_directories(out);
  for (const auto& [folder, files] : folders)
    WriteSheet(out / (folder.string() + ".png"), DrawAll(source, {files.begin(), files.end()}));
}

}  // namespace

int main(int argc, char** argv) {
  const std::vector<std::string> arguments(argv + 1, argv + argc);
  try {
    // The sheet mode takes exactly two paths, while the other two modes need at least one SVG
    // after their fixed arguments.
    if (arguments.size() == 3 && arguments[0] == "--sheet") {
      WriteSheets(arguments[1], arguments[2]);
    } else if (arguments.size() > 4 && arguments[0] == "--atlas") {
      WriteAtlases(arguments[3], arguments[1], DrawAll(arguments[2], {arguments.begin() + 4, arguments.end()}));
    } else if (arguments.size() > 3 && arguments[0] == "--files") {
      WriteFiles(arguments[2], DrawAll(arguments[1], {arguments.begin() + 3, arguments.end()}));
    } else {
      // Usage takes the same path as other errors: printed to stderr, with exit code 1.
      throw std::runtime_error(
          "pictures --atlas NAME SOURCE OUT SVG... | --files SOURCE OUT SVG... | --sheet SOURCE OUT");
    }
  } catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    return 1;
  }
}
