#include "Engine/App/Http.h"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

#include <chrono>
#include <thread>

namespace {

using Clock = std::chrono::steady_clock;

// Answers one request on this machine with a prepared text, or never, and keeps what it was asked.
class Service {
public:
    explicit Service(std::string answer) : _answer(std::move(answer)) {
        _socket = socket(AF_INET, SOCK_STREAM, 0);
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        EXPECT_EQ(bind(_socket, reinterpret_cast<sockaddr*>(&address), sizeof address), 0);
        EXPECT_EQ(listen(_socket, 4), 0);
        socklen_t size = sizeof address;
        getsockname(_socket, reinterpret_cast<sockaddr*>(&address), &size);
        _port = ntohs(address.sin_port);
        _thread = std::thread([this] { Serve(); });
    }
    ~Service() { Close(); }

    std::string Url() const { return "http://127.0.0.1:" + std::to_string(_port) + "/gift"; }
    const std::string& Asked() {
        Close();
        return _asked;
    }

private:
    void Close() {
        shutdown(_socket, SHUT_RDWR);
        if (_thread.joinable()) _thread.join();
        if (_socket >= 0) close(std::exchange(_socket, -1));
    }
    void Serve() {
        const int guest = accept(_socket, nullptr, nullptr);
        if (guest < 0) return;
        char buffer[4096];
        while (!_asked.ends_with("}") && !_asked.ends_with("\r\n\r\n")) {
            const ssize_t got = recv(guest, buffer, sizeof buffer, 0);
            if (got <= 0) break;
            _asked.append(buffer, static_cast<size_t>(got));
        }
        if (_answer.empty()) {
            recv(guest, buffer, sizeof buffer, 0);  // until the other side gives up
        } else {
            send(guest, _answer.data(), _answer.size(), MSG_NOSIGNAL);
        }
        close(guest);
    }

    std::string _answer, _asked;
    int _socket = -1;
    int _port = 0;
    std::thread _thread;
};

HttpReply Await(const Pending<HttpReply>& pending) {
    const auto start = Clock::now();
    while (!pending.IsDone() && Clock::now() - start < std::chrono::seconds(20)) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_TRUE(pending.IsDone());
    return pending.IsDone() ? pending.Result() : HttpReply{};
}

TEST(Http, PostsRawBodiesAndReadsAnswersOfEveryStatus) {
    Service service("HTTP/1.1 409 Conflict\r\nContent-Length: 24\r\n\r\n{\"error\":\"already_used\"}");
    const HttpReply reply =
        Await(Http::Post(service.Url(), "{\"code\":\"礼\"}", {{"Content-Type", "application/json"}}));
    EXPECT_EQ(reply.status, 409);
    EXPECT_EQ(reply.body, "{\"error\":\"already_used\"}");
    EXPECT_EQ(reply.error, "");
    EXPECT_FALSE(reply.Succeeded());

    const std::string& asked = service.Asked();
    EXPECT_TRUE(asked.starts_with("POST /gift HTTP/1.1\r\n")) << asked;
    EXPECT_NE(asked.find("Content-Type: application/json\r\n"), std::string::npos) << asked;
    EXPECT_TRUE(asked.ends_with("\r\n\r\n{\"code\":\"礼\"}")) << asked;
}

TEST(Http, ASlowServiceHoldsUpNobody) {
    Service slow("");
    Service quick("HTTP/1.1 200 OK\r\nConnection: close\r\n\r\nhello");
    const auto start = Clock::now();
    const auto waiting = Http::Get(slow.Url(), {}, {.seconds = 0.5});
    EXPECT_LT(Clock::now() - start, std::chrono::milliseconds(250));
    const HttpReply reply = Await(Http::Get(quick.Url()));
    EXPECT_TRUE(reply.Succeeded());
    EXPECT_EQ(reply.body, "hello");
    EXPECT_FALSE(waiting.IsDone());

    const HttpReply late = Await(waiting);
    EXPECT_EQ(late.status, 0);
    EXPECT_FALSE(late.error.empty());
    EXPECT_LT(Clock::now() - start, std::chrono::seconds(5));
}

TEST(Http, FailuresAreResults) {
    // Nobody listens there any more.
    std::string offline;
    {
        Service gone("");
        offline = gone.Url();
    }
    Service endless("HTTP/1.1 200 OK\r\nConnection: close\r\n\r\n" + std::string(5000, 'x'));
    Service torn("HTTP/1.1 200 OK\r\nContent-Length: 100\r\n\r\n{\"ok\":true}");
    const Pending<HttpReply> replies[] = {
        Http::Get(offline),
        Http::Get("no address"),
        Http::Get("file:///etc/hostname"),
        Http::Get(endless.Url(), {}, {.bytes = 1000}),
        Http::Get(torn.Url()),
    };
    for (const auto& pending : replies) {
        const HttpReply reply = Await(pending);
        EXPECT_FALSE(reply.Succeeded());
        EXPECT_FALSE(reply.error.empty());
        EXPECT_EQ(reply.body, "");
    }
}

}  // namespace
