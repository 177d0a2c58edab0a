#pragma once

#include <map>
#include <string>

#include "tutorial/dialog/DialogPorts.h"

namespace Velmora::Dialog {

/// What the last CHARACTER line said of somebody.
struct DialogCharacterModel {
    std::string Character;
    eCharacterAlignment Position = eCharacterAlignment::TOP;
    bool Flipped = false;
    std::string Expression = "TALK_01";
    bool Focus = false;
};

/// Remembers over all scripts how everybody stood, and who was named last: they say the next line.
class DialogModelService {
public:
    /// In capitals.
    const std::string& LastCharacter() const { return _lastCharacter; }
    /// Null for somebody whom no script has named yet.
    const DialogCharacterModel* GetCharacter(const std::string& name) const;
    eCharacterAlignment GetCharacterAlignment(const std::string& name) const;
    bool GetFlipped(const std::string& name) const;
    std::string GetExpression(const std::string& name) const;
    void SetCharacter(const std::string& name, const DialogCharacterModel& model);

private:
    std::string _lastCharacter;
    std::map<std::string, DialogCharacterModel> _characterStatus;
};

} // namespace Velmora::Dialog
