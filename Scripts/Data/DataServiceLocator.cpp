/*
 * Owns the one dictionary and the one progress service that the game shares, and hands out plain
 * pointers to them. Init builds the dictionary first because the steps after it need it; callers
 * must not keep a pointer across Init or Set, which destroy the old objects.
 */
#include "Data/DataServiceLocator.h"

#include "Data/InMemoryDataService.h"
#include "Data/Saves/InitialVocabProgress.h"
#include "Data/Saves/JsonFileDataService.h"
#include "Engine/Base/SharedState.h"

namespace {

struct Services {
    std::unique_ptr<DictService> dict;
    std::unique_ptr<IDataService> data;  // uses the dictionary, so it is destroyed first
};
ProcessState<Services> s_services;

}  // namespace

DictService* DataServiceLocator::Dict() { return s_services->dict.get(); }
IDataService* DataServiceLocator::Data() { return s_services->data.get(); }

void DataServiceLocator::Init(DataBackend backend, bool applyStarterDefaults) {
    s_services->dict = std::make_unique<DictService>();
    s_services->dict->ReadAhead();  // on other threads, while the save is read here
    s_services->data = backend == DataBackend::SQLite ? CreateSQLiteService() : std::make_unique<InMemoryDataService>();
    // Word ids must match the present books before the starter defaults are applied to the
    // progress.
    s_services->data->RefreshWordIdentities(s_services->dict.get());
    if (applyStarterDefaults) InitialVocabProgress::EnsureHeadMastered(s_services->data.get(), s_services->dict.get());
}

std::unique_ptr<IDataService> DataServiceLocator::CreateSQLiteService() {
    return std::make_unique<JsonFileDataService>();
}

void DataServiceLocator::Set(std::unique_ptr<DictService> dict, std::unique_ptr<IDataService> data) {
    // The old data service goes before the dictionary it uses, the same order as at destruction.
    s_services->data = std::move(data);
    s_services->dict = std::move(dict);
}
