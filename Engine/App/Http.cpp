/*
 * Sends web requests on one background thread and hands each answer back through a Pending. Send,
 * on the caller's thread, prepares a Request with its curl handle and puts it in the courier's
 * waiting list, which a mutex guards. The thread moves waiting requests into its own map, drives
 * them together through one curl multi handle, and completes and destroys each when curl reports
 * it done. The first request starts the thread.
 */
#include "Engine/App/Http.h"

#include <curl/curl.h>

#include <csignal>
#include <map>
#include <memory>
#include <mutex>
#include <thread>

#include "Engine/Base/Threads.h"

namespace {

struct Request {
    Pending<HttpReply> pending;
    HttpReply reply;
    std::string body;
    size_t mostBytes = 0;
    bool tooLarge = false;
    curl_slist* headers = nullptr;
    CURL* curl = nullptr;

    Request() = default;
    Request(const Request&) = delete;
    Request& operator=(const Request&) = delete;
    ~Request() {
        // The handle goes first because it still points at the header list. Both calls accept
        // null, as when curl_easy_init failed.
        curl_easy_cleanup(curl);
        curl_slist_free_all(headers);
    }
};

// Gets the body piece by piece, already unpacked, so the limit counts unpacked bytes. With 100
// allowed and 90 held, a piece of 20 is refused whole; returning 0 for it makes curl abort the
// transfer.
size_t Receive(char* data, size_t, size_t size, void* user) {
    auto& request = *static_cast<Request*>(user);
    if (request.reply.body.size() + size > request.mostBytes) {
        request.tooLarge = true;
        return 0;
    }
    request.reply.body.append(data, size);
    return size;
}

// One thread runs all requests at the same time, so that a slow one delays no other.
class Courier {
public:
    static Courier& Instance() {
        static Courier s_courier;
        return s_courier;
    }

    // The order matters: the wakeup ends a poll that could last a second, the join leaves _running
    // to this thread, and the easy handles in it go before the multi handle.
    ~Courier() {
        _thread.request_stop();
        curl_multi_wakeup(_multi);
        if (_thread.joinable()) _thread.join();
        _running.clear();
        curl_multi_cleanup(_multi);
    }

    void Send(std::unique_ptr<Request> request) {
        // Held from the thread's start to the push, so that two callers can't start two threads
        // and the new thread's first TakeWaiting finds the request.
        const std::lock_guard lock(_mutex);
        // Without a thread the request fails: waiting for the network here would freeze the game.
        if (!_thread.joinable() && !Threads::TryStart(_thread, [this](std::stop_token stop) { Run(stop); })) {
            request->pending.Complete({.error = "no thread to send it"});
            return;
        }
        _waiting.push_back(std::move(request));
        curl_multi_wakeup(_multi);
    }

private:
    Courier() {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        _multi = curl_multi_init();
    }

    void Run(std::stop_token stop) {
        // Writing to a connection that the service has closed raises SIGPIPE, which would end the program.
        sigset_t pipe;
        sigemptyset(&pipe);
        sigaddset(&pipe, SIGPIPE);
        pthread_sigmask(SIG_BLOCK, &pipe, nullptr);

        while (!stop.stop_requested()) {
            TakeWaiting();
            int active = 0;
            curl_multi_perform(_multi, &active);
            int left = 0;
            while (const CURLMsg* message = curl_multi_info_read(_multi, &left)) {
                // Finish gets copies of the handle and the result, since removing the handle makes
                // the message invalid.
                if (message->msg == CURLMSG_DONE) Finish(message->easy_handle, message->data.result);
            }
            // Sleeps until a connection has something to do, a wakeup comes or a second has
            // passed.
            curl_multi_poll(_multi, nullptr, 0, 1000, nullptr);
        }
        for (const auto& [curl, request] : _running) curl_multi_remove_handle(_multi, curl);
    }

    void TakeWaiting() {
        const std::lock_guard lock(_mutex);
        for (auto& request : _waiting) {
            curl_multi_add_handle(_multi, request->curl);
            _running[request->curl] = std::move(request);
        }
        _waiting.clear();
    }

    void Finish(CURL* curl, CURLcode result) {
        curl_multi_remove_handle(_multi, curl);
        // Takes the request out of the map; it is destroyed when this method returns, after
        // Complete.
        const auto running = _running.extract(curl);
        Request& request = *running.mapped();
        long status = 0;
        curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &status);
        request.reply.status = static_cast<int>(status);
        if (result != CURLE_OK) {
            // A refusal by Receive arrives here as curl's general write error, so the flag
            // supplies the real reason.
            request.reply.error = request.tooLarge ? "the answer is too large" : curl_easy_strerror(result);
            request.reply.body.clear();  // an incomplete answer must not be used
        }
        request.pending.Complete(std::move(request.reply));
    }

    CURLM* _multi = nullptr;
    std::map<CURL*, std::unique_ptr<Request>> _running;  // used by the thread alone
    std::mutex _mutex;
    std::vector<std::unique_ptr<Request>> _waiting;
    std::jthread _thread;
};

Pending<HttpReply> Send(const std::string& url, const Http::Headers& headers, Http::Limits limits, std::string* body) {
    // Comes before curl_easy_init, because the courier's constructor runs curl_global_init.
    Courier& courier = Courier::Instance();
    auto request = std::make_unique<Request>();
    // Kept for the caller, as the request itself is moved to the courier below.
    Pending<HttpReply> pending = request->pending;
    request->mostBytes = limits.bytes;
    request->curl = curl_easy_init();
    CURL* curl = request->curl;
    if (!curl) return Pending<HttpReply>::Completed({.error = "out of memory"});

    curl_easy_setopt(curl, CURLOPT_URL, url.c_str());
    curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(curl, CURLOPT_TIMEOUT_MS, static_cast<long>(limits.seconds * 1000.0));
    curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(curl, CURLOPT_ACCEPT_ENCODING, "");  // accepts every compression that curl can unpack
    curl_easy_setopt(curl, CURLOPT_WRITEFUNCTION, Receive);
    curl_easy_setopt(curl, CURLOPT_WRITEDATA, request.get());
    for (const auto& [name, value] : headers) {
        request->headers = curl_slist_append(request->headers, (name + ": " + value).c_str());
    }
    if (body) {
        request->body = std::move(*body);
        curl_easy_setopt(curl, CURLOPT_POST, 1L);
        // curl doesn't copy the body, so it lives in the request until the transfer ends. The
        // explicit size below lets it contain zero bytes.
        curl_easy_setopt(curl, CURLOPT_POSTFIELDS, request->body.data());
        curl_easy_setopt(curl, CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request->body.size()));
        // Sends the body at once: curl would first ask the service whether it accepts one, which costs a round trip.
        request->headers = curl_slist_append(request->headers, "Expect:");
    }
    curl_easy_setopt(curl, CURLOPT_HTTPHEADER, request->headers);
    courier.Send(std::move(request));
    return pending;
}

}  // namespace

Pending<HttpReply> Http::Get(const std::string& url, const Headers& headers, Limits limits) {
    return Send(url, headers, limits, nullptr);
}

Pending<HttpReply> Http::Post(const std::string& url, std::string body, const Headers& headers, Limits limits) {
    return Send(url, headers, limits, &body);
}
