// Requests to a web service. Each runs in the background and always ends: with the service's answer, whatever its
// status, or with the reason why there is none.
//
//     _reply = Http::Post(url, json, {{"Content-Type", "application/json"}});
//     co_await Until(_reply);
//     if (!_reply.Result().Succeeded()) …
#pragma once

#include <string>
#include <utility>
#include <vector>

#include "Engine/Scene/Pending.h"

struct HttpReply {
    int status = 0;     // 0 when the service could not be reached
    std::string body;   // also with an error status
    std::string error;  // offline, too slow, too large …; empty when a whole answer arrived

    bool Succeeded() const { return error.empty() && status >= 200 && status < 300; }
};

namespace Http {

using Headers = std::vector<std::pair<std::string, std::string>>;

struct Limits {
    double seconds = 8.0;    // for the whole request
    size_t bytes = 4 << 20;  // of the answer's body
};

Pending<HttpReply> Get(const std::string& url, const Headers& headers = {}, Limits limits = {});
Pending<HttpReply> Post(const std::string& url, std::string body, const Headers& headers = {}, Limits limits = {});

}  // namespace Http
