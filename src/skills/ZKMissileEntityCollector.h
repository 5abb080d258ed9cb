#pragma once

#include <array>
#include <vector>

#include "data/GameTerms.h"

class ZKMissileEntityCollector;
class ZKMissileObject;
class ZKUnitEntity;

/// A skill that hits what its missile passes over.
class ZKMissileEntityCollectorListener {
public:
    virtual ~ZKMissileEntityCollectorListener() = default;
    virtual bool CheckCollectableCondition(ZKUnitEntity* unit) = 0;
    /// Somebody entered or left. Giving the missile back empties the collector's lists.
    virtual void UnitCollectorHasChanged(ZKMissileEntityCollector& collector) = 0;
};

/// Knows which units a missile passes over.
class ZKMissileEntityCollector {
public:
    using Units = std::vector<ZKUnitEntity*>;
    using UnitsByForce = std::array<Units, 3>;  // by `GameTerms::Team`

    explicit ZKMissileEntityCollector(ZKMissileObject* missile) : selfMissile(missile) {}

    void Init();
    void RegisterListener(ZKMissileEntityCollectorListener* next) { listener = next; }
    void AddForceThatYouWantToCheck(GameTerms::Team force);
    void StartCollecting() { isActive = true; }
    void Stop() { isActive = false; }
    void WorkProcess();
    void ClearRecentUnitStorage();
    void ClearCurrentStorage();

    ZKMissileObject* GetParent() const { return selfMissile; }
    float GetRadiusSqrt() const { return checkingRadius * checkingRadius; }  // the square

    // Kept from flight to flight: each launch sets the ones that it uses.
    float checkingRadius = 0;                                  // on the ground
    GameTerms::Team collectorOwnerForce = GameTerms::Neutral;  // for the listener's own use
    ZKMissileEntityCollectorListener* listener = nullptr;

    std::vector<GameTerms::Team> listOfCollectingForce;  // each once, in the order added
    UnitsByForce currentStoredList;                      // caught at the end of the last pass
    UnitsByForce recentEnteredList, recentExitedList;    // in the last pass
    UnitsByForce tempStoreList;                          // while a pass runs
    bool isActive = false;
    ZKMissileObject* selfMissile;

private:
    bool Collect(GameTerms::Team force);  // true when somebody entered or left
};
