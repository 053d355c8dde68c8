/*
 * Shows the dialog that sells a vocabulary book for diamonds. ShowVocabDiamondUnlock reads the
 * price, the ownership and the balance afresh and shows either a notice or an offer. The offer's
 * button leads to Unlock, which checks the balance again, takes the diamonds, opens the book and
 * then calls ShowVocabDiamondUnlock once more, so that the offer gives way to the notice that the
 * book is open. Nothing is kept here between two calls.
 */
#include "Meta/MetaDialogs.h"

#include <string>

#include <fmt/format.h>

#include "Core/VocabEconomyProfile.h"
#include "Data/DataServiceLocator.h"
#include "Data/Words/VocabRegistry.h"
#include "UI/CanvasOrders.h"
#include "UI/GameButton.h"
#include "UI/Kit.h"
#include "UI/UiArt.h"
#include "UI/UiAudio.h"

namespace {

Button& AddButton(const char* name, Ui::Parent box, const Ui::Place& place, const SpritePtr& sprite, Color tint,
                  const std::string& label, float size, UiAudio::Kind sound, std::function<void()> action) {
    Image& image = Ui::Panel(name, box, place, tint, sprite);
    Button& button = Ui::MakeButton(image, std::move(action));
    UiAudio::Bind(button, sound);
    Ui::Label("T", image, {}, label, {.size = size, .color = UiPalette::White});
    return button;
}

// Opens an empty dialog, replacing an open one, and returns its box.
Image& EnsureOverlay(const std::string& title) {
    const UiArtCatalog& art = UiArt::Current();
    Image& overlay = Kit::Modal("MetaOverlay", CanvasOrders::MetaDialog, UiPalette::SurfaceDeep.WithAlpha(0.9f));
    overlay.SetSprite(art.panelDarkFlat);
    Image& box = Ui::Panel("Box", overlay, {0.15f, 0.1f, 0.85f, 0.9f}, UiPalette::SurfacePanel.WithAlpha(0.99f),
                           art.panelPrimarySliced);
    Ui::Label("Title", box, {0.05f, 0.88f, 0.95f, 0.98f}, title, {.size = 30.0f, .color = UiPalette::White});
    // The handler may hold the overlay by reference because the button lies inside it and goes
    // when it goes.
    GameButton::MarkAsClosing(AddButton("Close", box, {0.35f, 0.02f, 0.65f, 0.1f}, art.buttonMuted, UiPalette::P11,
                                        "关闭", 22.0f, UiAudio::Kind::Cancel,
                                        [&overlay] { overlay.Node().Destroy(); }));
    return box;
}

void AddScrollText(Ui::Parent box, const std::string& body) {
    UiRect& scroll = Ui::Create("Scroll", box, {0.05f, 0.12f, 0.95f, 0.85f});
    Ui::Label("Content", scroll, Ui::Place().Inset(8.0f), body,
              {.size = 24.0f, .color = UiPalette::TextSecondary, .alignment = Alignment::TopLeft});
}

// Reached only from the offer's button, after ShowVocabDiamondUnlock has found a data service;
// there is no null check of its own. The cost is the one that the player saw and confirmed.
void Unlock(int vocabId, int cost) {
    IDataService* data = DataServiceLocator::Data();
    PlayerData& player = data->GetOrCreatePlayerData();
    if (player.Diamond < cost) return;  // some were spent since the dialog was opened
    // Payment and unlocking are grouped in one call, so that the save doesn't get one without the
    // other.
    data->SaveTogether([&] {
        player.Diamond -= cost;
        data->SetVocabUnlocked(vocabId, true);
        data->UpdatePlayerData(player);
    });
    MetaDialogs::ShowVocabDiamondUnlock(vocabId);
}

}  // namespace

// Does nothing without a data service. An id that the registry doesn't know still gets a name,
// such as "词库 7" for 7.
void MetaDialogs::ShowVocabDiamondUnlock(int targetVocabId) {
    IDataService* data = DataServiceLocator::Data();
    if (!data) return;
    const VocabMeta* book = VocabRegistry::GetMeta(targetVocabId);
    const std::string name = book ? book->Name : fmt::format("词库 {}", targetVocabId);
    const int cost = VocabEconomyProfile::GetUnlockDiamondCost(targetVocabId);
    // The price is checked before the ownership, so a free book gets this notice even if it is
    // also marked as unlocked.
    if (cost <= 0) return AddScrollText(EnsureOverlay("词库解锁"), "该词库无需钻石解锁。");
    if (data->IsVocabUnlocked(targetVocabId)) {
        return AddScrollText(EnsureOverlay("词库已解锁"), name + " 已解锁，可直接进入。");
    }

    const int diamonds = data->GetOrCreatePlayerData().Diamond;
    // An exact match is enough: 300 diamonds pay for a book that costs 300.
    const bool canPay = diamonds >= cost;
    Image& box = EnsureOverlay("解锁 " + name);
    AddScrollText(box, fmt::format("永久解锁 {}\n消耗钻石: {}\n当前钻石: {}{}", name, cost, diamonds,
                                   canPay ? "" : "\n钻石不足，请先在局内刷取或完成其他养成后再来解锁。"));
    // With too few diamonds the dialog stays a plain text with its close button; the text has
    // already given the reason.
    if (!canPay) return;
    AddButton("UnlockVocab", box, {0.2f, 0.12f, 0.8f, 0.2f}, UiArt::Current().buttonPrimary, UiPalette::Cta,
              fmt::format("确认解锁 (-{}钻)", cost), 20.0f, UiAudio::Kind::Confirm,
              [targetVocabId, cost] { Unlock(targetVocabId, cost); });
}
