/*
 * Reads the calls that content lists for an event, and makes them. Reading stores the operations
 * first and has the source fill in the target nodes later, when the whole tree stands.
 */
#include "platform/core/content_event.h"

#include <sstream>

namespace platform {

bool ContentCalls::operator()(int number) const {
  bool all = true;
  // Goes through a copy, since an operation may change this list.
  for (const Call& call : std::vector(calls_)) {
    if (call.target && call.target->call(call.operation, {call.number.value_or(number), {}})) continue;
    Log::error("nothing answers to " + call.operation + (call.target ? " on " + call.target->path() : ""));
    all = false;
  }
  return all;
}

void ContentCalls::read(FieldSource& source, std::string_view name) {
  const std::string* text = source.text(name, "calls");
  if (!text) return;
  std::istringstream words(*text);
  std::vector<std::string> paths;
  for (std::string word; words >> word;) {
    Call call;
    if (std::size_t open = word.find('('); open != std::string::npos) {
      int number = 0;
      // In "OnClose(2)" the bracket is at 7 of 10 characters, so one character from 8 on is read:
      // "2".
      if (!word.ends_with(')') ||
          !fromText(number, std::string_view(word).substr(open + 1, word.size() - open - 2)))
        return source.refuse(name, "calls");
      call.number = number;
      word.resize(open);
    }
    std::size_t colon = word.rfind(':');
    call.operation = word.substr(colon == std::string::npos ? 0 : colon + 1);
    // Without a path the call goes to ".".
    paths.push_back(colon == std::string::npos ? "." : word.substr(0, colon));
    calls_.push_back(std::move(call));
  }
  // Targets arrive later, so each is reached by index, and this object must not move until then.
  for (std::size_t i = 0; i < paths.size(); ++i)
    source.find(name, paths[i], [this, i](const Ref<Node>& node) { return calls_[i].target = node, true; });
}

void ContentCalls::copy(const ContentCalls& from, const Remap& remap) {
  calls_ = from.calls_;
  for (Call& call : calls_) call.target = remap(call.target);
}

}  // namespace platform
