// Progress outside of games: the account itself, quests, attendance, mail, events and the tutorial's step.

#include "account/MyInfo.h"
#include "data/ZKBuildOptionDefine.h"
#include "data/ZKInAppPurchaseEvent.h"
#include "data/ZKLocalization.h"
#include "engine/base/Text.h"
#include "lobby/states/EventStates.h"
#include "net/web/Answers.h"
#include "tutorial/TutorialManager.h"

using engine::ToText;

static const char* Market() {
    return ZKInAppPurchaseEvent::MarketToWebName(ZKBuildOptionDefine::market);
}

void WebServerRequest::UserInfo() {
    Ask(user_info_get, {{"os", os},
                        {"nickname", MyInfo::Singleton()->user->nickname},
                        {"bundle", ZKBuildOptionDefine::bundle},
                        {"market", Market()},
                        {"lang", ZKLocalization::LocaleCode()}});
}
void WebServerRequest::QuestUpdate(int quest, int count) {
    Ask(user_mission_update, {{"mid", ToText(quest)}, {"cnt", ToText(count)}});
}
void WebServerRequest::QuestReward(int quest) {
    std::vector<engine::Json::Member> members{{"mid", ToText(quest)}};
    if (TutorialManager::isPlayTutorial()) members.push_back({"tutorial", 9});
    Ask(user_mission_reward, std::move(members));
}
void WebServerRequest::QuestKeyReward(int reward) {
    Ask(user_mission_key_reward, {{"reward", ToText(reward)}});
}
void WebServerRequest::UserQuestList() {
    Ask(user_quest_list);
}
void WebServerRequest::UserQuestReward(int quest) {
    Ask(user_quest_reward, {{"id", ToText(quest)}});
}
void WebServerRequest::CheckinInfo() {
    Ask(user_checkin_info);
}
void WebServerRequest::Checkin(int checkinType) {
    static constexpr const char* letters[] = {"D", "V", "R"};
    const char* letter = letters[checkinType];
    MonthlyState::Singleton()->checkinType = letter;
    Ask(user_checkin, {{"type", letter}});
}
void WebServerRequest::PostboxList() {
    Ask(user_postbox_list);
}
void WebServerRequest::PostboxAccept(int post) {
    std::vector<engine::Json::Member> members{{"postbox", ToText(post)}};
    if (TutorialManager::isPlayTutorial()) members.push_back({"tutorial", 10});
    Ask(user_postbox_accept, std::move(members));
}
void WebServerRequest::PostAD() {
    Ask(user_postbox_ad);
}
void WebServerRequest::TutorialChoice(uint32_t champID) {
    Ask(user_tutorial_choice, {{"champid", champID}, {"tutorial", 1}});
}
void WebServerRequest::TutorialStateUpdate(int state) {
    Ask(user_tutorial_state_update, {{"state", state}});
}
void WebServerRequest::UserEventList() {
    Ask(user_event_list, {{"market", Market()}});
}
void WebServerRequest::UserEventReward(int id, int goal) {
    Ask(user_event_reward, {{"id", ToText(id)}, {"goal", ToText(goal)}});
}
void WebServerRequest::UserCheckin7() {
    Ask(user_checkin7);
}

std::span<const AnswerRow> ProgressAnswers() {
    return {};
}
