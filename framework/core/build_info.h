#pragma once

#include <string>

// What this build is. A release overwrites the values at its start.
struct BuildTime {
  static inline std::string BUILD_TIME = "2026/01/15 12:00:00";
  static inline std::string BUILD_VERSION = "1.3.0";  // the server asks players with another one to update
  static inline std::string BUILD_REVISION = "2026-01-15 11:30:00 +0900 (0a1b2c3)";
  static inline std::string BUILD_BRANCH = "dev1.3";
};

// What the platform reports about the installed application.
struct BundleVersion {
  static std::string GetBuildVersion();
  static std::string GetBundleIdentifier();  // the package id
  static std::string GetBundleName();        // the store that installed it
};

// Revision numbers from files that only a development workspace has; -1 without them.
namespace QRVFW::Common {
namespace Git {
struct ClientRevision {
  static int No();  // read once
};
}  // namespace Git
namespace SVNRevision {
struct ClientRevision {
  static int No();  // read at every use
};
}  // namespace SVNRevision
}  // namespace QRVFW::Common
