/*
 * Goes through every template twice over: as a document, to gather the operations it calls by
 * name, and as a live object, to see that it can be made, run and removed without an error in the
 * log. What classes declare is then compared with what was gathered, and an operation that nobody
 * calls fails the test. A small class and a template written in place prove that the comparison
 * finds such a case. The last test lays some screens out on a display with a notch and checks
 * where texts and buttons stand.
 */
#include <gmock/gmock.h>

#include <set>
#include <sstream>

#include "game/data/context.h"
#include "platform/animation/animator.h"
#include "platform/core/core.h"
#include "platform/services/testing/phone.h"
#include "platform/templates/document.h"
#include "platform/templates/templates.h"
#include "platform/ui/canvas.h"
#include "platform/ui/controls/button.h"
#include "platform/ui/look.h"
#include "platform/ui/text.h"

namespace ring {
// Declares four operations for the test of the search itself. Its template reaches three of them,
// each in another way, and leaves OnFall out.
struct Bell : platform::Component {
  OPERATIONS(OnRing, OnTap, OnFall, OnAnimationEnd)
  void OnRing() {}
  void OnTap() {}
  void OnFall() {}
  void OnAnimationEnd() {}
};
}  // namespace ring
KNOWN(ring::Bell)

namespace {

using namespace platform;
using Names = std::set<std::string>;

// Classes whose operations neither an animation nor a template calls, but an outside service.
const Names kCalledByServices = {"QRVFW.InAppPurchase.Manager", "QRVFW.YelkPass.Yelk.Handler",
                                 "Orvo.BelluBinding.BelluHandler"};

// Spaces part words whatever `by` is: with a comma, "OnRing, OnTap" gives two words without
// blanks. Repeated words become one, and an empty text gives an empty set.
Names split(std::string text, char by) {
  if (by != ' ') std::ranges::replace(text, by, ' ');
  std::istringstream words(text);
  return {std::istream_iterator<std::string>(words), {}};
}

// What templates call by name, class by class, compared with what the classes declare.
class Operations {
 public:
  // Every name called in a document is credited to every class used in it, wherever the two stand.
  // The set is copied for each class because merge moves the entries out of its source, and the
  // next class would get none.
  void read(pugi::xml_node root) {
    Names calls;
    std::set<const ClassInfo*> classes;
    collect(root, calls, classes);
    for (const ClassInfo* used : classes) called_[used].merge(Names(calls));
  }
  // Knows only classes that some document has used; one that stands in no template isn't reported.
  std::vector<std::string> uncalled() const {
    std::vector<std::string> found;
    for (auto& [used, calls] : called_)
      for (auto& operation : split(std::string(used->operations), ','))
        if (!calls.contains(operation) && !kCalledByServices.contains(used->name))
          found.push_back(used->name + "." + operation);
    return found;
  }

 private:
  static void collect(pugi::xml_node element, Names& calls, std::set<const ClassInfo*>& classes) {
    std::string name = element.name();
    if (const ClassInfo* used = findClass(name)) classes.insert(used);
    if (name == "platform.Animator") readAnimator(element, calls);
    // In "bell:OnTap(2)" the colon is at 4 and the bracket at 10, so 10 - 4 - 1 = 5 letters are
    // taken: "OnTap". Without a bracket the length is huge, and substr stops at the end of the
    // word.
    for (auto attribute : element.attributes()) {
      // "path:operation(3)"; other texts with a colon do no harm.
      for (auto& word : split(attribute.value(), ' '))
        if (std::size_t colon = word.rfind(':'); colon != std::string::npos)
          calls.insert(word.substr(colon + 1, word.find('(', colon) - colon - 1));
    }
    for (auto child : element.children()) collect(child, calls, classes);
  }
  // An animator without a controller calls OnAnimationEnd. One with a controller calls what the
  // events in its layers name, and a controller that isn't found adds nothing. Calls written at
  // the states count in either case.
  static void readAnimator(pugi::xml_node element, Names& calls) {
    for (auto state : element.children("state")) calls.merge(split(state.attribute("calls").value(), ' '));
    std::string controller = element.attribute("controller").value();
    if (controller.empty())
      calls.insert("OnAnimationEnd");
    else if (auto played = AnimatorController::get(controller))
      for (auto& layer : played->layer)
        for (auto& state : layer.state)
          for (auto& event : state.event) calls.insert(event.call);
  }

