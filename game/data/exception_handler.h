#pragma once

#include <string>

#include "platform/core/component.h"

namespace Vexa::Util {

// Remembers over the end of the app that something had gone wrong: the last exception stands in a file until
// the player leaves in good order.
class ExceptionHundler final : public platform::Component {
 public:
  // Whether the run before ended after an exception.
  static bool IsLastException() { return lastException; }
  static void ClearLastException() { lastException = false; }

  void awake() override;
  void pause(bool paused) override;
  void quit() override { forget(); }
  ~ExceptionHundler() override;

 private:
  void remember(const std::string& message);
  void forget();

  static inline bool lastException = false;
  int subscription_ = 0;
  std::string written_;
};

// The revisions of client and server, to show them.
struct Revision {
  static inline std::string CRev = "Unknown", SRev = "Unknown";
  static std::string ToString() { return "CRev:  " + CRev + "\nSRev:  " + SRev; }
};

}  // namespace Vexa::Util
