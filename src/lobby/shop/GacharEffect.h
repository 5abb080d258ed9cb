#pragma once

#include "engine/scene/Object.h"

/// The light of an open book.
class GacharEffect : public engine::Component {
public:
    /// Twice the book while it stands open, one more while its pages turn; -1: none.
    void Init(int type);
};

void RegisterGacharEffect();
