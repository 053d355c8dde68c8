// How many diamonds each of a player's devices has earned and spent. It is needed to merge two saves of one player:
// taking the larger balance would give back what was spent on the other device. A reward that an account gets only once
// has an entry of its own, so that it counts once even when two devices have paid it before their saves were merged.
#pragma once

#include <cstdint>
#include <map>
#include <string>

class DiamondLedger {
public:
    struct Totals {
        int64_t Earned = 0, Spent = 0;
    };
    // By the name of a device or of a one-time reward. The empty name holds the balance from before there was a ledger.
    const std::map<std::string, Totals>& Devices() const { return _devices; }
    // Keeps the larger totals: they only grow, so the larger ones are newer.
    void Raise(const std::string& device, Totals known);

    // Adds the difference between the balance and the ledger's to this device's entry.
    void Book(int balance, bool hasGift);
    // Call Book first. No device has a name like a reward's: "codex:7".
    void EarnOnce(const std::string& reward, int diamonds) { Raise(reward, {.Earned = diamonds}); }

    // What was earned since an earlier state of this ledger, without going below 0 for older diamonds that were spent
    // since.
    DiamondLedger Since(const DiamondLedger& before) const;

    // Merges another save's ledger into this one and returns the balance after it.
    int Merge(int balance, const DiamondLedger& other, int otherBalance);

    int Balance() const;  // never below 0

private:
    int64_t Sum() const;
    void Add(const std::string& device, int64_t change);

    std::map<std::string, Totals> _devices;
};
