#include "net/WebServerRequest.h"

#include "data/ServerValues.h"
#include "engine/base/Log.h"
#include "net/WSRequest.h"
#include "net/web/Answers.h"

using engine::Json;

WebServerRequest::WebServerRequest() = default;
WebServerRequest::~WebServerRequest() = default;

void WebServerRequest::Ask(Code command, std::vector<Json::Member> members) {
    members.insert(members.begin(), {"usn", USN});
    Request(command, Json::Object(std::move(members)), false, true);
}

/// Nobody counts a match that is played without a server: it brings nothing.
static constexpr const char* WithoutServer =
    R"({"code": 200, "exp": 0, "coin": 0, "boostexp": 0, "boostcoin": 0, "es": 0, "lvup": "N"})";

void WebServerRequest::Request(Code command, Json message, bool UseHTTPS, bool) {
    if (!LoginKey.empty()) message["loginkey"] = LoginKey;
    auto& packet = *requestList.emplace_back(std::make_shared<WSRequest>());
    packet.command = command;
    packet.request = std::move(message);
    packet.useHTTPS = UseHTTPS;
    packet.response = *Json::Parse(WithoutServer);
    packet.state = 1;
}

int WebServerRequest::isResponse() {
    return requestList.empty() ? none : requestList.front()->command;
}

int WebServerRequest::ReceivePacket() {
    if (requestList.empty()) return 0;
    const std::shared_ptr<WSRequest> packet = requestList.front();
    int result = GetIntValue(packet->response, "code");
    try {
        if (const AnswerReader read = FindAnswerReader(packet->command)) result = read(packet->response, result);
    } catch (const BadAnswer& fault) {
        engine::Log::Error("The answer to command {0} makes no sense: {1}", int{packet->command}, fault.what());
        result = Result::Error;
    }
    requestList.pop_front();
    return result;
}

void WebServerRequest::Retry(int) {}
void WebServerRequest::ErrorLog(const std::string&, const std::string&, const WSRequest*) {}
