#pragma once

#include "platform/core/callback.h"
#include "platform/core/component.h"
#include "platform/core/math.h"

namespace platform {
class ScrollView;
}

namespace QRVFW::uGUI {

// A long list in the scroll view on the same object. It has just enough item objects to fill the view; one
// that falls out behind comes back in front and shows the next entry.
class ReuseScroll final : public platform::Component {
 public:
  using Node = platform::Node;
  template <class T>
  using Ref = platform::Ref<T>;
  enum class Direction : std::int32_t { Vertical, Horizontal };
  struct Padding {
    FIELDS(start, end)
    float start = 0, end = 0;
    float total() const { return start + end; }
  };

  MEMBERS(template, direction, reuseItemNum, size, padding, loop)

  // Once for each item object, and whenever one is to show an entry. Without ends (`loop`) the entry may lie
  // below 0 or beyond the last.
  platform::Callback<int, Ref<Node>> onStartItem, onUpdateItem;

  // Makes the item objects from its own template, or from `item`; or takes those given. `Refresh` fills them.
  void Setup(int itemNum, int focusIndex = 0) { Setup(itemNum, template_, focusIndex); }
  void Setup(int itemNum, const Ref<Node>& item, int focusIndex = 0);
  void Setup(int itemNum, const std::vector<Ref<Node>>& items, int focusIndex = 0);
  // Another number of entries.
  void Resize(int itemNum, int focusIndex = 0);
  // Shows all visible entries anew.
  void Refresh();
  // Removes the item objects.
  void Clear();

  int ReuseItemNum() const { return reuseItemNum_; }
  void SetReuseItemNum(int number) { reuseItemNum_ = number; }
  float Size() const { return size_; }  // from one entry to the next
  void SetSize(float size) { size_ = size; }
  int CurrentItemIdx() const { return currentItem_; }  // of the first item object
  Ref<Node> ContentRoot() const;
  float getHeight() const;
  float getItemHeight() const { return padding_.total() + size_; }

  void awake() override { scroll(); }
  void update() override { follow(); }

 private:
  // Found when it is first needed: a list may be filled before it has ever been shown.
  const Ref<platform::ScrollView>& scroll() const;
  void layOut();
  void focus(int index);
  void follow();
  void place(Node& item, int entry) const;
  void show(int entry, const Ref<Node>& item) const;

  Ref<Node> template_;
  Direction direction_ = Direction::Vertical;
  std::int32_t reuseItemNum_ = 0;
  float size_ = 0;
  Padding padding_;
  bool loop_ = false;

  mutable Ref<platform::ScrollView> scrollRect_;
  std::vector<Ref<Node>> items_;  // in the order of their entries
  std::int32_t currentItem_ = 0, itemNum_ = 0;
};

}  // namespace QRVFW::uGUI
