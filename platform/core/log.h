#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace platform {

// The engine's log. Lines go to standard error at once and to the subscribers on the main thread, also
// those that a worker wrote.
class Log {
 public:
  enum class Kind { Info, Warning, Error, Assert, Exception };
  struct Line {
    Kind kind;
    std::string message;
    std::string stackTrace;
  };
  using Subscriber = std::function<void(const Line&)>;

  static void info(std::string_view message) { write(Kind::Info, message); }
  static void warning(std::string_view message) { write(Kind::Warning, message); }
  static void error(std::string_view message) { write(Kind::Error, message); }
  static void write(Kind kind, std::string_view message);
  // Call it in a catch block: logs what was thrown. `where` says which call failed.
  static void exception(std::string_view where = {});

  // What a subscriber throws is dropped, and so is what it logs itself.
  static int subscribe(Subscriber subscriber);
  static void unsubscribe(int id);

 private:
  friend class Loop;
  static void deliver(const Line& line);
};

}  // namespace platform
