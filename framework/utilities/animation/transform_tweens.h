#pragma once

#include <glm/vec2.hpp>
#include <glm/vec3.hpp>

#include "framework/utilities/animation/tweener.h"

namespace Brumbold {

class TweenPosition final : public Tweener {
 public:
  static void Describe(engine::TypeBuilder<TweenPosition>& type);

  // Set the start or end to the object's current position: its local position if `localSpace_` is
  // set, otherwise its world position.
  void SetStartFromCurrent() { startPosition_ = GetCurrent(); }
  void SetEndFromCurrent() { endPosition_ = GetCurrent(); }

 protected:
  void UpdateTween() override;

 private:
  glm::vec3 GetCurrent() const;

  glm::vec3 startPosition_{0};
  glm::vec3 endPosition_{0};
  bool localSpace_ = false;
  // For UI elements: whether to animate the anchored position, which is relative to the anchors.
  bool anchored_ = false;
};

// Interpolates each Euler angle separately, so the object does not always rotate along the shortest
// path.
class TweenRotate final : public Tweener {
 public:
  static void Describe(engine::TypeBuilder<TweenRotate>& type);

 protected:
  void UpdateTween() override;

 private:
  // In degrees.
  glm::vec3 startEulers_{0};
  glm::vec3 endEulers_{0};
};

class TweenScale final : public Tweener {
 public:
  static void Describe(engine::TypeBuilder<TweenScale>& type);

  // Returns a scale between the start and the end scale. It is chosen at random when the component
  // is created. The animation itself does not use it.
  glm::vec3 GetValue() const;

  void OnCreated() override;

 protected:
  void UpdateTween() override;

 private:
  glm::vec3 startScale_{1};
  glm::vec3 endScale_{1};
  float randomTime_ = 0;
};

// Animates the size of a UI element. Does nothing on other objects.
class TweenSizeDelta final : public Tweener {
 public:
  static void Describe(engine::TypeBuilder<TweenSizeDelta>& type);

 protected:
  void UpdateTween() override;

 private:
  glm::vec2 startSize_{0};
  glm::vec2 endSize_{0};
};

}  // namespace Brumbold
