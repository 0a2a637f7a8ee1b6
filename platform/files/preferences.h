#pragma once

#include <string>

namespace platform {

// Small settings by key, kept between runs. What is written is on disk a moment after the frame; flush is for
// what mustn't be lost even then. A value of another type than asked for reads as absent. Main thread only.
class Preferences {
 public:
  static bool exists(const std::string& key);
  static int read(const std::string& key, int absent);
  static float read(const std::string& key, float absent);
  static std::string read(const std::string& key, const std::string& absent);
  static void write(const std::string& key, int value);
  static void write(const std::string& key, float value);
  static void write(const std::string& key, const std::string& value);
  static void remove(const std::string& key);
  static void removeAll();
  // Returns once all is on disk; false when it can't be written.
  static bool flush();
  // False while there are older values that can't be read. Nothing replaces them meanwhile; each call tries
  // again.
  static bool areReadable();
};

}  // namespace platform
