// The two services that the whole game shares. Both are absent until Init has run.
#pragma once

#include <memory>

#include "Data/IDataService.h"
#include "Data/Words/DictService.h"

namespace DataServiceLocator {

DictService* Dict();
IDataService* Data();

enum class DataBackend { InMemory = 0, SQLite = 1 };  // SQLite: the save file; older settings call it so
void Init(DataBackend backend, bool applyStarterDefaults);
std::unique_ptr<IDataService> CreateSQLiteService();

// For tests: replaces both.
void Set(std::unique_ptr<DictService> dict, std::unique_ptr<IDataService> data);

}  // namespace DataServiceLocator
