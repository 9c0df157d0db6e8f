#pragma once

namespace engine {

// How large an element wants to be. Any component can tell; of several on one object the one with
// the highest priority counts for each value, and -1 says nothing. A layout group asks its
// children.
class ILayoutElement {
 public:
  virtual ~ILayoutElement() = default;
  // Work out what the getters answer; the element's children have done so.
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

// Places elements: its own, or those below it.
class ILayoutController {
 public:
  virtual ~ILayoutController() = default;
  virtual void SetLayoutHorizontal() = 0;
  virtual void SetLayoutVertical() = 0;
};

// Places its own element, before the groups place what is below.
class ILayoutSelfController : public ILayoutController {};

// Keeps an element out of its parent's layout.
class ILayoutIgnorer {
 public:
  virtual ~ILayoutIgnorer() = default;
  virtual bool IgnoresLayout() const = 0;
};

}  // namespace engine
