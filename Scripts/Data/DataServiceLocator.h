// The two services that the whole game shares. Both are absent until Init has run.
#pragma once

#include <memory>

#include "Data/DictService.h"
#include "Data/IDataService.h"

class DataServiceLocator {
public:
    enum class DataBackend { InMemory = 0, SQLite = 1 };     // SQLite: the save file

    static DictService* Dict();
    static IDataService* Data();
    static void Init(DataBackend backend, bool applyStarterDefaults);
    static std::unique_ptr<IDataService> CreateSQLiteService();

    // For tests: replaces either service.
    static void Set(std::unique_ptr<DictService> dict, std::unique_ptr<IDataService> data);
};
