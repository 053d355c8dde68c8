#pragma once

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <cstdlib>
#include <string>
#include <thread>
#include <utility>

// What is for this machine doesn't go through the proxy that the surroundings may name. Has to be set before any thread
// reads it.
inline const int s_proxyAvoided = setenv("no_proxy", "*", 1);

// Answers one request on this machine with a prepared text, or never, and keeps what it was asked.
class HttpService {
public:
    enum class When { AtOnce, OnceAllowed };
    explicit HttpService(std::string answer, When when = When::AtOnce) : _answer(std::move(answer)) {
        if (when == When::AtOnce) Allow();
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
    ~HttpService() { Close(); }

    void Allow() {
        _isAllowed.test_and_set();
        _isAllowed.notify_all();
    }
    std::string Address() const { return "http://127.0.0.1:" + std::to_string(_port); }
    const std::string& Asked() {
        Close();
        return _asked;
    }

private:
    void Close() {
        Allow();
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
        _isAllowed.wait(false);
        if (_answer.empty()) {
            recv(guest, buffer, sizeof buffer, 0);  // until the other side gives up
        } else {
            send(guest, _answer.data(), _answer.size(), MSG_NOSIGNAL);
        }
        close(guest);
    }

    std::string _answer, _asked;
    std::atomic_flag _isAllowed;
    int _socket = -1;
    int _port = 0;
    std::thread _thread;
};
