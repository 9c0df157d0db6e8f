#include "game/program/touch_targets.h"

#include <algorithm>
#include <cmath>

#include "engine/base/errors.h"
#include "engine/base/services.h"
#include "engine/platform/screen.h"
#include "engine/scene/scenes.h"
#include "engine/text/numbers.h"
#include "engine/ui/canvas.h"
#include "engine/ui/pointer/event_system.h"
#include "engine/ui/screen_points.h"
#include "engine/ui/text_graphic.h"
#include "engine/world/collider.h"

namespace Game {

using engine::GetService;
using engine::Ref;
using engine::SceneObject;

namespace {

std::string GetPath(const SceneObject& object) {
  const Ref<SceneObject> parent = object.GetParent();
  return (parent ? GetPath(*parent) + "/" : "") + object.GetName();
}

bool EndsWithPath(const std::string& path, const std::string& end) {
  return path == end || path.ends_with("/" + end);
}

std::string GetShownText(const SceneObject& object) {
  const Ref<engine::TextGraphic> text = object.GetComponentInChildren<engine::TextGraphic>();
  return text ? text->GetText() : "";
}

// Returns all objects for which `test` returns true, in the order of the scenes.
template <typename Test>
std::vector<Ref<SceneObject>> FindObjects(engine::Inactive inactive, const Test& test) {
  std::vector<Ref<SceneObject>> found;
  for (const Ref<SceneObject>& root : GetService<engine::Scenes>().GetAllRoots()) {
    // VisitTree only checks whether the descendants are active, not the root itself.
    if (inactive == engine::Inactive::Include || root->IsActiveInHierarchy()) {
      root->VisitTree(inactive, [&](const SceneObject& object) {
        if (test(object)) {
          // A constant object can't be turned into a Ref, but its transform has one.
          found.push_back(object.GetTransform()->GetSceneObject());
        }
        // Continue with the next object.
        return false;
      });
    }
  }
  return found;
}

std::vector<Ref<SceneObject>> FindByPath(const std::string& name, engine::Inactive inactive) {
  const std::size_t slash = name.rfind('/');
  const std::string last = slash == std::string::npos ? name : name.substr(slash + 1);
  return FindObjects(inactive, [&](const SceneObject& object) {
    return object.GetName() == last && EndsWithPath(GetPath(object), name);
  });
}

engine::Rectangle GetScreenArea() {
  const engine::Screen& screen = GetService<engine::Screen>();
  return {0, 0, static_cast<float>(screen.width), static_cast<float>(screen.height)};
}

// The visible part of a UI element. Empty for other objects, and for elements outside of the
// screen.
std::optional<engine::Rectangle> FindScreenRectangle(const SceneObject& object) {
  const auto element = object.GetTransform().As<engine::RectTransform>();
  const Ref<engine::Canvas> canvas = object.GetComponentInParent<engine::Canvas>();
  if (!element || !canvas) {
    return std::nullopt;
  }
  const Ref<engine::Camera> camera = canvas->GetRootCanvas()->GetEventCamera();
  glm::vec2 min(INFINITY);
  glm::vec2 max(-INFINITY);
  for (const glm::vec3& corner : element->GetWorldCorners()) {
    const glm::vec2 point = engine::WorldToScreenPoint(camera, corner);
    min = glm::min(min, point);
    max = glm::max(max, point);
  }
  const engine::Rectangle screen = GetScreenArea();
  min = glm::max(min, screen.Min());
  max = glm::min(max, screen.Max());
  if (min.x > max.x || min.y > max.y) {
    return std::nullopt;
  }
  return engine::Rectangle::FromCorners(min, max);
}

// Returns where an object in the world appears on the screen. Empty if the camera doesn't show it.
std::optional<glm::vec2> FindWorldPosition(const SceneObject& object) {
  const Ref<engine::Camera> camera = engine::Camera::GetMain();
  if (!camera || object.GetComponentInParent<engine::Canvas>()) {
    return std::nullopt;
  }
  const Ref<engine::Collider> collider = object.GetComponentInChildren<engine::Collider>();
  const glm::vec3 point = camera->WorldToScreen(collider ? collider->GetBounds().centre
                                                         : object.GetTransform()->GetPosition());
  const bool isVisible = point.z > 0 && GetScreenArea().Contains(glm::vec2(point));
  return isVisible ? std::optional(glm::vec2(point)) : std::nullopt;
}

std::optional<glm::vec2> FindPosition(const SceneObject& object) {
  if (const std::optional<engine::Rectangle> area = FindScreenRectangle(object)) {
    return area->Centre();
  }
  return FindWorldPosition(object);
}

// Whether `object` is the same as `ancestor` or below it.
bool IsWithin(const SceneObject& object, const SceneObject& ancestor) {
  if (&object == &ancestor) {
    return true;
  }
  const Ref<SceneObject> parent = object.GetParent();
  return parent && IsWithin(*parent, ancestor);
}

Ref<SceneObject> FindTopmostElement(const glm::vec2& position) {
  const Ref<engine::EventSystem> events = engine::EventSystem::GetCurrent();
  if (!events) {
    return nullptr;
  }
  engine::PointerEventData pointer;
  pointer.position = position;
  std::vector<engine::RaycastResult> hits;
  events->RaycastAll(pointer, hits);
  return hits.empty() ? nullptr : hits.front().object;
}

// Returns the object that covers `object` at `position` and gets its touches. Empty if there is
// none.
Ref<SceneObject> FindCoveringObject(const SceneObject& object, const glm::vec2& position) {
  const Ref<SceneObject> top = FindTopmostElement(position);
  // Parts of the object don't cover it, and neither does an element that it is a part of.
  const bool isCovered = top && !IsWithin(*top, object) && !IsWithin(object, *top);
  return isCovered ? top : nullptr;
}

bool HandlesTouches(const SceneObject& object) {
  return object.GetComponent<engine::IPointerClickHandler>() ||
         object.GetComponent<engine::IPointerDownHandler>() ||
         object.GetComponent<engine::IDragHandler>();
}

// The objects that a name in a touch script can mean.
struct Matches {
  std::vector<Ref<SceneObject>> objects;
  // The name or text that all of them have.
  std::string name;
  // Which of the objects the script asks for, such as 2 for "Buy#2". 0 if it doesn't say.
  std::size_t number = 0;
};

Matches FindMatches(const std::string& name) {
  Matches matches{FindByPath(name, engine::Inactive::Exclude), name};
  // "Buy#2" means the second object called "Buy", unless an object is itself called "Buy#2".
  const std::size_t hash = name.rfind('#');
  if (matches.objects.empty() && hash != std::string::npos) {
    matches.number = engine::TryParseInteger<std::size_t>(name.substr(hash + 1)).value_or(0);
    if (matches.number > 0) {
      matches.name = name.substr(0, hash);
      matches.objects = FindByPath(matches.name, engine::Inactive::Exclude);
    }
  }
  if (matches.objects.empty()) {
    // No object has this name, so look for objects that show it as their text.
    matches.objects = FindObjects(engine::Inactive::Exclude, [&matches](const SceneObject& object) {
      const Ref<engine::TextGraphic> text = object.GetComponent<engine::TextGraphic>();
      return text && text->GetText() == matches.name;
    });
  }
  return matches;
}

// Returns the first of the objects that is visible and not covered. If there is none, returns the
// first object. The list must not be empty.
const SceneObject& ChooseTouchable(const std::vector<Ref<SceneObject>>& objects) {
  for (const Ref<SceneObject>& object : objects) {
    const std::optional<glm::vec2> position = FindPosition(*object);
    if (position && !FindCoveringObject(*object, *position)) {
      return *object;
    }
  }
  return *objects.front();
}

// Returns a name such as "Buy#2", for objects that share their whole path with others.
std::string GetNumberedName(const SceneObject& object) {
  const auto sameNames = FindByPath(object.GetName(), engine::Inactive::Exclude);
  const auto place =
      std::find_if(sameNames.begin(), sameNames.end(),
                   [&object](const Ref<SceneObject>& other) { return other.Get() == &object; });
  return object.GetName() + "#" + std::to_string(place - sameNames.begin() + 1);
}

std::string DescribeMissingObject(const std::string& name) {
  const std::vector<Ref<SceneObject>> inactive = FindByPath(name, engine::Inactive::Include);
  if (inactive.empty()) {
    return "There is no object \"" + name + "\", and no object shows this text.";
  }
  Ref<SceneObject> inactiveAncestor = inactive.front();
  while (inactiveAncestor->IsActiveSelf() && inactiveAncestor->GetParent()) {
    inactiveAncestor = inactiveAncestor->GetParent();
  }
  return "\"" + GetPath(*inactive.front()) + "\" is not there now: \"" +
         inactiveAncestor->GetName() + "\" is inactive.";
}

}  // namespace

TouchTarget FindTouchTarget(const std::string& name) {
  const Matches matches = FindMatches(name);
  const std::size_t count = matches.objects.size();
  if (count == 0) {
    throw engine::KeyNotFoundError(DescribeMissingObject(matches.name) + " What can be touched:\n" +
                                   ListTouchTargets());
  }
  if (matches.number > count) {
    throw engine::KeyNotFoundError("There are only " + std::to_string(count) + " of \"" +
                                   matches.name + "\".");
  }
  const bool hasNumber = matches.number > 0;
  const SceneObject& object =
      hasNumber ? *matches.objects[matches.number - 1] : ChooseTouchable(matches.objects);
  const std::optional<glm::vec2> position = FindPosition(object);
  if (!position) {
    throw engine::KeyNotFoundError("\"" + GetPath(object) + "\" is outside of the screen.");
  }
  TouchTarget target{*position, {}};
  if (!hasNumber && count > 1) {
    target.remark += ", one of " + std::to_string(count);
  }
  if (const Ref<SceneObject> cover = FindCoveringObject(object, *position)) {
    target.remark += ", covered by " + GetPath(*cover);
  }
  return target;
}

std::vector<Ref<SceneObject>> FindTouchHandlers() {
  return FindObjects(engine::Inactive::Exclude, HandlesTouches);
}

std::optional<glm::vec2> FindTouchableMiddle(const SceneObject& object) {
  const std::optional<engine::Rectangle> area = FindScreenRectangle(object);
  const bool isVisible = area && area->width >= 1 && area->height >= 1;
  if (!isVisible || FindCoveringObject(object, area->Centre())) {
    return std::nullopt;
  }
  return area->Centre();
}

std::string GetShortName(const SceneObject& object) {
  std::string name = object.GetName();
  Ref<SceneObject> parent = object.GetParent();
  // Add parents to the name until it is unique: "Buy", "Shop/Buy", "Menus/Shop/Buy".
  while (FindByPath(name, engine::Inactive::Exclude).size() > 1) {
    if (!parent) {
      return GetNumberedName(object);
    }
    name = parent->GetName() + "/" + name;
    parent = parent->GetParent();
  }
  return name;
}

namespace {

// Returns a line such as `Shop/Buy  540,960  "Buy it"`.
std::string DescribeTouchTarget(const SceneObject& object, const glm::vec2& middle) {
  // As in touch scripts, y counts from the top of the screen.
  const float y = GetScreenArea().height - middle.y;
  const std::string line = GetShortName(object) + "  " + std::to_string(std::lround(middle.x)) +
                           "," + std::to_string(std::lround(y));
  // Only clickable elements have a text of their own. Others, such as lists, contain many texts.
  const bool isClickable = static_cast<bool>(object.GetComponent<engine::IPointerClickHandler>());
  const std::string text = isClickable ? GetShownText(object) : "";
  return text.empty() ? line : line + "  \"" + text + "\"";
}

}  // namespace

std::string ListTouchTargets() {
  std::string list;
  for (const Ref<SceneObject>& object : FindTouchHandlers()) {
    if (const std::optional<glm::vec2> middle = FindTouchableMiddle(*object)) {
      list += "  " + DescribeTouchTarget(*object, *middle) + "\n";
    }
  }
  return list.empty() ? "  nothing\n" : list;
}

}  // namespace Game
