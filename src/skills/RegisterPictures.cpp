/*
 * Makes the components that only show something known by name, as the first part of
 * RegisterSkills; ZKMeshEffectContainer is described right here without fields, the others through
 * their own functions.
 */
#include "engine/scene/Values.h"
#include "skills/AnimateAlpha.h"
#include "skills/AnimationPlayer.h"
#include "skills/BarSign.h"
#include "skills/CombineSkinedMesh.h"
#include "skills/RegisterSkills.h"
#include "skills/SnapShot.h"
#include "skills/ZKCustomBillboard.h"
#include "skills/ZKMeshEffectContainer.h"
#include "skills/ZKUVAnimation.h"

void RegisterPictures() {
    engine::Describe<ZKMeshEffectContainer>("ZKMeshEffectContainer");
    RegisterZKCustomBillboard();
    RegisterZKUVAnimation();
    RegisterCombineSkinedMesh();
    RegisterSnapShot();
    RegisterAnimationPlayer();
    RegisterAnimateAlpha();
    RegisterBarSign();
}
