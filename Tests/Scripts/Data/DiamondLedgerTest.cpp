// All devices of a player end with the same balance, in whatever order their saves are merged.
#include "Data/Saves/DiamondLedger.h"

#include <climits>

#include "Engine/Base/Random.h"
#include "SaveFolder.h"

namespace {

class DiamondLedgerTest : public SaveFolder {
protected:
    struct Device {
        std::string name;
        DiamondLedger ledger;
        int balance = 0;
    };
    static void Change(Device& device, int by) {
        // The devices of a test share one set of preferences, so each puts its own name there
        // before it books a change.
        Preferences::SetText("vk_device_v1", device.name);
        device.balance += by;
        device.ledger.Book(device.balance, true);
    }
    static void Meet(Device& device, const Device& other) {
        device.balance = device.ledger.Merge(device.balance, other.ledger, other.balance);
        // Books the merged balance under this device's name without earning or spending anything.
        Change(device, 0);
    }
};

TEST_F(DiamondLedgerTest, AllDevicesAgreeInTheEnd) {
    constexpr int Gift = 100'000;  // enough for all that is spent below
    for (uint32_t seed = 1; seed <= 50; ++seed) {
        Random::Seed(seed);
        Device devices[] = {{"phone"}, {"tablet"}, {"console"}};
        // Each device books the same gift, yet the expected total holds it once: 100,000 and not
        // 300,000. At most 100 times 300 = 30,000 are spent afterwards, so no balance comes near
        // zero, where it would be cut off.
        for (Device& device : devices) Change(device, Gift);
        Device cloud = devices[0];
        int expected = Gift;
        for (int i = 0; i < 100; ++i) {
            Device& device = devices[Random::Range(0, 3)];
            const int change = Random::RangeInclusive(-300, 300);
            Change(device, change);
            expected += change;
            if (Random::Value() > 0.3f) continue;  // most of the time a device is offline
            Meet(device, cloud);
            cloud = device;
        }
        // The first round gathers the changes of all devices in the cloud, but the phone leaves
        // before the others have added theirs. The second round brings them back to it.
        for (int round = 0; round < 2; ++round) {
            for (Device& device : devices) {
                Meet(device, cloud);
                cloud = device;
            }
        }
        for (const Device& device : devices) ASSERT_EQ(device.balance, expected) << device.name << " " << seed;
    }
}

TEST_F(DiamondLedgerTest, ExtremeAndMissingTotalsGiveAValidBalance) {
    DiamondLedger rich, poor;
    for (int i = 0; i < 1000; ++i) {
        // A plain sum of 1000 such totals doesn't fit in 64 bits. The merged balance must still
        // end at a limit, INT_MAX or 0, and not wrap around.
        rich.Raise(std::to_string(i), {.Earned = INT64_MAX, .Spent = INT64_MIN});
        poor.Raise(std::to_string(i), {.Earned = -5, .Spent = INT64_MAX});
    }
    Device player{"phone"};
    Change(player, 50);
    // Both copies start from the same 50 diamonds, so that the first merge can't influence the
    // second.
    Device withRich = player, withPoor = player;
    Meet(withRich, {.name = "", .ledger = rich, .balance = 1});
    EXPECT_EQ(withRich.balance, INT_MAX);
    Meet(withPoor, {.name = "", .ledger = poor, .balance = 1});
    EXPECT_EQ(withPoor.balance, 0);

    // An archive of an older version has no ledger: the larger balance counts.
    Change(player, -20);
    // The player has 50 - 20 = 30 here, so 45 wins. The 10 that follow are fewer than 45 and
    // change nothing.
    Meet(player, {.name = "", .ledger = {}, .balance = 45});
    EXPECT_EQ(player.balance, 45);
    Meet(player, {.name = "", .ledger = {}, .balance = 10});
    EXPECT_EQ(player.balance, 45);
}

}  // namespace
