/*
 * Passes on what the platform's DeviceService says about the application, and reads revision
 * numbers from text files in Temp. Each number is a static that starts at -1, which readRevision
 * leaves alone when its file is missing.
 */
#include "framework/core/build_info.h"

#include "platform/services/device.h"

#include <charconv>
#include <fstream>
#include <iterator>

namespace {

// Leaves the number alone when there is no file. What is no number counts as 0.
void readRevision(const char* file, int& number) {
  std::ifstream in(file);
  if (!in) return;
  std::string text{std::istreambuf_iterator<char>(in), {}};
  // Blanks go everywhere, not just at the ends: "12 34" reads as 1234, while "12a" gives 0.
  std::erase_if(text, [](char c) { return c == '\n' || c == '\r' || c == ' '; });
  int read = 0;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), read);
  number = error == std::errc() && end == text.data() + text.size() ? read : 0;
}

}  // namespace

using platform::DeviceService;

std::string BundleVersion::GetBuildVersion() { return DeviceService::get().version(); }
std::string BundleVersion::GetBundleIdentifier() { return DeviceService::get().packageId(); }
std::string BundleVersion::GetBundleName() { return DeviceService::get().installer(); }

int QRVFW::Common::Git::ClientRevision::No() {
  static int no = -1;
  // While the file is missing, each call looks again.
  if (no == -1) readRevision("Temp/gitinfo.txt", no);
  return no;
}

int QRVFW::Common::SVNRevision::ClientRevision::No() {
  static int no = -1;
  readRevision("Temp/svninfo.txt", no);
  return no;
}
