/*
 * Sends real requests through sockets to a server in the same process and checks queueing,
 * enciphering, repetition, the question after failures and the end of a sign-in. Server runs on
 * its own thread, where it records a request as Arrived and plays the answer set by the test. The
 * test thread drives the client with Wait, which asks isResponse and draws frames, and takes a
 * finished answer with ReceivePacket. A lock guards the list and the answer that both threads use.
 * As repeated requests are recorded too, the number from Take shows how often something was really
 * sent.
 */
#include <gtest/gtest.h>

#include <mutex>
#include <thread>

#include "RegisterRooms.h"
#include "account/MyInfo.h"
#include "data/ZKGlobalData.h"
#include "data/ZKLocalization.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/system/Http.h"
#include "net/GameServerRequest.h"
#include "net/NetworkManager.h"
#include "net/WSRequest.h"
#include "net/WWWRequest.h"
#include "net/Web.h"
#include "net/ZKSecurityAES.h"
#include "support/LoopbackServer.h"
#include "support/Screen.h"
#include "support/TemporaryFolder.h"
#include "ui/MessageBox.h"

namespace {

constexpr const char* Key = "a key of the server";

/// What came over the wire.
struct Arrived {
    std::string path, number, body;  // the body deciphered

    // Expects a whole HTTP request: the path is the second word of its first line, and the body
    // begins after the empty line, whose "\r\n\r\n" has 4 characters. Without the number header,
    // number stays empty. A body that cannot be deciphered is kept as it came.
    explicit Arrived(const std::string& request) {
        const std::string header = std::string("\r\n") + WebServerRequest::NumberHeader + ": ";
        path = engine::Split(request, ' ').at(1);
        const size_t at = request.find(header);
        if (at != std::string::npos) number = engine::Lines(request.substr(at + header.size())).front();
        const std::string sent = request.substr(request.find("\r\n\r\n") + 4);
        body = ZKSecurityAES::Decrypt(sent, Key).value_or(sent);
    }
};

/// A web server that answers what it is told to.
struct Server {
    std::mutex lock;
    std::vector<Arrived> arrived;
    std::function<void(LoopbackServer::Client&)> answer = Say(R"({"code":200})");
    // Has to stay the last member. It is built after the lock, the list and the answer that its
    // callback uses, and destroyed before them.
    LoopbackServer socket{[this](LoopbackServer::Client& client) {
        const std::string request = client.ReadRequest();
        if (request.empty()) return;  // the test has ended meanwhile
        // Held while answering as well, so Set and Take wait until a request that is being
        // answered is finished.
        const std::lock_guard hold(lock);
        arrived.emplace_back(request);
        answer(client);
    }};

    // One socket plays all three servers; the token in the path shows which of them was meant.
    std::string Host(const std::string& token) const {
        return "127.0.0.1:" + std::to_string(socket.Port()) + "/" + token;
    }
    // Text and key are copied into the function, which runs later and on the other thread. An
    // empty key sends the text in plain.
    static std::function<void(LoopbackServer::Client&)> Say(const std::string& text, const std::string& key = Key) {
        return [text, key](LoopbackServer::Client& client) {
            client.Answer("200 OK", key.empty() ? text : ZKSecurityAES::Encrypt(text, key));
        };
    }
    void Set(std::function<void(LoopbackServer::Client&)> next) {
        const std::lock_guard hold(lock);
        answer = std::move(next);
    }
    // Leaves an empty list, so a test counts just what came since the last call.
    std::vector<Arrived> Take() {
        const std::lock_guard hold(lock);
        return std::exchange(arrived, {});
    }
};

struct WebClientTest : testing::Test {
    TemporaryFolder folder;
    // The order of the members matters: the app needs the folder, the screen needs the app, and
    // web is fetched from a singleton once the app is there.
    engine::App app{{.headless = true, .dataFolder = folder.path}};
    Screen screen{app};
    Server server;
    WebServerRequest& web = *NetworkManager::Singleton()->webServer;

