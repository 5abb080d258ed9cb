#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace engine {
class Button;
class Object;
}  // namespace engine

/// The team that a player puts together for a battle, and how every mode shows it: his champions lie in a list as
/// cards, whoever is chosen has a check and takes a place.
class ChampPicker {
public:
    explicit ChampPicker(size_t places) : team(places) {}

    int Count() const;
    bool Has(uint32_t champion) const;
    bool Tap(uint32_t champion);  // into the first free place, or out of the team; false: it is full
    static void TellFull();
    /// "3,5,0,0,0": only champions that he owns come back, each once. False when it isn't as many numbers.
    bool Read(const std::string& text);
    std::string Write() const;

    static bool IsOwned(uint32_t champion);
    /// A tap on a card calls the screen's `OnClickChamp(engine::Button* card)`; `ChampOf(card)` is who lies there.
    static void ShowCards(engine::Object* list, const std::function<bool(uint32_t)>& isChosen);
    void ShowCards(engine::Object* list) const;
    static uint32_t ChampOf(const engine::Button* card);
    /// A champion on any place that has "Portrait", "level" and "grade" like "Lobby/ChampSlot".
    static void ShowChamp(const engine::Object* place, uint32_t champion, int level, int grade);
    static void ShowOwn(const engine::Object* place, uint32_t champion);

    std::vector<uint32_t> team;  // 0: free
};
