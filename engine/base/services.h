#pragma once

#include <atomic>
#include <cstddef>
#include <memory>
#include <vector>

namespace engine {

// Holds one instance of each service (clock, screen, preference store, ...), created at its first
// use. The services belong to the running application: a test that starts its own application gets
// new services, and may replace any of them before its first use.
//
// A service must have a default constructor, or be set with Replace before its first use. Services
// are destroyed in the reverse order of their creation.
class Services {
 public:
  Services() = default;
  // In its destructor, a service may still use the services that were created before it.
  ~Services();
  Services(const Services&) = delete;
  Services& operator=(const Services&) = delete;

  // Returns the services of the running application.
  static Services& Current();

  template <typename Service>
  Service& Get() {
    const std::size_t index = Index<Service>();
    if (index < slots_.size() && slots_[index] != nullptr) {
      return *static_cast<Service*>(slots_[index]);
    }
    return Replace<Service>(std::make_unique<Service>());
  }

  // Replaces the instance of a service. The old instance lives as long as this Services object,
  // because other code may still refer to it.
  template <typename Service, typename Implementation>
  Service& Replace(std::unique_ptr<Implementation> implementation) {
    Service* service = implementation.get();
    const std::size_t index = Index<Service>();
    if (slots_.size() <= index) {
      slots_.resize(index + 1, nullptr);
    }
    slots_[index] = service;
    owned_.push_back({index, service, implementation.release(),
                      [](void* held) { delete static_cast<Implementation*>(held); }});
    return *service;
  }

 private:
  friend class ServicesScope;

  static std::size_t NextIndex();

  template <typename Service>
  static std::size_t Index() {
    static const std::size_t index = NextIndex();
    return index;
  }

  struct Owned {
    std::size_t index;
    // The same instance as a Service and as an Implementation. The addresses can differ if the
    // implementation has several base classes.
    void* service;
    void* implementation;
    void (*destroy)(void*);
  };

  // The current instance of each service, by the service's index. Null before the first use.
  std::vector<void*> slots_;
  // All instances in the order of their creation, including those that were replaced.
  std::vector<Owned> owned_;
};

// Makes Services::Current return the given services until the end of the scope.
class ServicesScope {
 public:
  explicit ServicesScope(Services& services);
  ~ServicesScope();
  ServicesScope(const ServicesScope&) = delete;
  ServicesScope& operator=(const ServicesScope&) = delete;

 private:
  Services* previous_;
};

template <typename Service>
Service& GetService() {
  return Services::Current().Get<Service>();
}

}  // namespace engine
