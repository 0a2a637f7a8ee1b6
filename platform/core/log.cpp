/*
 * Prints each message on the calling thread, then hands it as a Line to the subscribers on the
 * main thread. Errors and graver kinds carry a stack trace, taken before any change of thread so
 * that it shows the writer's calls. A worker's Line waits in Outside, so the subscriber list has
 * no lock and must be changed on the main thread only.
 */
#include "platform/core/log.h"

#include <cxxabi.h>
#include <execinfo.h>

#include <cstdio>
#include <cstdlib>
#include <memory>
#include <thread>

#include "platform/core/outside.h"
#include "platform/core/tracked.h"

namespace platform {
namespace {

// Indexed by Log::Kind, so the order must match the enum's.
const char* const kPrefix[] = {"", "[warning] ", "[error] ", "[assert] ", "[exception] "};
std::vector<std::pair<int, Log::Subscriber>> subscribers;
const std::thread::id mainThread = std::this_thread::get_id();
bool delivering = false;

std::string stackTrace() {
  void* frames[32];
  int count = backtrace(frames, 32);
  std::unique_ptr<char*, void (*)(void*)> names(backtrace_symbols(frames, count), std::free);
  std::string text;
  // Skips the two innermost frames, which leaves at most 30 lines; without names the text stays
  // empty.
  for (int i = 2; names && i < count; ++i) text.append(names.get()[i]).append("\n");
  return text;
}

}  // namespace

std::string className(const std::type_info& type) {
  std::unique_ptr<char, void (*)(void*)> plain(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr),
                                               std::free);
  std::string name = plain ? plain.get() : type.name();
  // Each pass shortens the name, so the search ends: a::b::C becomes a.b.C.
  for (std::size_t at; (at = name.find("::")) != std::string::npos;) name.replace(at, 2, ".");
  return name;
}

void Log::write(Kind kind, std::string_view message) {
  std::fprintf(stderr, "%s%.*s\n", kPrefix[static_cast<int>(kind)], static_cast<int>(message.size()),
               message.data());
  Line line{kind, std::string(message), kind >= Kind::Error ? stackTrace() : std::string()};
  if (std::this_thread::get_id() == mainThread)
    deliver(line);
  else
    Outside::post([line = std::move(line)] { deliver(line); });
}

void Log::exception(std::string_view where) {
  std::string place = where.empty() ? std::string() : " (in " + std::string(where) + ")";
  try {
    // Throws the current exception again to learn its type; with none being handled this ends the
    // program.
    throw;
  } catch (const std::exception& error) {
    write(Kind::Exception, error.what() + place);
  } catch (...) {
    write(Kind::Exception, "unknown exception" + place);
  }
}

void Log::deliver(const Line& line) {
  if (delivering) return;
  delivering = true;
  // Walks a copy, since a subscriber may subscribe or unsubscribe during the call. One taken off
  // meanwhile still gets this line.
  for (auto& [id, subscriber] : std::vector(subscribers)) {
    try {
      subscriber(line);
    } catch (...) {
      std::fputs("[exception] a subscriber of the log failed\n", stderr);
    }
  }
  delivering = false;
}

int Log::subscribe(Subscriber subscriber) {
  static int last = 0;
  subscribers.emplace_back(++last, std::move(subscriber));
  return last;
}

void Log::unsubscribe(int id) {
  std::erase_if(subscribers, [id](auto& entry) { return entry.first == id; });
}

}  // namespace platform
