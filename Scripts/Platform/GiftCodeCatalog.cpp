/*
 * Redeems a gift code for the signed-in account and puts the reward into its save. TryRedeem
 * normalizes the input, refuses codes that the save has marked and checks that the save belongs to
 * the account. Then it pays a shared code at once or lets GiftCodeHttpHost ask the web service.
 * Both ways end in Pay. The service may answer much later, so ApplyRemoteResult checks the account
 * and the mark again before it pays.
 */
#include "Platform/GiftCodeCatalog.h"

#include <algorithm>

#include "Data/DataServiceLocator.h"
#include "Data/Saves/JsonFileDataService.h"
#include "Engine/Base/Log.h"
#include "Engine/Scene/SceneNode.h"
#include "Platform/GiftCodeRemote.h"
#include "Platform/QuorCloudSaveSync.h"
#include "Platform/QuorPlatformService.h"
#include "Platform/QuorSettings.h"

namespace GiftCodeCatalog {

namespace {

constexpr int SharedRewardDiamonds = 200;
struct SharedItem {
    const char* itemId;
    int count;
};
// RedeemSharedLocal names these by position in its message, so a change of order or number needs a
// change there too.
constexpr SharedItem SharedItems[] = {{"SmallHpPotion", 5}, {"LargeHpPotion", 5}, {"HintScroll", 2}};

constexpr const char* NotReady = "存档未就绪";
constexpr const char* AlreadyRedeemedHere = "该礼包码已在本账号兑换过";
constexpr const char* NoSuchCode = "礼包码不存在或已失效";
constexpr const char* SignInFirst = "请先登录后再兑换";

// Compares exactly: an entry of mixed case or with white space matches nothing that Normalize
// returns.
bool IsSharedCode(const std::string& code) {
    const auto& codes = BuildSettings::Instance().sharedGiftCodes;
    return std::ranges::find(codes, code) != codes.end();
}

// The code is used up for this account, so its reward must not go into the save of another one.
bool IsSaveOf(const std::string& openId) {
    // With another kind of data service, or none, the sign-in alone decides.
    const auto* save = dynamic_cast<JsonFileDataService*>(DataServiceLocator::Data());
    return QuorPlatformService::IsStillSignedIn(openId) && (!save || save->BoundOpenId() == openId);
}

// Saves the reward together with the mark that the code was redeemed.
void Pay(const std::string& code, int diamonds, std::span<const SharedItem> items) {
    IDataService& data = *DataServiceLocator::Data();
    data.SaveTogether([&] {
        data.EarnOnce("gift:" + code, diamonds);
        for (const SharedItem& item : items) data.AddMetaInventoryCount(item.itemId, item.count);
        data.MarkGiftCodeRedeemed(code);
    });
    // Comes after SaveTogether, so that the flush finds the reward and the mark in the save.
    QuorCloudSaveSync::RequestFlushNow();
}

void RedeemSharedLocal(const std::string& code, const OnRedeemed& onDone) {
    Pay(code, SharedRewardDiamonds, SharedItems);
    onDone(RedeemResult::Success,
           fmt::format("兑换成功！获得 {} 钻石、小血瓶×{}、大血瓶×{}、提示卷轴×{}", SharedRewardDiamonds,
                       SharedItems[0].count, SharedItems[1].count, SharedItems[2].count));
}

void ApplyRemoteResult(const std::string& openId, const std::string& code, const HttpReply& http,
                       const OnRedeemed& onDone) {
    // The body is read before the HTTP status is looked at, because a refusal can carry its reason
    // there. The status matters only when the body gives none.
    const auto reply = GiftCodeRemote::TryParseResponse(http.body);
    if (!reply) {
        if (!http.Succeeded()) Log::Warning("[GiftCode] http fail {} {}", http.status, http.error);
        return onDone(RedeemResult::PlatformError, GiftCodeRemote::DescribeFailure(http));
    }
    if (!reply->ok) {
        return onDone(GiftCodeRemote::MapError(reply->error),
                      GiftCodeRemote::DescribeFailure(http, reply->error, reply->message));
    }
    // An ok without diamonds counts as an unknown code: nothing is paid and the code isn't marked.
    if (reply->diamonds <= 0) return onDone(RedeemResult::Invalid, NoSuchCode);
    // Nothing is lost: the service repeats its answer when the player enters the code again.
    if (!IsSaveOf(openId)) return onDone(RedeemResult::PlatformError, SignInFirst);
    // TryRedeem looked before the request went out; the same code may have been paid during the
    // wait.
    if (DataServiceLocator::Data()->IsGiftCodeRedeemed(code)) {
        return onDone(RedeemResult::AlreadyRedeemed, AlreadyRedeemedHere);
    }
    Pay(code, reply->diamonds, {});
    onDone(RedeemResult::Success, fmt::format("兑换成功！获得 {} 钻石", reply->diamonds));
}

// Runs the request, also when the scene changes meanwhile.
class GiftCodeHttpHost : public Component {
public:
    static GiftCodeHttpHost& Ensure() {
        if (auto* host = Scene::Find<GiftCodeHttpHost>()) return *host;
        SceneNode& node = SceneNode::Create("GiftCodeHttpHost");
        node.KeepAcrossScenes();
        return node.Add<GiftCodeHttpHost>();
    }
    // Takes its arguments by value: the coroutine goes on after TryRedeem has returned, when
    // references to that call's strings would dangle.
    Routine CoPost(std::string openId, std::string code, OnRedeemed onDone) {
        const Pending<HttpReply> reply = GiftCodeRemote::Redeem(openId, code);
        co_await Until(reply);
        ApplyRemoteResult(openId, code, reply.Result(), onDone);
    }
};

}  // namespace

// With "abc" as a shared code, " A bC" becomes "abc"; otherwise it becomes "ABC". The mark in the
// save uses this form, so spelling variants count as one code.
std::string Normalize(std::string_view raw) {
    std::string code;
    for (char32_t character : Text::Characters(raw)) {
        if (!Text::IsWhiteSpace(character)) Text::Append(code, character);
    }
    const std::string lower = Text::Lower(code);
    return IsSharedCode(lower) ? lower : Text::Upper(code);
}

void TryRedeem(std::string_view rawInput, OnRedeemed onDone) {
    const std::string code = Normalize(rawInput);
    if (code.empty()) return onDone(RedeemResult::Empty, "请输入礼包码");
    IDataService* data = DataServiceLocator::Data();
    if (!data) return onDone(RedeemResult::Invalid, NotReady);
    if (data->IsGiftCodeRedeemed(code)) return onDone(RedeemResult::AlreadyRedeemed, AlreadyRedeemedHere);

    // The id is taken once and travels with the request, so the reply is checked against the
    // account that asked.
    const std::string openId = QuorPlatformService::OpenId();
    if (!IsSaveOf(openId)) return onDone(RedeemResult::PlatformError, SignInFirst);
    if (IsSharedCode(code)) return RedeemSharedLocal(code, onDone);
    GiftCodeHttpHost& host = GiftCodeHttpHost::Ensure();
    host.Start(host.CoPost(openId, code, std::move(onDone)));
}

}  // namespace GiftCodeCatalog
