/*
 * Turns a queued command into an HTTP POST and its reply into a state that the queue can read.
 * Send builds the URL and body when there is no URL yet and hands them to the engine; when the
 * transfer ends, Finish sets the packet's state to 1 or -1 and, if the answer can be read, its
 * response and result. The callback shares ownership of the packet, so it outlives whoever asked.
 */
#include "net/WWWRequest.h"

#include "data/ZKGlobalData.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/system/Http.h"
#include "net/WSRequest.h"
#include "net/ZKSecurityAES.h"

using engine::Log;

// The ranges compare enum values, so a command's place in WebCommands.def decides which server
// gets it: moving one across login_error or colosseum_history sends it elsewhere.
static std::string HostOf(WebServerRequest::Code command) {
    const ZKGlobalData& global = *ZKGlobalData::Singleton();
    if (command == WebServerRequest::login_info_version) return ZKGlobalData::WEBSERVER_URL();
    if (command <= WebServerRequest::login_error) return global.LoginServerIP;
    if (command <= WebServerRequest::colosseum_history) return global.ChattingServerIP;
    return global.UserServerIP;
}

static void Prepare(WSRequest& packet) {
    packet.URL = (packet.useHTTPS ? "https://" : "http://") + HostOf(packet.command) + "/vrw" + packet.path;
    packet.data = packet.request.Write();
    if (!packet.key.empty()) packet.data = ZKSecurityAES::Encrypt(packet.data, packet.key);
}

/// Gives why the answer can't be read; empty when it has been.
static std::string Read(WSRequest& packet, const std::string& text) {
    // The answer to login_error is read as plain text even when its request was enciphered.
    const bool isCiphered = !packet.useHTTPS && !packet.key.empty() && packet.command != WebServerRequest::login_error;
    const auto plain = isCiphered ? ZKSecurityAES::Decrypt(text, packet.key) : text;
    if (!plain) return "the answer is not enciphered with this sign-in's key";
    std::string fault;
    auto response = engine::Json::Parse(*plain, &fault);
    if (!response) return fault;
    if (!response->IsObject()) return "the answer is no object";
    // Stored only after all checks, so a failure leaves both fields as Finish emptied them.
    packet.response = std::move(*response);
    packet.result = *plain;
    return {};
}

/// A server that has lost this sign-in can't even read the message.
static bool IsUnknownThere(const WSRequest& packet) {
    constexpr int forbidden = 403;
    return packet.transfer->status == forbidden && !packet.key.empty();
}

static void Finish(WSRequest& packet) {
    const engine::Transfer& transfer = *packet.transfer;
    packet.response = {};
    packet.result.clear();
    // Counts as answered with code 600, not as failed: a repeat would meet the same refusal, while
    // Expired makes ReceivePacket end the sign-in.
    if (IsUnknownThere(packet)) {
        packet.response["code"] = WebServerRequest::Expired;
        packet.state = 1;
        return;
    }
    const std::string fault = transfer.error.empty() ? Read(packet, transfer.text) : transfer.error;
    packet.state = fault.empty() ? 1 : -1;
    if (!fault.empty() && Log::DebugLines()) Log::Warning("{0} : {1}", WebServerRequest::NameOf(packet.command), fault);
}

void WWWRequest::Send(const std::shared_ptr<WSRequest>& packet) {
    if (packet->URL.empty()) Prepare(*packet);
    engine::WebRequest request{.url = packet->URL,
                               .post = true,
                               .body = packet->data,
                               .headers = {{"Content-Type", "application/json"},
                                           {WebServerRequest::NumberHeader, std::to_string(packet->number)}}};
    packet->transfer = engine::Send(std::move(request), [packet] { Finish(*packet); });
}
