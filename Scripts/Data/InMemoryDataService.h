// Progress that is never written to a file: for tests and tools.
#pragma once

#include "Data/ProgressDataService.h"

class InMemoryDataService : public ProgressDataService {
public:
    void AddMetaInventoryCount(std::string_view itemId, int delta) override {
        if (delta == 0 || itemId.empty()) return;
        _progress.EnsurePlayer();  // the player record keeps copies of two counts
        ProgressDataService::AddMetaInventoryCount(itemId, delta);
    }
    void SaveTogether(const std::function<void()>& changes) override { changes(); }

protected:
    void Commit(bool /*critical*/) override {}
};
