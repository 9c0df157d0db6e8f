/*
 * Converts objects to JSON and back through a list of member rules for each class, and copies
 * objects member by member. The rules are built at the first use of a class and then cached, and
 * both writing and reading walk them. While writing, a depth counter and the current enumeration
 * form are shared state that applies to everything nested inside a member. While reading, each
 * member is read inside a part, and the chain of open parts gives an error its place. Copying uses
 * no rules, only a map from each shared source object to its copy.
 */
#include "engine/type/json_context.h"

#include <algorithm>

#include "engine/base/errors.h"
#include "engine/base/scoped_value.h"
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

// Looks through optionals by recursion, so an optional enumeration counts too. Every other kind
// gives false.
bool HoldsEnumeration(const ValueType& type) {
  return type.GetKind() == ValueKind::Enumeration ||
         (type.GetKind() == ValueKind::Optional && HoldsEnumeration(*type.GetElementType()));
}

// Finds the rule for a member by its name in the JSON, or by a former name of the member. Returns
// nullptr if there is none.
const MemberRule* FindRule(const MemberRules& rules, const std::string& name,
                           std::size_t likelyIndex) {
  // Start at the likely index, and continue at the beginning after the last rule.
  for (std::size_t step = 0; step < rules.size(); ++step) {
    // With 4 rules and a likely index of 3, this visits 3, 0, 1, 2. The remainder also turns the
    // index after the last rule into 0. Without rules, the loop body never runs, so nothing is
    // divided by zero.
    const MemberRule& rule = rules[(likelyIndex + step) % rules.size()];
    if (rule.name == name) {
      return &rule;
    }
  }
  // Former names are tried only after every current name has failed, so a member's current name
  // wins over the same former name of another member.
  for (const MemberRule& rule : rules) {
    const std::vector<std::string>& formerNames = rule.member->GetFormerNames();
    if (std::find(formerNames.begin(), formerNames.end(), name) != formerNames.end()) {
      return &rule;
    }
  }
  return nullptr;
}

// Changes the rule of a serialised member as its attributes say.
void ApplySerialiseAttributes(MemberRule& rule) {
  const Member& member = *rule.member;
  if (member.IsReadOnly() && !member.FindAttribute<SerialiseIncludeAttribute>()) {
    rule.isRead = false;
  }
  if (const auto* const named = member.FindAttribute<SerialiseNameAttribute>()) {
    rule.name = named->name;
  }
  const auto* const asText = member.FindAttribute<SerialiseEnumerationAsStringAttribute>();
  if (asText == nullptr) {
    return;
  }
  // The error leaves CreateRules before GetRules stores anything, so each later use of the class
  // throws it again.
  if (!HoldsEnumeration(member.GetValueType())) {
    // StringEnumerationConverter is the name for storing enumerators as text.
    throw InvalidOperationError("Cannot convert: " + member.GetName() +
                                ": with StringEnumerationConverter");
  }
  rule.enumerations = asText->lowerCase ? EnumerationForm::LowerCaseName : EnumerationForm::Name;
  // This comes after SerialiseNameAttribute, so if both attributes give a name, this one is used.
  // An empty name keeps the earlier one.
  if (!asText->name.empty()) {
    rule.name = asText->name;
  }
}

}  // namespace

