/*
 * Runs one connection at a time between the main thread and the network thread. Results from the
 * socket come in under the lock, where they fill the queues of packets and notices and start the
 * next receive or send; the main thread empties these queues through Next and Update. Callbacks
 * run from Update or Close after the lock is released, so they may call back into the object.
 * Until the connection stands, SendData drops its packet.
 */
#include "net/game/UserToken.h"

#include <algorithm>
#include <chrono>
#include <utility>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "net/game/Packets.h"

using engine::Clock;
using engine::TcpResult;

engine::TcpConnection::Result UserToken::Locked(void (UserToken::*handle)(const TcpResult&)) {
    return [this, handle](const TcpResult& result) {
        const std::lock_guard hold(lock);
        // Close or a new Connect may have taken the lock first; End has then set connection to 0,
        // and the late result is dropped.
        if (result.connection == connection) (this->*handle)(result);
    };
}

// Beginning and end --------------------------------------------------------------------------------------------------

bool UserToken::Connect(const std::string& hostAddress, int port) {
    isTold = false;
    const std::lock_guard hold(lock);
    End();
    notices.clear();
    ping = 0;
    // The lock is still held, so a quick result waits until connection has its number and is not
    // mistaken for a late one.
    connection = socket.Connect(hostAddress, port, Locked(&UserToken::OnConnectCallback));
    return connection != 0;
}

void UserToken::OnConnectCallback(const TcpResult& result) {
    // Set even for a failed attempt, because Error does nothing without it and the failure would
    // go untold.
    isConnented = true;
    if (!result.error.empty()) return Error("connect failed");
    notices.push_back({Notice::Connected, ""});
    BeginReceive();
}

void UserToken::Error(const char* code) {
    if (!isConnented) return;
    End();
    notices.push_back({Notice::Failed, code});
    notices.push_back({Notice::Closed, ""});
}

/// Nothing is left of the connection but its notices.
void UserToken::End() {
    socket.Close();
    connection = 0;
    isConnented = false;
    // New objects bring back the first key in both directions for the next connection.
    receiver = {};
    m_qRecv.clear();
    sendKey = {};
    m_qSend.clear();
    startPing.reset();
    sent.notify_all();
}

void UserToken::Close() {
    constexpr auto longest = std::chrono::milliseconds(500);
    {
        std::unique_lock hold(lock);
        // Waiting releases the lock, so OnSend can go on emptying the queue. After 500
        // milliseconds the rest is given up; an error ends the wait early, since End clears the
        // queue.
        sent.wait_for(hold, longest, [this] { return m_qSend.empty(); });
        End();
        notices.clear();
    }
    if (std::exchange(isTold, false) && OnClose) OnClose();
}

void UserToken::Update() {
    for (;;) {
        Notice next;
        {
            const std::lock_guard hold(lock);
            if (notices.empty()) return;
            next = std::move(notices.front());
            notices.pop_front();
        }
        Tell(next);
    }
}

void UserToken::Tell(const Notice& notice) {
    switch (notice.what) {
        case Notice::Connected:
            isTold = true;
            if (OnConnet) OnConnet();
            break;
        case Notice::Failed:
            if (OnError) OnError(notice.text);
            break;
        case Notice::Closed:
            isTold = false;
            if (OnClose) OnClose();
            break;
        case Notice::Broken:
            if (OnBroken) OnBroken(notice.text);
            break;
    }
}

void UserToken::SetPasswordKey(int key) {
    const std::lock_guard hold(lock);
    receiver.key.Set(key);
    sendKey.Set(key);
}

// Receiving ----------------------------------------------------------------------------------------------------------

void UserToken::BeginReceive() {
    if (!socket.Receive(LargestPacket, Locked(&UserToken::OnReceive))) Error("Receive failed");
}

void UserToken::OnReceive(const TcpResult& result) {
    if (!result.error.empty() || result.bytes.empty() || !receiver.Add(result.bytes)) return Error("Receive failed");
    for (std::vector<uint8_t> packet = receiver.Next(); !packet.empty(); packet = receiver.Next()) {
        if (IdOf(packet) == Msg_GamePing::Id && startPing) {
            ping = static_cast<int>(Clock::Milliseconds() - *startPing);
            startPing.reset();
        }
        m_qRecv.push_back(std::move(packet));
    }
    BeginReceive();
}

std::vector<uint8_t> UserToken::Next() {
    const std::lock_guard hold(lock);
    if (m_qRecv.empty()) return {};
    std::vector<uint8_t> oldest = std::move(m_qRecv.front());
    m_qRecv.pop_front();
    return oldest;
}

int UserToken::Ping() const {
    const std::lock_guard hold(lock);
    // With a last ping of 40 and an answer owed for 300 milliseconds this gives 300; owed for 10,
    // still 40.
    return startPing ? std::max(ping, static_cast<int>(Clock::Milliseconds() - *startPing)) : ping;
}

// Sending ------------------------------------------------------------------------------------------------------------

void UserToken::SendData(std::vector<uint8_t> packet) {
    if (packet.size() > LargestPacket)
        return engine::Log::Error("{0} is too long: {1} bytes", NameOf(IdOf(packet)), packet.size());
    const std::lock_guard hold(lock);
    if (!isConnented) return;
    m_qSend.push_back(std::move(packet));
    // With more than one, a send is under way and OnSend gets to this packet in its turn.
    if (m_qSend.size() == 1) BeginSend();
}

void UserToken::BeginSend() {
    std::vector<uint8_t>& packet = m_qSend.front();
    // Must come before scrambling, which makes the number in the head unreadable.
    if (IdOf(packet) == Msg_GamePing::Id) startPing = Clock::Milliseconds();
    sendKey.Scramble(packet);
    SendRest();
}

void UserToken::SendRest() {
    const std::vector<uint8_t>& packet = m_qSend.front();
    const std::string_view bytes(reinterpret_cast<const char*>(packet.data()), packet.size());
    if (!socket.Send(bytes, Locked(&UserToken::OnSend))) Error("Send failed");
}

void UserToken::OnSend(const TcpResult& result) {
    if (!result.error.empty() || result.count == 0) return Error("Send failed");
    std::vector<uint8_t>& packet = m_qSend.front();
    if (result.count < packet.size()) {
        notices.push_back({Notice::Broken, engine::Format("{0} / {1}", result.count, packet.size())});
        // If 60 of 100 bytes went out, the other 40 follow through SendRest, not BeginSend: they
        // are scrambled already, and a second time would garble them.
        packet.erase(packet.begin(), packet.begin() + static_cast<ptrdiff_t>(result.count));
        return SendRest();
    }
    m_qSend.pop_front();
    if (m_qSend.empty())
        sent.notify_all();
    else
        BeginSend();
}
