/*
 * Sends real requests to small local services with fixed answers and checks the HttpReply that
 * arrives. Http::Get and Http::Post return a Pending at once, and Await polls it until it is done.
 */
#include "Engine/App/Http.h"

#include <gtest/gtest.h>

#include <chrono>
#include <thread>

#include "Tests/Support/HttpService.h"

namespace {

using Clock = std::chrono::steady_clock;

// Gives up after 20 s, so a request that hangs fails its test instead of blocking the run. The
// result is only read once it is done; otherwise an empty reply comes back.
HttpReply Await(const Pending<HttpReply>& pending) {
    const auto start = Clock::now();
    while (!pending.IsDone() && Clock::now() - start < std::chrono::seconds(20)) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_TRUE(pending.IsDone());
    return pending.IsDone() ? pending.Result() : HttpReply{};
}

TEST(Http, PostsRawBodiesAndReadsAnswersOfEveryStatus) {
    HttpService service("HTTP/1.1 409 Conflict\r\nContent-Length: 24\r\n\r\n{\"error\":\"already_used\"}");
    const HttpReply reply =
        Await(Http::Post(service.Address(), "{\"code\":\"礼\"}", {{"Content-Type", "application/json"}}));
    EXPECT_EQ(reply.status, 409);
    EXPECT_EQ(reply.body, "{\"error\":\"already_used\"}");
    // An answer with a bad status isn't an error of the transfer: the error stays empty, though
    // Succeeded is false.
    EXPECT_EQ(reply.error, "");
    EXPECT_FALSE(reply.Succeeded());

    const std::string& asked = service.Asked();
    EXPECT_TRUE(asked.starts_with("POST / HTTP/1.1\r\n")) << asked;
    EXPECT_NE(asked.find("Content-Type: application/json\r\n"), std::string::npos) << asked;
    EXPECT_TRUE(asked.ends_with("\r\n\r\n{\"code\":\"礼\"}")) << asked;
}

TEST(Http, ASlowServiceDelaysNoOtherRequest) {
    HttpService slow("");
    HttpService quick("HTTP/1.1 200 OK\r\nConnection: close\r\n\r\nhello");
    const auto start = Clock::now();
    const auto waiting = Http::Get(slow.Address(), {}, {.seconds = 0.5});
    // Get must return without waiting for the service.
    EXPECT_LT(Clock::now() - start, std::chrono::milliseconds(250));
    const HttpReply reply = Await(Http::Get(quick.Address()));
    EXPECT_TRUE(reply.Succeeded());
    EXPECT_EQ(reply.body, "hello");
    // The quick answer has to arrive within the slow request's limit of 0.5 s.
    EXPECT_FALSE(waiting.IsDone());

    const HttpReply late = Await(waiting);
    // Without an answer the status stays 0.
    EXPECT_EQ(late.status, 0);
    EXPECT_FALSE(late.error.empty());
    EXPECT_LT(Clock::now() - start, std::chrono::seconds(5));
}

TEST(Http, FailedRequestsEndWithAnError) {
    // Nobody listens there any more.
    std::string offline;
    {
        HttpService gone("");
        offline = gone.Address();
    }
    // 5000 bytes against a limit of 1000, with no length announced beforehand.
    HttpService endless("HTTP/1.1 200 OK\r\nConnection: close\r\n\r\n" + std::string(5000, 'x'));
    // Announces 100 bytes but sends 11.
    HttpService torn("HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\n{\"ok\":true}");
    const Pending<HttpReply> replies[] = {
        Http::Get(offline),
        Http::Get("no address"),
        Http::Get("file:///etc/hostname"),
        Http::Get(endless.Address(), {}, {.bytes = 1000}),
        Http::Get(torn.Address()),
    };
    for (const auto& pending : replies) {
        const HttpReply reply = Await(pending);
        EXPECT_FALSE(reply.Succeeded());
        EXPECT_FALSE(reply.error.empty());
        // What arrived before the failure is not handed out.
        EXPECT_EQ(reply.body, "");
    }
}

}  // namespace
