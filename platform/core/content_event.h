#pragma once

#include "platform/core/callback.h"
#include "platform/core/fields.h"
#include "platform/core/node.h"

namespace platform {

// What content lets an event call: "path:operation", several of them apart by blanks, each with an
// optional number, "window:OnClose(2)".
class ContentCalls {
 public:
  // False when a call reached no operation.
  bool operator()(int number = 0) const;
  bool empty() const { return calls_.empty(); }
  void read(FieldSource& source, std::string_view name);
  void copy(const ContentCalls& from, const Remap& remap);

 private:
  struct Call {
    Ref<Node> target;
    std::string operation;
    std::optional<int> number;
  };
  std::vector<Call> calls_;
};

// An event that content can listen to as well as code. Copying an object copies content's calls only.
template <class... Args>
class ContentEvent : public Event<Args...> {
 public:
  void operator()(Args... args) const {
    calls_(numberOf(args...));
    Event<Args...>::operator()(args...);
  }
  void read(FieldSource& source, std::string_view name) { calls_.read(source, name); }
  void copy(const ContentEvent& from, const Remap& remap) { calls_.copy(from.calls_, remap); }

 private:
  static int numberOf() { return 0; }
  template <class First, class... Rest>
  static int numberOf(const First& first, const Rest&...) {
    if constexpr (std::is_convertible_v<First, int>)
      return static_cast<int>(first);
    else
      return 0;
  }
  ContentCalls calls_;
};

}  // namespace platform
