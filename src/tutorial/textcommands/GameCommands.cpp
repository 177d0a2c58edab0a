/*
 * Gives tutorial scripts their commands for the game itself: laying pickups, pointing from one
 * object to another, locking the drop cell, widening the click filter, and handling mystery boxes,
 * leaps, the shop and the top menu. A command is filled with game systems by Inject, reads its
 * line in Parse and acts in Process, a coroutine that may wait over several frames. Check runs on
 * a parsed line without Process, so it relies on what Parse stored and uses none of the injected
 * systems. The two services at the end switch clicking, camera and player input, and
 * AddGameCommands ties the script words to the classes.
 */
#include <cmath>
#include <limits>

#include "data/tables/OstGameStaticModel.h"
#include "data/tables/TablesCheck.h"
#include "economy/pickups/PickupsPorts.h"
#include "engine/base/Container.h"
#include "engine/scene/Assets.h"
#include "engine/scene/SceneObject.h"
#include "kernel/enums/Enums.h"
#include "monetization/mysteryboxes/MysteryBoxesPorts.h"
#include "monetization/shop/ShopPorts.h"
#include "monetization/timetravels/TimeTravelsPorts.h"
#include "tutorial/textcommands/TextCommandPorts.h"
#include "tutorial/textcommands/TextCommandsInstaller.h"
#include "tutorial/textcommands/TxtCommandBase.h"
#include "tutorial/textcommands/TxtCommandServices.h"
#include "ui/clickfilter/FilteredInputModule.h"
#include "ui/framework/MenuController.h"
#include "ui/shell/OstUISystem.h"
#include "world/camera/CameraPorts.h"
#include "world/checkpoints/CheckpointsUseCases.h"
#include "world/grid/GridPorts.h"
#include "world/grid/GridUseCases.h"
#include "world/input/PlayerInputPorts.h"
#include "world/obstacles/ObstaclesPorts.h"
#include "world/overlay/OverlayPorts.h"

namespace Velmora::TextCommands {
namespace {

using Words = std::vector<std::string>;

// Reads one table afresh from the content and complains if the id is not among its keys. The table
// name and the member pointer have to mean the same table, since the name decides what is read and
// the pointer where the keys are looked for.
template <class Row>
void NeedRow(ITxtScriptCheck& check, const std::string& kind, const std::string& id, const char* table,
             GameData::Table<Row> GameData::OstGameStaticModel::*rows)
{
    GameData::OstGameStaticModel tables;
    GameData::ReadTables(check.Content(), {table}, tables);
    // Views into the keys of the local tables, so they must not be kept beyond this call.
    std::vector<std::string_view> ids;
    for (const auto& [known, row] : tables.*rows) {
        ids.push_back(known);
    }
    check.NeedOneOf(kind, id, ids);
}

/// Lays something on a floor for the player to take.
class TxtCommandPickup : public TxtCommandBase {
public:
    void Inject(Container& container) override { container.Fill(_pickupsSystem, _gridSystem); }
    void Parse(const std::string& line) override;
    Routine Process() override;
    void Check(ITxtScriptCheck& check) const override;

private:
    // Free means that neither a pickup nor an occupant is on the cell; the two are asked of
    // different systems.
    bool IsFree(Vec2Int cell) const;
    Vec2Int NearestFreeCell() const;

    Pickups::IPickupsSystem* _pickupsSystem = nullptr;
    Grid::IGridSystem* _gridSystem = nullptr;
    Words _fields;
    // The values given here hold for words that the line leaves out. A kind that is left out or
    // not recognised stays NONE, which Check complains about.
    ePickup _pickup = ePickup::NONE;
    std::string _rewardId = "TEST";
    Vec2Int _coordinates;
    double _amount = 1;
    std::string _name;
};

/// A hand that carries one object to another, again and again.
class TxtCommandPointerSwipe : public TxtCommandTargetable {
public:
    void Inject(Container& container) override
    {
        TxtCommandTargetable::Inject(container);
        container.Fill(_gridSystem, _obstaclesSystem, _pointerService);
    }
    void Parse(const std::string& line) override;
    Routine Process() override;
    bool ChangesPointer() const override { return true; }
    /// Workers may clear what a wheelbarrow is meant for.
    bool IsDoneByOthers() const override { return !_obstacle.empty() && !IsStanding(_obstacle); }
    void TakeBack() override { _pointerService->HidePointers({}); }
    bool IsMissingSomething() const override;
    void Check(ITxtScriptCheck& check) const override;

private:
    bool IsStanding(const std::string& obstacle) const;

