/*
 * Adjusts typed text and touches on their way to the controls. InputFieldRestrict refuses single
 * characters during input and rewrites the whole text at the end of editing. UIEscClicker turns
 * the back key into a click after a wait, which update() counts down and which touches and presses
 * restart. ButtonLongPress shares the flags held and down between its handlers and update(), so
 * that a press ends as a tap, a long press or neither.
 */
#include "game/ui/parts/touch_parts.h"

#include "platform/core/clock.h"
#include "platform/core/rect.h"
#include "platform/input/input.h"
#include "platform/text/utf16.h"

KNOWN(InputFieldRestrict)
KNOWN(UICollisionEx)
KNOWN(UIEscClicker)
KNOWN(ButtonLongPress)
KNOWN(DropdownManager)

using platform::EventSystem;
using platform::Node;
using platform::Ref;

// ---------------------------------------------------------------- typed text

namespace {

struct Range {
  char16_t first, last;
};
// Signs that devices draw as little pictures.
constexpr Range kEmoji[] = {
    {0x00A9, 0x00A9}, {0x00AE, 0x00AE}, {0x200D, 0x200D}, {0x203C, 0x203C}, {0x2049, 0x2049},
    {0x20D0, 0x20FF}, {0x2122, 0x2122}, {0x2139, 0x2139}, {0x2194, 0x2199}, {0x21A9, 0x21AA},
    {0x231A, 0x231B}, {0x2328, 0x2328}, {0x23CF, 0x23CF}, {0x23E9, 0x23F3}, {0x23F8, 0x23FA},
    {0x25AA, 0x25AB}, {0x25B6, 0x25B6}, {0x25C0, 0x25C0}, {0x25FB, 0x25FE}, {0x2600, 0x2604},
    {0x260E, 0x260E}, {0x2611, 0x2611}, {0x2614, 0x2615}, {0x2618, 0x2618}, {0x261D, 0x261D},
    {0x2620, 0x2620}, {0x2622, 0x2623}, {0x2626, 0x2626}, {0x262A, 0x262A}, {0x262E, 0x262F},
    {0x2638, 0x263A}, {0x2648, 0x2653}, {0x2660, 0x2660}, {0x2663, 0x2663}, {0x2665, 0x2666},
    {0x2668, 0x2668}, {0x267B, 0x267B}, {0x267F, 0x267F}, {0x2692, 0x2694}, {0x2696, 0x2697},
    {0x2699, 0x2699}, {0x269B, 0x269C}, {0x26A0, 0x26A1}, {0x26AA, 0x26AB}, {0x26B0, 0x26B1},
    {0x26BD, 0x26BE}, {0x26C4, 0x26C5}, {0x26C8, 0x26C8}, {0x26CE, 0x26CF}, {0x26D1, 0x26D1},
    {0x26D3, 0x26D4}, {0x26E9, 0x26EA}, {0x26F0, 0x26F5}, {0x26F7, 0x26FA}, {0x26FD, 0x26FD},
    {0x2702, 0x2702}, {0x2705, 0x2705}, {0x2708, 0x270D}, {0x270F, 0x270F}, {0x2712, 0x2712},
    {0x2714, 0x2714}, {0x2716, 0x2716}, {0x271D, 0x271D}, {0x2721, 0x2721}, {0x2728, 0x2728},
    {0x2733, 0x2734}, {0x2744, 0x2744}, {0x2747, 0x2747}, {0x274C, 0x274C}, {0x274E, 0x274E},
    {0x2753, 0x2755}, {0x2757, 0x2757}, {0x2763, 0x2764}, {0x2795, 0x2797}, {0x27A1, 0x27A1},
    {0x27B0, 0x27B0}, {0x27BF, 0x27BF}, {0x2934, 0x2935}, {0x2B05, 0x2B07}, {0x2B1B, 0x2B1C},
    {0x2B50, 0x2B50}, {0x2B55, 0x2B55}, {0x3030, 0x3030}, {0x303D, 0x303D}, {0x3297, 0x3297},
    {0x3299, 0x3299}, {0xD800, 0xDFFF}, {0xFE00, 0xFE0F},
};
// The first range holds line feed and carriage return too, so checkSpace also refuses line breaks.
constexpr Range kSpaces[] = {{0x0009, 0x000D}, {0x0020, 0x0020}, {0x0085, 0x0085}, {0x00A0, 0x00A0},
                             {0x1680, 0x1680}, {0x2000, 0x200A}, {0x2028, 0x2029}, {0x202F, 0x202F},
                             {0x205F, 0x205F}, {0x3000, 0x3000}};

template <std::size_t N>
bool isIn(const Range (&ranges)[N], char16_t unit) {
  return std::ranges::any_of(ranges,
                             [unit](Range range) { return unit >= range.first && unit <= range.last; });
}

bool isSymbol(char16_t unit) {
  return unit > ' ' && unit < 0x7F && !std::isalnum(static_cast<unsigned char>(unit));
}

}  // namespace

