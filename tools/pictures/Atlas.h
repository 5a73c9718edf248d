#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "tools/pictures/Picture.h"

// Packs pictures into as few pages as they need and writes them next to their description, <name>.json.
void WriteAtlas(const std::filesystem::path& folder, const std::string& name, double scale,
                std::vector<Picture> pictures);

// Writes one picture into a file of its own.
void WritePicture(const std::filesystem::path& file, const Picture& picture);
