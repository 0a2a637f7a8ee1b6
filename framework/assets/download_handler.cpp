#include "framework/assets/download_handler.h"

#include <cerrno>
#include <cstring>
#include <set>

#include "framework/assets/crc32.h"

namespace QRVFW::Ab {
namespace {

// Two downloads of one file, as when the catalogue is asked for twice, have a partial file each.
std::set<std::filesystem::path> partials;

}  // namespace

DownloadHandler::DownloadHandler(std::filesystem::path path) : path_(std::move(path)), hash_(CRC32::kStart) {
  do partial_ = partial_.empty() ? path_.string() + ".part" : partial_.string() + "2";
  while (!partials.insert(partial_).second);
}

DownloadHandler::~DownloadHandler() {
  std::error_code ignored;
  file_.close();
  std::filesystem::remove(partial_, ignored);
  partials.erase(partial_);
}

bool DownloadHandler::fail() {
  error_ = errno ? std::strerror(errno) : "it can't be written";
  return false;
}

void DownloadHandler::open() {
  std::error_code ignored;  // opening the file fails as well then
  std::filesystem::create_directories(path_.parent_path(), ignored);
  file_.open(partial_, std::ios::binary | std::ios::trunc);
}

bool DownloadHandler::receiveData(std::string_view chunk) {
  if (chunk.empty() || !error_.empty()) return false;
  errno = 0;
  if (!file_.is_open()) open();
  if (!file_.write(chunk.data(), static_cast<std::streamsize>(chunk.size())).flush()) return fail();
  value_ += static_cast<std::int64_t>(chunk.size());
  hash_ = CRC32::GetHash(chunk, hash_);
  return true;
}

void DownloadHandler::completeContent() {
  hash_ = CRC32::GetHashUint(hash_);
  file_.close();
}

bool DownloadHandler::Keep() {
  errno = 0;
  if (value_ == 0) open();  // an empty file has no chunk
  if (std::rename(partial_.c_str(), path_.c_str()) == 0) return true;
  return fail();
}

}  // namespace QRVFW::Ab
