/*
 * Keeps the last logged exception in a file, so that the next run can tell whether this one ended
 * badly. Waking reads the trace of the run before, removes it and then listens to the log.
 */
#include "game/data/exception_handler.h"

#include "platform/files/files.h"
#include "platform/files/folders.h"

KNOWN(Vexa::Util::ExceptionHundler)

namespace Vexa::Util {

using platform::Files;
using platform::Log;

namespace {
std::filesystem::path logFile() { return platform::Folders::persistent() / "ExceptionLog.txt"; }
}  // namespace

void ExceptionHundler::awake() {
  // Has to come before forget(), which removes the file.
  lastException = Files::exists(logFile());
  forget();
  subscription_ = Log::subscribe([this](const Log::Line& line) {
    if (line.kind == Log::Kind::Exception) remember(line.message);
  });
}
ExceptionHundler::~ExceptionHundler() { Log::unsubscribe(subscription_); }

// One that comes in every frame costs one write only.
void ExceptionHundler::remember(const std::string& message) {
  // A true result from write is a failure; the message then isn't noted, and its next occurrence
  // tries again.
  if (message != written_ && !Files::write(logFile(), message + "\n")) written_ = message;
}

void ExceptionHundler::forget() {
  written_.clear();
  if (Files::remove(logFile())) Log::warning("the exception log can't be removed");
}

void ExceptionHundler::pause(bool paused) {
  if (paused) forget();
}

}  // namespace Vexa::Util
