#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/text/uri.h"
#include "engine/type/value_storage.h"
#include "framework/persistence/files/system_path.h"

namespace Brumbold::Cache {

// A URL and the path of its copy in the cache (GetPath). A download is first written to
// GetDownloadPath. MarkComplete then moves it to GetPath.
class CacheUrl final {
 public:
  // An empty cache URL, which has no files.
  CacheUrl() = default;
  // The file is cached in the subfolder "Internal", under the ID from GetId. If `url` is empty,
  // IsEmpty returns true. Throws FormatError if the URL isn't absolute.
  explicit CacheUrl(std::string_view url);
  // Throws ArgumentError unless category and ID consist of ASCII letters and digits.
  CacheUrl(std::string_view url, std::string category, std::string id);

  // The MD5 digest of the URL's ASCII text, in upper case.
  static std::string GetId(std::string_view url);
  static bool Valid(const CacheUrl* cacheUrl);

  bool IsEmpty() const { return !url_; }
  std::string GetUrl() const;
  const std::string& GetCategory() const { return category_; }
  const std::string& GetId() const { return id_; }
  // The extension of the file in the URL, including the dot. Empty if there is none.
  std::string GetExtension() const;

  Io::Path::SystemPath GetPath() const;
  Io::Path::SystemPath GetDownloadPath() const;
  std::string GetFileUrl() const;

  bool IsComplete() const;
  bool IsIncomplete() const;
  // MarkComplete and ClearIncomplete return false and change nothing if the file system reports an
  // error. If there is no incomplete download, they do nothing and return true.
  bool MarkComplete() const;
  bool ClearIncomplete() const;

 private:
  std::string GetPathText() const;

  std::optional<engine::Uri> url_;
  std::string category_;
  std::string id_;
};

}  // namespace Brumbold::Cache

// In JSON, a CacheUrl is just the URL. If the category or ID isn't the default, it is an object
// with the members "url", "category" and "id".
template <>
struct engine::ValueTraits<Brumbold::Cache::CacheUrl> {
  using CacheUrl = Brumbold::Cache::CacheUrl;

  static Json Write(const CacheUrl& value, JsonContext& context);
  static void Read(CacheUrl& value, const Json& json, JsonContext& context);
  static std::string ToText(const CacheUrl& value) { return value.GetUrl(); }
};
