#include "Data/DataServiceLocator.h"

#include "Data/InMemoryDataService.h"
#include "Data/InitialVocabProgress.h"
#include "Data/JsonFileDataService.h"

namespace {

// The progress service asks the dictionary, so it goes first.
std::unique_ptr<DictService> s_dict;
std::unique_ptr<IDataService> s_data;

}  // namespace

DictService* DataServiceLocator::Dict() { return s_dict.get(); }
IDataService* DataServiceLocator::Data() { return s_data.get(); }

void DataServiceLocator::Init(DataBackend backend, bool applyStarterDefaults) {
    s_dict = std::make_unique<DictService>();
    s_data = backend == DataBackend::SQLite ? CreateSQLiteService() : std::make_unique<InMemoryDataService>();
    s_data->RefreshWordIdentities(s_dict.get());
    if (applyStarterDefaults) InitialVocabProgress::EnsureHeadMastered(s_data.get(), s_dict.get());
}

std::unique_ptr<IDataService> DataServiceLocator::CreateSQLiteService() {
    return std::make_unique<JsonFileDataService>();
}

void DataServiceLocator::Set(std::unique_ptr<DictService> dict, std::unique_ptr<IDataService> data) {
    s_data = std::move(data);
    s_dict = std::move(dict);
}