    WebClientTest() {
        RegisterRooms();
        ZKGlobalData& global = *ZKGlobalData::Singleton();
        global.LoginServerIP = server.Host("login");
        global.ChattingServerIP = server.Host("chat");
        global.UserServerIP = server.Host("user");
        web.carrier = WWWRequest::Send;
        web.AuthKey = Key;
        web.USN = "12";
    }
    /// Screens ask every frame until that holds; false after 10 s.
    template <class Holds>
    bool Wait(Holds holds) {
        // 2000 rounds of 5 ms make the 10 s; the time for the frames comes on top.
        for (int i = 0; i < 2000; ++i) {
            // Called for its effect: asking is what moves the queue on.
            web.isResponse();
            if (holds()) return true;
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
            screen.Frame();
        }
        return false;
    }
    bool Answered() {
        // A finished command is told by its code, which is above 0; none and wait are not.
        return Wait([this] { return web.isResponse() > 0; });
    }
    bool Asked() {
        // The lock is a box too, so it must not be taken for a question.
        return Wait([] { return MessageBox::Current() && !MessageBox::IsLock(); });
    }
    // 0 when the time runs out, which is also what ReceivePacket gives when there is nothing to
    // take.
    int Answer() { return Answered() ? web.ReceivePacket() : 0; }
};

}  // namespace

TEST(WebCipher, IsTheServersOwn) {
    // Fixed results pin the format down, since both ends could change together and still
    // understand each other. One key is shorter and one longer than 16 bytes.
    const struct {
        const char *key, *text, *enciphered;
    } cases[] = {
        {"abcde", R"({"usn":"7"})", "cXY24UPF42QZl76aBhgIUA=="},
        {"0123456789abcdef and more", R"({"nickname":"가나"})", "9ils83yC9PXpVS1acSxKSv16CynFpTVc3ucKslhi+1s="},
    };
    for (const auto& each : cases) {
        EXPECT_EQ(ZKSecurityAES::Encrypt(each.text, each.key), each.enciphered);
        EXPECT_EQ(ZKSecurityAES::Decrypt(each.enciphered, each.key), each.text);
        // A wrong key and a plain text both give nullopt and not garbage, so a caller can tell
        // that deciphering has failed.
        EXPECT_EQ(ZKSecurityAES::Decrypt(each.enciphered, "another"), std::nullopt);
        EXPECT_EQ(ZKSecurityAES::Decrypt(each.text, each.key), std::nullopt);
    }
    // Padding fills a whole block even for an empty text: 16 bytes are 24 characters in Base64.
    EXPECT_EQ(ZKSecurityAES::Encrypt("", "k").size(), 24u);
    EXPECT_EQ(ZKSecurityAES::Decrypt("", "k"), std::nullopt);
}

TEST_F(WebClientTest, CommandsGoOutOneAfterAnother) {
    // One command for each of the three servers, which share a single queue.
    const struct {
        WebServerRequest::Answer (WebServerRequest::*ask)();
        WebServerRequest::Code command;
        const char* path;
    } cases[] = {
        {&WebServerRequest::FriendList, WebServerRequest::login_friend_list, "/login/vrw/login/friend/list"},
        {&WebServerRequest::ArenaHistory, WebServerRequest::colosseum_history, "/chat/vrwchat/colosseum/history"},
        {&WebServerRequest::CheckinInfo, WebServerRequest::user_checkin_info, "/user/vrw/user/checkin/info"},
    };
    EXPECT_EQ(web.isResponse(), WebServerRequest::none);
    EXPECT_EQ(web.ReceivePacket(), 0);
    for (const auto& each : cases)
        (web.*each.ask)();
    EXPECT_EQ(web.isResponse(), WebServerRequest::wait);
    EXPECT_EQ(web.ReceivePacket(), 0);
    web.LoginKey = "signed in";  // comes too late for these
    // The body is fixed when a command is asked, not when it is sent. The three before it
    // therefore go without the login key although they are still waiting, and this one has it.
    web.GameInviteList();
    std::string last;
    for (const auto& each : cases) {
        ASSERT_TRUE(Answered());
        // Asking again gives the same code until ReceivePacket takes the answer.
        EXPECT_EQ(web.isResponse(), each.command);
        const std::vector<Arrived> arrived = server.Take();
        ASSERT_EQ(arrived.size(), 1u) << "the next one waits until this one has been taken";
        EXPECT_EQ(arrived[0].path, each.path);
        EXPECT_TRUE(arrived[0].body.starts_with(R"({"usn":"12")")) << arrived[0].body;
        EXPECT_EQ(arrived[0].body.find("loginkey"), std::string::npos);
        EXPECT_NE(arrived[0].number, last);
        last = arrived[0].number;
        web.ReceivePacket();
    }
    EXPECT_EQ(Answer(), WebServerRequest::Success);
    const Arrived latest = server.Take().at(0);
    // The number in the header and the one in the body are the same.
    EXPECT_EQ(latest.body, R"({"usn":"12","number":")" + latest.number +
                               R"(","command":"game_invite_list","loginkey":"signed in"})");
}

