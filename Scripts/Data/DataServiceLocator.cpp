#include "Data/DataServiceLocator.h"

#include "Data/JsonFileDataService.h"

namespace {

// The progress service asks the dictionary, so it goes first.
std::unique_ptr<DictService> s_dict;
std::unique_ptr<IDataService> s_data;

}  // namespace

DictService* DataServiceLocator::Dict() { return s_dict.get(); }
IDataService* DataServiceLocator::Data() { return s_data.get(); }

void DataServiceLocator::Init() {
    s_dict = std::make_unique<DictService>();
    s_data = std::make_unique<JsonFileDataService>();
    s_data->RefreshWordIdentities(s_dict.get());
}

void DataServiceLocator::Set(std::unique_ptr<DictService> dict, std::unique_ptr<IDataService> data) {
    s_data = std::move(data);
    s_dict = std::move(dict);
}
