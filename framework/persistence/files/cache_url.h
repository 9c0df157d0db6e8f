#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/text/uri.h"
#include "engine/type/value_storage.h"
#include "framework/persistence/files/system_path.h"

namespace Brumbold::Cache {

// Where the cached copy of a download lives. The download itself goes to a file beside it, which
// takes its place when it is complete.
class CacheUrl final {
 public:
  // Without a URL; it has no files.
  CacheUrl() = default;
  // In the category "Internal", by the URL's own id. An empty URL makes an empty cache URL; one
  // that is not absolute is a format error.
  explicit CacheUrl(std::string_view url);
  // Category and id are ASCII letters and digits, else an argument error.
  CacheUrl(std::string_view url, std::string category, std::string id);

  // The MD5 digest of the URL's ASCII text, in upper case.
  static std::string GetId(std::string_view url);
  static bool Valid(const CacheUrl* cacheUrl);

  bool IsEmpty() const { return !url_; }
  std::string GetUrl() const;
  const std::string& GetCategory() const { return category_; }
  const std::string& GetId() const { return id_; }
  // Of the file that the URL names, with its dot; empty when it has none.
  std::string GetExtension() const;

  Io::Path::SystemPath GetPath() const;
  Io::Path::SystemPath GetDownloadPath() const;
  std::string GetFileUrl() const;

  bool IsComplete() const;
  bool IsIncomplete() const;
  // Both return false when the file system refuses, and leave the files as they are. Without a
  // partial file there is nothing to do.
  bool MarkComplete() const;
  bool ClearIncomplete() const;

 private:
  std::string GetPathText() const;

  std::optional<engine::Uri> url_;
  std::string category_;
  std::string id_;
};

}  // namespace Brumbold::Cache

// The URL as text; with a category or id of its own an object: { "url", "category", "id" }.
template <>
struct engine::ValueTraits<Brumbold::Cache::CacheUrl> {
  using CacheUrl = Brumbold::Cache::CacheUrl;

  static Json Write(const CacheUrl& value, JsonContext& context);
  static void Read(CacheUrl& value, const Json& json, JsonContext& context);
  static std::string ToText(const CacheUrl& value) { return value.GetUrl(); }
};
