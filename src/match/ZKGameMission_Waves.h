#pragma once

#include "match/ZKGameMissionBase.h"

struct StageData;

/// What campaign and challenge stages have in common: a squad holds out against waves of monsters. The next wave comes
/// a minute after the last one, or as soon as that is beaten.
class ZKGameMission_Waves : public ZKGameMissionBase {
public:
    ZKGameMission_Waves(GameTerms::Mode mode, Information missionInfo);

    void EnterActivated() override { ChangeStatus(Status::Accepted); }
    void EnterAccepted() override;
    void UpdateAccepted() override;
    void EnterSucceeded() override;
    void EnterFailed() override;

    virtual bool IsHeld() const { return false; }  // somebody else decides when waves come

    int wave = -1;                     // the last one that came
    float nextWaveTime = 0;            // match clock
    float startTime = 0;               // match clock, of the first wave
    const StageData* stage = nullptr;  // null: none was chosen

protected:
    void CreateSquad(size_t size, const std::vector<engine::Vector3>& places);
    int WaveCount() const;
    void SpawnWave();  // of the number `wave`
    static void PlayBossMusic();
    ZKUnitEntity* SpawnMonster(uint32_t EntityCode, int level, engine::Vector3 pos);

    virtual void OnWave() {}  // its number is set, its monsters are still to come
    virtual void OnMonster(int /*slot*/, uint32_t /*code*/, ZKUnitEntity* /*monster*/) {}
    virtual void Strengthen(ZKUnitEntity&) {}  // by the chosen difficulty
    virtual int Stars() const = 0;             // for a victory
    virtual engine::Task ShowResult() = 0;

    engine::Task ReportSquad(Report send);

private:
    static void MakeBoss(ZKUnitEntity& monster);
    void CountUnits();
    void RefillMagic();
};