TEST_F(WebClientTest, TheLogTellsNobodysSecrets) {
    std::string log;
    engine::Log::SetDebugLines(true);
    engine::Log::SetHook([&log](const engine::LogEntry& entry) { log += entry.text; });
    // The secret is in the answer as well as in the arguments below, so both directions are
    // covered.
    server.Set(Server::Say(R"({"code":400,"servercode":"secret"})"));
    web.ConnectAccount("secret", "G");
    web.RubyBuyPlayStore(402, "secret", "secret");
    // The report is about the first command, which has the secret in its body.
    web.ErrorLog("fault", "trace", web.requestList.front().get());
    EXPECT_EQ(Answer(), 400);
    EXPECT_EQ(Answer(), 400);
    // A report is done with 200 even though this answer is in plain and has no code.
    server.Set(Server::Say("{}", ""));  // to the report
    EXPECT_EQ(Answer(), 200);
    screen.Frame();
    // Shows that the log was really written; an empty one would pass the check for the secret as
    // well.
    for (const char* told : {"login_connect", "item_ruby_buy", "login_error", "fault"})
        EXPECT_NE(log.find(told), log.npos) << told;
    EXPECT_EQ(log.find("secret"), log.npos) << log;
}

TEST_F(WebClientTest, TheSignInIsSecretAndItsAnswerPlain) {
    const Certificate own("127.0.0.1");
    engine::Files::Write("trusted.pem", own.text);
    // The certificate is the test's own, so the client has to be told to accept it.
    engine::SetWebCertificates(engine::Files::Folder() + "/trusted.pem");
    // Declared before the server whose thread writes to it, and read after the answer has arrived.
    std::string asked;
    LoopbackServer door(
        [&](LoopbackServer::Client& client) {
            asked = client.ReadRequest();
            // This answer brings the key for what follows, so it is read in plain although a key
            // is already set.
            client.Answer("200 OK", R"({"code":200,"usn":"77","nickname":"Ann","key":"new","ip":"a/b"})");
        },
        &own);
    ZKGlobalData::Singleton()->LoginServerIP = "127.0.0.1:" + std::to_string(door.Port()) + "/token";
    web.Login();
    EXPECT_EQ(Answer(), WebServerRequest::Success);
    EXPECT_TRUE(asked.starts_with("POST /token/vrw/login/login ")) << asked;
    EXPECT_NE(asked.find(R"("os":"A")"), std::string::npos);
    // USN "77" and the key "new", joined to compare both at once.
    EXPECT_EQ(web.USN + web.AuthKey, "77new");
}

