#pragma once

#include "framework/assets/data.h"

namespace QRVFW::Ab {

// A pack brings many entries in one download, squeezed together: a new device needs a thousand files, and
// asking for each takes longer than fetching it. The catalogue lists a pack as a raw file that isn't kept;
// the entries that it brings have its name as a tag.
class Packs {
 public:
  static constexpr const char* CATEGORY = "pack";

  // Those that bring the wanted entries with fewer bytes than they have by themselves, in the catalogue's
  // order. `rest` gets what none of them brings.
  static Entries ThatBring(const Entries& wanted, Entries* rest = nullptr);
  // Puts what a pack has brought on the device, in the background. What is damaged or can't be written stays
  // away.
  static void Unpack(std::shared_ptr<const std::string> bytes, const Entry& pack, platform::Callback<> done);
};

}  // namespace QRVFW::Ab
