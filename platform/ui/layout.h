#pragma once

#include "platform/core/component.h"
#include "platform/core/math.h"
#include "platform/ui/text.h"

namespace platform {

// What a layout gives an object on one axis: at least `min`, then `preferred`, then a share of what is left.
struct LayoutSize {
  float min = 0, preferred = 0, flexible = 0;
};
// What an object asks for: its LayoutElement first, then its layout group, image or text.
LayoutSize layoutSize(const Node& node, int axis);

// What lays this object out must look at it again, in this frame's layout.
void markLayout(const Node& node);
// Lays out the object and all below it at once.
void rebuildLayout(Node& node);

// Tells the layout above what its object needs; a value less than 0 leaves that to the object's graphic.
class LayoutElement final : public Component {
 public:
  LayoutElement();
  MEMBERS(minWidth, minHeight, width, height, flexibleWidth, flexibleHeight, ignore)

  float min(int axis) const { return axis ? minHeight_ : minWidth_; }
  float preferred(int axis) const { return axis ? height_ : width_; }
  float flexible(int axis) const { return axis ? flexibleHeight_ : flexibleWidth_; }
  void setMin(Vec2 size) { minWidth_ = size.x, minHeight_ = size.y, changed(); }
  void setPreferred(Vec2 size) { width_ = size.x, height_ = size.y, changed(); }
  void setFlexible(Vec2 share) { flexibleWidth_ = share.x, flexibleHeight_ = share.y, changed(); }
  // The layout passes this object over.
  bool ignored() const { return ignore_; }
  void setIgnored(bool ignored) { ignore_ = ignored, changed(); }

  void enable() override { changed(); }
  void disable() override { changed(); }

 private:
  void changed();
  float minWidth_ = -1, minHeight_ = -1, width_ = -1, height_ = -1, flexibleWidth_ = -1, flexibleHeight_ = -1;
  bool ignore_ = false;
};

// Sizes or places objects whenever something that it looks at has changed.
class LayoutController : public Component {
 public:
  void enable() override { changed(); }
  void disable() override { changed(); }

 protected:
  void changed();

 private:
  friend class LayoutPass;
  bool dirty_ = true;
};

// Places the object's active children.
class LayoutGroup : public LayoutController {
 public:
  LayoutGroup();

  Vec4 padding() const { return padding_; }  // left, bottom, right, top
  void setPadding(Vec4 padding) { padding_ = padding, changed(); }
  Align align() const { return align_; }
  void setAlign(Align align) { align_ = align, changed(); }

  virtual LayoutSize sizeOn(int axis) const = 0;
  virtual void arrange(int axis) = 0;

 protected:
  std::vector<Node*> laidOut() const;
  // `from` counts from the left or upper edge.
  void place(Node& child, int axis, float from, float length) const;

  Vec4 padding_{0};
  Align align_ = Align::UpperLeft;

 private:
  friend class LayoutPass;
  std::vector<Node*> seen_;  // the children at the last look
};

// One beside the other, or below. A child with a length of its own keeps it. One that fills its parent gets
// what its LayoutElement, image or text asks for, and the whole room across the line.
class LineLayout : public LayoutGroup {
 public:
  MEMBERS(padding, align, spacing, controlWidth, controlHeight, expandWidth, expandHeight)

  float spacing() const { return spacing_; }
  void setSpacing(float spacing) { spacing_ = spacing, changed(); }
  // Whether it sets the size of the others as well.
  void setControls(bool width, bool height) { controlWidth_ = width, controlHeight_ = height, changed(); }
  // Whether the children share the room that is left.
  void setExpands(bool width, bool height) { expandWidth_ = width, expandHeight_ = height, changed(); }

  LayoutSize sizeOn(int axis) const override;
  void arrange(int axis) override;

 protected:
  explicit LineLayout(int along) : along_(along) {}

 private:
  struct Child {
    Node* node;
    LayoutSize size;
    bool sized = false;  // by this layout
  };
  Child look(Node& node, int axis) const;
  std::vector<Child> children(int axis) const;
  LayoutSize sizeOf(const std::vector<Child>& children, int axis) const;

  int along_;
  float spacing_ = 0;
  bool controlWidth_ = false, controlHeight_ = false, expandWidth_ = false, expandHeight_ = false;
};
class HorizontalLayout final : public LineLayout {
 public:
  HorizontalLayout() : LineLayout(0) {}
};
class VerticalLayout final : public LineLayout {
 public:
  VerticalLayout() : LineLayout(1) {}
};

// Cells of one size, row by row from the upper left.
class GridLayout final : public LayoutGroup {
 public:
  MEMBERS(padding, align, cell, spacing, columns)

  Vec2 cell() const { return cell_; }
  void setCell(Vec2 cell) { cell_ = cell, changed(); }
  Vec2 spacing() const { return spacing_; }
  void setSpacing(Vec2 spacing) { spacing_ = spacing, changed(); }
  // A fixed number of columns; 0: as many as fit.
  int columns() const { return columns_; }
  void setColumns(int columns) { columns_ = columns, changed(); }

  LayoutSize sizeOn(int axis) const override;
  void arrange(int axis) override;

 private:
  int columnCount() const;

  Vec2 cell_{100}, spacing_{0};
  int columns_ = 0;
};

// Gives its own object the size that its layout group, image or text asks for.
class ContentFitter final : public LayoutController {
 public:
  enum class Fit { None, Min, Preferred };
  ContentFitter();
  MEMBERS(width, height)

  Fit fit(int axis) const { return axis ? height_ : width_; }
  void setFit(Fit width, Fit height) { width_ = width, height_ = height, changed(); }

 private:
  Fit width_ = Fit::None, height_ = Fit::None;
};

}  // namespace platform
