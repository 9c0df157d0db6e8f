#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/type/type.h"
#include "framework/kernel/engine_data_asset.h"

namespace Brumbold::DataManagement {

class DataStorageAsset;

// One row of a table: each row class has the table's columns as its members. The rows belong to the
// asset that they were read with.
class DataStorageNode : public EngineDataAsset {
 public:
  ENGINE_BASES(DataStorageNode, EngineDataAsset);

  using List = std::vector<engine::Ref<DataStorageNode>>;

  virtual bool NicifyDisplayName() const { return false; }
  // What people read in place of the row, at its position among the rows of its class.
  virtual std::string GetDisplayName(int index, const List& nodeList) const = 0;
  // The short name of the row's class.
  virtual std::string GetStorageIdentifier() const;
  // Called when the row was edited.
  virtual void OnValidate();

  const engine::Ref<DataStorageAsset>& GetAsset() const { return asset_; }
  // For copies of a row, which belong to nobody.
  void SetAsset(const engine::Ref<DataStorageAsset>& asset) { asset_ = asset; }

  // How a row class maps onto a spreadsheet. The import that makes the tables reads these marks of
  // the classes and members; the running game does not.
  struct SourceAttribute {};

  struct SheetAttribute : SourceAttribute {
    explicit SheetAttribute(std::string sheetName) : name(std::move(sheetName)) {}
    virtual ~SheetAttribute() = default;
    virtual std::string GetName() const { return name; }

    std::string name;
  };
  // The sheet is called like the application's identifier.
  struct ApplicationSheetAttribute : SheetAttribute {
    ApplicationSheetAttribute() : SheetAttribute("") {}
    std::string GetName() const override;
  };
  struct SheetConditionAttribute : SheetAttribute {
    SheetConditionAttribute(std::string sheetName, std::string selectCondition,
                            std::string groupOrderQuery)
        : SheetAttribute(std::move(sheetName)),
          condition(std::move(selectCondition)),
          query(std::move(groupOrderQuery)) {}

    std::string condition;
    std::string query;
  };
  struct SheetGroupAttribute : SheetAttribute {
    SheetGroupAttribute(std::string sheetName, std::string groupColumnName,
                        std::string secondaryColumnName)
        : SheetAttribute(std::move(sheetName)),
          column(std::move(groupColumnName)),
          secondaryColumn(std::move(secondaryColumnName)) {}

    std::string column;
    std::string secondaryColumn;
  };

  enum class Unique { No, Yes };
  struct ColumnAttribute : SourceAttribute {
    explicit ColumnAttribute(std::string columnId, Unique uniqueValues = Unique::No)
        : column(std::move(columnId)), unique(uniqueValues) {}

    std::string column;
    Unique unique;
  };
  // Without an end the range goes up to the last column.
  struct ColumnRangeAttribute : SourceAttribute {
    explicit ColumnRangeAttribute(std::string startColumnId, std::string endColumnId = {})
        : startColumn(std::move(startColumnId)), endColumn(std::move(endColumnId)) {}

    std::string startColumn;
    std::string endColumn;
  };
  // The member holds the column's header, or the cell.
  struct ColumnNameAttribute : SourceAttribute {};
  struct ColumnValueAttribute : SourceAttribute {};
  struct SelectColumnAttribute : SourceAttribute {
    SelectColumnAttribute(std::string sheetName, std::string columnId, std::string selectCondition)
        : sheet(std::move(sheetName)),
          column(std::move(columnId)),
          condition(std::move(selectCondition)) {}

    std::string sheet;
    std::string column;
    std::string condition;
  };
  struct QueryAttribute : SourceAttribute {
    QueryAttribute(std::string sheetName, std::string columnId, std::string selectCondition)
        : sheet(std::move(sheetName)),
          column(std::move(columnId)),
          condition(std::move(selectCondition)) {}

    std::string sheet;
    std::string column;
    std::string condition;
  };

  struct OptionalColumnAttribute {};
  struct EmptyDefaultAttribute {
    std::string defaultValue;
  };
  // "{Sheet}" in it stands for the sheet's name.
  struct PrefixAttribute {
    std::string prefix;
  };
  // Texts without this mark are stored in lower case.
  struct PreserveCaseAttribute {};
  struct SubstituteAttribute {
    enum class ReplaceType { ApplicationIdentifier = 0 };

    std::string parameter;
    ReplaceType type;
  };
  // On a class: its table has just one row.
  struct SingleElementAttribute {};

 private:
  engine::Ref<DataStorageAsset> asset_;
};

// On a member that names a row.
struct DataStorageNodeIdentifierAttribute {};

// The kinds of rows.
class ApplicationDataStorageNode : public DataStorageNode {
 public:
  ENGINE_BASES(ApplicationDataStorageNode, DataStorageNode);
};

class ConfigurationDataStorageNode : public DataStorageNode {
 public:
  static void Describe(engine::TypeBuilder<ConfigurationDataStorageNode>& type);
};

class MetaDataStorageNode : public DataStorageNode {
 public:
  ENGINE_BASES(MetaDataStorageNode, DataStorageNode);
};

}  // namespace Brumbold::DataManagement
