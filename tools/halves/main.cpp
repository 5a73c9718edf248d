// halves SOURCE OUT   writes each PNG of SOURCE to OUT in half its size, unless it is there already
#include <atomic>
#include <cstdio>
#include <filesystem>
#include <set>
#include <string>
#include <thread>
#include <vector>

#include "engine/draw/Picture.h"

namespace fs = std::filesystem;

int main(int argc, char** argv) {
  if (argc != 3) {
    std::fputs("halves SOURCE OUT\n", stderr);
    return 1;
  }
  const fs::path source = argv[1], out = argv[2];
  fs::create_directories(out);
  std::set<fs::path> old;
  for (const auto& entry : fs::directory_iterator(out)) old.insert(entry.path().filename());
  std::vector<fs::path> names;
  for (const auto& entry : fs::directory_iterator(source)) {
    const fs::path name = entry.path().filename();
    if (name.extension() != ".png") continue;
    if (old.erase(name) == 0 || fs::last_write_time(out / name) < entry.last_write_time()) names.push_back(name);
  }
  for (const fs::path& name : old) fs::remove(out / name);

  std::atomic<std::size_t> next = 0;
  std::atomic<bool> hasFailed = false;
  const auto work = [&] {
    for (std::size_t index = next++; index < names.size(); index = next++) {
      try {
        // An interrupted build or a full disk must not leave a part of a picture under its final name.
        const fs::path half = out / names[index];
        const fs::path unfinished = half.string() + ".new";
        Engine::Picture::Load(source / names[index]).Halved().Save(unfinished);
        fs::rename(unfinished, half);
      } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        hasFailed = true;
      }
    }
  };
  std::vector<std::jthread> threads(std::max(1u, std::thread::hardware_concurrency()));
  for (std::jthread& thread : threads) thread = std::jthread(work);
  threads.clear();
  return hasFailed ? 1 : 0;
}
