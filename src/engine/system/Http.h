#pragma once

#include <atomic>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/Task.h"

namespace engine {

bool IsWebAddress(std::string_view url);  // http or https with a host

/// What is asked of a web server: a GET, or a POST of the body.
struct WebRequest {
    std::string url;  // http and https only
    bool post = false;
    std::string body{};
    std::vector<std::pair<std::string, std::string>> headers{};
    int64_t longest = 32 << 20;  // bytes of the answer; a longer one is an error
};

/// A request on its way and its answer. It finishes on the main thread at the beginning of a frame; until then only
/// `progress` may be read. `co_await transfer;` waits for it.
class Transfer : public Pending {
public:
    WebRequest request;
    std::atomic<float> progress = 0;  // 0 to 1, of the answer's body
    int status = 0;                   // of HTTP; 0 when no answer came
    std::string text;                 // the answer's body
    std::string error;                // empty when it went well; a status of 400 and above is an error

    bool Ok() const { return Done() && error.empty(); }
};

/// Certificates are checked. Redirects are followed for GET only and never from https to http. A transfer ends with an
/// error after 30 s without a byte, a POST after 30 s in all. `finished` runs before those who wait go on.
std::shared_ptr<Transfer> Get(const std::string& url, std::function<void()> finished = {});
std::shared_ptr<Transfer> Send(WebRequest request, std::function<void()> finished = {});

void SetWebPatience(float seconds);  // in place of the 30 s, until the application object ends

/// Trusts the certificates of this PEM file in place of the system's list, until the application object ends.
void SetWebCertificates(const std::string& file);

/// The server at that address ("192.168.0.7:7700") is the one whose certificate this PEM file holds, and goes by that
/// name in it. Holds for https, until the application object ends.
void TrustServer(const std::string& address, const std::string& file, const std::string& name);

/// Stands in for all web servers: answers a request by filling status, text and error, in the next frame. Where it
/// answers false the request goes out as usual. Dropped when the application object ends.
void SetWebAnswers(std::function<bool(Transfer&)> answer);

}  // namespace engine
