#include "skills/ZKComponent_VisualMoveControl.h"

#include "sim/ZKUnitEntity.h"
#include "skills/EasePicture.h"

void ZKComponent_VisualMoveControl::Frame() {
    if (unitEntity) EasePicture(*unitEntity);
}
