#pragma once

#include <memory>
#include <string>

#include "engine/scene/component.h"

namespace Brumbold::Ui {

// Keeps its object inactive while anyone holds a handle. The end of the last one activates the
// object, even one that was authored inactive.
class SceneObjectDisabler final : public engine::Component {
 public:
  class Handle {
   public:
    explicit Handle(const engine::Ref<SceneObjectDisabler>& disabler) : disabler_(disabler) {}
    ~Handle();
    Handle(const Handle&) = delete;
    Handle& operator=(const Handle&) = delete;

    // A second call is an error. A handle that is destroyed ends by itself.
    void Dispose();

   private:
    engine::Ref<SceneObjectDisabler> disabler_;
    bool disposed_ = false;
  };

  static void Describe(engine::TypeBuilder<SceneObjectDisabler>& type);

  // By which others find the disabler.
  const std::string& GetId() const { return id_; }

  [[nodiscard]] std::unique_ptr<Handle> Disable();
  bool Disabled() const { return handleCount_ > 0; }

 private:
  void Release();

  std::string id_;
  int handleCount_ = 0;
};

}  // namespace Brumbold::Ui