TEST_F(WebClientTest, ThreeFailuresAskThePlayer) {
    // No answer, a sound body under status 500, plain text, a wrong key, broken JSON and a list
    // where an object belongs. Each of them counts as a failed delivery.
    const std::function<void(LoopbackServer::Client&)> failures[] = {
        [](LoopbackServer::Client&) {},
        [](LoopbackServer::Client& client) {
            client.Answer("500 Internal Server Error", ZKSecurityAES::Encrypt(R"({"code":200})", Key));
        },
        Server::Say(R"({"code":200})", ""),
        Server::Say(R"({"code":200})", "another key"),
        Server::Say(R"({"code":200)"),
        Server::Say("[200]"),
    };
    for (const auto& failure : failures) {
        server.Set(failure);
        Locked(web.NicknameChange("Ann"));
        // Three tries lead to the question, and either way of leaving the box sends three more.
        // The second time the server is well again, so the seventh try is the last.
        for (const bool isLast : {false, true}) {
            ASSERT_TRUE(Asked());
            EXPECT_EQ(web.isResponse(), WebServerRequest::wait);
            const std::vector<Arrived> tries = server.Take();
            ASSERT_EQ(tries.size(), 3u);
            for (const Arrived& each : tries) {
                // A repetition keeps its number and body, so a server can recognize a command that
                // it has already carried out.
                EXPECT_EQ(each.number, tries[0].number);
                EXPECT_EQ(each.body, tries[0].body);
            }
            // Set before the button is pressed, because the press sends the command again.
            if (isLast) server.Set(Server::Say(R"({"code":301})"));
            isLast ? MessageBox::Current()->OnClickButton2() : MessageBox::Current()->OnClickClose();
            EXPECT_TRUE(MessageBox::IsLock()) << "nothing can be pressed twice";
        }
        // A code such as 301 is a proper answer and not a failed delivery, so it is not tried
        // again.
        EXPECT_EQ(Answer(), 301);
        EXPECT_EQ(server.Take().size(), 1u);
        MessageBox::Unlock();
    }
}

TEST_F(WebClientTest, WhatThePlayerReadsIsAnsweredBeforeTheQuestion) {
    server.Set([](LoopbackServer::Client&) {});
    int answer = 0;
    MessageBox::Create("Notice", "Match15", "", MessageBox::MB_OK, [&](int button) { answer = button; });
    const MessageBox* notice = MessageBox::Current();
    web.GameLogin();
    // Held means that the tries are used up and the command waits to ask. The notice stays in its
    // place meanwhile.
    EXPECT_TRUE(Wait([this] { return web.requestList.front()->isHeld; }));
    EXPECT_EQ(MessageBox::Current(), notice);
    MessageBox::Current()->OnClickButton2();
    EXPECT_EQ(answer, 1);
    // With the notice gone the question gets its turn.
    EXPECT_TRUE(Asked());
}

TEST_F(WebClientTest, TheQuestionComesBackWhenItIsLost) {
    server.Set([](LoopbackServer::Client&) {});
    web.GameLogin();
    ASSERT_TRUE(Asked());
    MessageBox::Create("Notice", "msg8", "", MessageBox::MB_OK, [](int) {});  // takes the box over
    screen.Frame();
    // Lets the client notice, while the other box is still open, that its question is gone.
    web.isResponse();
    MessageBox::Close();
    ASSERT_TRUE(Asked());

    // Here the box vanishes without a button having been pressed. That counts as no reply, so the
    // question has to be put again.
    MessageBox::Current()->object->Destroy();  // as with a scene
    server.Set(Server::Say(R"({"code":500})"));
    ASSERT_TRUE(Asked());
    MessageBox::Close();
    EXPECT_EQ(Answer(), 500);
    // Three failed tries and the one after the last box was closed. Losing the question has sent
    // nothing.
    EXPECT_EQ(server.Take().size(), 4u);
}

