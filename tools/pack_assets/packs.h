#pragma once

#include "tools/pack_assets/offer.h"

// Adds the packs that bring the offers with the tag "first_load" to a new device, as `description` orders
// them, and changes the tags of what they bring. Throws std::runtime_error.
void addPacks(const std::filesystem::path& description, const std::filesystem::path& content,
              std::vector<Offer>& offers);
