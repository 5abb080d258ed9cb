/*
 * Starts, steps and reuses the timed processes of a match. GenerateEventUpdator looks for a
 * resting process of the wanted kind and begins it anew; only if there is none does it make one
 * through the table of kinds. UpdateStep then gives the active ones their step. Finished processes
 * stay in the list for this reuse, so a pointer to one remains good until Release.
 */
#include "match/ZKEventUpdatorManager.h"

#include "match/ZKEventUpdator_CallbackSequency.h"
#include "match/ZKEventUpdator_ManageNeutralUnit.h"
#include "match/ZKEventUpdator_ManageSupplyItem.h"
#include "match/ZKEventUpdator_MoveToTargetDirection.h"
#include "match/ZKEventUpdator_ResurrectHero.h"
#include "match/ZKEventUpdator_SpawnMinion.h"
#include "match/ZKEventUpdator_TranslateUnit.h"
#include "sim/ZKGameWorld.h"

ZKEventUpdatorManager* ZKEventUpdatorManager::Singleton() {
    const ZKGameWorld* world = ZKGameWorld::Singleton();
    return world ? world->EventUpdatorManager() : nullptr;
}

template <class T>
static std::unique_ptr<ZKEventUpdatorBase> MakeOne() {
    return std::make_unique<T>();
}

static std::unique_ptr<ZKEventUpdatorBase> Make(ZKEventUpdatorBase::Type type) {
    // Must keep the order of Type, whose number is the index: CallbackSequency is 1 and finds the
    // second entry. The assertion below notices a wrong count, but not a wrong order.
    static constexpr std::unique_ptr<ZKEventUpdatorBase> (*Kinds[])() = {
        MakeOne<ZKEventUpdator_MoveToTargetDirection>, MakeOne<ZKEventUpdator_CallbackSequency>,
        MakeOne<ZKEventUpdator_ManageNeutralUnit>,     MakeOne<ZKEventUpdator_ManageSupplyItem>,
        MakeOne<ZKEventUpdator_ResurrectHero>,         MakeOne<ZKEventUpdator_SpawnMinion>,
        MakeOne<ZKEventUpdator_TranslateUnit>,
    };
    static_assert(std::size(Kinds) == static_cast<size_t>(ZKEventUpdatorBase::Type::Kind));
    // Invalid is -1 and becomes the largest size_t, so the one upper bound turns it away too.
    const auto index = static_cast<size_t>(type);
    return index < std::size(Kinds) ? Kinds[index]() : nullptr;
}

ZKEventUpdatorBase* ZKEventUpdatorManager::GenerateEventUpdator(Type type, const Parameters& parameters) {
    ZKEventUpdatorBase* resting = FindDeavtivatedEventUpdator(type);
    if (!resting) return CreateEventUpdator(type, parameters);
    resting->Initialize(parameters);
    return resting;
}

ZKEventUpdatorBase* ZKEventUpdatorManager::CreateEventUpdator(Type type, const Parameters& parameters) {
    std::unique_ptr<ZKEventUpdatorBase> made = Make(type);
    if (!made) return nullptr;
    // Runs before the process enters the list, so whatever it starts in turn stands ahead of it
    // there.
    made->Initialize(parameters);
    return contEventUpdator.emplace_back(std::move(made)).get();
}

ZKEventUpdatorBase* ZKEventUpdatorManager::FindDeavtivatedEventUpdator(Type type) const {
    for (const auto& updator : contEventUpdator)
        if (!updator->Activated() && updator->type == type) return updator.get();
    return nullptr;
}

void ZKEventUpdatorManager::UpdateStep(float) {
    // Goes by index because an append may move the list's storage and would break an iterator. The
    // size is read anew each round, so an active process added on the way gets its first step in
    // this same pass.
    for (size_t i = 0; i < contEventUpdator.size(); ++i)  // processes may start others
        if (contEventUpdator[i]->Activated()) contEventUpdator[i]->Process();
}

int ZKEventUpdatorManager::GetUpdatorIndex(const ZKEventUpdatorBase* updator) const {
    for (size_t i = 0; i < contEventUpdator.size(); ++i)
        if (contEventUpdator[i].get() == updator) return static_cast<int>(i);
    return -1;
}
