// contact_sheets FOLDER: joins the pictures of the walks in FOLDER/*/ into FOLDER/sheet-01.png and so on. sheets.txt
// lists what each row shows.
#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iostream>

#include "engine/base/Format.h"
#include "engine/draw/Picture.h"
#include "engine/driver/PictureGrid.h"

namespace {

namespace fs = std::filesystem;

constexpr int Columns = 8;
constexpr std::size_t PicturesPerSheet = 3 * Columns;
constexpr int Width = 360;

std::vector<fs::path> FindPictures(const fs::path& folder) {
  std::vector<fs::path> files;
  for (const auto& walk : fs::directory_iterator(folder)) {
    if (!walk.is_directory()) continue;
    for (const auto& file : fs::directory_iterator(walk)) {
      if (file.path().extension() == ".png") files.push_back(file);
    }
  }
  // Keeps each walk's pictures together and puts the oldest file first within a walk, so a sheet
  // follows the order in which they were written.
  std::ranges::sort(files, {},
                    [](const fs::path& file) { return std::pair(file.parent_path(), fs::last_write_time(file)); });
  return files;
}

}  // namespace

int main(int argc, char** argv) {
  if (argc != 2) return EXIT_FAILURE;
  const fs::path folder = argv[1];
  std::ofstream list(folder / "sheets.txt");
  std::vector<Engine::Picture> pictures;
  int sheets = 0;
  const auto save = [&] {
    // The counter starts at 0 but names start at 1: the ninth sheet is sheet-09 and the tenth
    // sheet-10, so names sort correctly up to 99.
    const std::string name = Engine::Format(sheets < 9 ? "sheet-0{0}.png" : "sheet-{0}.png", sheets + 1);
    JoinIntoGrid(pictures, Columns).Save(folder / name);
    pictures.clear();
    ++sheets;
  };
  for (const fs::path& file : FindPictures(folder)) {
    const Engine::Picture picture = Engine::Picture::Load(file);
    // Only pictures at least 1.2 times as high as wide are kept: 360 by 432 stays, 360 by 431 is
    // skipped.
    if (5 * picture.Height() < 6 * picture.Width()) continue;  // a strip
    if (pictures.empty()) list << "sheet " << sheets + 1;
    list << (pictures.size() % Columns == 0 ? "\n  " : ", ") << fs::relative(file, folder).replace_extension().string();
    // A picture of 1080 by 2400 becomes 720 by 1600, then 360 by 800.
    pictures.push_back(picture.Resized(2 * Width, 2 * Width * picture.Height() / picture.Width()).Halved());
    if (pictures.size() < PicturesPerSheet) continue;
    save();
    list << '\n';
  }
  // The last sheet may hold fewer than 24 pictures; if none are left over, no empty sheet is
  // written.
  if (!pictures.empty()) save();
  std::cout << sheets << " contact sheets are in " << folder.string() << '\n';
}
