/*
 * Keeps the web commands in a queue of which only the first is under way, and turns each answer
 * into a result for whoever awaits it. Request adds a packet, and the carrier later sets its
 * state. A scene polls TakeAnswer every frame: isResponse looks at the head and repeats it after a
 * failure, and ReceivePacket reads a finished answer into the account, sends the next command and
 * then wakes the waiter. An expired sign-in instead cancels the whole queue.
 */
#include "net/WebServerRequest.h"

#include <algorithm>
#include <random>

#include "data/ServerValues.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "match/ZKGameManager.h"
#include "net/GameServerRequest.h"
#include "net/HomeServer.h"
#include "net/NetworkManager.h"
#include "net/WSRequest.h"
#include "net/WWWRequest.h"
#include "net/Web.h"
#include "net/web/Answers.h"
#include "ui/MessageBox.h"

using engine::Json;
using engine::Log;

static constexpr int MaxRepeats = 2;  // before the player is asked

// Fills the upper half with 31 random bits and leaves the lower 32 for counting. A random 5 gives
// 2 << 32 = 8589934592, and the first command then gets 8589934593.
static uint64_t FirstNumber() {
    std::random_device random;
    return uint64_t{random() >> 1} << 32;
}

WebServerRequest::WebServerRequest() : lastNumber(FirstNumber()) {}
WebServerRequest::~WebServerRequest() = default;

// Names --------------------------------------------------------------------------------------------------------------

static constexpr std::string_view commandNames[] = {
#define COMMAND(name) #name,
#include "net/WebCommands.def"
#undef COMMAND
};

// Codes start at 1 and the table at 0, hence the shift by one here and in CodeOf. The enum and the
// table come from the same WebCommands.def, which keeps them in step.
std::string_view WebServerRequest::NameOf(Code command) {
    return command > none && static_cast<size_t>(command) <= std::size(commandNames) ? commandNames[command - 1] : "";
}

WebServerRequest::Code WebServerRequest::CodeOf(std::string_view name) {
    const auto* found = std::ranges::find(commandNames, name);
    return found == std::end(commandNames) ? none : static_cast<Code>(found - std::begin(commandNames) + 1);
}

// "login_notice" gives "/login/notice", but "chat_list" gives "chat/chat/list" without a leading
// slash, so that behind "/vrw" it becomes "/vrwchat/chat/list".
std::string WebServerRequest::PathOf(Code command) {
    const std::string_view name = NameOf(command);
    const auto begins = [name](std::string_view part) { return name.starts_with(part); };
    const bool isChat = begins("chat_") || begins("rank_") || begins("colosseum_");  // a server of its own
    return (isChat ? "chat/" : "/") + engine::Replace(name, "_", "/");
}

// The queue ----------------------------------------------------------------------------------------------------------

WebServerRequest& Web() {
    return *NetworkManager::Singleton()->webServer;
}

// The cast holds only for answers that Request has made, since those are WSRequest objects. The
// lock goes when the answer is taken or the sign-in ends.
WebServerRequest::Answer Locked(WebServerRequest::Answer command) {
    static_cast<WSRequest&>(*command).lock = std::make_shared<const MessageBox::Hold>();
    return command;
}

WebServerRequest::Answer Quietly(WebServerRequest::Answer command) {
    static_cast<WSRequest&>(*command).isQuiet = true;
    return command;
}

WebServerRequest::GainsAnswer WebServerRequest::Ask(Code command, Json::Entries members) {
    members.insert(members.begin(), {"usn", USN});
    return Request(command, Json::Object(std::move(members)), false, true);
}

// The cipher key is copied now, so a later change of AuthKey doesn't touch commands already
// queued.
WebServerRequest::GainsAnswer WebServerRequest::Request(Code command, Json message, bool UseHTTPS, bool UseSecurity) {
    // The first version check connects the client to the real server; a carrier that has been set
    // to something else stays.
    if (command == login_info_version && carrier == AnswerAlone) carrier = WWWRequest::Send;
    auto packet = std::make_shared<WSRequest>();
    packet->command = command;
    packet->number = ++lastNumber;
    packet->path = PathOf(command);
    packet->useHTTPS = UseHTTPS;
    if (UseSecurity) packet->key = AuthKey;
    if (!packet->key.empty()) {
        message[NumberMember] = engine::ToText(packet->number);
        message[CommandMember] = std::string(NameOf(command));
    }
    if (!LoginKey.empty()) message["loginkey"] = LoginKey;
    packet->request = std::move(message);
    requestList.push_back(packet);
    // With others ahead the packet just waits, and Consume sends it when its turn comes.
    if (requestList.size() == 1) Send();
    return packet;
}

/// What is logged of a message or an answer; what screens ask for again and again is not.
static void Show(std::string_view what, const WSRequest& packet, std::string_view about, Json text,
                 bool isFine = true) {
    // The text came by value, so masking it below leaves the packet's own message intact.
    if (!Log::DebugLines()) return;
    if (packet.command == WebServerRequest::chat_list || packet.command == WebServerRequest::game_invite_list) return;
    // A report repeats what was sent and answered, with all of that in it.
    for (const char* secret : {"key", "loginkey", "udid", "platformid", "servercode", "receipt", "purchase",
                               "signature", "request", "response"})
        if (text.Find(secret)) text[secret] = "***";
    const std::string lines =
        engine::Format("{0} : {1}\n{2}\n{3}", what, WebServerRequest::NameOf(packet.command), about, text.Write());
    isFine ? Log::Debug("{0}", lines) : Log::Warning("{0}", lines);
}

void WebServerRequest::Send() {
    const std::shared_ptr<WSRequest> packet = requestList.front();
    // Comes before the log line, because the carrier is what works out the URL shown there.
    carrier(packet);
    Show("<= WebServer Request", *packet, packet->URL, packet->request);
}

