#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/text/uri.h"

namespace Brumbold::UriExtensions {

// Returns the value of the first query parameter with this name, still escaped.
inline std::optional<std::string_view> GetQuery(const engine::Uri& uri, std::string_view prefix) {
  return uri.FindQueryValue(prefix);
}

}  // namespace Brumbold::UriExtensions

namespace Brumbold::UriBuilderExtensions {

// Adds a parameter such as "name=value" to the URI's query. The parameter must already be escaped.
inline void AppendQuery(engine::Uri& builder, std::string_view query) {
  // The existing query is empty or begins with "?", which SetQuery adds again.
  const std::string& existingQuery = builder.GetQuery();
  builder.SetQuery(existingQuery.size() > 1 ? existingQuery.substr(1) + "&" + std::string(query)
                                            : std::string(query));
}
inline void AppendQuery(engine::Uri& builder, std::string_view prefix, std::string_view value) {
  AppendQuery(builder, std::string(prefix) + "=" + std::string(value));
}

}  // namespace Brumbold::UriBuilderExtensions
