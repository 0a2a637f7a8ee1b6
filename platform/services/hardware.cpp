/*
 * Asks Linux through uname, sysfs and procfs what machine this is; a source that can't be read
 * leaves its own string empty and the others as they are.
 */
#include "platform/services/hardware.h"

#include <sys/utsname.h>

#include <fstream>

namespace platform {
namespace {

std::string firstLine(const char* path) {
  std::string line;
  std::getline(std::ifstream(path), line);
  return line;
}

std::string processorName() {
  std::ifstream file("/proc/cpuinfo");
  // Each core has its own entry here; the first one's name answers for all.
  for (std::string line; std::getline(file, line);)
    if (std::size_t colon = line.find(": "); line.starts_with("model name") && colon != line.npos)
      return line.substr(colon + 2);
  return {};
}

}  // namespace

Hardware Hardware::read() {
  Hardware hardware{.model = firstLine("/sys/devices/virtual/dmi/id/product_name"),
                    .processor = processorName()};
  if (utsname name; ::uname(&name) == 0)
    hardware.system = std::string(name.sysname) + " " + name.release + " " + name.machine;
  return hardware;
}

}  // namespace platform