// The response stays none, which ReceivePacket takes for 200 and Read keeps from the answer
// readers.
void WebServerRequest::AnswerAlone(const std::shared_ptr<WSRequest>& packet) {
    packet->state = 1;
}

bool WebServerRequest::IsOnItsWay(Code command) const {
    return std::ranges::any_of(requestList, [&](const auto& packet) { return packet->command == command; });
}

void WebServerRequest::Consume() {
    requestList.pop_front();
    if (!requestList.empty()) Send();
}

// Failures -----------------------------------------------------------------------------------------------------------

int WebServerRequest::isResponse() {
    if (requestList.empty()) return none;
    WSRequest& head = *requestList.front();
    if (head.state > 0) return head.command;
    if (head.state == 0) {
        if (head.isHeld) HearPlayer();
        return wait;
    }
    if (Log::DebugLines()) Log::Warning("Error");
    // Back to 0, so that one failure is handled once and the packet counts as under way again.
    head.state = 0;
    if (head.retry < MaxRepeats) {
        ++head.retry;
        if (Log::DebugLines()) Log::Warning("Retry!");
        Send();
    } else if (head.command == login_error) {
        Consume();  // nobody waits for a report
    } else {
        head.isHeld = true;
        // An answered question from an earlier failure would otherwise count as the reply to this
        // one and resend without asking.
        question = nullptr;
        HearPlayer();
    }
    return error;
}

void WebServerRequest::HearPlayer() {
    if (question && !question->Done()) return;
    if (question && !question->Cancelled()) return Retry(question->Result());
    // Not asked yet, or the box has gone with its scene, or another one has taken its place. That is read first, and
    // what its answer leads to in the same frame, too.
    const bool wasFree = std::exchange(isPlayerFree, MessageBox::IsFree());
    if (!wasFree || !isPlayerFree) return;
    isPlayerFree = false;
    question = MessageBox::Ask("Error", HomeServer::Silence(), "", MessageBox::MB_OK);
}

// Whichever button was pressed, the held command goes out again under its old number, with a fresh
// allowance of automatic repeats. It does nothing unless the head is held.
void WebServerRequest::Retry(int) {
    if (requestList.empty() || !requestList.front()->isHeld) return;
    WSRequest& head = *requestList.front();
    HomeServer::Revive();
    // An empty URL also makes the carrier build the body anew.
    head.URL.clear();  // it may come back at another port
    head.isHeld = false;
    head.retry = 0;
    Send();
}

// Answers ------------------------------------------------------------------------------------------------------------

int WebServerRequest::TakeAnswer() {
    if (isResponse() <= none) return Success;
    // Must be read first, as ReceivePacket takes this packet off the queue. Quiet hides a refusal
    // only from the caller; whoever awaits the command still gets the real result.
    const bool isQuiet = requestList.front()->isQuiet;
    const int result = ReceivePacket();
    return result == 0 || isQuiet ? Success : result;
}

int WebServerRequest::ReceivePacket() {
    if (requestList.empty() || requestList.front()->state != 1) return 0;
    // A shared copy, because Consume and EndSignIn drop the queue's own.
    const std::shared_ptr<WSRequest> packet = requestList.front();
    const int code = packet->response.IsNone() ? Success : GetIntValue(packet->response, "code");  // none: alone
    Show("=> WebServer Response", *packet, "code : " + engine::ToText(code), packet->response, code == Success);
    if (code == Expired) return EndSignIn(), 0;
    // The order matters: the account is updated first, then the command leaves the queue and its
    // lock, and only then does the waiter hear. What he asks next lines up behind the commands
    // already queued.
    const int result = Read(*packet, code);
    Consume();
    packet->lock = nullptr;
    packet->Give(result);
    return result;
}

int WebServerRequest::Read(const WSRequest& packet, int code) {
    if (packet.command == login_error) return Success;
    const AnswerReader read = FindAnswerReader(packet.command);
    if (!read) return code;
    try {
        if (!packet.response.IsNone()) return read(packet.response, code);
    } catch (const std::exception& fault) {
        Log::Error("The answer to {0} makes no sense: {1}", NameOf(packet.command), fault.what());
        // The faulty packet is still at the head, so the report waits behind it until
        // ReceivePacket calls Consume.
        ErrorLog(fault.what(), std::string(NameOf(packet.command)), &packet);
        code = Result::Error;
    }
    return code;
}

/// A match that is found or played now could be neither begun nor rewarded.
void WebServerRequest::EndSignIn() {
    // The queue is emptied before anything is cancelled, so nothing that Cancel sets off finds the
    // old commands in it.
    for (const auto& packet : std::exchange(requestList, {})) {
        packet->lock = nullptr;
        packet->Cancel();
    }
    NetworkManager::Singleton()->ForgetGames();
    MessageBox::Create("Notice", "login38", "", MessageBox::MB_OK, [](int) { ZKGameManager::Singleton()->Restart(); });
}

// Only reports still in the queue are compared; once one has been answered or dropped, the same
// fault can be reported again.
void WebServerRequest::ErrorLog(const std::string& error, const std::string& trace, const WSRequest* packet) {
    // A fault of every frame must not keep the player's own commands waiting.
    for (const auto& other : requestList)
        if (other->command == login_error && other->request["type"].Text() == error &&
            other->request["trace"].Text() == trace)
            return;
    Json::Entries members{{"type", error}, {"trace", trace}};
    if (packet) {
        members.push_back({"request", packet->path + packet->request.Write()});
        members.push_back({"response", packet->result});
    }
    Ask(login_error, std::move(members));
}
