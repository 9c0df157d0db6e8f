#pragma once

namespace engine {

// Tells layout groups how large an element wants to be. Any component can implement this. If
// several components on an object do, the one with the highest priority decides, separately for
// each value. -1 means that the component has no preference.
class ILayoutElement {
 public:
  virtual ~ILayoutElement() = default;
  // Called before the getters, to calculate the values that they return. Children are called before
  // their parents.
  virtual void CalculateLayoutInputHorizontal() {}
  virtual void CalculateLayoutInputVertical() {}
  virtual float GetMinimumWidth() const { return -1; }
  virtual float GetPreferredWidth() const { return -1; }
  virtual float GetFlexibleWidth() const { return -1; }
  virtual float GetMinimumHeight() const { return -1; }
  virtual float GetPreferredHeight() const { return -1; }
  virtual float GetFlexibleHeight() const { return -1; }
  virtual int GetLayoutPriority() const { return 0; }
};

// Places its own element, or the elements below it.
class ILayoutController {
 public:
  virtual ~ILayoutController() = default;
  virtual void SetLayoutHorizontal() = 0;
  virtual void SetLayoutVertical() = 0;
};

// Only changes the size or position of its own element. Runs before the layout groups on the same
// object.
class ILayoutSelfController : public ILayoutController {};

// Keeps an element out of its parent's layout.
class ILayoutIgnorer {
 public:
  virtual ~ILayoutIgnorer() = default;
  virtual bool IgnoresLayout() const = 0;
};

}  // namespace engine
