#pragma once

#include <glm/vec2.hpp>
#include <glm/vec3.hpp>

#include "framework/utilities/animation/tweener.h"

namespace Brumbold {

class TweenPosition final : public Tweener {
 public:
  static void Describe(engine::TypeBuilder<TweenPosition>& type);

  // Set the start or end to the object's current position, in the space that the tween uses.
  void SetStartFromCurrent() { startPosition_ = GetCurrent(); }
  void SetEndFromCurrent() { endPosition_ = GetCurrent(); }

 protected:
  void UpdateTween() override;

 private:
  glm::vec3 GetCurrent() const;

  glm::vec3 startPosition_{0};
  glm::vec3 endPosition_{0};
  bool localSpace_ = false;
  // Whether to set the anchored position, if the object is a UI element.
  bool anchored_ = false;
};

// Interpolates each angle separately, so the object may turn the long way round.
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

  // A random scale between start and end, chosen once for each object.
  glm::vec3 GetValue() const;

  void OnCreated() override;

 protected:
  void UpdateTween() override;

 private:
  glm::vec3 startScale_{1};
  glm::vec3 endScale_{1};
  float randomTime_ = 0;
};

// Only works on UI elements.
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
