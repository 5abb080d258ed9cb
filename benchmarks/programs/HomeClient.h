/*
 * Plays a client's part against a WebServer in the same process, by plain calls and without a
 * socket. The constructor asks for the web address, signs in and keeps the user number and the
 * key; from then on messages are encrypted. Ask builds a query, hands it to the server and reads
 * the answer. The server is held by reference and has to outlive the client.
 */
#pragma once

#include <algorithm>
#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "data/ZKBuildOptionDefine.h"
#include "engine/base/Json.h"
#include "engine/base/Text.h"
#include "net/ZKSecurityAES.h"
#include "server/WebServer.h"

/// A new player's client without screens and network. What he says of his battles is true.
class HomeClient {
public:
    using Json = engine::Json;

    HomeClient(WebServer& server, const std::string& name) : server(server) {
        web = Ask("login_info_version", {{"version", ZKBuildOptionDefine::version}})["web"].Text();
        const Json login = Ask("login_login", {{"udid", name}, {"platform", "D"}, {"platformid", "0"}});
        usn = static_cast<uint32_t>(engine::IntOr(login["usn"].Text()));
        key = login["key"].Text();
        Ask("login_name_change", {{"nickname", name}});
    }

    // No answer, one that can't be decrypted and one that isn't JSON all give an empty Json, so a
    // caller notices failure by missing members.
    Json Ask(const std::string& command, Json::Entries members = {}) {
        const auto text = server.Answer(Query(command, std::move(members)));
        const auto plain = text && !key.empty() ? ZKSecurityAES::Decrypt(*text, key) : text;
        return Json::Parse(plain.value_or("")).value_or(Json());
    }
    WebQuery Query(const std::string& command, Json::Entries members) {
        // Zero means not signed in yet; the first two commands go without a number of the user.
        if (usn != 0) members.insert(members.begin(), {"usn", engine::ToText(usn)});
        members.push_back({WebServerRequest::NumberMember, ++number});
        members.push_back({WebServerRequest::CommandMember, command});
        if (!loginKey.empty()) members.push_back({"loginkey", loginKey});
        const Json message = Json::Object(std::move(members));
        const std::string body = message.Write();
        // With web "home:1/abc" and the command user_info_get the path is
        // "/abc/vrw/user/info/get". Without a slash in web, std::min turns npos into the length,
        // so that substr gives an empty string and doesn't throw.
        return {.path = web.substr(std::min(web.find('/'), web.size())) + "/vrw/" + engine::Replace(command, "_", "/"),
                .body = key.empty() ? body : ZKSecurityAES::Encrypt(body, key),
                .host = "home:1",
                .number = number,
                .report = message};
    }
    /// What the account is now.
    Json Look() {
        // The question goes out without the old login key; the key in the answer then goes with
        // all later commands.
        loginKey.clear();
        Json account = Ask("user_info_get", {{"lang", "EN"}});
        loginKey = account["loginkey"].Text();
        return account;
    }

    uint32_t usn = 0;
    int64_t number = 0;  // of the latest command

private:
    WebServer& server;
    std::string key, loginKey, web;
};