void InputFieldRestrict::awake() {
  if (!target) target = component<platform::InputField>();
  if (!target) return;
  // The check may outlive this component; characters then pass unchanged.
  target->addCheck([self = Ref<InputFieldRestrict>(this)](const std::u16string&, int, char16_t unit) {
    return self ? self->ValidateInputChar(unit) : unit;
  });
  if (endEdit) target->onEndEdit().add({this, [this] { ValidateInputString(); }});
}

char16_t InputFieldRestrict::ValidateInputChar(char16_t unit) const {
  bool refused = (checkEmoji && isIn(kEmoji, unit)) || (checkLineBreak && (unit == '\n' || unit == '\r')) ||
                 (checkSpace && isIn(kSpaces, unit));
  return refused ? u'\0' : unit;
}

void InputFieldRestrict::ValidateInputString() {
  std::u16string text = platform::toUtf16(target->text());
  if (checkLength > 0 && static_cast<int>(text.size()) > checkLength) {
    // text[checkLength] is the first unit cut off. If it is the second half of a pair, the first
    // half goes too: with a limit of 3 and a pair in units 2 and 3, two units remain.
    bool splits = text[checkLength] >= 0xDC00 && text[checkLength] < 0xE000;  // a character of two units
    text.resize(checkLength - splits);
  }
  // Moves ASCII signs to their full-width forms: 0x21 becomes 0xFF01. One unit replaces one, so
  // the length just cut still holds.
  for (char16_t& unit : text)
    if (checkCode && isSymbol(unit)) unit = static_cast<char16_t>(unit + 0xFEE0);
  target->setText(platform::toUtf8(text));
}

// ---------------------------------------------------------------- touches

void UICollisionEx::awake() {
  // The touch area is a child, so its offset, scale and angle leave the look of the control alone.
  // The fields are read once, here.
  auto area = Node::create("GraphicCast", &node());
  auto rect = area->add<platform::Rect>();
  if (auto* own = node().rect()) {
    rect->setPivot(own->pivotPoint());
    rect->setAnchors(own->lowerAnchor(), own->upperAnchor());
    rect->setSizeDelta(own->sizeDelta());
  }
  area->setLocalPosition({offset, 0});
  area->setLocalScale({scale, 1});
  area->setLocalEuler({0, 0, rotate});
  area->add<platform::TouchArea>();
}

bool UIEscClicker::Takes(const Node& object, const Node& place) {
  if (!platform::Input::escapeDown() || !platform::Input::touches().empty()) return false;
  if (!object.activeInTree() || !EventSystem::current()) return false;
  // The foremost hit decides: if something else covers the place, the key stays unanswered and
  // others can still take it.
  auto hits = EventSystem::hitTest(EventSystem::screenPoint(place));
  if (hits.empty() || !hits.front().node->isBelow(object)) return false;
  platform::Input::answerEscape();
  return true;
}

void UIEscClicker::awake() {
  // _tgtObject comes first in the list because an empty _posRect takes its value.
  for (auto* object : {&_tgtObject, &_posRect, &_eventObject})
    if (!*object) *object = object == &_posRect ? _tgtObject : Ref<Node>(&node());
}

void UIEscClicker::update() {
  using platform::Clock;
  if (_wait_time > 0) {
    // In slow motion or a pause the wait runs in real time; at a scale of 0 it would otherwise
    // never end.
    _wait_time -= Clock::scale() < 1 ? Clock::unscaledDelta() : Clock::delta();
    return;
  }
  // A touch starts the wait anew, so the key does nothing until _intervalTime after the last
  // finger has left.
  if (!platform::Input::touches().empty()) {
    _wait_time = _intervalTime;
    return;
  }
  if (!leaves) press();
}

void UIEscClicker::lateUpdate() {
  // Comes after the update() of other components, so one that reacts there can take the key first.
  if (leaves && _wait_time <= 0) press();
}

void UIEscClicker::press() {
  // Takes() stands last because it answers the key; a lost object must not use it up.
  if (!_tgtObject || !_eventObject || !_posRect || !Takes(*_tgtObject, *_posRect)) return;
  EventSystem::click(_eventObject, {.position = EventSystem::screenPoint(*_posRect)});
  _wait_time = _intervalTime;
}

void ButtonLongPress::onPointerDown(platform::PointerEvent&) {
  held = false;
  down = true;
  time = 0;
}

void ButtonLongPress::update() {
  if (!down) return;
  time += platform::Clock::delta();
  if (time < holdTime) return;
  // Before the event, so the pointer up that follows finds held set and makes no tap.
  release();
  onLongPress();
}

void ButtonLongPress::onPointerUp(platform::PointerEvent& event) {
  constexpr float kFar = 60;
  if (event.dragging || glm::distance(event.position, event.pressPosition) > kFar) held = true;
  down = false;
  // Leaves held set, so another pointer up without a new press does not click again.
  if (!std::exchange(held, true)) onClick();
}

void ButtonLongPress::onSubmit() {
  release();
  onClick();
}

// Looks the list up by name in each frame, since it can appear at any time while the component
// runs.
void DropdownManager::update() {
  auto list = node().find("Dropdown List");
  auto canvas = list ? list->component<platform::Canvas>() : nullptr;
  if (canvas && canvas->overridesOrder()) canvas->setOverridesOrder(false);
}
