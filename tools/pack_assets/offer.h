#pragma once

#include <filesystem>
#include <string>
#include <utility>
#include <vector>

#include "tools/pack_assets/pictures.h"

// One file that the server offers: a bundle of assets, or a file as it is.
struct Offer {
  std::string name, category, tags;  // tags are separated by ","
  std::vector<std::string> needs;    // names of others that must be present with it
  bool raw = false, save = true;
  std::string bytes;
};

// What the descriptions in a folder offer, in the order of their names. `content` holds what the game reads,
// drawn and rendered. Throws std::runtime_error.
std::vector<Offer> readOffers(const std::filesystem::path& descriptions,
                              const std::filesystem::path& content);
