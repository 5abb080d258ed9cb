#pragma once

#include <condition_variable>
#include <cstdint>
#include <deque>
#include <functional>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

#include "engine/system/Tcp.h"
#include "net/game/PacketStream.h"

/// The client's connection to the game server: scrambles and sends packets one after another, keeps what arrives for
/// the main thread and measures the way there and back. Everything is called on the main thread; one object serves one
/// connection after the other.
class UserToken {
public:
    // What becomes of a connection; `Update` tells it. Each one ends with `OnClose`, and so does a vain attempt, unless
    // it was given up before anything was told.
    std::function<void()> OnConnet, OnClose;
    std::function<void(const std::string& reason)> OnError;  // before `OnClose`
    std::function<void(const std::string& sizes)> OnBroken;  // a packet went out in pieces

    /// Looks the name up, which blocks, and starts connecting; an earlier connection is gone without a word. False when
    /// that fails at once: nothing is told then.
    bool Connect(const std::string& hostAddress, int port);
    void SetPasswordKey(int key);
    void SendData(std::vector<uint8_t> packet);
    /// Ends the connection, or the attempt, as soon as what was sent is on its way, and tells it before it returns.
    /// What has arrived is forgotten.
    void Close();

    void Update();                // tells what has happened since
    std::vector<uint8_t> Next();  // the oldest packet that has arrived; empty when there is none
    int Ping() const;             // milliseconds: the last one, or longer when the server owes an answer for longer

private:
    struct Notice {
        enum What { Connected, Failed, Closed, Broken } what;
        std::string text;
    };

    // Results, on the network thread and under the lock.
    engine::TcpConnection::Result Locked(void (UserToken::*handle)(const engine::TcpResult&));
    void OnConnectCallback(const engine::TcpResult& result);
    void OnReceive(const engine::TcpResult& result);
    void OnSend(const engine::TcpResult& result);

    void BeginReceive();
    void BeginSend();
    void SendRest();
    void Error(const char* code);
    void End();
    void Tell(const Notice& notice);

    bool isTold = false;  // that there is a connection; main thread only

    mutable std::mutex lock;  // for all below
    std::condition_variable sent;
    unsigned connection = 0;  // results of others are late ones
    bool isConnented = false;
    std::deque<Notice> notices;  // wait for the main thread
    PacketReceiver receiver;
    std::deque<std::vector<uint8_t>> m_qRecv;
    PacketKey sendKey;
    std::deque<std::vector<uint8_t>> m_qSend;  // the first, already scrambled, is under way
    int ping = 0;                              // milliseconds
    std::optional<int64_t> startPing;          // when the one left that has no answer yet

    engine::TcpConnection socket;  // ends first: no result arrives any more when the rest does
};
