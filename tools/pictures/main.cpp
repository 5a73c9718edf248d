// pictures SOURCE OUT [SCALE]   renders the SVGs under SOURCE into one atlas per folder; those in the folder "files",
//                               which the game fetches individually, go to OUT/files/<name>.png
// pictures --sheet SOURCE OUT   renders one contact sheet per folder, for review
#include <atomic>
#include <functional>
#include <map>
#include <mutex>
#include <set>
#include <stdexcept>
#include <thread>

#include <fmt/format.h>
#include <fontconfig/fontconfig.h>

#include "tools/pictures/Atlas.h"
#include "tools/pictures/Picture.h"

namespace fs = std::filesystem;

namespace {

// Larger pictures get their own atlas, so that a screen loads only those it shows.
constexpr int Large = 1000;

// Runs `work` for each index in parallel. Collects all failures and throws them as one error.
void ForEach(size_t count, const std::function<void(size_t)>& work) {
  std::atomic<size_t> next = 0;
  std::mutex guard;
  std::set<std::string> reasons;
  std::vector<std::jthread> threads(std::min<size_t>(count, std::max(1u, std::thread::hardware_concurrency())));
  for (auto& thread : threads)
    thread = std::jthread([&] {
      for (size_t i = next++; i < count; i = next++) try {
          work(i);
        } catch (const std::exception& error) {
          const std::lock_guard lock(guard);
          reasons.insert(error.what());
        }
    });
  threads.clear();
  if (!reasons.empty()) throw std::runtime_error(fmt::format("{}", fmt::join(reasons, "\n")));
}

std::map<std::string, std::vector<Picture>> DrawAll(const fs::path& source, double scale) {
  std::vector<fs::path> files;
  for (const auto& entry : fs::recursive_directory_iterator(source))
    if (entry.path().extension() == ".svg") files.push_back(entry.path());
  std::sort(files.begin(), files.end());

  std::vector<std::vector<Picture>> drawn(files.size());
  ForEach(files.size(), [&](size_t i) {
    try {
      drawn[i] = DrawPictures(source, files[i], scale);
    } catch (const std::exception& error) {
      throw std::runtime_error(fmt::format("{}: {}", files[i].string(), error.what()));
    }
  });

  std::map<std::string, std::vector<Picture>> folders;
  std::map<std::string, fs::path> names;
  for (size_t i = 0; i < files.size(); ++i) {
    for (Picture& picture : drawn[i]) {
      // Names must be globally unique, because screens may omit the folder.
      if (const auto [first, isNew] = names.emplace(picture.name, files[i]); !isNew)
        throw std::runtime_error(
            fmt::format("{}: {} is already defined by {}", files[i].string(), picture.name, first->second.string()));
      folders[files[i].parent_path().filename().string()].push_back(std::move(picture));
    }
  }
  return folders;
}

void WriteAtlases(const fs::path& source, const fs::path& out, double scale) {
  std::map<std::string, std::vector<Picture>> atlases, folders = DrawAll(source, scale);
  const std::vector<Picture> files = std::move(folders["files"]);
  folders.erase("files");
  for (auto& [folder, pictures] : folders)
    for (Picture& picture : pictures) {
      const bool large = std::max(picture.width, picture.height) > Large * scale;
      atlases[large ? picture.name : folder].push_back(std::move(picture));
    }
  fs::remove_all(out);
  fs::create_directories(out / "files");
  ForEach(files.size(), [&](size_t i) { WritePicture(out / "files" / (files[i].name + ".png"), files[i]); });
  std::vector<std::pair<std::string, std::vector<Picture>>> jobs(atlases.begin(), atlases.end());
  ForEach(jobs.size(), [&](size_t i) { WriteAtlas(out, jobs[i].first, scale, std::move(jobs[i].second)); });
}

void WriteSheet(const fs::path& file, const std::vector<Picture>& pictures) {
  constexpr double Width = 1500, Gap = 24, Label = 20, Largest = 420;
  const auto scale = [](const Picture& picture) {
    return std::min(1.0, Largest / std::max(picture.width, picture.height));
  };
  const auto place = [&](const std::function<void(const Picture&, double, double)>& draw) {
    double x = Gap, y = Gap, rowHeight = 0;
    for (const Picture& picture : pictures) {
      const double width = std::max(picture.width * scale(picture), 90.0);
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

}  // namespace

int main(int argc, char** argv) {
  std::vector<std::string> arguments(argv + 1, argv + argc);
  try {
    if (arguments.size() == 3 && arguments[0] == "--sheet") {
      fs::create_directories(arguments[2]);
      for (const auto& [folder, pictures] : DrawAll(arguments[1], 1))
        WriteSheet(fs::path(arguments[2]) / (folder + ".png"), pictures);
      // Release the label font, which the leak checker would otherwise report.
      cairo_debug_reset_static_data();
      FcFini();
    } else if (arguments.size() == 2 || arguments.size() == 3) {
      WriteAtlases(arguments[0], arguments[1], arguments.size() == 3 ? std::stod(arguments[2]) : 1);
    } else {
      throw std::runtime_error("pictures [--sheet] SOURCE OUT, or pictures SOURCE OUT SCALE");
    }
  } catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    return 1;
  }
}
