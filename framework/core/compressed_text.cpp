/*
 * Stores gzip texts in the cache folder and gives them back unpacked, with the MD5 of the packed
 * bytes. load and save check the name, then hand a job to the thread pool. runOnPool waits for it
 * and calls the callback from the routine, not from the worker. Cases that need no job get a
 * routine from answer, so their callback also waits until the routine runs.
 */
#include "framework/core/compressed_text.h"

#include "framework/core/thread_pool.h"
#include "platform/files/files.h"
#include "platform/files/folders.h"
#include "platform/values/base64.h"
#include "platform/values/digest.h"
#include "platform/values/gzip.h"

namespace {

struct Unpacked {
  std::string text, digest;
};
using Job = std::function<Unpacked()>;

Unpacked unpack(std::string_view bytes) {
  std::string text = CompressTextFileManager::decompressJsonBinary(bytes);
  // The digest is of the packed bytes, not of the text. An empty text counts as a failure and gets
  // no digest.
  return text.empty() ? Unpacked() : Unpacked{std::move(text), platform::md5Text(bytes)};
}

platform::Routine runOnPool(Job job, CompressTextFileManager::Loaded done) {
  auto running = QRVFW::Thread::ThreadPool::Invoke(std::move(job));
  while (!running->isCompleted()) co_yield platform::Wait{};
  done(running->result().text, running->result().digest);
}

platform::Routine answer(std::optional<std::string> digest, CompressTextFileManager::Loaded done) {
  done({}, digest);
  co_return;
}

platform::Routine refuse(const std::string& name, CompressTextFileManager::Loaded done) {
  // This is no coroutine: the line is logged at the call, and the reference to the name isn't
  // needed afterwards.
  platform::Log::error("no name for a stored text: " + name);
  return answer("", std::move(done));
}

}  // namespace

std::filesystem::path CompressTextFileManager::convFilePath(const std::string& name) {
  return platform::Folders::cache() / (name + ".ctfm");
}

std::string CompressTextFileManager::decompressJsonBinary(std::string_view bytes) {
  if (auto text = platform::gunzip(bytes)) return std::move(*text);
  platform::Log::info("a stored text doesn't unpack");
  return {};
}

platform::Routine CompressTextFileManager::load(std::string name, Loaded loaded) {
  // Checked before a path is made, so a name with folders in it never reaches the disk.
  if (!platform::Files::isPlainName(name)) return refuse(name, std::move(loaded));
  auto file = convFilePath(name);
  if (!platform::Files::exists(file)) return answer(std::nullopt, std::move(loaded));
  // The path is captured by value, since the job may run after load has returned.
  auto read = [file] {
    std::error_code error;
    if (auto bytes = platform::Files::read(file, &error)) return unpack(*bytes);
    platform::Log::info("can't read " + file.string() + ": " + error.message());
    return Unpacked();
  };
  return runOnPool(read, std::move(loaded));
}

platform::Routine CompressTextFileManager::save(std::string name, std::string base64, Loaded saved) {
  if (!platform::Files::isPlainName(name)) return refuse(name, std::move(saved));
  auto write = [file = convFilePath(name), base64 = std::move(base64)] {
    auto bytes = platform::fromBase64(base64);
    // Nothing is written then, and a file saved earlier stays as it was.
    if (!bytes) {
      platform::Log::info("the text for " + file.string() + " is no Base64");
      return Unpacked();
    }
    Unpacked unpacked = unpack(*bytes);
    if (auto error = platform::Files::write(file, *bytes)) {
      // The text can be used all the same. Without a digest the server sends it again next time.
      platform::Log::warning("can't write " + file.string() + ": " + error.message());
      unpacked.digest.clear();
    }
    return unpacked;
  };
  return runOnPool(std::move(write), std::move(saved));
}
