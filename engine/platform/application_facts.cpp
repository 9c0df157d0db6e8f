/*
 * Chooses the application's data and cache folders from environment variables, with folders inside
 * the user's home as the fallback.
 */
#include "engine/platform/application_facts.h"

#include <pwd.h>
#include <unistd.h>

#include <cstdlib>

namespace engine {

namespace {

std::filesystem::path HomeFolder() {
  // An empty HOME counts as unset, because it would make the folders relative to the working
  // directory.
  if (const char* home = std::getenv("HOME"); home != nullptr && *home != '\0') {
    return home;
  }
  const passwd* user = getpwuid(getuid());
  // A user without a password entry gets the temporary folder.
  return user != nullptr ? user->pw_dir : std::filesystem::temp_directory_path();
}

std::filesystem::path UserFolder(const char* variable, const char* insideHome) {
  // Ignore relative paths, as the XDG standard demands.
  if (const char* value = std::getenv(variable); value != nullptr && *value == '/') {
    return value;
  }
  return HomeFolder() / insideHome;
}

}  // namespace

ApplicationFacts::ApplicationFacts()
    : persistentDataFolder(UserFolder("XDG_DATA_HOME", ".local/share") / "stadium"),
      temporaryCacheFolder(UserFolder("XDG_CACHE_HOME", ".cache") / "stadium") {
}

}  // namespace engine
