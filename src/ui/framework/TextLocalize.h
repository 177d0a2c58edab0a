#pragma once

#include <string>

#include "engine/scene/Component.h"

namespace Velmora {
class Localization;
class Scenes;
} // namespace Velmora

namespace Velmora::UI {

/// Shows a text of the game, in the player's language, in the label on the same object.
class TextLocalize : public Component {
public:
    const std::string& Key() const { return _key; }
    const std::string& Sheet() const { return _sheet; }
    /// Nothing while it is switched off.
    void Localize();
    /// After a change of language.
    static void LocalizeAll(const Scenes& scenes);

    void Describe(Fields& fields) override;
    void Inject(Container& container) override;

private:
    Localization* _localization = nullptr;
    std::string _key;
    /// "UI" where none is named.
    std::string _sheet;
};

} // namespace Velmora::UI
