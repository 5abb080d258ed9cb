#include "account/ArenaInfo.h"

#include "account/InvenInfo.h"

ArenaInfo::Opponent::Opponent() : Inven(std::make_shared<InvenInfo>()) {}
ArenaInfo::Opponent::~Opponent() = default;

std::string ArenaInfo::Opponent::getFormation() const {
    return "";
}
void ArenaInfo::Opponent::setFormation(const std::string&) {}
void ArenaInfo::Opponent::setPower() {}

std::string ArenaInfo::getFormation(int) const {
    return "";
}
void ArenaInfo::setFormation(int, const std::string&) {}
void ArenaInfo::setPower(int) {}
void ArenaInfo::saveFomation() const {}
void ArenaInfo::loadFomation() {}
void ArenaInfo::Update(const engine::Json&) {}
void ArenaInfo::UpdateHistory(const engine::Json&) {}
