#include "engine/type/json_context.h"

#include "engine/base/errors.h"
#include "engine/type/type.h"
#include "engine/type/type_builder.h"

namespace engine {

namespace {

constexpr const char* valuesName = "$values";

// An error whose message already says where in the JSON the error is.
class PlacedFormatError final : public FormatError {
 public:
  using FormatError::FormatError;
};

// Sets a variable for the duration of a scope.
template <typename Value>
class ScopedValue {
 public:
  ScopedValue(Value& variable, Value temporary)
      : variable_(variable), previous_(std::exchange(variable, temporary)) {}
  ~ScopedValue() { variable_ = previous_; }
  ScopedValue(const ScopedValue&) = delete;
  ScopedValue& operator=(const ScopedValue&) = delete;

 private:
  Value& variable_;
  Value previous_;
};

bool HoldsEnumeration(const ValueType& type) {
  return type.GetKind() == ValueKind::Enumeration ||
         (type.GetKind() == ValueKind::Optional && HoldsEnumeration(*type.GetElementType()));
}

}  // namespace

Json AddTypeTag(Json json, std::string tag) {
  Json tagged = Json::object();
  AppendJsonMember(tagged, std::string(typeTagName), std::move(tag));
  if (json.is_object()) {
    for (auto& [name, value] : json.get_ref<Json::object_t&>()) {
      AppendJsonMember(tagged, name, std::move(value));
    }
  } else {
    AppendJsonMember(tagged, valuesName, std::move(json));
  }
  return tagged;
}

const std::string* FindTypeTag(const Json& json) {
  if (!json.is_object()) {
    return nullptr;
  }
  const auto tag = json.find(typeTagName);
  return tag != json.end() ? tag->get_ptr<const std::string*>() : nullptr;
}

const Json& UnwrapTaggedArray(const Json& json) {
  if (json.is_object()) {
    const auto values = json.find(valuesName);
    if (values != json.end()) {
      return *values;
    }
  }
  return json;
}

JsonContext::JsonContext(DataForm dataForm)
    : form(dataForm),
      typeTags(dataForm == DataForm::Authored ? TypeTags::Auto : TypeTags::Off),
      privateMembers(dataForm == DataForm::Authored ? PrivateMembers::Include
                                                    : PrivateMembers::Exclude),
      enumerations(dataForm == DataForm::Authored ? EnumerationForm::Name
                                                  : EnumerationForm::Number) {
}

JsonContext::~JsonContext() = default;

Json JsonContext::WriteObject(const void* object, const Type& type, const Type& declared) {
  if (depth_ >= maximumJsonDepth) {
    throw InvalidOperationError("An object of " + type.GetFullName() +
                                " cannot be stored: it contains itself or nests too deep.");
  }
  const ScopedValue deeper(depth_, depth_ + 1);
  Json json = Json::object();
  if (typeTags == TypeTags::On || (typeTags == TypeTags::Auto && &type != &declared)) {
    AppendJsonMember(json, std::string(typeTagName), type.GetFullName());
  }
  for (const MemberRule& rule : GetRules(type)) {
    if (rule.isWritten) {
      const ScopedValue form(enumerations, rule.enumerations.value_or(enumerations));
      AppendJsonMember(json, rule.name, rule.member->Write(object, *this));
    }
  }
  return json;
}

void JsonContext::ReadObject(void* object, const Type& type, const Json& json) {
  if (!json.is_object()) {
    throw FormatError("expected an object of " + type.GetFullName() + ", found " +
                      json.type_name());
  }
  const MemberRules& rules = GetRules(type);
  const auto findRule = [&rules](std::size_t start, const std::string& name) -> const MemberRule* {
    // Start the search after the last match, because members are usually in the same order as the
    // rules.
    for (std::size_t step = 0; step < rules.size(); ++step) {
      const MemberRule& rule = rules[(start + step) % rules.size()];
      if (rule.name == name) {
        return &rule;
      }
    }
    for (const MemberRule& rule : rules) {
      for (const std::string& formerName : rule.member->GetFormerNames()) {
        if (formerName == name) {
          return &rule;
        }
      }
    }
    return nullptr;
  };

  std::size_t next = 0;
  for (const auto& [name, value] : json.get_ref<const Json::object_t&>()) {
    const MemberRule* const rule = findRule(next, name);
    if (rule == nullptr) {
      if (name != typeTagName) {
        OnUnknownMember(type, name);
      }
      continue;
    }
    next = static_cast<std::size_t>(rule - rules.data()) + 1;
    if (rule->isRead) {
      ReadPart(name, [&, &member = value] { rule->member->Read(object, member, *this); });
    }
  }
}

const Type& JsonContext::ReadTypeTag(const Json& json, const Type& declared) const {
  const std::string* const tag = typeTags != TypeTags::Off ? FindTypeTag(json) : nullptr;
  if (tag == nullptr) {
    return declared;
  }
  if (const Type* const type = Type::Find(*tag, declared)) {
    return *type;
  }
  const Type* const other = Type::Find(*tag);
  throw FormatError(other == nullptr ? "there is no class \"" + *tag + "\""
                                     : "expected a " + declared.GetFullName() + ", found a " +
                                           other->GetFullName());
}

NewObject JsonContext::ReadNewObject(const Json& json, const Type& declared) {
  const Type& type = ReadTypeTag(json, declared);
  if (!type.HasDefaultConstructor()) {
    throw FormatError("an object of " + type.GetFullName() + " cannot be made from data");
  }
  NewObject object = type.Create();
  ReadObject(object.GetAddress(), type, json);
  return object;
}

void JsonContext::ReadPart(std::string_view name, FunctionRef<void()> read) {
  ReadPart(Part{name, 0, place_}, read);
}

void JsonContext::ReadPart(std::size_t index, FunctionRef<void()> read) {
  ReadPart(Part{{}, index, place_}, read);
}

void JsonContext::ReadPart(const Part& part, FunctionRef<void()> read) {
  const ScopedValue inside(place_, &part);
  try {
    read();
  } catch (const PlacedFormatError&) {
    throw;
  } catch (const FormatError& error) {
    throw PlacedFormatError(FormatPlace() + ": " + error.what());
  } catch (const ArgumentError& error) {
    // Thrown by a setter that rejects the value.
    throw PlacedFormatError(FormatPlace() + ": " + error.what());
  }
}

std::string JsonContext::FormatPlace() const {
  std::string place;
  for (const Part* part = place_; part != nullptr; part = part->previous) {
    std::string step = part->name.data() != nullptr ? std::string(part->name)
                                                    : "[" + std::to_string(part->index) + "]";
    if (!place.empty() && !place.starts_with('[')) {
      step += '.';
    }
    place.insert(0, step);
  }
  return place;
}

const MemberRules& JsonContext::GetRules(const Type& type) {
  const auto known = rules_.find(&type);
  if (known != rules_.end()) {
    return known->second;
  }
  return rules_.emplace(&type, CreateRules(type)).first->second;
}

MemberRules JsonContext::CreateRules(const Type& type) {
  // SerialiseOptInAttribute only affects the members that the class itself declares, not inherited
  // ones.
  const bool isOptIn = type.FindAttribute<SerialiseOptInAttribute>() != nullptr;
  MemberRules rules;
  for (const Member& member : type.GetMembers()) {
    MemberRule rule{&member, member.GetName(), true, !member.IsComputed(), {}};
    if (form == DataForm::Authored) {
      if (member.IsAuthored() &&
          (!member.IsPrivate() || privateMembers == PrivateMembers::Include)) {
        rules.push_back(std::move(rule));
      }
      continue;
    }
    if (!member.IsSerialised()) {
      continue;
    }
    if (!member.FindAttribute<SerialiseIncludeAttribute>()) {
      if (member.FindAttribute<SerialiseIgnoreAttribute>() ||
          (isOptIn && &member.GetDeclaringType() == &type) ||
          (member.IsPrivate() && privateMembers == PrivateMembers::Exclude)) {
        continue;
      }
      rule.isRead = rule.isRead && !member.IsReadOnly();
    }
    if (const auto* const named = member.FindAttribute<SerialiseNameAttribute>()) {
      rule.name = named->name;
    }
    if (const auto* const asText = member.FindAttribute<SerialiseEnumerationAsStringAttribute>()) {
      if (!HoldsEnumeration(member.GetValueType())) {
        throw InvalidOperationError("Cannot convert: " + member.GetName() +
                                    ": with StringEnumerationConverter");
      }
      rule.enumerations =
          asText->lowerCase ? EnumerationForm::LowerCaseName : EnumerationForm::Name;
      if (!asText->name.empty()) {
        rule.name = asText->name;
      }
    }
    rules.push_back(std::move(rule));
  }
  return rules;
}

Json JsonContext::WriteReference(const Ref<Object>& reference, const Type& /*declared*/) {
  throw NotSupportedError("The reference to \"" + reference->GetName() +
                          "\" cannot be stored here.");
}

Ref<Object> JsonContext::ReadReference(const Json& /*json*/, const Type& wanted) {
  throw FormatError("a reference to a " + wanted.GetFullName() + " is not allowed here");
}

void CopyContext::CopyObject(void* target, const Type& targetType, const void* source,
                             const Type& sourceType) {
  if (&targetType != &sourceType) {
    throw ArgumentError("A " + sourceType.GetFullName() + " cannot be copied onto a " +
                        targetType.GetFullName() + ".");
  }
  sourceType.CopyAuthoredMembers(target, source, *this);
}

std::shared_ptr<void> CopyContext::CopyShared(const void* source, const Type& type) {
  std::shared_ptr<void>& copy = sharedCopies_[source];
  if (copy == nullptr) {
    // Store the copy before copying its members, because they may refer back to it.
    copy = type.Create().Share();
    const std::shared_ptr<void> target = copy;
    CopyObject(target.get(), type, source, type);
    return target;
  }
  return copy;
}

}  // namespace engine