    ITxtCommandPointerService* _pointerService = nullptr;
    Obstacles::IObstaclesSystem* _obstaclesSystem = nullptr;
    Grid::IGridSystem* _gridSystem = nullptr;
    std::string _targetTagFrom;
    std::string _targetTagTo;
    /// What stands where the hand goes; none when it goes elsewhere.
    std::string _obstacle;
    // Process fills these two in this order, so a set _toTaget tells IsMissingSomething that both
    // searches are over.
    Ref<SceneObject> _fromTaget;
    Ref<SceneObject> _toTaget;
};

/// Things can be dropped on one cell only.
class TxtCommandGridCellDropLock : public TxtCommandTargetable {
public:
    void Inject(Container& container) override
    {
        TxtCommandTargetable::Inject(container);
        container.Fill(_gridSystem);
    }
    void Parse(const std::string& line) override;
    Routine Process() override;
    void TakeBack() override { _gridSystem->ClearLockedCell(); }
    void Check(ITxtScriptCheck& check) const override
    {
        check.AtMost(2);
        // A locking line marks the lock as on and an UNLOCK line strikes it out under the same
        // text, so the two texts must stay alike. A script that ends in between gets a complaint.
        check.SetLeftOn("the lock of all cells but one", !_unlock);
    }

private:
    Grid::IGridSystem* _gridSystem = nullptr;
    bool _unlock = false;
    // Filled only when _unlock is false.
    Vec2 _cellPosition;
};

/// After FILTER: this one answers as well.
class TxtCommandFilterAlso : public TxtCommandBase {
public:
    void Inject(Container& container) override { container.Fill(_filteredInputModule); }
    void Parse(const std::string& line) override { _name = NeedWord(GetParsedLine(line), 1); }
    /// The filter stays.
    eLockType BlockType() const override { return eLockType::None; }
    std::string Touchable() const override { return _name; }
    Routine Process() override
    {
        // TxtCommandsSelectService::Lock empties this list, so a name added before the lock is
        // lost. The names pile up from several such commands until the next Lock or Unlock.
        _filteredInputModule->clickableWithoutCallbackObjects.push_back(_name);
        co_return;
    }
    void Check(ITxtScriptCheck& check) const override
    {
        check.AtMost(2);
        check.NeedTarget(_name);
    }

private:
    InputFilter::FilteredInputModule* _filteredInputModule = nullptr;
    std::string _name;
};

/// There is a mystery box, of this kind.
class TxtCommandMysteryBox : public TxtCommandBase {
public:
    void Inject(Container& container) override
    {
        container.Fill(_gridUseCases, _mysteryBoxesSystem, _repository);
    }
    void Parse(const std::string& line) override
    {
        const Words words = GetParsedLine(line);
        _staticId = words.size() > 1 ? words[1] : "";
    }
    Routine Process() override;
    void Check(ITxtScriptCheck& check) const override
    {
        check.AtMost(2);
        NeedRow(check, "mystery box", _staticId, "mysteryBoxes", &GameData::OstGameStaticModel::mysteryBoxes);
    }

