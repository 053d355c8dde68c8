// Gift codes, against a real service on this machine.
#include "Platform/GiftCodeCatalog.h"

#include "Engine/Scene/SceneNode.h"
#include "Engine/UI/Button.h"
#include "Engine/UI/TextField.h"
#include "Engine/UI/UiText.h"
#include "Platform/GiftCodeRedeemOverlay.h"
#include "Platform/GiftCodeRemote.h"
#include "Platform/QuorPlatformService.h"
#include "Platform/QuorSettings.h"
#include "Tests/Scripts/Platform/StoreTest.h"
#include "Tests/Support/HttpService.h"

namespace {

using GiftCodeCatalog::RedeemResult;

// Drives the real dialog through taps and text, so each status line checked is the one the dialog
// shows. The tests count on a starting balance of 100 diamonds: 200 more make 300, 30 more make
// 130.
class GiftCodeTest : public StoreTest {
protected:
    // The dialog is asked for twice on purpose: the last test expects a single tap on the cancel
    // button to leave none behind.
    void SetUp() override {
        StoreTest::SetUp();
        Play("phone");
        GiftCodeRedeemOverlay::Show();
        GiftCodeRedeemOverlay::Show();
    }

    // Enters a code in the dialog and returns what it says in the end.
    std::string Redeem(const std::string& code) {
        GameDriver::FindElement("CodeInput")->Get<TextField>()->SetText(code);
        _game->Tap("Btn_确定兑换");
        // The answer comes in later frames. The confirm button being interactable again is the
        // sign that the attempt is over and the status is final.
        const auto isDone = [] { return GameDriver::FindElement("Btn_确定兑换")->Get<Button>()->IsInteractable(); };
        EXPECT_TRUE(_game->RunUntil(isDone, 20.0));
        return GameDriver::TextOf("GiftCodeRedeemOverlay", "Status");
    }
    // The service lives only as long as this call, which is enough because Redeem waits for the
    // end of the attempt. The address stays set afterwards, though nothing of this service answers
    // there any more.
    std::string RedeemAt(const std::string& answer, const std::string& code = "ab c-12", std::string* asked = nullptr) {
        HttpService service(answer);
        BuildSettings::Instance().webServiceBaseAddress = service.Address();
        const std::string status = Redeem(code);
        if (asked) *asked = service.Asked();
        return status;
    }
    // The length is counted in bytes, as HTTP wants it, so replies with Chinese text are also
    // complete. An empty body gives a length of 0.
    static std::string Reply(const std::string& json, const std::string& status = "200 OK") {
        return "HTTP/1.1 " + status + "\r\nContent-Length: " + std::to_string(json.size()) + "\r\n\r\n" + json;
    }
};

TEST_F(GiftCodeTest, SharedCodesAreRedeemedOnceHoweverTheyAreTyped) {
    BuildSettings::Instance().sharedGiftCodes = {"ember208"};
    _store->Next(Call::SaveArchive, {});
    EXPECT_EQ(Redeem(" EmBeR 2 08 "), "兑换成功！获得 200 钻石、小血瓶×5、大血瓶×5、提示卷轴×2");
    EXPECT_EQ(Player().Diamond, 300);
    EXPECT_EQ(Save().GetMetaInventoryCount("SmallHpPotion"), 5);
    EXPECT_EQ(Save().GetMetaInventoryCount("LargeHpPotion"), 5);
    EXPECT_EQ(Save().GetMetaInventoryCount("HintScroll"), 2);
    EXPECT_TRUE(Save().IsGiftCodeRedeemed("ember208"));
    EXPECT_EQ(Redeem("ember208"), "该礼包码已在本账号兑换过");
    EXPECT_EQ(Player().Diamond, 300);
    // Nothing is left of a code made of blanks, so the player is asked to enter one.
    EXPECT_EQ(Redeem(" \t "), "请输入礼包码");

    // Nor is it logged, in any spelling. The number alone may well stand there, in a time or in a folder's name.
    for (const Log::Entry& entry : Log::Entries()) {
        // Normalizing the message as well finds spellings with blanks in between, and Upper makes
        // the comparison independent of case.
        EXPECT_EQ(Text::Upper(GiftCodeCatalog::Normalize(entry.message)).find("EMBER208"), std::string::npos);
    }
}

TEST_F(GiftCodeTest, ACodeIsSentToTheServiceAndPaidOnce) {
    std::string asked;
    // The unknown member "more" must not spoil the reply.
    EXPECT_EQ(RedeemAt(Reply(R"({"ok":true,"replay":false,"diamonds":30,"more":[1]})"), "ab c-12", &asked),
              "兑换成功！获得 30 钻石");
    EXPECT_TRUE(asked.starts_with("POST /gift/redeem HTTP/1.1\r\n")) << asked;
    EXPECT_TRUE(asked.ends_with(R"({"userId":"ann","code":"ABC-12"})")) << asked;
    EXPECT_EQ(Player().Diamond, 130);
    // Spelled differently from the first time, and with the service gone: the refusal has to come
    // from what the save remembers, not from a reply.
    EXPECT_EQ(Redeem("ABC-12"), "该礼包码已在本账号兑换过");
    EXPECT_EQ(GiftCodeRemote::BuildRequestJson("a\"b\\", "好\n"), R"({"userId":"a\"b\\","code":"好\n"})");

