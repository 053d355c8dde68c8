// The two services that the whole game shares. Both are absent until Init has run.
#pragma once

#include <memory>

#include "Data/DictService.h"
#include "Data/IDataService.h"

namespace DataServiceLocator {

DictService* Dict();
IDataService* Data();
void Init();  // the books, and the progress that lies in the save file

// For tests: replaces both.
void Set(std::unique_ptr<DictService> dict, std::unique_ptr<IDataService> data);

}  // namespace DataServiceLocator
