#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace engine {

// An absolute URI. Scheme and host are kept in lower case; characters that a URI cannot hold are
// percent-encoded, and everything else stays as written.
class Uri {
 public:
  // Throws FormatError if the text is not an absolute URI.
  explicit Uri(std::string_view text);

  // Returns nullopt if the text is not an absolute URI.
  static std::optional<Uri> TryParse(std::string_view text);

  // Without ":".
  const std::string& GetScheme() const { return scheme_; }
  // Empty if there is none, as in "mailto:".
  const std::string& GetHost() const { return host_; }
  // Empty unless the URI names a port.
  std::optional<std::uint16_t> GetPort() const { return port_; }
  const std::string& GetPath() const { return path_; }
  // With its "?", or empty.
  const std::string& GetQuery() const { return query_; }
  // With its "#", or empty.
  const std::string& GetFragment() const { return fragment_; }

  // `query` doesn't include the "?". If it is empty, the URI's query is removed.
  void SetQuery(std::string_view query);

  // Returns the value of the first query parameter with this name, still escaped, or nullopt if
  // there is none.
  std::optional<std::string_view> FindQueryValue(std::string_view name) const;

  std::string ToString() const;

  bool operator==(const Uri&) const = default;

 private:
  // Reads the part between "//" and the path: "user@host:port".
  void ReadAuthority(std::string_view authority);

  std::string scheme_;
  bool hasAuthority_ = false;
  // With its "@", or empty.
  std::string userInformation_;
  std::string host_;
  std::optional<std::uint16_t> port_;
  std::string path_;
  std::string query_;
  std::string fragment_;
};

}  // namespace engine