TEST_F(WebClientTest, AnEndedSignInBeginsAnew) {
    MyInfo::Singleton()->user->nickname = "Ann";
    server.Set(Server::Say(R"({"code":600})"));
    GameServerRequest& games = *NetworkManager::Singleton()->gameServer;
    games.mode = GameServerRequest::Mode::Matching;
    // Two commands wait. The 600 for the first drops the second as well: the queue is empty and
    // the server has seen one request.
    web.FriendList();
    web.FriendInviteList();
    ASSERT_TRUE(Answered());
    // The code is not handed to the caller, who gets 0 as if nothing had come.
    EXPECT_EQ(web.ReceivePacket(), 0);
    EXPECT_EQ(web.isResponse(), WebServerRequest::none);
    EXPECT_EQ(games.mode, GameServerRequest::Mode::None) << "no opponent is found behind the box";
    ASSERT_TRUE(MessageBox::Current());
    MessageBox::Close();
    screen.Frame();
    EXPECT_NE(MyInfo::Singleton()->user->nickname, "Ann") << "the account goes with its scene, and the title comes";
    EXPECT_EQ(server.Take().size(), 1u);
}

TEST_F(WebClientTest, AServerThatHasLostTheSignInIsNotAskedAgain) {
    // A 403 is final: one request arrives here, where other failures bring three, and a notice
    // takes the place of the question.
    server.Set([](LoopbackServer::Client& client) { client.Answer("403 Forbidden", ""); });
    NetworkManager::Singleton()->JoinRoom();
    Locked(web.NicknameChange("Ann"));
    ASSERT_TRUE(Answered());
    EXPECT_EQ(web.ReceivePacket(), 0);
    ASSERT_TRUE(MessageBox::Current());
    EXPECT_EQ(MessageBox::Current()->descLabel->text, ZKLocalization::getString("login38"));
    MessageBox::Close();
    screen.Frame();
    EXPECT_FALSE(MessageBox::IsLock()) << "the title can be touched";
    EXPECT_EQ(server.Take().size(), 1u);
}

TEST_F(WebClientTest, SenselessAnswersAreReported) {
    // Valid JSON with text where a number belongs. Sending it again would not help, so the command
    // ends with an error and a report is queued.
    server.Set(Server::Say(R"({"code":200,"user":{"coin":"many"}})"));
    Locked(web.NicknameChange("Ann"));
    EXPECT_EQ(Answer(), WebServerRequest::Result::Error);
    EXPECT_FALSE(MessageBox::IsLock());
    server.Set(Server::Say("understood", ""));
    ASSERT_TRUE(Wait([this] { return web.isResponse() == WebServerRequest::none; }))
        << "nobody is asked about a report";
    EXPECT_EQ(MessageBox::Current(), nullptr);
    const std::vector<Arrived> arrived = server.Take();
    // The command itself and three tries of its report.
    ASSERT_EQ(arrived.size(), 4u);
    EXPECT_EQ(arrived[1].path, "/login/vrw/login/error");
    const auto report = engine::Json::Parse(arrived[1].body);
    ASSERT_TRUE(report) << arrived[1].body;
    // The report joins path and body of the faulty request. Only the beginning is compared, as a
    // number that changes follows.
    EXPECT_TRUE((*report)["request"].Text().starts_with(R"(/login/nickname/change{"usn":"12","nickname":"Ann",)"));
    EXPECT_EQ((*report)["response"].Text(), R"({"code":200,"user":{"coin":"many"}})");

    server.Set(Server::Say(R"({"code":500})", ""));
    for (const char* place : {"here", "here", "there", "here"})
        web.ErrorLog("a fault", place);
    // Reports are told apart by their place: "here" and "there" remain of the four, even when
    // another place came in between.
    EXPECT_EQ(web.requestList.size(), 2u) << "what comes every frame is told once";
    // A report counts as done even when the server answers with 500.
    EXPECT_EQ(Answer(), WebServerRequest::Success);
}

TEST(WebClient, AMatchWithoutAServerCallsNobody) {
    const engine::App app({.headless = true});
    // Stands in for the network and fails the test when anything is sent.
    engine::SetWebAnswers([](engine::Transfer&) {
        ADD_FAILURE();
        return true;
    });
    WebServerRequest& web = *NetworkManager::Singleton()->webServer;
    web.GameFinish();
    // The answer is there at once, without a frame or a wait, and is taken like one that came from
    // a server.
    EXPECT_EQ(web.isResponse(), WebServerRequest::game_finish);
    EXPECT_EQ(web.ReceivePacket(), WebServerRequest::Success);
}
