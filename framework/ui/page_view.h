#pragma once

#include "platform/core/callback.h"
#include "platform/ui/events.h"

namespace QRVFW::uGUI {

// Turns pages by a flick or from code. Two page objects take turns: the next page slides in beside the last.
class PageView final : public platform::Component,
                       public platform::BeginDragHandler,
                       public platform::DragHandler,
                       public platform::EndDragHandler,
                       public platform::WheelHandler {
 public:
  using Node = platform::Node;
  template <class T>
  using Ref = platform::Ref<T>;
  enum class Direction : std::int32_t { Horizontal, Vertical };

  MEMBERS(template, direction, viewport, contentRoot, scrollDistance, scrollSpeed)

  // Once for each of the two page objects, and whenever one is to show a page.
  platform::Callback<int, Ref<Node>> onStart, onChange;

  // Makes both page objects from its own template or from `page`, or takes the two given.
  void Setup(int count) { Setup(count, template_); }
  void Setup(int count, const Ref<Node>& page);
  void Setup(int count, const std::array<Ref<Node>, 2>& pages);
  // To the next page or back, unless there is none or a page is being turned.
  void Play(bool forward);
  int GetCurrent() const { return current_; }

  void update() override;
  void onBeginDrag(platform::PointerEvent& event) override;
  void onDrag(platform::PointerEvent&) override {}
  void onEndDrag(platform::PointerEvent& event) override;
  void onWheel(int notches) override { Play(notches > 0); }

 private:
  enum class Move : std::int32_t { None, Next, Back };
  bool hasPage(Move move) const { return move == Move::Next ? current_ < count_ - 1 : current_ > 0; }
  void turn(Move move);
  Ref<Node> orOwn(const Ref<Node>& node) const { return node ? node : Ref<Node>(&this->node()); }
  int axis() const { return direction_ == Direction::Vertical; }
  platform::Vec2 step() const;  // from one page to the next

  Ref<Node> template_, viewport_, contentRoot_;  // the last two are its own object when none is given
  Direction direction_ = Direction::Horizontal;
  float scrollDistance_ = 100;  // that makes a flick
  float scrollSpeed_ = 0.3f;    // part of the way that is left, in 1/60 s

  Move move_ = Move::None;
  int active_ = 0, current_ = 0, count_ = 0;
  std::array<Ref<Node>, 2> contents_;
  std::array<platform::Vec2, 2> moveTo_{};
  double time_ = 0;  // when the finger began to move
  bool down_ = false;
  platform::Vec2 downPos_{0};
};

}  // namespace QRVFW::uGUI
