#pragma once

#include <filesystem>
#include <string>
#include <vector>

#include "tools/pictures/Picture.h"

// Packs the pictures into atlas pages and writes them with their description, <name>.json.
void WriteAtlas(const std::filesystem::path& folder, const std::string& name, double scale,
                std::vector<Picture> pictures);

// Writes one picture as a separate PNG file.
void WritePicture(const std::filesystem::path& file, const Picture& picture);
