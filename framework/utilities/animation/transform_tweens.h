#pragma once

#include <glm/vec2.hpp>
#include <glm/vec3.hpp>

#include "framework/utilities/animation/tweener.h"

namespace Brumbold {

class TweenPosition final : public Tweener {
 public:
  static void Describe(engine::TypeBuilder<TweenPosition>& type);

  // Takes over where the object is now, locally or in the world as the tween moves it.
  void SetStartFromCurrent() { startPosition_ = GetCurrent(); }
  void SetEndFromCurrent() { endPosition_ = GetCurrent(); }

 protected:
  void UpdateTween() override;

 private:
  glm::vec3 GetCurrent() const;

  glm::vec3 startPosition_{0};
  glm::vec3 endPosition_{0};
  bool localSpace_ = false;
  // Moves an element of the user interface between its anchors.
  bool anchored_ = false;
};

// Angle by angle, without looking for the shorter way.
class TweenRotate final : public Tweener {
 public:
  static void Describe(engine::TypeBuilder<TweenRotate>& type);

 protected:
  void UpdateTween() override;

 private:
  // Degrees.
  glm::vec3 startEulers_{0};
  glm::vec3 endEulers_{0};
};

class TweenScale final : public Tweener {
 public:
  static void Describe(engine::TypeBuilder<TweenScale>& type);

  // A scale on the way from start to end, drawn once for each object.
  glm::vec3 GetValue() const;

  void OnCreated() override;

 protected:
  void UpdateTween() override;

 private:
  glm::vec3 startScale_{1};
  glm::vec3 endScale_{1};
  float randomTime_ = 0;
};

// For elements of the user interface.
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
