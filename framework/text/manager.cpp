/*
 * Looks texts up by key and fills in their tags. A text goes through platform::format, then the
 * built-in tags, then the custom ones, each step working on the result of the one before. All of
 * it rests on one static state, whose two tables are guarded by a mutex because texts can arrive
 * from a worker. JSON is read to the end before the lock is taken, so a text that can't be read
 * leaves the table as it was.
 */
#include "framework/text/manager.h"

#include <charconv>
#include <mutex>

#include "framework/json/data.h"
#include "platform/core/loop.h"

namespace QRVFW::Text {
namespace {

using Table = std::unordered_map<std::string, std::string>;
using platform::Loop;

struct State {
  bool initialized = false;
  Table texts, systemTexts;
  std::string customTag;
  Manager::Replace replace;
};
State state;
std::mutex tables;  // master data adds its texts from a worker
// The constant exists for its initializer, which registers the reset as the program starts. A
// reset puts back a whole new State, so the listener and the custom tags go along with the texts.
const bool kReset = (Loop::atReset([] { state = {}; }), true);

// Takes the lock itself, so a caller must not hold it: the mutex isn't recursive. The text is
// copied out under the lock and stays valid when the table changes afterwards.
std::string find(const Table& table, std::string_view key) {
  std::lock_guard lock(tables);
  auto found = table.find(std::string(key));
  return found == table.end() ? "[未設定]" : found->second;
}

// ---------------------------------------------------------------- tags

struct Tag {
  // From the opening bracket to one past the closing one. The name and key are views into the
  // searched text and must be used before that text is changed.
  std::size_t begin, end;
  std::string_view name, key;
};

bool isBlank(char c) { return c == ' ' || (c >= '\t' && c <= '\r'); }
bool isKey(char c) {
  return c == '_' || c == '=' || (c >= '0' && c <= '9') || ((c | 32) >= 'a' && (c | 32) <= 'z');
}

bool isOneOf(std::string_view names, std::string_view name) {
  // Compares whole names between the bars: "arg|key" is cut at 0 to 3 and 4 to 7, and then `at` is
  // 8, past the size, which ends the loop. Thus "ar" doesn't match "arg".
  for (std::size_t at = 0; at <= names.size();) {
    std::size_t end = std::min(names.find('|', at), names.size());
    if (names.substr(at, end - at) == name) return true;
    at = end + 1;
  }
  return false;
}

// The next tag of one of the names, "[name key]", from `at` on.
std::optional<Tag> nextTag(std::string_view text, std::size_t at, std::string_view names) {
  // A bracket that opens no tag costs one character and no more, so in "[[arg 0]" the search fails
  // at 0 and finds the tag at 1.
  for (; (at = text.find('[', at)) != text.npos; ++at) {
    std::size_t end = at + 1;
    auto pass = [&](auto&& belongs) {
      std::size_t begin = end;
      while (end < text.size() && belongs(text[end])) ++end;
      return text.substr(begin, end - begin);
    };
    std::string_view name = pass([](char c) { return !isBlank(c) && c != '[' && c != ']'; });
    // The blank is required: in "[arg0]" the name swallows everything up to the bracket and no key
    // is left. Blanks after the key are allowed, as in "[arg 0 ]".
    bool apart = !pass(isBlank).empty();
    std::string_view key = pass(isKey);
    pass(isBlank);
    if (!name.empty() && apart && !key.empty() && end < text.size() && text[end] == ']' &&
        isOneOf(names, name))
      return Tag{at, end + 1, name, key};
  }
  return {};
}

std::string valueOf(std::string_view text, const Tag& tag, const Args& args) {
  if (tag.name == "key") return find(state.texts, tag.key);
  if (tag.name == "sys") return find(state.systemTexts, tag.key);
  std::size_t index = 0;
  auto [end, error] = std::from_chars(tag.key.data(), tag.key.data() + tag.key.size(), index);
  // The key has to be a number to its last character and within the arguments. For "1a", an
  // overflowing number, or index 2 of two arguments, the tag itself is given back.
  bool known = error == std::errc() && end == tag.key.data() + tag.key.size() && index < args.size();
  return known ? platform::format("{0}", args[index])
               : std::string(text.substr(tag.begin, tag.end - tag.begin));
}

// What has taken a tag's place isn't searched again.
std::string replaceTags(std::string text, const Args& args) {
  std::size_t at = 0;
  while (auto tag = nextTag(text, at, "arg|key|sys")) {
    std::string value = valueOf(text, *tag, args);
    // Moves past the new value, so a text that names its own key is put in once and doesn't go on
    // forever.
    at = tag->begin + value.size();
    text.replace(tag->begin, tag->end - tag->begin, value);
  }
  return text;
}

std::string replaceCustomTags(std::string text) {
  if (state.customTag.empty() || !state.replace) return text;
  std::size_t at = 0;
  while (auto tag = nextTag(text, at, state.customTag)) {
    // One past the opening bracket, so that a tag which the listener leaves alone isn't found
    // again without end.
    at = tag->begin + 1;
    if (auto value = state.replace(tag->name, tag->key))
      text.replace(tag->begin, tag->end - tag->begin, *value);
  }
  return text;
}

std::string expand(std::string text, const Args& args) {
  // The order counts: a tag that comes in through {0} is still replaced, since format runs first,
  // and custom tags are also found in what the built-in tags have put in.
  return replaceCustomTags(replaceTags(platform::format(text, args), args));
}

using Texts = std::vector<std::pair<std::string, std::string>>;

Texts readTexts(std::string json) {
  auto read = Common::Json::Data::CreateFromJsonText(std::move(json));
  if (!read) throw std::runtime_error("the texts are no JSON");
  Texts texts;
  for (auto& [key, value] : read->Dict()) texts.emplace_back(key, value.GetString());
  return texts;
}

void addTexts(Texts texts, bool alone) {
  // Clearing and filling share one lock, so no reader meets an empty table in between. Of two
  // texts with the same key, the later one stays.
  std::lock_guard lock(tables);
  if (alone) state.texts.clear();
  for (auto& [key, text] : texts) state.texts.insert_or_assign(std::move(key), std::move(text));
}

}  // namespace

void Manager::Initialize(std::string customTag) {
  // Sets the flag and tests what it was in one step. The two calls below lock for themselves, so
  // no lock may be held here.
  if (std::exchange(state.initialized, true)) return;
  Clear();
  ClearSystem();
  state.customTag = std::move(customTag);
}

// Only drops the flag: the texts can still be read until the next Initialize clears them, though
// IsSetup is false from now on.
void Manager::Terminate() { state.initialized = false; }

bool Manager::IsSetup() {
  std::lock_guard lock(tables);
  return state.initialized && !state.texts.empty();
}

std::string Manager::CustomTag() { return state.customTag; }
void Manager::SetCustomTag(std::string names) { state.customTag = std::move(names); }
void Manager::OnCustomKeyword(Replace replace) { state.replace = std::move(replace); }

std::string Manager::GetText(std::string_view key, const Args& args) {
  return expand(find(state.texts, key), args);
}
std::string Manager::Process(std::string_view text) { return expand(std::string(text), {}); }

bool Manager::Exists(std::string_view key) {
  std::lock_guard lock(tables);
  return state.texts.contains(std::string(key));
}

void Manager::AddJson(std::string json) { addTexts(readTexts(std::move(json)), false); }
void Manager::SetJson(std::string json) { addTexts(readTexts(std::move(json)), true); }

void Manager::Clear() {
  std::lock_guard lock(tables);
  state.texts.clear();
}

void Manager::SetSystemData(std::string key, std::string text) {
  std::lock_guard lock(tables);
  state.systemTexts.insert_or_assign(std::move(key), std::move(text));
}

void Manager::RemoveSystemData(std::string_view key) {
  std::lock_guard lock(tables);
  state.systemTexts.erase(std::string(key));
}

std::optional<std::string> Manager::GetSystemData(std::string_view key) {
  std::lock_guard lock(tables);
  auto found = state.systemTexts.find(std::string(key));
  // The text is copied while the lock is held, since the entry may be removed once it is released.
  return found == state.systemTexts.end() ? std::nullopt : std::optional(found->second);
}

void Manager::ClearSystem() {
  std::lock_guard lock(tables);
  state.systemTexts.clear();
}

}  // namespace QRVFW::Text
