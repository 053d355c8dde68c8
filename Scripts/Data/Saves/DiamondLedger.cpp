#include "Data/Saves/DiamondLedger.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstdlib>
#include <limits>
#include <random>

#include "Engine/Base/Files.h"
#include "Engine/Base/Preferences.h"

namespace {

constexpr int64_t Most = 1'000'000'000'000;  // of one device, so that no sum overflows
constexpr const char* BeforeTheLedger = "";

// Doesn't use Random: tests and tools seed it, and would make the same name again.
std::string NewName() {
    std::random_device chance;
    return fmt::format("{:08x}{:08x}", chance(), chance());
}

// A name for this device. When the data folder is restored from a backup on another device, that one has to get a new
// name: of what two devices earn under one name, only the larger part would count. The restored copy of the file
// `device` has another birthmark, and by that the change is noticed.
std::string ThisDevice() {
    constexpr const char *Key = "vk_device_v1", *HomeKey = "vk_device_home_v1";
    const std::string mark = Files::Join(Folders::PersistentData(), "device");
    if (!Files::Exists(mark)) Files::Write(mark, "");
    const std::string home = Files::Birthmark(mark), knownHome = Preferences::GetText(HomeKey);
    std::string device = Preferences::GetText(Key);
    if (!device.empty() && home == knownHome) return device;

    if (device.empty() || !knownHome.empty()) device = NewName();
    Preferences::SetText(Key, device);
    Preferences::SetText(HomeKey, home);
    Preferences::Save();
    return device;
}

}  // namespace

void DiamondLedger::Raise(const std::string& device, Totals known) {
    Totals& totals = _devices[device];
    totals.Earned = std::clamp(known.Earned, totals.Earned, Most);
    totals.Spent = std::clamp(known.Spent, totals.Spent, Most);
}

void DiamondLedger::Add(const std::string& device, int64_t change) {
    if (change == 0) return;
    Totals totals = _devices[device];
    (change > 0 ? totals.Earned : totals.Spent) += std::abs(change);
    Raise(device, totals);
}

int64_t DiamondLedger::Sum() const {
    int64_t balance = 0;
    for (const auto& [device, totals] : _devices) balance += totals.Earned - totals.Spent;
    return balance;
}

int DiamondLedger::Balance() const {
    return static_cast<int>(std::clamp<int64_t>(Sum(), 0, std::numeric_limits<int>::max()));
}

void DiamondLedger::Book(int balance, bool hasGift) {
    // The first entry of a save with the new player's gift goes to the common name: another device may hold the same
    // gift, or the same older balance, and it must count once. A device that starts without the cloud has no gift yet.
    Add(_devices.empty() && hasGift ? BeforeTheLedger : ThisDevice(), balance - Sum());
}

DiamondLedger DiamondLedger::Since(const DiamondLedger& before) const {
    DiamondLedger later;
    for (const auto& [device, totals] : _devices) {
        const auto known = before._devices.find(device);
        const Totals start = known == before._devices.end() ? Totals{} : known->second;
        if (totals.Earned == start.Earned && totals.Spent == start.Spent) continue;
        later.Raise(device, {totals.Earned - start.Earned, totals.Spent - start.Spent});
    }
    if (later.Sum() < 0) later.Add(ThisDevice(), -later.Sum());
    return later;
}

int DiamondLedger::Merge(int balance, const DiamondLedger& other, int otherBalance) {
    const bool isComplete = !_devices.empty() && !other._devices.empty();
    for (const auto& [device, totals] : other._devices) Raise(device, totals);
    if (isComplete) return Balance();

    // One save has no ledger, since an older version wrote it. What it spent is unknown, so the larger balance counts.
    const int larger = std::max(balance, otherBalance);
    Add(BeforeTheLedger, larger - Sum());
    return larger;
}
