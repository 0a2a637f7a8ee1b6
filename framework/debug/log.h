#pragma once

#include <array>
#include <string>

#include "platform/core/log.h"
#include "platform/core/math.h"

namespace QRVFW::DebugMenu {

class Panel;

// The latest lines of the log, in two tabs of the menu: what went wrong, and all else. The newest come first.
class Log {
 public:
  enum class DebugLogType { Log, Error };
  using Kind = platform::Log::Kind;
  static constexpr int MaxLength = 8192;  // characters of each

  class LogInfo {
   public:
    void AddLog(Kind kind, const std::string& message, const std::string& stackTrace = {});
    const std::string& GetLog() const { return text_; }
    // The lines in which the player's words stand.
    std::string matching(const std::string& words) const;
    platform::Vec2 scrollPosition{0};
    std::string search;

   private:
    std::string text_;
  };

  Log() = default;
  Log(const Log&) = delete;
  ~Log() { destroy_(); }
  void initialize_();
  void destroy_();
  void cbLog_(const std::string& message, const std::string& stackTrace, Kind kind);
  static DebugLogType LogTypeToDebugLogType(Kind kind) {
    return kind == Kind::Info ? DebugLogType::Log : DebugLogType::Error;
  }
  LogInfo& info(DebugLogType type) { return logInfos_[static_cast<std::size_t>(type)]; }

 private:
  void onGui_(DebugLogType type);
  std::array<LogInfo, 2> logInfos_;
  std::shared_ptr<Panel> panelError_;
  int subscription_ = 0;
};

}  // namespace QRVFW::DebugMenu
