#include "engine/type/json.h"

#include <unordered_map>
#include <vector>

#include "engine/base/errors.h"

template class nlohmann::basic_json<nlohmann::ordered_map>;

namespace engine {

namespace {

// Builds a JSON value while the library parses the text. The library's own builder takes quadratic
// time for large objects, because it searches the object for each new member.
//
// Each function returns true, so that the library continues.
class JsonBuilder final : public nlohmann::json_sax<Json> {
 public:
  bool null() override { return Add(nullptr); }
  bool boolean(bool value) override { return Add(value); }
  bool number_integer(number_integer_t value) override { return Add(value); }
  bool number_unsigned(number_unsigned_t value) override { return Add(value); }
  bool number_float(number_float_t value, const string_t& /*text*/) override { return Add(value); }
  bool string(string_t& value) override { return Add(std::move(value)); }
  bool binary(binary_t& value) override { return Add(std::move(value)); }

  bool start_object(std::size_t /*count*/) override { return Open(Json::object()); }
  bool start_array(std::size_t /*count*/) override { return Open(Json::array()); }
  bool key(string_t& name) override {
    open_.back().nextName = std::move(name);
    return true;
  }
  bool end_object() override {
    RemoveRepeatedMembers(open_.back().value.get_ref<Json::object_t&>());
    return Close();
  }
  bool end_array() override { return Close(); }

  bool parse_error(std::size_t /*position*/, const std::string& /*token*/,
                   const nlohmann::detail::exception& error) override {
    std::string_view message = error.what();
    // The library's message starts with its own error code: "[json.exception.parse_error.101] ".
    constexpr std::string_view codeEnd = "] ";
    const std::size_t codeEndStart = message.find(codeEnd);
    if (codeEndStart != std::string_view::npos) {
      message.remove_prefix(codeEndStart + codeEnd.size());
    }
    // The text that was read last may be long, private or invalid UTF-8, so leave it out.
    message = message.substr(0, message.find("; last read: "));
    throw FormatError("Invalid JSON: " + std::string(message));
  }

  Json TakeResult() { return std::move(result_); }

 private:
  // An array or object whose end hasn't been read yet.
  struct OpenContainer {
    Json value;
    // The name of the next member, if this is an object.
    std::string nextName;
  };

  bool Open(Json container) {
    if (open_.size() >= static_cast<std::size_t>(maximumJsonDepth)) {
      throw FormatError("Invalid JSON: it nests deeper than " + std::to_string(maximumJsonDepth) +
                        " levels");
    }
    open_.push_back({std::move(container), {}});
    return true;
  }

  bool Close() {
    Json closed = std::move(open_.back().value);
    open_.pop_back();
    return Add(std::move(closed));
  }

  bool Add(Json value) {
    if (open_.empty()) {
      result_ = std::move(value);
      return true;
    }
    OpenContainer& container = open_.back();
    if (container.value.is_array()) {
      container.value.push_back(std::move(value));
    } else {
      AppendJsonMember(container.value, std::move(container.nextName), std::move(value));
    }
    return true;
  }

  // Keeps only the last of several members with the same name.
  static void RemoveRepeatedMembers(Json::object_t& members) {
    using Member = Json::object_t::value_type;
    std::unordered_map<std::string_view, const Member*> lastByName;
    lastByName.reserve(members.size());
    for (const Member& member : members) {
      lastByName[member.first] = &member;
    }
    if (lastByName.size() == members.size()) {
      return;
    }
    Json::object_t kept;
    for (Member& member : members) {
      if (lastByName[member.first] == &member) {
        kept.Container::emplace_back(member.first, std::move(member.second));
      }
    }
    members = std::move(kept);
  }

  // Each container is inside the one before it.
  std::vector<OpenContainer> open_;
  Json result_;
};

}  // namespace

Json ParseJson(std::string_view text) {
  JsonBuilder builder;
  Json::sax_parse(text, &builder);
  return builder.TakeResult();
}

std::string FormatJson(const Json& json, JsonLayout layout) {
  try {
    return json.dump(layout == JsonLayout::Indented ? 2 : -1);
  } catch (const Json::type_error&) {
    throw FormatError("Text that is not valid UTF-8 cannot be written as JSON");
  }
}

void AppendJsonMember(Json& object, std::string name, Json value) {
  object.get_ref<Json::object_t&>().Container::emplace_back(std::move(name), std::move(value));
}

}  // namespace engine
