#include "framework/kernel/debug_logging.h"

#include <utility>

#include "engine/base/services.h"
#include "framework/base/class_name.h"

namespace Brumbold::DebugLogging {

namespace {

using Flag = bool LogTypeFlags::*;

// Returns nullptr for an unknown log type.
Flag FindFlag(engine::LogType logType) {
  switch (logType) {
    case engine::LogType::Log:
      return &LogTypeFlags::log;
    case engine::LogType::Warning:
      return &LogTypeFlags::warning;
    case engine::LogType::Error:
      return &LogTypeFlags::error;
    case engine::LogType::Assert:
      // Despite its name, this flag is for failed assertions.
      return &LogTypeFlags::asset;
    case engine::LogType::Exception:
      return &LogTypeFlags::exception;
  }
  return nullptr;
}

void AddDeclaredCategories(const engine::Type& type, CategorySet& categories) {
  engine::Logger& logger = engine::GetService<engine::Logger>();
  const auto attributes =
      type.GetAttributes(engine::Inherited::Exclude).FindAll<CategoryAttribute>();
  for (const CategoryAttribute* const attribute : attributes) {
    const std::string& category = attribute->category;
    if (type.IsGeneric()) {
      logger.Log(engine::LogType::Error, internalCategory,
                 "Cannot specify category on a generic type (" + type.GetShortName() + ")");
    } else if (category == uncategorised || category == internalCategory) {
      logger.Log(engine::LogType::Error, internalCategory,
                 "Cannot use " + category + " as a category name");
    } else {
      categories.insert(category);
    }
  }
}

}  // namespace

void LogTypeFlags::Set(engine::LogType logType, bool enabled) {
  if (const Flag flag = FindFlag(logType)) {
    this->*flag = enabled;
  }
}

bool LogTypeFlags::Get(engine::LogType logType) const {
  const Flag flag = FindFlag(logType);
  return flag != nullptr && this->*flag;
}

void LogTypeFlags::Add(const LogTypeFlags& other) {
  log |= other.log;
  warning |= other.warning;
  error |= other.error;
  asset |= other.asset;
  exception |= other.exception;
}

Handler::Handler(std::shared_ptr<engine::LogHandler> defaultHandler, CategorySet categorySet)
    : defaultHandler_(std::move(defaultHandler)), categorySet_(std::move(categorySet)) {
}

void Handler::LogFormat(engine::LogType logType, const engine::Ref<engine::Object>& context,
                        std::string_view format, std::span<const std::string> arguments) {
  // If there are several arguments, the first one is the category.
  const std::string_view category = arguments.size() >= 2 ? arguments.front() : uncategorised;
  if (defaultHandler_ != nullptr && CategoryEnabled(category, logType)) {
    defaultHandler_->LogFormat(logType, context, format, arguments);
  }
}

void Handler::LogException(std::exception_ptr exception,
                           const engine::Ref<engine::Object>& context) {
  if (defaultHandler_ != nullptr) {
    defaultHandler_->LogException(std::move(exception), context);
  }
}

LogTypeFlags Handler::GetFlags(std::string_view category) const {
  const auto entry = enabledCategoryMap_.find(category);
  return entry != enabledCategoryMap_.end() ? entry->second : LogTypeFlags();
}

void Handler::EnableCategory(std::string_view category, LogTypeFlags flags, FlagsChange change) {
  // Empty flags mean "log nothing from this category", even with FlagsChange::Add.
  if (flags.IsEmpty()) {
    enabledCategoryMap_.erase(std::string(category));
    return;
  }
  if (change == FlagsChange::Add) {
    flags.Add(GetFlags(category));
  }
  enabledCategoryMap_.insert_or_assign(std::string(category), flags);
}

void Handler::EnableCategory(std::string_view category, engine::LogType logType, Output output) {
  LogTypeFlags flags = GetFlags(category);
  flags.Set(logType, output == Output::On);
  EnableCategory(category, flags, FlagsChange::Replace);
}

bool Handler::CategoryEnabled(std::string_view category, engine::LogType logType) const {
  const std::string_view knownCategory = categorySet_.contains(category) ? category : uncategorised;
  return GetFlags(knownCategory).Get(logType);
}

std::shared_ptr<engine::LogHandler> Handler::Embed(std::shared_ptr<engine::LogHandler> handler) {
  return std::exchange(defaultHandler_, std::move(handler));
}

std::shared_ptr<Handler> RegisterHandler() {
  engine::Logger& logger = engine::GetService<engine::Logger>();
  if (std::shared_ptr<Handler> existing = std::dynamic_pointer_cast<Handler>(logger.GetHandler())) {
    return existing;
  }
  const auto handler = std::make_shared<Handler>(logger.GetHandler(), GetCategories());
  const LogTypeFlags allLogTypes(true);
  // Lets the message below through. Afterwards, this category gets the same flags as all others.
  handler->EnableCategory(internalCategory, allLogTypes, FlagsChange::Replace);
  logger.SetHandler(handler);
  logger.Log(engine::LogType::Log, internalCategory, "Registered handler");

  LogTypeFlags warningsAndErrors = allLogTypes;
  warningsAndErrors.log = false;
  for (const std::string& category : handler->GetCategorySet()) {
    handler->EnableCategory(category, warningsAndErrors, FlagsChange::Replace);
  }
  handler->EnableCategory(uncategorised, engine::LogType::Log, Output::On);
  return handler;
}

void EnableCategory(std::string_view category, engine::LogType logType, Output output) {
  RegisterHandler()->EnableCategory(category, logType, output);
}

void EnableCategorySet(const CategorySet& categorySet, LogTypeFlags flags, FlagsChange change) {
  const std::shared_ptr<Handler> handler = RegisterHandler();
  for (const std::string& category : categorySet) {
    handler->EnableCategory(category, flags, change);
  }
}

std::shared_ptr<engine::LogHandler> EmbedHandler(std::shared_ptr<engine::LogHandler> handler) {
  return RegisterHandler()->Embed(std::move(handler));
}

std::string GetLogCategory(const engine::Type& type) {
  return type.IsGeneric() ? std::string(uncategorised) : type.GetFullName();
}

std::string GetLogCategory(const IDebugLogType& logObject) {
  const std::string name = GetFullClassName(logObject);
  const bool isTemplateInstance = name.find('<') != std::string::npos;
  return isTemplateInstance ? std::string(uncategorised) : name;
}

CategorySet GetCategories() {
  CategorySet categories = {std::string(uncategorised), std::string(internalCategory)};
  const engine::Type& logType = engine::TypeOf<IDebugLogType>();
  for (const engine::Type* const type : engine::Type::All()) {
    AddDeclaredCategories(*type, categories);
    if (type != &logType && type->IsA(logType) && !type->IsGeneric()) {
      categories.insert(type->GetFullName());
    }
  }
  return categories;
}

}  // namespace Brumbold::DebugLogging