Json AddTypeTag(Json json, std::string tag) {
  Json tagged = Json::object();
  AppendJsonMember(tagged, std::string(typeTagName), std::move(tag));
  // Members can only be appended, so the object is rebuilt behind the tag to keep the tag first.
  // No name is searched for, so `json` must not have a tag yet. An array [1, 2] becomes {"$type":
  // tag, "$values": [1, 2]}.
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
  // get_ptr returns nullptr if the tag is not a string, so {"$type": 5} counts as untagged. The
  // result points into `json` and must not outlive it.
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
  // Without this limit, an object that contains itself would recurse until the stack overflows.
  // Depths 0 to 255 pass, and the 257th nested object throws.
  if (depth_ >= maximumJsonDepth) {
    throw InvalidOperationError("An object of " + type.GetFullName() +
                                " cannot be stored: it contains itself or nests too deep.");
  }
  const ScopedValue deeper(depth_, depth_ + 1);
  Json json = Json::object();
  // Classes are compared by the address of their Type. WriteMembers passes the same Type twice, so
  // Auto adds no tag there.
  if (typeTags == TypeTags::On || (typeTags == TypeTags::Auto && &type != &declared)) {
    AppendJsonMember(json, std::string(typeTagName), type.GetFullName());
  }
  for (const MemberRule& rule : GetRules(type)) {
    if (rule.isWritten) {
      // A rule without its own form keeps the current one, which may come from an outer member
      // that is still being written.
      const ScopedValue memberEnumerations(enumerations, rule.enumerations.value_or(enumerations));
      AppendJsonMember(json, rule.name, rule.member->Write(object, *this));
    }
  }
  return json;
}

// If a member throws, the members read before it keep their new values.
void JsonContext::ReadObject(void* object, const Type& type, const Json& json) {
  if (!json.is_object()) {
    throw FormatError("expected an object of " + type.GetFullName() + ", found " +
                      json.type_name());
  }
  const MemberRules& rules = GetRules(type);
  std::size_t likelyIndex = 0;
  for (const Json::object_t::value_type& entry : json.get_ref<const Json::object_t&>()) {
    const std::string& name = entry.first;
    const Json& value = entry.second;
    const MemberRule* const rule = FindRule(rules, name, likelyIndex);
    if (rule == nullptr) {
      // The tag is ReadTypeTag's concern, so it is not reported as unknown.
      if (name != typeTagName) {
        OnUnknownMember(type, name);
      }
      continue;
    }
    // Members are usually in the same order as the rules.
    likelyIndex = static_cast<std::size_t>(rule - rules.data()) + 1;
    // A member that is written but not read is skipped silently here, because its name is known.
    if (rule->isRead) {
      ReadPart(name, [&] { rule->member->Read(object, value, *this); });
    }
  }
}

