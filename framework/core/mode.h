#pragma once

#include <concepts>
#include <cstdint>
#include <span>
#include <type_traits>
#include <utility>

#include "platform/core/foreach.h"

// The state machine that drives every screen and most managers. STATES names the states once; a state's
// handlers are the owner's operations called after it:
//
//   class Scene : public QRVFW::Scene::Base {
//    public:
//     STATES(State, None, Load, Home)
//     void Load_Init();          // once, when the state is entered
//     void Home_Proc();          // at every step while it is current
//     void Home_Term();          // once, when it is left
//     void Update() override { mode_.proc(); }
//    private:
//     QRVFW::Common::Mode<State> mode_{*this};
//   };
//
// Handlers take and return nothing; those that don't exist are skipped. They are looked up on the class that
// makes the machine, then on its bases. One that can't be called from here, being private to a derived class,
// doesn't compile. A class that inherits a machine and brings handlers of its own either overrides virtual
// ones or binds again, in its constructor:
//     mode_ = QRVFW::Common::Mode<State>(*this);

namespace QRVFW::Common {

struct StateHandlers {
  const char* name;
  void (*init)(void*);
  void (*proc)(void*);
  void (*term)(void*);
};

// A name that a class has, whoever may use it, is ambiguous beside another base's. Final classes can't be
// asked.
struct Nothing {};
template <class A, class B>
struct Both : std::conditional_t<std::is_final_v<A>, Nothing, A>, B {};

#define BIND_HANDLER(handler)                                                                        \
  []() -> void (*)(void*) {                                                                          \
    if constexpr (requires(Self& self) {                                                             \
                    { self.handler() } -> std::same_as<void>;                                        \
                  }) {                                                                               \
      return [](void* self) { static_cast<Self*>(self)->handler(); };                                \
    } else {                                                                                         \
      struct Other {                                                                                 \
        int handler;                                                                                 \
      };                                                                                             \
      constexpr auto isSeen = []<class T>(T*) { return requires { &T::handler; }; };                 \
      constexpr bool isMissing = isSeen(static_cast<::QRVFW::Common::Both<Self, Other>*>(nullptr));  \
      static_assert(isMissing || isSeen(static_cast<Self*>(nullptr)), #handler " has to be public"); \
      return nullptr;                                                                                \
    }                                                                                                \
  }()
#define BIND_STATE(S) {#S, BIND_HANDLER(S##_Init), BIND_HANDLER(S##_Proc), BIND_HANDLER(S##_Term)},
#define STATES(Enum, ...)                                                                           \
  enum class Enum : std::int32_t { __VA_ARGS__ };                                                   \
  template <class Self>                                                                             \
  friend std::span<const ::QRVFW::Common::StateHandlers> handlersOf(Enum, Self*) {                  \
    static constexpr ::QRVFW::Common::StateHandlers states[] = {FOR_EACH(BIND_STATE, __VA_ARGS__)}; \
    return states;                                                                                  \
  }

template <class State>
class Mode {
 public:
  // Binds the handlers; none runs. The first state is the one with value 0.
  template <class Owner>
  explicit Mode(Owner& owner) : owner_(&owner), states_(handlersOf(State{}, &owner)) {}
  template <class Owner>
  static Mode create(Owner& owner) {
    return Mode(owner);
  }
  Mode(const Mode&) = delete;
  Mode& operator=(Mode&&) = default;

  // Records the next state. It is entered at the next step, and only the last one recorded counts.
  void set(State state) { current_ = number(state); }
  // One step: leaves and enters states until the recorded one stands, then runs its Proc.
  void proc() {
    change();
    if (has(current_)) call(states_[current_].proc);
  }
  // Enters a state at once, without its Proc.
  void init(State state) {
    set(state);
    change();
  }
  // Leaves the state entered last. The next step enters the recorded one again.
  void term() {
    if (std::int32_t left = std::exchange(previous_, kNone); has(left)) call(states_[left].term);
  }

  State get() const { return static_cast<State>(current_); }
  bool isState(State state) const { return current_ == number(state); }
  // Null for a value that is no state.
  const char* getName(State state) const {
    return has(number(state)) ? states_[number(state)].name : nullptr;
  }

  // For the owner's use; the machine itself logs nothing.
  bool enabledChangeStateLog = false;

 private:
  static constexpr std::int32_t kNone = -1;
  static constexpr std::int32_t number(State state) { return static_cast<std::int32_t>(state); }
  bool has(std::int32_t state) const { return static_cast<std::uint32_t>(state) < states_.size(); }

  // Handlers may set, and even init, another state. A state counts as left before its Term runs: one that
  // throws there doesn't hold the machine.
  void change() {
    while (previous_ != current_) {
      if (previous_ != kNone) {
        term();
      } else {
        previous_ = current_;
        if (has(current_)) call(states_[current_].init);
      }
    }
  }
  void call(void (*handler)(void*)) {
    if (handler) handler(owner_);
  }

  void* owner_;
  std::span<const StateHandlers> states_;
  std::int32_t previous_ = kNone, current_ = 0;
};

}  // namespace QRVFW::Common