    // True only while Process waits for room, so that a script that stands still here can be
    // explained by ComplainOfMissing.
    bool IsMissingSomething() const override { return _isWaitingForRoom; }
    ScriptComplaint ComplainOfMissing() const override
    {
        return {LogLevel::Warning, "no floor has room for the mystery box"};
    }

private:
    Grid::GridUseCases* _gridUseCases = nullptr;
    MysteryBoxes::IMysteryBoxesSystem* _mysteryBoxesSystem = nullptr;
    MysteryBoxes::IMysteryBoxesRepository* _repository = nullptr;
    std::string _staticId;
    bool _isWaitingForRoom = false;
};

/// The shop is scrolled to a section, open or not.
class TxtCommandShopScroll : public TxtCommandBase {
public:
    void Inject(Container& container) override { container.Fill(_uiSystem); }
    void Parse(const std::string& line) override { _fields = GetParsedLine(line); }
    Routine Process() override;
    void Check(ITxtScriptCheck& check) const override
    {
        check.AtMost(2);
        std::vector<std::string_view> sections;
        // The names come from the enum itself, so a new section is known here without a change.
        for (const EnumName& section : NamesOf(Shop::eShopSection())) {
            sections.emplace_back(section.name);
        }
        check.NeedOneOf("section of the shop", _fields.size() > 1 ? _fields[1] : "", sections);
    }

private:
    UI::OstUISystem* _uiSystem = nullptr;
    Words _fields;
};

/// The player has at least so many leaps of this kind.
class TxtCommandAddTimeTraveler : public TxtCommandBase {
public:
    void Inject(Container& container) override { container.Fill(_timeTravelsSystem); }
    void Parse(const std::string& line) override
    {
        const Words words = GetParsedLine(line);
        if (words.size() > 1) {
            _itemId = words[1];
            // A missing amount becomes 0, which Check complains about and Process passes over.
            _amount = words.size() > 2 ? NeedWhole(words[2]) : 0;
        }
    }
    Routine Process() override
    {
        if (!_itemId.empty() && _amount > 0) {
            // With 2 owned and 5 asked for, 3 are added. With 7 owned the difference is -2, which
            // max turns into 0, so nothing is ever taken away.
            _timeTravelsSystem->Add(_itemId, std::max(0, _amount - _timeTravelsSystem->GetAmount(_itemId)));
        }
        co_return;
    }
    void Check(ITxtScriptCheck& check) const override
    {
        check.AtMost(3);
        NeedRow(check, "leap through time", _itemId, "timeTravels",
                &GameData::OstGameStaticModel::timeTravels);
        if (_amount <= 0) {
            check.Complain("it needs how many leaps the player should have");
        }
    }

private:
    TimeTravels::ITimeTravelsSystem* _timeTravelsSystem = nullptr;
    std::string _itemId;
    int _amount = 0;
};

// Hides whichever menu is on top and waits until it has gone. It takes no words after its name.
class TxtCommandCloseTopMenu : public TxtCommandBase {
public:
    void Inject(Container& container) override { container.Fill(_uiSystem); }
    Routine Process() override;
    void Check(ITxtScriptCheck& check) const override { check.AtMost(1); }

private:
    UI::OstUISystem* _uiSystem = nullptr;
};

} // namespace

// The words after the command are, in order, kind, reward, cell, amount and name. They count by
// position, so one can be left out only together with all behind it.
void TxtCommandPickup::Parse(const std::string& line)
{
    _fields = GetParsedLine(line);
    if (_fields.size() > 1) {
        _pickup = ParseEnum(_fields[1], LetterCase::Ignore, ePickup::NONE);
    }
    if (_fields.size() > 2) {
        _rewardId = _fields[2];
    }
    if (_fields.size() > 3) {
        const Vec2 cell = ParseToVector2(_fields[3]);
        // The parsed numbers are floating point, and a plain cast would cut 2.9999 down to 2;
        // rounding first gives 3.
        _coordinates = {static_cast<int>(std::nearbyint(cell.x)), static_cast<int>(std::nearbyint(cell.y))};
    }
    if (_fields.size() > 4) {
        _amount = NeedNumber(_fields[4]);
    }
    if (_fields.size() > 5) {
        _name = _fields[5];
    }
}

Routine TxtCommandPickup::Process()
{
    // After a kill it may lie there already, and the player who could not take it would never go on.
    const Pickups::IPickupController* there = _pickupsSystem->Find(_coordinates);
    // Three cases: a pickup of the same kind is left as it is, one of another kind sends the new
    // one to the nearest free cell, and with no pickup there the given cell is used.
    if (!there || there->Model().Type != _pickup) {
        _pickupsSystem->CreatePickup(_pickup, _rewardId, _amount, there ? NearestFreeCell() : _coordinates,
                                     _name);
    }
    co_return;
}

bool TxtCommandPickup::IsFree(Vec2Int cell) const
{
    return !_pickupsSystem->Find(cell) && !_gridSystem->CurrentGrid()->Find(cell)->Model().IsOccupied();
}

// Goes through all cells of the grid and keeps the closest free one. If none is free, the given
// coordinates come back unchanged, so the result alone does not prove that the cell is free.
Vec2Int TxtCommandPickup::NearestFreeCell() const
{
    Vec2Int nearest = _coordinates;
    int least = std::numeric_limits<int>::max();
    for (const Grid::ICellController* cell : _gridSystem->CurrentGrid()->Cells()) {
        const Vec2Int way = cell->Model().Coordinates() - _coordinates;
        // The squared distance gives the same order as the true one and stays whole. From (2, 3),
        // the cell (4, 4) is 2*2 + 1*1 = 5 away and (2, 5) is 0 + 2*2 = 4, so the second wins.
        const int distance = way.x * way.x + way.y * way.y;
        // Of cells equally far away the first one stays, as only a smaller distance replaces it.
        // The distance is compared first, which spares the two lookups of IsFree for cells that
        // could not win.
        if (distance < least && IsFree(cell->Model().Coordinates())) {
            least = distance;
            nearest = cell->Model().Coordinates();
        }
    }
    return nearest;
}

void TxtCommandPickup::Check(ITxtScriptCheck& check) const
{
    // The command itself counts as a word, so this allows the five that Parse reads behind it.
    check.AtMost(6);
    if (_pickup == ePickup::NONE) {
        check.Complain("it needs the kind of the pickup");
    }
}

void TxtCommandPointerSwipe::Parse(const std::string& line)
{
    TxtCommandTargetable::Parse(line);
    const Words words = GetParsedLine(line);
    _targetTagFrom = NeedWord(words, 1);
    _targetTagTo = NeedWord(words, 2);
}

Routine TxtCommandPointerSwipe::Process()
{
    co_await AwaitTarget(_targetTagFrom);
    // Both searches leave their result in the same Target, so the first must be copied before the
    // second begins.
    _fromTaget = Target;
    co_await AwaitTarget(_targetTagTo);
    _toTaget = Target;
    // Only a cell can have an occupant. For any other target _obstacle stays unset and
    // IsDoneByOthers stays false.
    if (const auto* cell = _toTaget->Get<Grid::ICellView>()) {
        const std::string& occupant =
            _gridSystem->CurrentGrid()->Find(cell->GridPosition())->Model().OccupantId();
        // Remembered only if it is an active obstacle now. Any other occupant would look cleared
        // from the start, and the command would count as done before the player did anything.
        _obstacle = IsStanding(occupant) ? occupant : "";
    }
    _pointerService->SwipeToWorld(*_fromTaget, *_toTaget, Ask());
    const Until answer = Answer();
    co_await answer;
}

// An id that belongs to no obstacle gives false, just like an obstacle that is no longer active.
bool TxtCommandPointerSwipe::IsStanding(const std::string& obstacle) const
{
    const Obstacles::IObstacleController* found = _obstaclesSystem->Find(obstacle);
    return found && found->Model().IsActive();
}

bool TxtCommandPointerSwipe::IsMissingSomething() const
{
    // Until the second target is found, the inherited test speaks for the search. After that the
    // start of the swipe can still vanish or be switched off, and the hand would then begin at
    // nothing.
    return TxtCommandTargetable::IsMissingSomething() ||
           (_toTaget && !(_fromTaget && _fromTaget->IsActive()));
}

void TxtCommandPointerSwipe::Check(ITxtScriptCheck& check) const
{
    check.AtMost(3);
    check.NeedTarget(TargetName(_targetTagFrom));
    check.NeedTarget(TargetName(_targetTagTo));
    check.SetLeftOn("the pointer", true);
}

void TxtCommandGridCellDropLock::Parse(const std::string& line)
{
    TxtCommandTargetable::Parse(line);
    const std::string word = NeedWord(GetParsedLine(line), 1);
    // The comparison is exact, so any other spelling is read as a cell. ScriptCheck::CheckCommand
    // warns of UNLOCK in small letters for this reason.
    _unlock = word == "UNLOCK";
    if (!_unlock) {
        _cellPosition = ParseToVector2(word);
    }
}

Routine TxtCommandGridCellDropLock::Process()
{
    if (_unlock) {
        _gridSystem->ClearLockedCell();
    } else {
        _gridSystem->SetLockedCell({static_cast<int>(_cellPosition.x), static_cast<int>(_cellPosition.y)});
    }
    co_return;
}

Routine TxtCommandMysteryBox::Process()
{
    // Without room nobody could ever touch it, and no other box would come.
    for (_isWaitingForRoom = true;
         !_mysteryBoxesSystem->HasMysteryBox() && !_gridUseCases->CanSpawnElement();) {
        co_await NextFrame{};
    }
    _isWaitingForRoom = false;
    for (const GameData::GameMysteryBoxStaticModel* kind : _repository->GetMysteryBoxesStaticModels()) {
        if (kind->id != _staticId) {
            continue;
        }
        // Asked again after the wait, because a box may have appeared in the meantime.
        if (_mysteryBoxesSystem->HasMysteryBox()) {
            _mysteryBoxesSystem->ResetMysteryBox(*kind);
        } else {
            _mysteryBoxesSystem->CreateMysteryBox(*kind);
        }
        // Only the first kind with this id counts. If no kind has it, the loop runs out and the
        // command ends without a box.
        break;
    }
    co_return;
}

Routine TxtCommandCloseTopMenu::Process()
{
    UI::MenuController* top = _uiSystem->TopMostMenu();
    if (!top ||
        top == _uiSystem->MainMenu()) { // the player may have closed it, and can't do without that one
        co_return;
    }
    const Sequence hiding = _uiSystem->HideMenu(*top);
    // The lambda holds its own copy of the sequence and is asked until the hiding has ended, so
    // the next command does not start while the menu is still moving.
    const Until isHidden{[hiding] { return !hiding.IsActive(); }};
    co_await isHidden;
}

Routine TxtCommandShopScroll::Process()
{
    auto* shop = _uiSystem->FindController<Shop::IShopMenu>("SHOP");
    // Without a shop menu or a section the command ends quietly instead of holding up the script.
    if (!shop || _fields.size() < 2) {
        co_return;
    }
    const Sequence scrolling = shop->ScrollToSection(_fields[1]);
    const Until hasScrolled{[scrolling] { return !scrolling.IsActive(); }};
    co_await hasScrolled;
}

void TxtCommandsSelectService::Inject(Container& container)
{
    container.Fill(_filteredInputModule);
}

// Leaves one clickable name and drops the extra ones of an earlier filter, which would otherwise
// still answer under the new one.
void TxtCommandsSelectService::Lock(const std::string& name)
{
    _filteredInputModule->clickableObject = name;
    _filteredInputModule->clickableWithoutCallbackObjects.clear();
}

void TxtCommandsSelectService::Announce(std::vector<std::string> names)
{
    _filteredInputModule->lessonObjects = std::move(names);
}

// Takes back Lock and Announce together, including the names that commands added to the list of
// extra clickable objects.
void TxtCommandsSelectService::Unlock()
{
    _filteredInputModule->Unlock();
    _filteredInputModule->clickableWithoutCallbackObjects.clear();
    _filteredInputModule->lessonObjects.clear();
}

void TxtCommandsCameraService::Inject(Container& container)
{
    container.Fill(_checkpointsUseCases, _gameElementsWidgetService, _ostCameraSystem, _playerInputSystem);
}

// Null is allowed and leaves the camera where it is.
void TxtCommandsCameraService::CenterOn(SceneObject* target)
{
    if (target) {
        _ostCameraSystem->LookAt(*target);
    }
}

// Camera and player controller are switched off as a pair, and Unlock has to switch on whatever is
// switched off here.
void TxtCommandsCameraService::Lock()
{
    _playerInputSystem->DisableCameraController();
    _playerInputSystem->DisablePlayerController(); // a long swipe would take the view to an apartment
}

void TxtCommandsCameraService::LockOnElement(SceneObject& target)
{
    _ostCameraSystem->LookAt(target);
    Lock();
}

// The view is put back first and the controllers come last, so input is not enabled before the
// steps that reset the camera have been called.
void TxtCommandsCameraService::Unlock()
{
    _gameElementsWidgetService->OnReturnButtonClicked(); // from an apartment that it may be at
    _ostCameraSystem->ResetCameraPosition();
    _checkpointsUseCases->LookAtWork();
    _playerInputSystem->EnableCameraController();
    _playerInputSystem->EnablePlayerController();
}

void TxtCommandsCameraService::ZoomTo(float zoom, float time)
{
    _ostCameraSystem->ZoomTo(zoom, time);
}

// The classes above are local to this source, so a new command can be reached from scripts only
// once it is added here. The text is the word that a script line begins with.
void AddGameCommands(TxtCommandList& list)
{
    list.Add<TxtCommandPickup>("PICKUP");
    list.Add<TxtCommandPointerSwipe>("POINT_SWIPE");
    list.Add<TxtCommandGridCellDropLock>("DROP_LOCK");
    list.Add<TxtCommandFilterAlso>("FILTER_ALSO");
    list.Add<TxtCommandMysteryBox>("MYSTERY_BOX");
    list.Add<TxtCommandAddTimeTraveler>("TIME_TRAVELER");
    list.Add<TxtCommandCloseTopMenu>("CLOSE_MENU");
    list.Add<TxtCommandShopScroll>("SHOP_SCROLL");
}

} // namespace Velmora::TextCommands
