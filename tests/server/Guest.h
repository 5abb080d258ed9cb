#pragma once

#include <gtest/gtest.h>

#include <functional>
#include <string>

#include "data/ZKBuildOptionDefine.h"
#include "engine/base/Json.h"
#include "engine/base/Text.h"
#include "net/ZKSecurityAES.h"
#include "server/WebServer.h"

/// A server that keeps nothing, with the door open.
struct TestServer {
    Database database{":memory:"};
    WebServer web{database, 7701};
};

/// A player's client as the server sees it, without a network between them.
class Guest {
public:
    using Json = engine::Json;

    /// Signs in as a guest of that device.
    explicit Guest(TestServer& server, const std::string& device = "a device") : server(server) {
        web = Ask("login_info_version", {{"version", ZKBuildOptionDefine::version}})["web"].Text();
        const Json login = Ask("login_login", {{"udid", device}, {"platform", "D"}, {"platformid", "0"}});
        usn = login["usn"].Text();
        key = login["key"].Text();
        user = login["ip"].Text();
        Rise(40);  // there every part of the game is open
    }
    void Rise(int level) {
        Account account = *server.database.Find<Account>(engine::IntOr(usn));
        account.level = level;
        server.database.Save(account);
    }

    /// The answer to a command: "usn" comes by itself unless it stands first. The same `number` makes it a repeat. What
    /// he says of his battles is true: the referee tells the same.
    Json Ask(const std::string& command, Json::Entries members = {}, int64_t number = 0) {
        const bool isNamed = !members.empty() && members.front().name == "usn";
        if (!usn.empty() && !isNamed) members.insert(members.begin(), {"usn", usn});
        if (number == 0) number = ++lastNumber;
        if (!key.empty()) {
            members.push_back({WebServerRequest::NumberMember, number});
            members.push_back({WebServerRequest::CommandMember, command});
        }
        if (!loginKey.empty()) members.push_back({"loginkey", loginKey});
        const std::string& address = command.starts_with("login") ? web : user;
        const Json message = Json::Object(std::move(members));
        const std::string body = message.Write();
        latest = {.path = address.substr(std::min(address.find('/'), address.size())) + "/vrw/" +
                          engine::Replace(command, "_", "/"),
                  .body = key.empty() ? body : ZKSecurityAES::Encrypt(body, key),
                  .host = "10.0.0.1:7700",
                  .number = number,
                  .report = message};
        if (referee) latest.report = referee(latest);
        return Send(latest);
    }
    /// As it is on its way. Whoever is there can send it too.
    Json Send(const WebQuery& query) {
        const auto text = server.web.Answer(query);
        const auto plain = text && !key.empty() ? ZKSecurityAES::Decrypt(*text, key) : text;
        const auto answer = plain ? Json::Parse(*plain) : std::nullopt;
        if (answer) return *answer;
        ADD_FAILURE() << query.path << ": " << text.value_or("an error of HTTP");
        return {};
    }
    int CodeOf(const std::string& command, Json::Entries members = {}) {
        return static_cast<int>(Ask(command, std::move(members))["code"].Integer());
    }

    std::string usn, key, loginKey;
    std::string web, user;  // addresses
    int64_t lastNumber = 0;
    WebQuery latest;
    std::function<Json(const WebQuery&)> referee;  // somebody else who tells of his battles

private:
    TestServer& server;
};
