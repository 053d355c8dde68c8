// What each of a player's devices has earned and spent. Two saves of one player are merged with its help: of their
// balances alone, the larger one would give back what was spent on the other device. What an account gets only once has
// an entry of its own: claimed on two devices that didn't know of each other, it counts once.
#pragma once

#include <cstdint>
#include <map>
#include <string>

class DiamondLedger {
public:
    struct Totals {
        int64_t Earned = 0, Spent = 0;
    };
    // By the device's name or the one-time reward's; an empty one is for what was there before the ledger.
    const std::map<std::string, Totals>& Devices() const { return _devices; }
    // Totals only grow: the larger ones are the newer ones.
    void Raise(const std::string& device, Totals known);

    // Whatever has changed the balance since the last time, it was on this device.
    void Book(int balance, bool hasGift);
    // After everything before it was booked. Rewards have names that no device has: "codex:7".
    void EarnOnce(const std::string& reward, int diamonds) { Raise(reward, {.Earned = diamonds}); }

    // What was earned since another state of this ledger. Diamonds from before it that were spent since don't count.
    DiamondLedger Since(const DiamondLedger& before) const;

    // Takes over what another ledger knows, and gives the balance of both.
    int Merge(int balance, const DiamondLedger& other, int otherBalance);

    int Balance() const;  // nobody is in debt

private:
    int64_t Sum() const;
    void Add(const std::string& device, int64_t change);

    std::map<std::string, Totals> _devices;
};
