/*
 * Starts tasks on one shared component, whose object is made when first needed.
 */
#include "match/ZKCoroutineManager.h"

engine::TaskHandle ZKCoroutineManager::PlayCoroutine(engine::Task task) {
    if (!*singleton) *singleton = engine::Object::Make("GlobalCoroutine")->Add<ZKCoroutineManager>();
    return engine::Start(*singleton, std::move(task));
}
