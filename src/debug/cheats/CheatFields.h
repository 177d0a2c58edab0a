#pragma once

#include <set>
#include <string>
#include <vector>

#include "debug/cheats/Cheat.h"
#include "engine/files/Fields.h"

namespace Velmora::Tools {

class GameEditorUI;

/// Shows a cheat's fields, each in the control that fits it. What has no control of its own is typed as JSON.
class CheatFields : public Fields {
public:
    /// Something to read into the cheat: `{"_level": 7}`.
    struct Change {
        std::string field;
        std::string value;
        bool isQuoted;
        std::string Json() const;
    };
    std::vector<Change> changes;

    /// The names of the pickers that are open are kept between frames.
    CheatFields(GameEditorUI& ui, const Cheat& cheat, std::set<std::string>& openPickers)
        : _ui(ui), _cheat(cheat), _openPickers(openPickers)
    {}

protected:
    void Field(const char* name, void* value, const FieldType& type) override;

private:
    void Choose(const char* name, void* value, const FieldType& type, const Cheat::Choices& choices);
    void Type(const char* name, void* value, const FieldType& type);

    GameEditorUI& _ui;
    const Cheat& _cheat;
    std::set<std::string>& _openPickers;
};

} // namespace Velmora::Tools
