#pragma once

#include <utility>

#include "engine/base/errors.h"

namespace Brumbold::Pattern {

// An object with a reference count. Acquire increases the count, and Release decreases it.
class IReferenceCount {
 public:
  virtual int GetReferenceCount() const = 0;
  virtual void Acquire() = 0;
  virtual void Release() = 0;

 protected:
  ~IReferenceCount() = default;
};

// Counts the users of a value. The owner decides what happens when the count reaches 0.
template <typename TData>
class ReferenceCount final : public IReferenceCount {
 public:
  explicit ReferenceCount(TData data) : data_(std::move(data)) {}

  const TData& GetData() const { return data_; }

  int GetReferenceCount() const override { return referenceCount_; }
  void Acquire() override { ++referenceCount_; }
  void Release() override {
    if (referenceCount_ == 0) {
      throw engine::InvalidOperationError("Reference count is already 0, cannot release any more.");
    }
    --referenceCount_;
  }

 private:
  TData data_;
  int referenceCount_ = 0;
};

}  // namespace Brumbold::Pattern