    // The sum doesn't overflow.
    SetDiamonds(2147483600);
    // The balance is 47 below the largest 32-bit int, so adding this reward has to stop at
    // 2147483647 instead of wrapping to a negative number.
    RedeemAt(Reply(R"({"ok":true,"diamonds":2147483647})"), "much");
    EXPECT_EQ(Player().Diamond, 2147483647);
}

TEST_F(GiftCodeTest, FailuresAndBrokenRepliesPayNothing) {
    const std::string offline = "需联网兑换", busy = "兑换服务繁忙，请稍后再试", unknown = "礼包码不存在或已失效",
                      used = "该礼包码已被使用";
    // Pairs of a raw answer and the status expected for it. A message from the service wins over
    // the built-in text, while null falls back to it. A reward that is missing, zero or negative
    // counts as an unknown code, but one of the wrong type or just above the int range as a busy
    // service. The body announced with 100 bytes has only 25, so it is cut off. What isn't HTTP at
    // all counts as offline.
    const std::pair<std::string, std::string> cases[] = {
        {Reply(R"({"ok":false,"error":"ALREADY_USED"})", "409 Conflict"), used},
        {Reply(R"({"ok":false,"error":"invalid","message":null})"), unknown},
        {Reply(R"({"ok":false,"error":"invalid","message":"过期了"})", "404 Not Found"), "过期了"},
        {Reply(R"({"ok":false})", "500 Internal Server Error"), busy},
        {Reply(R"({"ok":false,"error":"slow_down"})", "429 Too Many Requests"), "兑换太频繁，请稍后再试"},
        {Reply(R"({"ok":true,"diamonds":0})"), unknown},
        {Reply(R"({"ok":true,"diamonds":-5})"), unknown},
        {Reply(R"({"ok":true})"), unknown},
        {Reply(R"({"ok":true,"diamonds":2147483648})"), busy},
        {Reply(R"({"ok":true,"diamonds":1e99})"), busy},
        {Reply(R"({"ok":true,"diamonds":"30"})"), busy},
        {Reply(R"({"ok":"true","diamonds":30})"), busy},
        {Reply(R"([{"ok":true,"diamonds":30}])"), busy},
        {Reply("<html>busy</html>", "503 Service Unavailable"), busy},
        {Reply(""), busy},
        {"HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\n{\"ok\":true,\"diamonds\":30}", busy},
        {"nonsense", offline},
        {"", offline},  // never answers
    };
    // Every case sends the same code, which works only while no failure marks it as redeemed;
    // otherwise the following cases would be told that it was used on this account.
    for (const auto& [answer, status] : cases) EXPECT_EQ(RedeemAt(answer), status) << answer;
    EXPECT_EQ(Player().Diamond, 100);
    EXPECT_FALSE(Save().IsGiftCodeRedeemed("ABC-12"));
}

TEST_F(GiftCodeTest, OneAccountIsNeverChargedForAnother) {
    // The reply is held back until Allow, which leaves time to change the account while the
    // request is under way.
    HttpService service(Reply(R"({"ok":true,"diamonds":30})"), HttpService::When::OnceAllowed);
    BuildSettings::Instance().webServiceBaseAddress = service.Address();
    std::string said;
    GiftCodeCatalog::TryRedeem("x", [&](RedeemResult, const std::string& message) { said = message; });
    _store->SwitchTo("bob");
    // The switch takes some frames. Letting the reply through before it is complete would test the
    // old account instead.
    ASSERT_TRUE(_game->RunUntil([] { return QuorPlatformService::OpenId() == "bob"; }));
    service.Allow();
    ASSERT_TRUE(_game->RunUntil([&] { return !said.empty(); }));
    EXPECT_EQ(said, "请先登录后再兑换");
    EXPECT_EQ(Player().Diamond, 100);

    // As long as the save of the signed-in account isn't open, no request is sent.
    GiftCodeCatalog::TryRedeem(
        "y", [&](RedeemResult result, const std::string&) { EXPECT_EQ(result, RedeemResult::PlatformError); });
}

TEST_F(GiftCodeTest, TheDialogMayBeClosedMeanwhileAndTakesOnlyCharactersOfCodes) {
    GameDriver::FindElement("CodeInput")->Get<TextField>()->SetText("");
    // The slash, the quote and the angle bracket are dropped, while letters, Chinese characters,
    // digits, hyphen, underscore and blank stay.
    _game->Type("a/礼-_ 1\"<");
    EXPECT_EQ(GameDriver::FindElement("CodeInput")->Get<TextField>()->Text(), "a礼-_ 1");

    HttpService service(Reply(R"({"ok":true,"diamonds":30})"), HttpService::When::OnceAllowed);
    BuildSettings::Instance().webServiceBaseAddress = service.Address();
    GameDriver::FindElement("Status")->Get<UiText>()->SetText("兑换成功！");  // as after the last code
    _game->Tap("Btn_确定兑换");
    // The reply is still held back here, so it's the tap itself that clears the old success text.
    EXPECT_EQ(GameDriver::TextOf("Status"), "");
    _game->Tap("Btn_取消");
    EXPECT_FALSE(GameDriver::FindElement("GiftCodeRedeemOverlay"));
    service.Allow();
    // The reward arrives without the dialog: 100 + 30.
    EXPECT_TRUE(_game->RunUntil([] { return Player().Diamond == 130; }));
    EXPECT_FALSE(Log::Contains(Log::Level::Error, ""));
}

}  // namespace
