/*
 * Delivers each announced document to its callback, from the cache if the file still matches the
 * announced version and from the server otherwise. A version is the MD5 of the compressed bytes,
 * so it serves as name and checksum at once. Reading, unpacking and writing run on the pool while
 * a routine yields, and the routine then notes the version and calls back. Preferences hold the
 * versions and the list of types, through which the files are found again for removal.
 */
#include <algorithm>

#include "framework/account/login_manager.h"
#include "framework/core/thread_pool.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "platform/files/preferences.h"
#include "platform/values/base64.h"
#include "platform/values/digest.h"
#include "platform/values/gzip.h"

// Master data: one compressed JSON document a type. It is fetched when the server has a newer one, kept in
// the cache folder, and read on the worker pool.

namespace QRVFW::Login {

using HttpRequest::Login::GetBaseDataRequest;
using HttpRequest::Login::GetBaseDataResponse;
using platform::Files;
using platform::Preferences;
using platform::Routine;
using platform::Wait;

namespace {

constexpr const char *kTypesKey = "qrvfw_basedata_type_list", *kVersionKey = "qrvfw_basedata_version_";
constexpr int kFailed = -1;
const std::string kNoBaseData = "ベースデータの取得に失敗しました";

std::filesystem::path fileOf(const std::string& type) { return platform::Folders::cache() / (type + ".d"); }

std::vector<std::string> savedTypes() {
  std::vector<std::string> types;
  std::string text = Preferences::read(kTypesKey, std::string());
  // For "card,tips" the first comma is at 4, giving "card"; the next search finds none, so the end
  // is the length, 9, giving "tips". Empty text gives no types, and a comma at the end adds no
  // empty one.
  for (std::size_t at = 0; at < text.size();) {
    std::size_t end = std::min(text.find(',', at), text.size());
    types.push_back(text.substr(at, end - at));
    at = end + 1;
  }
  return types;
}

// ---- on the worker pool

struct Document {
  std::string json, digest;  // the digest of the compressed bytes
};

std::optional<Document> readDocument(const std::filesystem::path& file, const std::string& version) {
  auto bytes = Files::read(file);
  if (!bytes || platform::md5Text(*bytes) != version) return {};
  auto json = platform::gunzip(*bytes);
  if (!json) return {};
  return Document{std::move(*json), version};
}

// Unpacks before it writes, so a reply that can't be read leaves the cached file as it was.
std::optional<Document> storeDocument(const std::filesystem::path& file, const std::string& data) {
  auto bytes = platform::fromBase64(data);
  auto json = bytes ? platform::gunzip(*bytes) : std::nullopt;
  if (!json) return {};
  if (auto error = Files::write(file, *bytes)) {
    platform::Log::error("[BaseData] can't write " + file.filename().string() + ": " + error.message());
    return {};
  }
  return Document{std::move(*json), platform::md5Text(*bytes)};
}

}  // namespace

void Manager::saveBaseDataVersionType(const std::vector<BaseDataVersion>& announced) {
  baseDataVersions = announced;
  std::vector<std::string> known = savedTypes();
  std::string text = Preferences::read(kTypesKey, std::string());
  // Types are only added, never dropped: one that is no longer announced may still have a file,
  // and RemoveBaseDataCaches knows files only by this list.
  for (auto& [type, version] : announced)
    if (std::ranges::find(known, type) == known.end()) text += (text.empty() ? "" : ",") + type;
  Preferences::write(kTypesKey, text);
}

void Manager::RemoveBaseDataCaches() {
  for (const std::string& type : savedTypes()) {
    // The version goes first. If the file can't be removed, it has no version any more and won't
    // be taken for a current one.
    Preferences::remove(kVersionKey + type);
    if (Files::isPlainName(type) && Files::remove(fileOf(type)))
      platform::Log::warning("[BaseData] can't remove " + type);
  }
  Preferences::remove(kTypesKey);
}

Routine Manager::GetBaseDataStart(BaseDataVersion announced, BaseDataFinished finished) {
  // The type becomes part of a path, so anything but a plain name fails before a file or the
  // server is touched.
  if (!Files::isPlainName(announced.type)) {
    finished(announced.type, "", kFailed, kNoBaseData);
    co_return;
  }
  std::string local = Preferences::read(kVersionKey + announced.type, std::string());
  platform::Log::info("[BaseData] type -> " + announced.type + " : version -> local[" + local +
                      "] : server[" + announced.version + "]");
  if (local == announced.version && Files::exists(fileOf(announced.type))) {
    auto read = Thread::ThreadPool::Invoke(
        [file = fileOf(announced.type), version = announced.version] { return readDocument(file, version); });
    while (!read->isCompleted()) co_yield Wait{};
    if (read->result()) {
      finished(announced.type, read->result()->json, 0, "");
      co_return;
    }
    // A damaged file is as good as none.
  }
  // A callback can't yield, so storing the reply gets a routine of its own. The request's own
  // error code is passed on unchanged.
  HttpFinished store(
      this, [this, announced, finished](const auto& reply, int code, const std::string& message) {
        if (code != 0) return finished(announced.type, "", code, message);
        startRoutine(saveBaseData(announced, std::static_pointer_cast<GetBaseDataResponse>(reply)->data,
                                  message, finished));
      });
  http_(GetBaseDataRequest::Create(announced.type), store, true, false);
}

// The version is written after the file, and as what the file really is: the server may have published a
// newer document since the login.
Routine Manager::saveBaseData(BaseDataVersion announced, std::string data, std::string message,
                              BaseDataFinished finished) {
  auto stored = Thread::ThreadPool::Invoke(
      [file = fileOf(announced.type), data = std::move(data)] { return storeDocument(file, data); });
  while (!stored->isCompleted()) co_yield Wait{};
  if (!stored->result()) {
    finished(announced.type, "", kFailed, kNoBaseData);
    co_return;
  }
  // If a newer document came than was announced, its own digest is noted, and a later login that
  // announces it finds it in the cache.
  Preferences::write(kVersionKey + announced.type, stored->result()->digest);
  finished(announced.type, stored->result()->json, 0, message);
}

}  // namespace QRVFW::Login
