/*
 * Loads what characters can do from one XML file on first use and answers lookups by name. Reading
 * turns attributes into Values by field name, so a new field needs no code here. The lists stay
 * unchanged after that, which lets callers keep pointers into them. Motion::at then blends the
 * moments of a motion for a given time.
 */
#include "framework/living/acting.h"

#include <pugixml.hpp>

#include "platform/files/folders.h"

namespace QRVFW::Living {
namespace {

using platform::Log;

// Attributes that name a value; "open" stands for both eyes.
Values readValues(const pugi::xml_node& element) {
  Values values;
  Values::eachField(values, [&](std::string_view name, float& value) {
    value = element.attribute(std::string(name).c_str()).as_float();
  });
  // Comes after the loop, so "open" wins over open_left and open_right. Attributes that are absent
  // read as 0.
  if (auto open = element.attribute("open")) values.open_left = values.open_right = open.as_float();
  return values;
}

std::vector<Motion> readMotions(const pugi::xml_node& acting, const char* kind) {
  std::vector<Motion> motions;
  for (auto element : acting.children(kind)) {
    Motion& motion = motions.emplace_back(element.attribute("name").value());
    for (auto moment : element.children())
      motion.moments.push_back({moment.attribute("s").as_float(), readValues(moment)});
  }
  return motions;
}

Acting read() {
  Acting acting;
  auto file = platform::Folders::content() / "living/acting.xml";
  pugi::xml_document document;
  // A failed load is only logged. Missing nodes have no children in pugixml, so without the file
  // the lists stay empty and rest is all zeros.
  if (auto result = document.load_file(file.c_str()); !result)
    Log::error("can't read " + file.string() + ": " + result.description());
  pugi::xml_node root = document.first_child();
  Values rest = readValues(root.child("rest"));
  for (auto element : root.children("expression")) {
    // What an expression doesn't mention is as at rest.
    Values values = rest, own = readValues(element);
    int i = 0;
    Values::eachField(own, [&](std::string_view name, float& value) {
      // "open" bears neither field's name, so the lookup by name below would miss it and leave
      // both eyes as at rest.
      bool both = name.starts_with("open_") && element.attribute("open");
      if (both || element.attribute(std::string(name).c_str())) values.begin()[i] = value;
      ++i;
    });
    acting.expressions.push_back({element.attribute("name").value(), values});
  }
  // Keeps number 0 valid, with which every Character starts.
  if (acting.expressions.empty()) acting.expressions.push_back({"calm", rest});
  acting.motions = readMotions(root, "motion");
  acting.idles = readMotions(root, "idle");
  acting.looks = readMotions(root, "look");
  for (auto element : root.children("answer"))
    acting.answers.push_back({element.attribute("expression").value(), element.attribute("motion").value()});
  for (auto element : root.children("bearing")) {
    // Not filled up from rest: a bearing is added on top, so what it doesn't mention has to be 0.
    acting.bearings.push_back({element.attribute("idol").value(), readValues(element)});
    if (auto height = element.attribute("height"))
      acting.heights[acting.bearings.back().name] = height.as_float();
  }
  return acting;
}

template <class Item>
const Item* find(const std::vector<Item>& items, std::string_view name, const char* kind) {
  for (const Item& item : items)
    if (item.name == name) return &item;
  Log::error("living characters know no " + std::string(kind) + " " + std::string(name));
  return nullptr;
}

}  // namespace

const Acting& Acting::get() {
  // Never destroyed, so pointers to motions and expressions hold until the program ends.
  static const Acting& acting = *new Acting(read());
  return acting;
}

const Expression* Acting::expression(std::string_view name) const {
  return find(expressions, name, "expression");
}
int Acting::number(std::string_view name) const {
  auto* found = expression(name);
  // The place in the list follows from the address, since find returns a pointer into that same
  // vector.
  return found ? static_cast<int>(found - expressions.data()) : -1;
}
const Motion* Acting::motion(std::string_view name) const { return find(motions, name, "motion"); }
const Motion* Acting::look(std::string_view name) const { return find(looks, name, "look"); }

Values Acting::bearing(std::string_view idol) const {
  // Unlike the other lookups, an unknown idol gets zeros without a log line.
  for (auto& bearing : bearings)
    if (bearing.name == idol) return bearing.values;
  return {};
}

float Acting::height(std::string_view idol) const {
  constexpr float kUsual = 161;
  auto found = heights.find(idol);
  return found == heights.end() ? kUsual : found->second;
}

// Starts from all zeros at time 0 and eases from one moment to the next, so moments must be in
// order of time. With moments at 0.2 and 0.6, time 0.3 is a quarter of the way, which ease turns
// into a share of about 0.16. From the last moment on the result is zeros, so a last moment that
// isn't at rest ends in a jump.
Values Motion::at(float time) const {
  Values before;
  float earlier = 0;
  for (const Moment& moment : moments) {
    if (time < moment.time)
      return before.towards(moment.values, ease((time - earlier) / (moment.time - earlier)));
    before = moment.values, earlier = moment.time;
  }
  return {};
}

}  // namespace QRVFW::Living
