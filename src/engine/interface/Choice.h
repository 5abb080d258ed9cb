#pragma once

#include <string>
#include <vector>

#include "engine/interface/Touches.h"

namespace engine {

/// One entry out of a list that opens over everything in its layer.
class Choice : public TouchTarget {
public:
    void Loaded() override;
    void OnClick(const Notification&) override;
    void Hidden() override;

    bool CloseList();  // false when it isn't open

    const std::string& Chosen() const { return chosen; }
    void Set(const std::string& entry);
    void SetQuiet(const std::string& entry);

    std::vector<std::string> entries;
    std::string changeName;
    Handlers<Choice*> change;

private:
    void Show();
    void Open();
    void AddRow(Object* rows, const std::string& entry, float width);
    std::string chosen;
    Ref<Object> list;
    bool telling = false;
};

}  // namespace engine
