/*
 * Edits text held as UTF-16 units between two places: at_, the caret, and anchor_, the other end
 * of the selection; when they are equal nothing is selected. Being selected by the event system
 * starts editing and losing the selection ends it. While editing, update() sends the frame's keys
 * through press(), and typed text passes type(), which filters it, and replaceSelection(), which
 * applies the limit. refresh() then derives the UTF-8 text and what is shown, so whatever changes
 * the units, the caret or the composed word has to call it.
 */
#include "platform/ui/controls/input_field.h"

#include "platform/core/clock.h"
#include "platform/core/rect.h"
#include "platform/services/device.h"
#include "platform/text/utf16.h"
#include "platform/ui/controls/selects_all.h"
#include "platform/ui/image.h"

KNOWN(platform::InputField)
KNOWN(platform::SelectsAll)

namespace platform {

namespace {

// Lies behind the selected part of a line, as high as the caret.
void showSelection(const Ref<Text>& text, const Ref<Node>& caret, int from, int to) {
  constexpr const char* kName = "selected";
  constexpr Color kColor{0.5f, 0.7f, 1, 0.55f};
  auto around = text->node().parent();
  auto mark = around->find(kName);
  if (!mark && from == to) return;
  if (!mark) {
    mark = Node::create(kName, around.get());
    mark->add<Rect>();
    auto image = mark->add<Image>();
    image->setColor(kColor), image->setTouchable(false);
    // Taking the text's own index puts the mark before it among the siblings, and so behind it.
    mark->setSiblingIndex(text->node().siblingIndex());
  }
  Vec3 start = around->toLocal(text->node().toWorld(Vec3(text->caretAt(from), 0)));
  Vec3 end = around->toLocal(text->node().toWorld(Vec3(text->caretAt(to), 0)));
  // One rectangle can't cover several lines, so a selection that spans them shows no mark.
  mark->setActive(from != to && start.y == end.y);
  mark->rect()->setSizeDelta({end.x - start.x, caret->rect() ? caret->rect()->height() : 0});
  // The middle between both ends: from 10 to 50 the mark is 40 wide and stands at 30.
  mark->setLocalPosition((start + end) * 0.5f);
}

// Japanese input methods hand over wide letters, digits and spaces.
char16_t narrow(char16_t unit) {
  if (unit == u'\u3000') return u' ';
  // The wide forms lie at a fixed distance from the ASCII ones: U+FF21, the wide A, less 0xFEE0 is
  // U+0041.
  return unit >= u'！' && unit <= u'～' ? static_cast<char16_t>(unit - (u'！' - u'!')) : unit;
}

}  // namespace

void InputField::awake() {
  Selectable::awake();
  units_ = toUtf16(text_);
  at_ = anchor_ = static_cast<int>(units_.size());
  refresh();
}

void InputField::setText(std::string text) {
  units_ = toUtf16(text);
  // A limit of 0 means none. Text set from code passes no checks and is not reported through
  // onValueChanged.
  if (limit_ > 0 && static_cast<int>(units_.size()) > limit_) units_.resize(limit_);
  at_ = anchor_ = static_cast<int>(units_.size());
  refresh();
}

// ---------------------------------------------------------------- taking and losing the keys

void InputField::onPointerClick(PointerEvent& event) {
  if (!isInteractable() || !composed_.empty()) return;  // a word stays where it was begun
  // Has to be read before beginEdit(), which sets editing_ by way of onSelect().
  bool begins = !editing_;
  beginEdit();
  if (!begins || !component<SelectsAll>()) return moveCaret(indexAt(event), false);
  anchor_ = 0;
  moveCaret(static_cast<int>(units_.size()), true);
}

void InputField::onDrag(PointerEvent& event) {
  if (editing_ && composed_.empty()) moveCaret(indexAt(event), true);
}

void InputField::onSelect() {
  editing_ = true;
  blink_ = 0;
  Input::setTakesText(true);
  refresh();
}

void InputField::onDeselect() {
  // Makes a second call harmless: disable() calls this after endEdit() may already have led here,
  // and the end must be reported once.
  if (!std::exchange(editing_, false)) return;
  Input::setTakesText(false);
  // The player sees it in the field already, and the input method forgets it.
  if (auto composed = std::exchange(composed_, {}); !composed.empty()) type(composed);
  refresh();
  onEndEdit_();
}

void InputField::endEdit() {
  if (EventSystem::selected() == Ref<Node>(&node())) EventSystem::select({});
}

void InputField::disable() {
  endEdit();
  onDeselect();  // events no longer reach it
  Selectable::disable();
}

void InputField::update() {
  Selectable::update();
  for (const EditKey& key : Input::keys()) {
    // Asked before each key, since Enter or Tab may have ended the editing; the keys after it are
    // dropped.
    if (!editing_) return;
    press(key);
  }
  if (!editing_) return;
  // Comes after the keys, because a text key clears the composed word that it replaces.
  if (std::u16string composed = toUtf16(Input::composition()); composed != composed_) {
    composed_ = std::move(composed);
    refresh();
  }
  blink_ += Clock::unscaledDelta();
  // Half a second visible, half a second hidden.
  if (caret_) caret_->setActive(std::fmod(blink_, 1.f) < 0.5f);
}

// ---------------------------------------------------------------- editing

void InputField::type(const std::u16string& typed) {
  std::u16string taken;
  int index = std::min(at_, anchor_);
  for (char16_t unit : typed) {
    if (kind_ != Kind::Any) unit = narrow(unit);
    bool digit = unit >= '0' && unit <= '9';
    bool letter = (unit >= 'a' && unit <= 'z') || (unit >= 'A' && unit <= 'Z');
    if (kind_ == Kind::Number && !digit && unit != '-') continue;
    if (kind_ == Kind::Alphanumeric && !digit && !letter) continue;
    // Control characters are refused, except a line break in a field with several lines.
    if (unit < ' ' && !(unit == '\n' && lines_)) continue;
    for (auto& check : checks_)
      if (unit) unit = check(units_, index, unit);
    if (unit) taken += unit;
  }
  // When everything was refused the selection must survive, so an empty replacement is not passed
  // on.
  if (!taken.empty()) replaceSelection(taken);
}

void InputField::replaceSelection(const std::u16string& with) {
  auto [from, to] = std::minmax(at_, anchor_);
  std::u16string before = units_;
  // What is selected makes room: with a limit of 5, five units and two of them selected, two may
  // come in. The result can be negative when the limit was lowered below the text's length, hence
  // the max below.
  int room =
      limit_ > 0 ? limit_ - static_cast<int>(units_.size()) + to - from : static_cast<int>(with.size());
  std::u16string taken = with.substr(0, std::max(room, 0));
  // Half a character would remain of one that the limit cuts.
  if (!taken.empty() && taken.back() >= 0xD800 && taken.back() < 0xDC00) taken.pop_back();
  units_.replace(from, to - from, taken);
  at_ = anchor_ = from + static_cast<int>(taken.size());
  refresh();
  // Replacing something by the same text is not reported.
  if (units_ != before) onValueChanged_();
}

void InputField::press(const EditKey& key) {
  using Key = EditKey::Key;
  int size = static_cast<int>(units_.size());
  // The neighbouring place, both halves of a surrogate pair at once.
  auto next = [&](int from, int step) {
    int to = std::clamp(from + step, 0, size);
    // With a pair at 2 and 3, a step left from 4 lands on 3, its second half, and goes on to 2; a
    // step right from 2 goes on to 4.
    return to > 0 && to < size && units_[to] >= 0xDC00 && units_[to] < 0xE000 ? to + step : to;
  };
  auto selection = [&] {
    auto [from, to] = std::minmax(at_, anchor_);
    return toUtf8(units_.substr(from, to - from));
  };
  switch (key.key) {
    case Key::Left: return moveCaret(next(at_, -1), key.shift);
    case Key::Right: return moveCaret(next(at_, 1), key.shift);
    case Key::Home:
    case Key::Up: return moveCaret(0, key.shift);
    case Key::End:
    case Key::Down: return moveCaret(size, key.shift);
    case Key::Backspace:
      // Without a selection the neighbouring character becomes one. At the very beginning next()
      // gives the same place, and nothing is removed.
      if (at_ == anchor_) anchor_ = next(at_, -1);
      return replaceSelection({});
    case Key::Delete:
      if (at_ == anchor_) anchor_ = next(at_, 1);
      return replaceSelection({});
    case Key::Enter: return lines_ ? type(u"\n") : endEdit();
    case Key::Tab: return endEdit();
    case Key::SelectAll: return anchor_ = 0, moveCaret(size, true);
    case Key::Copy:
    case Key::Cut:
      // A password never gets to the clipboard this way.
      if (kind_ == Kind::Password || at_ == anchor_) return;
      DeviceService::get().setClipboard(selection());
      if (key.key == Key::Cut) replaceSelection({});
      return;
    case Key::Paste: return type(toUtf16(DeviceService::get().clipboard()));
    case Key::Text:
      composed_.clear();  // an input method hands it over with this
      type(toUtf16(key.text));
      // type() doesn't refresh when it takes nothing, but the composed word has gone from the
      // display all the same.
      return refresh();
  }
}

void InputField::moveCaret(int to, bool selects) {
  at_ = to;
  // When selecting, the anchor stays, and the selection reaches from it to the new place.
  if (!selects) anchor_ = to;
  refresh();
}

// ---------------------------------------------------------------- showing

int InputField::indexAt(const PointerEvent& event) const {
  Vec2 point;
  if (!textComponent_ ||
      !EventSystem::localPoint(textComponent_->node(), event.position, event.camera.get(), point))
    return static_cast<int>(units_.size());
  // On the nearest line the nearest place.
  constexpr float kLines = 100;
  int nearest = 0;
  float least = std::numeric_limits<float>::max();
  for (int index = 0; index <= static_cast<int>(units_.size()); ++index) {
    // At the index just past the end a string gives a zero unit, so the last place is looked at
    // too.
    if (units_[index] >= 0xDC00 && units_[index] < 0xE000) continue;  // inside a character of two units
    Vec2 way = glm::abs(textComponent_->caretAt(index) - point);
    // Height counts a hundredfold: 30 units aside on the same line beats a place straight above by
    // 20, which counts as 2000.
    if (float far = way.x + way.y * kLines; far < least) least = far, nearest = index;
  }
  return nearest;
}

void InputField::refresh() {
  text_ = toUtf8(units_);
  auto [from, to] = std::minmax(at_, anchor_);
  std::u16string shown = units_;
  int caret = at_;
  if (!composed_.empty()) {  // stands where it will be typed
    // Just the shown copy changes; units_ keeps the selected text until the word is really typed.
    shown.replace(from, to - from, composed_);
    caret = from + static_cast<int>(composed_.size());
  }
  // One dot per UTF-16 unit, so that caret places fit the dots as they fit the text.
  if (kind_ == Kind::Password) shown.assign(shown.size(), u'●');
  if (placeholder_) placeholder_->node().setActive(units_.empty() && !editing_);
  if (textComponent_) {
    textComponent_->setKeepsWords(false);  // they would jump under the player's fingers
    textComponent_->setText(toUtf8(shown));
  }
  if (!caret_) return;
  caret_->setActive(editing_);
  // Starts the blinking anew, so the caret is visible right after a key or a tap.
  blink_ = 0;
  if (textComponent_ && textComponent_->node().rect()) {
    Vec3 place = textComponent_->node().toWorld(Vec3(textComponent_->caretAt(caret), 0));
    caret_->setLocalPosition(caret_->parent()->toLocal(place));
    bool selects = editing_ && composed_.empty();
    // Equal ends hide the mark, as needed while a word is composed or the field is not edited.
    showSelection(textComponent_, caret_, selects ? from : 0, selects ? to : 0);
    if (editing_) Input::setTextPlace(EventSystem::screenPoint(*caret_));
  }
}

}  // namespace platform
