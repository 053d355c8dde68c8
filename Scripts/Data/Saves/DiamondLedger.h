// What each of a player's devices has earned and spent. Two saves of one player are merged with its help: of their
// balances alone, the larger one would give back what was spent on the other device.
#pragma once

#include <cstdint>
#include <map>
#include <string>

class DiamondLedger {
public:
    struct Totals {
        int64_t Earned = 0, Spent = 0;
    };
    // By the device's name; an empty one is for what was there before the ledger.
    const std::map<std::string, Totals>& Devices() const { return _devices; }
    // Totals only grow: the larger ones are the newer ones.
    void Raise(const std::string& device, Totals known);

    // Whatever has changed the balance since the last time, it was on this device.
    void Book(int balance, bool hasGift);

    // Takes over what another ledger knows, and gives the balance of both.
    int Merge(int balance, const DiamondLedger& other, int otherBalance);

private:
    int64_t Balance() const;
    void Add(const std::string& device, int64_t change);

    std::map<std::string, Totals> _devices;
};
