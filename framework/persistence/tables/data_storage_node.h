#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/type/type.h"
#include "framework/kernel/engine_data_asset.h"

namespace Brumbold::DataManagement {

class DataStorageAsset;

// One row of a table. The table's columns are members of the row's class.
class DataStorageNode : public EngineDataAsset {
 public:
  ENGINE_BASES(DataStorageNode, EngineDataAsset);

  using List = std::vector<engine::Ref<DataStorageNode>>;

  virtual bool NicifyDisplayName() const { return false; }
  // Returns the name that an editor shows for this row, which is nodeList[index]. nodeList contains
  // the rows of the same class.
  virtual std::string GetDisplayName(int index, const List& nodeList) const = 0;
  // The name of the row's class, without its namespace.
  virtual std::string GetStorageIdentifier() const;
  // Called by the editor after the row was edited.
  virtual void OnValidate();

  // The table that owns the row. A copy of the table shares the row, but doesn't own it.
  const engine::Ref<DataStorageAsset>& GetAsset() const { return asset_; }
  // Sets the asset of a new or copied row, which has none yet.
  void SetAsset(const engine::Ref<DataStorageAsset>& asset) { asset_ = asset; }

  // These attributes describe how a row class maps to a spreadsheet. They are read by the import
  // that creates the tables, not by the running game.
  struct SourceAttribute {};

  struct SheetAttribute : SourceAttribute {
    explicit SheetAttribute(std::string sheetName) : name(std::move(sheetName)) {}
    virtual ~SheetAttribute() = default;
    virtual std::string GetName() const { return name; }

    std::string name;
  };
  // For a sheet that is named after the application's identifier.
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
  // Marks the element class of a list that is filled from several columns, such as one column for
  // each language. The columns go from startColumn to endColumn, or to the last column if endColumn
  // is empty.
  struct ColumnRangeAttribute : SourceAttribute {
    explicit ColumnRangeAttribute(std::string startColumnId, std::string endColumnId = {})
        : startColumn(std::move(startColumnId)), endColumn(std::move(endColumnId)) {}

    std::string startColumn;
    std::string endColumn;
  };
  // ColumnNameAttribute marks the member that receives the column's header. ColumnValueAttribute
  // marks the member that receives the cell's value.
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
  // A text that the import puts before each value. "{Sheet}" in it is replaced by the name of the
  // sheet.
  struct PrefixAttribute {
    std::string prefix;
  };
  // Keeps the capital letters of a text. The import converts texts without this attribute to lower
  // case.
  struct PreserveCaseAttribute {};
  struct SubstituteAttribute {
    enum class ReplaceType { ApplicationIdentifier = 0 };

    std::string parameter;
    ReplaceType type;
  };
  // Marks a class whose table has only one row.
  struct SingleElementAttribute {};

 private:
  engine::Ref<DataStorageAsset> asset_;
};

// Marks a text member that refers to a row of a table by the row's name.
struct DataStorageNodeIdentifierAttribute {};

// Base classes of the rows in an ApplicationDataStorageAsset, ConfigurationDataStorageAsset or
// MetaDataStorageAsset.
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