const Type& JsonContext::ReadTypeTag(const Json& json, const Type& declared) const {
  // With TypeTags::Off, a tag in the data is ignored and the declared class is used.
  const std::string* const tag = typeTags != TypeTags::Off ? FindTypeTag(json) : nullptr;
  if (tag == nullptr) {
    return declared;
  }
  if (const Type* const type = Type::Find(*tag, declared)) {
    return *type;
  }
  // The second search, without `declared`, only selects the message: the class is either unknown
  // or of the wrong family.
  const Type* const other = Type::Find(*tag);
  if (other == nullptr) {
    throw FormatError("there is no class \"" + *tag + "\"");
  }
  throw FormatError("expected a " + declared.GetFullName() + ", found a " + other->GetFullName());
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

// The Part is a temporary that lives until the inner call returns, which is as long as `place_`
// points to it.
void JsonContext::ReadPart(std::string_view name, FunctionRef<void()> read) {
  ReadPart(Part{name, std::nullopt, place_}, read);
}

void JsonContext::ReadPart(std::size_t index, FunctionRef<void()> read) {
  ReadPart(Part{{}, index, place_}, read);
}

void JsonContext::ReadPart(const Part& part, FunctionRef<void()> read) {
  // This stands outside the try block, so that `place_` still points to this part when a handler
  // calls FormatPlace. Errors of other types, such as InvalidOperationError, pass through without
  // a place.
  const ScopedValue inside(place_, &part);
  try {
    read();
  } catch (const PlacedFormatError&) {
    // Thrown by an inner part, which has already added the whole place.
    throw;
  } catch (const FormatError& error) {
    throw PlacedFormatError(FormatPlace() + ": " + error.what());
  } catch (const ArgumentError& error) {
    // Thrown by a setter that rejects the value.
    throw PlacedFormatError(FormatPlace() + ": " + error.what());
  }
}

std::string JsonContext::FormatPlace() const {
  // Starts with the innermost part, and puts each outer one in front: "components[2].speed".
  std::string place;
  for (const Part* part = place_; part != nullptr; part = part->outer) {
    const std::string name =
        part->index ? "[" + std::to_string(*part->index) + "]" : std::string(part->name);
    // For "components[2].speed", the text grows from "speed" to "[2].speed", which needs a dot,
    // and then gets "components" in front without one, because it starts with a bracket.
    const bool needsDot = !place.empty() && !place.starts_with('[');
    place = name + (needsDot ? "." : "") + place;
  }
  return place;
}

// The returned reference stays valid while nested classes add their own rules, because an
// unordered_map does not move its elements when it grows. Settings that change later do not affect
// rules that are already stored.
const MemberRules& JsonContext::GetRules(const Type& type) {
  const auto known = rules_.find(&type);
  if (known != rules_.end()) {
    return known->second;
  }
  return rules_.emplace(&type, CreateRules(type)).first->second;
}

MemberRules JsonContext::CreateRules(const Type& type) {
  MemberRules rules;
  for (const Member& member : type.GetMembers()) {
    const bool isIncluded =
        form == DataForm::Authored ? IsInAuthoredData(member) : IsInSerialisedData(member, type);
    if (!isIncluded) {
      continue;
    }
    // The rule keeps the member's address, so the type's member list must outlive this context.
    // Computed members are written but not read.
    MemberRule rule{.member = &member, .name = member.GetName(), .isRead = !member.IsComputed()};
    if (form == DataForm::Serialised) {
      ApplySerialiseAttributes(rule);
    }
    rules.push_back(std::move(rule));
  }
  return rules;
}

bool JsonContext::IsInAuthoredData(const Member& member) const {
  return member.IsAuthored() && (!member.IsPrivate() || privateMembers == PrivateMembers::Include);
}

bool JsonContext::IsInSerialisedData(const Member& member, const Type& type) const {
  if (!member.IsSerialised()) {
    return false;
  }
  // This attribute overrides the opt-in, privacy and ignore checks below, but not IsSerialised
  // above.
  if (member.FindAttribute<SerialiseIncludeAttribute>()) {
    return true;
  }
  // SerialiseOptInAttribute only affects the members that the class itself declares, not inherited
  // ones.
  const bool isMissingOptIn = type.FindAttribute<SerialiseOptInAttribute>() != nullptr &&
                              &member.GetDeclaringType() == &type;
  const bool isHidden = member.IsPrivate() && privateMembers == PrivateMembers::Exclude;
  return !isMissingOptIn && !isHidden && !member.FindAttribute<SerialiseIgnoreAttribute>();
}

Json JsonContext::WriteReference(const Ref<Object>& reference, const Type& /*declared*/) {
  // The name is read through the reference, so callers must handle an empty one before calling
  // this.
  throw NotSupportedError("The reference to \"" + reference->GetName() +
                          "\" cannot be stored here.");
}

Ref<Object> JsonContext::ReadReference(const Json& /*json*/, const Type& wanted) {
  throw FormatError("a reference to a " + wanted.GetFullName() + " is not allowed here");
}

void CopyContext::CopyObject(void* target, const Type& targetType, const void* source,
                             const Type& sourceType) {
  // The addresses carry no type, so this comparison is the only check that both objects have the
  // same members.
  if (&targetType != &sourceType) {
    throw ArgumentError("A " + sourceType.GetFullName() + " cannot be copied onto a " +
                        targetType.GetFullName() + ".");
  }
  sourceType.CopyAuthoredMembers(target, source, *this);
}

std::shared_ptr<void> CopyContext::CopyShared(const void* source, const Type& type) {
  // Copies are found by the source's address alone, so source objects must stay alive as long as
  // this context is used. A missing entry is created as null, and `stored` refers to it.
  std::shared_ptr<void>& stored = FindSharedCopy(source);
  if (stored != nullptr) {
    return stored;
  }
  const std::shared_ptr<void> copy = type.Create().Share();
  // Store the copy before copying its members, because they may refer back to it.
  stored = copy;
  CopyObject(copy.get(), type, source, type);
  return copy;
}

}  // namespace engine
