#pragma once

namespace Brumbold::Pattern {

// Something that stays in a held state for as long as anyone has acquired it.
class IReferenceCount {
 public:
  virtual int GetReferenceCount() const = 0;
  virtual void Acquire() = 0;
  virtual void Release() = 0;

 protected:
  ~IReferenceCount() = default;
};

}  // namespace Brumbold::Pattern
