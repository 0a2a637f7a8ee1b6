/*
 * Pins down the order in which a state machine calls its owner's handlers. Each handler appends
 * its name to a log, and each table row drives a fresh owner and compares the whole log, so an
 * extra call fails as surely as a missing one. Further tests cover binding again in a derived
 * class and looking up state names.
 */
#include "framework/core/mode.h"

#include <gmock/gmock.h>

namespace QRVFW::Common {
namespace {

class Inherited {
 public:
  void Home_Proc() { log.push_back("Home_Proc"); }
  void Wait_Proc() { log.push_back("hidden by the owner's own"); }
  std::vector<std::string> log;
};

class Owner : public Inherited {
 public:
  STATES(State, None, Wait, Home, Chain, Broken)
  Mode<State> mode{*this};
  State next = State::None;  // what the next handler that runs sets

  void say(const char* what) {
    log.push_back(what);
    // The exchange clears the request before it is passed on, so one request changes the state
    // once and later handlers don't repeat it.
    if (next != State::None) mode.set(std::exchange(next, State::None));
  }
  void Wait_Proc() { say("Wait_Proc"); }
  void Wait_Term() { say("Wait_Term"); }
  void Home_Init() { say("Home_Init"); }
  // Handlers are called without arguments, so this one is skipped, and leaving Home logs nothing.
  void Home_Term(int) { say("takes an argument"); }
  void Chain_Init() {
    say("Chain_Init");
    // The machine leaves Chain before any Proc has run, which is why Chain_Proc must stay out of
    // the log.
    mode.set(State::Wait);
  }
  void Chain_Proc() { say("never"); }
  void Chain_Term() { say("Chain_Term"); }
  void Broken_Term() {
    say("Broken_Term");
    throw std::runtime_error("broken");
  }
};
using State = Owner::State;

TEST(ModeTest, HandlersRunByTheRules) {
  struct Case {
    const char* rule;
    std::function<void(Owner&, Mode<State>&)> run;
    std::vector<std::string> log;
  };
  const Case cases[] = {
      {"the first state is 0 and has no handlers", [](Owner&, auto& mode) { mode.proc(); }, {}},
      {"only the last state set is entered",
       [](Owner&, auto& mode) { mode.set(State::Home), mode.set(State::Wait), mode.proc(); },
       {"Wait_Proc"}},
      {"a state set in Proc is entered at the next step",
       [](Owner& owner, auto& mode) {
         mode.set(State::Wait), owner.next = State::Home, mode.proc();
         owner.log.push_back("|"), mode.proc();
       },
       {"Wait_Proc", "|", "Wait_Term", "Home_Init", "Home_Proc"}},
      {"a state set in Init is entered at once",
       [](Owner&, auto& mode) { mode.set(State::Chain), mode.proc(); },
       {"Chain_Init", "Chain_Term", "Wait_Proc"}},
      {"a state set in Term replaces the one that was coming",
       [](Owner& owner, auto& mode) {
         // Wait's Term runs while Broken is recorded and records Home over it, so Broken is never
         // entered and its Term can't throw.
         mode.init(State::Wait), mode.set(State::Broken), owner.next = State::Home, mode.proc();
       },
       {"Wait_Term", "Home_Init", "Home_Proc"}},
      {"the current state isn't entered again",
       [](Owner&, auto& mode) { mode.init(State::Home), mode.set(State::Home), mode.proc(); },
       {"Home_Init", "Home_Proc"}},
      {"term leaves the state, and the next step enters it again",
       [](Owner&, auto& mode) { mode.init(State::Home), mode.term(), mode.term(), mode.proc(); },
       {"Home_Init", "Home_Init", "Home_Proc"}},
      {"a Term that throws reaches the caller and doesn't hold the machine",
       [](Owner&, auto& mode) {
         // The first step throws while leaving Broken, which already counts as left, so the second
         // step goes straight into Home.
         mode.init(State::Broken), mode.set(State::Home);
         EXPECT_THROW(mode.proc(), std::runtime_error);
         mode.proc();
       },
       {"Broken_Term", "Home_Init", "Home_Proc"}},
  };
  for (auto& [rule, run, log] : cases) {
    Owner owner;
    run(owner, owner.mode);
    EXPECT_EQ(owner.log, log) << rule;
  }
}

TEST(ModeTest, ADerivedClassBindsItsOwnHandlers) {
  struct Derived : Owner {
    // The base constructor bound the handlers as seen from Owner, which has no knowledge of this
    // class's Home_Init. Assigning a new machine also resets its state, so it has to come before
    // any set.
    Derived() { mode = Mode<State>(*this); }
    void Home_Init() { log.push_back("Home_Init of the derived class"); }
  } derived;
  derived.mode.set(State::Home);
  derived.mode.proc();
  EXPECT_THAT(derived.log, testing::ElementsAre("Home_Init of the derived class", "Home_Proc"));
}

TEST(ModeTest, KnowsTheNamesOfItsStates) {
  Owner owner;
  owner.mode.set(State::Chain);
  EXPECT_TRUE(owner.mode.isState(State::Chain));
  EXPECT_STREQ(owner.mode.getName(owner.mode.get()), "Chain");
  // The five states have the values 0 to 4, so 5 is the first that has no name.
  EXPECT_EQ(owner.mode.getName(static_cast<State>(5)), nullptr);
}

}  // namespace
}  // namespace QRVFW::Common
