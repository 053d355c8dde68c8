// The dictionary and the player's progress, which the whole game shares. Both are null until Init has run.
#pragma once

#include <memory>

#include "Data/IDataService.h"
#include "Data/Words/DictService.h"

namespace DataServiceLocator {

DictService* Dict();
IDataService* Data();

enum class DataBackend { InMemory = 0, SQLite = 1 };  // SQLite stands for the JSON save file; the name is a leftover
void Init(DataBackend backend, bool applyStarterDefaults);
std::unique_ptr<IDataService> CreateSQLiteService();

// For tests: replaces both.
void Set(std::unique_ptr<DictService> dict, std::unique_ptr<IDataService> data);

}  // namespace DataServiceLocator