  std::map<const ClassInfo*, Names> called_;
};

TEST(Templates, OperationsThatNothingCallsAreFound) {
  pugi::xml_document document;
  document.load_string(R"xml(<node>
    <node><platform.Animator><state name="out" calls="OnRing"/></platform.Animator><ring.Bell/></node>
    <node><platform.Button onClick="bell:OnTap(2)"/></node>
  </node>)xml");
  Operations operations;
  operations.read(document.first_child());
  EXPECT_THAT(operations.uncalled(), testing::ElementsAre("ring.Bell.OnFall"));
}

TEST(Templates, AllCanBeCreatedAndCallWhatTheirClassesWaitFor) {
  Loop::reset();
  Look::read();
  std::string path;
  // An error may come from anywhere in the loop below, so it is put down to `path`, which has to
  // be set before each template is touched.
  int log = Log::subscribe([&](const Log::Line& line) {
    if (line.kind >= Log::Kind::Error) ADD_FAILURE() << path << ": " << line.message;
  });
  Operations operations;
  Vexa::Context::firstScene.clear();
  Templates::create("Boot");
  auto paths = Templates::all();
  // Without this, an empty list would pass as a success.
  EXPECT_GT(paths.size(), 30u);
  for (auto& each : paths) {
    path = each;
    if (auto document = resolveTemplate(path)) operations.read(document->root());
    if (path == "Boot") continue;  // it stands already
    Ref<Node> made = Templates::create(path);
    ASSERT_TRUE(made) << path;
    for (auto& text : made->componentsBelow<Text>(true))  // a line ends with &#10;
      EXPECT_EQ(text->text().find("\\n"), std::string::npos) << path << ": " << text->text();
    Loop::frame(0.03f);
    // The object may have removed itself during its first frame. The frame after this one lets
    // errors of the removal still be told under the right path.
    if (made) made->remove();
    Loop::frame(0.03f);
  }
  // The listener refers to locals of this test and mustn't outlive them.
  Log::unsubscribe(log);
  EXPECT_THAT(Templates::faults(), testing::IsEmpty());
  // For animations that tell more than their end; no screen has one yet.
  EXPECT_THAT(operations.uncalled(),
              testing::IsSubsetOf({"Vexa.Common.Animation.EventReceiver.OnAnimationEvent"}))
      << "an animation or a template must call these";
  Loop::reset();
}

// What is read or touched, on a display with a notch at each side and a bar at its lower edge.
TEST(Templates, WhatStandsAtTheEdgesKeepsClearOfANotch) {
  Loop::reset();
  Look::read();
  auto phone = std::make_unique<Phone>();
  phone->area = {64, 0, 1334 - 2 * 64, 750 - 32};
  DeviceService::set(std::move(phone));
  // Places count from the middle of a 1334 by 750 screen, upwards. The notches take 64 at each
  // side and the bar 32 below, which leaves -603 to 603 across and -343 to 375 in height.
  const Vec2 lower(-667 + 64, -375 + 32), upper(667 - 64, 375);
  for (const char* path : {"Prefabs/Scenes/Title/UI/Title", "Prefabs/Scenes/MainMenu/UI/ui_main_menu",
                           "Prefabs/UI/Common/ui_tutorial_window", "Prefabs/UI/Home/ui_home_top",
                           "Prefabs/Scenes/UserProf/UI/ui_user_profile"}) {
    Ref<Node> made = Templates::create(path);
    ASSERT_TRUE(made) << path;
    Loop::frame(0.03f);
    // A box is relative to its node, so the node's place is added before comparing. Touching the
    // limit is still allowed.
    auto check = [&](Node& node) {
      Box box = node.rect()->box();
      Vec2 place(node.position());
      EXPECT_TRUE(glm::all(glm::greaterThanEqual(place + Vec2(box.x, box.y), lower)) &&
                  glm::all(glm::lessThanEqual(place + Vec2(box.right(), box.top()), upper)))
          << path << ": " << node.name();
    };
    for (auto& text : made->componentsBelow<Text>()) check(text->node());
    for (auto& button : made->componentsBelow<Button>()) check(button->node());
    made->remove();
    Loop::frame(0.03f);
  }
  DeviceService::set(nullptr);
  Loop::reset();
}

}  // namespace
