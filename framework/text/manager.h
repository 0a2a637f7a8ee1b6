#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/values/format.h"

namespace QRVFW::Text {

using Args = std::vector<platform::FormatValue>;

// All texts that the game shows, by their keys. A text may hold tags:
//   {0}, [arg 0]    what the caller passes
//   [key NAME]      the text of another key, as it stands
//   [sys NAME]      a text that the game has set with SetSystemData
//   [cus NAME]      left to whoever listens to custom tags
// A tag that says nothing sensible stays as it is written. Texts may be added from any thread.
class Manager {
 public:
  // Gets a custom tag's name and what stands in it; gives what takes its place, or none to leave it there.
  using Replace = std::function<std::optional<std::string>(std::string_view tag, std::string_view key)>;

  // `customTag` names the custom tags, apart by "|". Does nothing until `Terminate` when it has been called
  // before.
  static void Initialize(std::string customTag = {});
  static void Terminate();
  // Whether there is any text.
  static bool IsSetup();
  static std::string CustomTag();
  static void SetCustomTag(std::string names);
  static void OnCustomKeyword(Replace replace);

  // "[未設定]" when there is no such key.
  static std::string GetText(std::string_view key, const Args& args = {});
  // A given text with its tags replaced.
  static std::string Process(std::string_view text);
  static bool Exists(std::string_view key);

  // Adds the members of a JSON object, replacing those of the same name. Throws, and changes nothing, when it
  // is none or a member is no plain value.
  static void AddJson(std::string json);
  // The same, instead of all texts so far.
  static void SetJson(std::string json);
  static void Clear();

  static void SetSystemData(std::string key, std::string text);
  static void RemoveSystemData(std::string_view key);
  static std::optional<std::string> GetSystemData(std::string_view key);
  static void ClearSystem();
};

}  // namespace QRVFW::Text
