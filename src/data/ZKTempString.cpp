/*
 * Hands out the one shared text, reserving its capacity again whenever that is too small.
 */
#include "data/ZKTempString.h"

#include "engine/base/Ref.h"

std::string& ZKTempString::builder() {
    static engine::Single<std::string> text;
    if (text->capacity() < DEFAULT_CAPACITY) text->reserve(DEFAULT_CAPACITY);
    return *text;
}
