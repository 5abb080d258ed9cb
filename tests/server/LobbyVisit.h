#pragma once

#include <cstdlib>
#include <functional>
#include <map>

#include "LobbyGuest.h"
#include "engine/draw/Shot.h"
#include "engine/scene/Scene.h"
#include "lobby/LobbyManager.h"
#include "support/LayoutFaults.h"
#include "ui/MessageBox.h"
#include "ui/ScreenParts.h"

/// A player who walks through the lobby's screens while the game's own server answers what they ask.
struct LobbyVisit : LobbyGuest {
    LobbyVisit() {
        visitor = this;
        client.web.carrier = [](const std::shared_ptr<WSRequest>& packet) { visitor->Carry(*packet); };
    }
    LobbyManager& Enter() {
        Become();
        engine::LoadScene("Lobby2020");
        app.Frame(0);
        Run(0.5f);
        return Greeted();
    }
    /// What follows from a changed account reaches the client too.
    void Become() {
        server.database.Save(account);
        client.web.UserInfo();
        while (!client.web.requestList.empty())
            client.web.ReceivePacket();
    }
    void Run(float seconds) {
        for (float left = seconds; left > 0.001f; left -= 0.05f)
            app.Frame(0.05f);
    }
    bool Until(const std::function<bool()>& holds, float patience = 30) {
        for (; patience > 0 && !holds(); patience -= 0.05f)
            app.Frame(0.05f);
        return holds();
    }
    Account Held() { return *server.database.Find<Account>(account.usn); }  // what the server knows

    /// A button as the player finds it: false when it isn't shown, is off or something covers it.
    static bool Tap(const engine::Component* screen, const std::string& path) {
        const engine::Object* part = screen->object->Find(path);
        const auto* button = part ? part->Get<engine::Button>() : nullptr;
        return button && button->usable && PressPart(part);
    }
    /// A picture for looking at it: SHOTS names the folder.
    static void Keep(const std::string& name, int width = 1280, int height = 720) {
        if (const char* folder = std::getenv("SHOTS"))
            engine::Shot(std::string(folder) + "/" + name + ".png", width, height);
    }

    int lostAnswers = 0;  // so many answers don't reach the client, though the server has done what was asked
    int refusal = 0;      // what the server says to the next command, without doing anything
    std::string about;    // only this command's answer is lost or refused; empty: any
    int commands = 0;     // that the client has sent, repeats too; but for those that it sends by itself
    /// The first answer to each of these is a refusal, the next ones are lost until the player is asked.
    std::map<std::string, int> troubled;

private:
    static inline LobbyVisit* visitor = nullptr;  // the only one there is

    void Carry(WSRequest& packet) {
        if (packet.command != WebServerRequest::game_invite_list) ++commands;
        const std::string name(WebServerRequest::NameOf(static_cast<WebServerRequest::Code>(packet.command)));
        const bool isMeant = about.empty() || about == name;
        const auto trouble = troubled.find(name);
        const int times = trouble != troubled.end() ? trouble->second++ : -1;
        if ((refusal && isMeant) || times == 0) {
            packet.response = engine::Json::Object({{"code", refusal ? std::exchange(refusal, 0) : 400}});
            packet.state = 1;
            return;
        }
        packet.response = guest.Ask(name, packet.request.Members(), packet.number + 1000);
        if (times > 0 && times <= 3) {
            packet.state = -1;
            return;
        }
        packet.state = lostAnswers > 0 && isMeant ? (--lostAnswers, -1) : 1;
    }
};
