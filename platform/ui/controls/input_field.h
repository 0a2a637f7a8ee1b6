#pragma once

#include "platform/input/input.h"
#include "platform/ui/controls/selectable.h"
#include "platform/ui/text.h"

namespace platform {

// Takes typed text. The caret and what is selected are counted in UTF-16 units, as the text's mesh is.
class InputField final : public Selectable,
                         public PointerClickHandler,
                         public DragHandler,
                         public SelectHandler {
 public:
  // All but the first take wide letters as narrow ones: an id or a password is the same in both.
  enum class Kind { Any, Number, Alphanumeric, Password };
  // Gets the text so far, the place and the typed UTF-16 unit; gives what is to be taken, 0 for nothing.
  using Check = std::function<char16_t(const std::u16string& text, int index, char16_t unit)>;

  InputField() { pressedScale_ = 1; }
  MEMBERS_AFTER(Selectable, text, textComponent, placeholder, caret, kind, limit, lines, onValueChanged,
                onEndEdit)

  const std::string& text() const { return text_; }
  void setText(std::string text);
  void setTextComponent(const Ref<Text>& text) { textComponent_ = text, refresh(); }
  void setKind(Kind kind) { kind_ = kind, refresh(); }
  int limit() const { return limit_; }
  void setLimit(int units) { limit_ = units; }
  // All checks see each unit, one after the other.
  void addCheck(Check check) { checks_.push_back(std::move(check)); }
  void clearChecks() { checks_.clear(); }
  bool editing() const { return editing_; }
  void beginEdit() { EventSystem::select(&node()); }
  void endEdit();

  ContentEvent<>& onValueChanged() { return onValueChanged_; }
  // The text has been finished: by the return key, or by a tap elsewhere.
  ContentEvent<>& onEndEdit() { return onEndEdit_; }

  void awake() override;
  void disable() override;
  void update() override;
  void onPointerClick(PointerEvent& event) override;
  void onDrag(PointerEvent& event) override;
  void onSelect() override;
  void onDeselect() override;

 private:
  void type(const std::u16string& units);
  void press(const EditKey& key);
  void replaceSelection(const std::u16string& with);
  void moveCaret(int to, bool selects);
  int indexAt(const PointerEvent& event) const;
  void refresh();

  std::string text_;
  Ref<Text> textComponent_, placeholder_;
  Ref<Node> caret_;  // a thin object that stands where typing goes on
  Kind kind_ = Kind::Any;
  int limit_ = 0;
  bool lines_ = false;  // whether the return key begins a new line
  ContentEvent<> onValueChanged_, onEndEdit_;
  std::vector<Check> checks_;
  std::u16string units_, composed_;  // composed_: what an input method shows before it gives it
  int at_ = 0, anchor_ = 0;
  bool editing_ = false;
  float blink_ = 0;
};

}  // namespace platform
