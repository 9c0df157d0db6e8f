#include "engine/base/object.h"

#include <deque>
#include <vector>

#include "engine/base/ref.h"

namespace engine {

namespace {

struct Places {
  // A deque, because references point to its elements, which must never move.
  std::deque<ObjectPlace> all;
  std::vector<ObjectPlace*> free;
};

// Never destroyed, because references in static variables still need it after main has returned.
Places& GetPlaces() {
  static Places* const places = new Places();
  return *places;
}

std::int32_t nextInstanceId = 1;

}  // namespace

Object::Object() : instanceId_(nextInstanceId++) {
  Places& places = GetPlaces();
  if (places.free.empty()) {
    place_ = &places.all.emplace_back();
  } else {
    place_ = places.free.back();
    places.free.pop_back();
  }
  // The new number keeps references to the place's previous object from leading to this one.
  number_ = ++place_->lastNumber;
  place_->alive = number_;
  place_->readable = number_;
}

Object::~Object() {
  place_->alive = 0;
  place_->readable = 0;
  GetPlaces().free.push_back(place_);
}

void ThrowNullReferenceError(std::string_view signature) {
  // The signature ends like this: "[with Target = engine::Sprite]".
  constexpr std::string_view mark = "Target = ";
  const std::size_t start = signature.find(mark) + mark.size();
  const std::string_view className = signature.substr(start, signature.find(']') - start);
  throw NullReferenceError("Object reference not set to an instance of an object: " +
                           std::string(className));
}

}  // namespace engine
