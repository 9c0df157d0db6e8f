#pragma once

#include <atomic>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <variant>

namespace engine {

// The application's small settings: an integer, a float or a string for each key. Get it with
// GetService<PreferenceStore>(), only on the main thread.
//
// The settings are stored in "preferences.json" in the persistent data folder. Only Flush and
// FlushInBackground write the file. Changes after the last flush are lost when the process ends.
class PreferenceStore {
 public:
  using Value = std::variant<std::int32_t, float, std::string>;
  using Entries = std::map<std::string, Value, std::less<>>;

  // Reads the file, unless that has already been done. Called automatically when the store is first
  // used.
  //
  // If an entry is damaged, the others can still be used. The store reports the error and keeps a
  // copy of the damaged file.
  //
  // If the file exists but can't be read, every use of the store throws a FileError until the
  // application is restarted. The store then writes nothing, because the file may still be intact.
  void Load();

  // These return the default if the key doesn't exist or its value has another type.
  std::int32_t GetInt(std::string_view key, std::int32_t defaultValue = 0);
  float GetFloat(std::string_view key, float defaultValue = 0);
  std::string GetString(std::string_view key, std::string_view defaultValue = {});

  // Keys must be valid UTF-8. A string value may contain any bytes.
  void SetInt(std::string_view key, std::int32_t value);
  void SetFloat(std::string_view key, float value);
  void SetString(std::string_view key, std::string value);

  bool HasKey(std::string_view key);
  void DeleteKey(std::string_view key);
  void DeleteAll();

  // Writes all changes to the disk atomically. Throws a FileError if that fails; the next flush
  // then tries again.
  void Flush();
  // Writes the changes like Flush, but on another thread, so that the frame needn't wait. A failure
  // is reported, and the next flush tries again.
  void FlushInBackground();
  // Whether all changes are on the disk.
  bool IsFlushed() const { return !changed_ && writes_->done == writes_->latest; }
  // Whether the last finished write has failed. Also true if a damaged file couldn't be copied,
  // because the store writes nothing until it has made that copy.
  bool HasFailed() const { return damagedText_ || writes_->failed > writes_->done; }

  // Whether the file or one of its entries was damaged when it was read.
  bool WasDamaged() const { return wasDamaged_; }

  const Entries& GetEntries();

 private:
  // Reports a damaged file and keeps a copy of its text. `problems` lists what couldn't be read.
  void ReportDamage(std::string text, const std::string& problems);
  // Writes the damaged text to a new file and returns its path.
  std::filesystem::path SaveDamagedText();
  void Set(std::string_view key, Value value);
  // Gives the next write its number (`latest`), and returns the text to be written.
  std::string BeginWrite();

  std::filesystem::path path_;
  Entries entries_;
  bool loaded_ = false;
  // Why the file could not be read. Empty if there was no such error.
  std::string failure_;
  bool changed_ = false;
  // Each write gets a number, so that a background thread never replaces a newer write with an
  // older one. `latest` is the newest write that has started, `done` the newest that has succeeded,
  // and `failed` the newest that has failed.
  struct Writes {
    std::atomic<int> latest = 0;
    std::atomic<int> done = 0;
    std::atomic<int> failed = 0;

    void Write(const std::filesystem::path& path, int number, const std::string& text);
  };
  std::shared_ptr<Writes> writes_ = std::make_shared<Writes>();
  bool wasDamaged_ = false;
  // The contents of the damaged file, until they are saved under another name. The file isn't
  // overwritten before that.
  std::optional<std::string> damagedText_;
};

}  // namespace engine
