#include "Data/Saves/DiamondLedger.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstdlib>
#include <limits>
#include <random>

#include "Engine/Base/Files.h"
#include "Engine/Base/Preferences.h"

namespace {

constexpr int64_t Most = 1'000'000'000'000;  // of one device: no sum of them overflows
constexpr const char* BeforeTheLedger = "";

// Not by the game's own chance, which can be made to repeat itself.
std::string NewName() {
    std::random_device chance;
    return fmt::format("{:08x}{:08x}", chance(), chance());
}

// A backup that is played back on another device brings the name along, and of what two devices earn under one name only
// the larger part would count. So the name belongs to a file that nobody can copy with its birthmark.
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
    // The gift for new players may lie on two devices, and so may what an older save has kept with it. Whoever earns
    // something before the cloud was seen has no gift.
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
    // Both may have spent the same diamonds.
    if (isComplete) return Balance();

    // One was written by an older version. Nobody knows what was spent, and the larger balance counts.
    const int larger = std::max(balance, otherBalance);
    Add(BeforeTheLedger, larger - Sum());
    return larger;
}
