/*
 * Lists the player's buildings and turns button presses into calls on the building system, whose
 * answers it writes to a label. A click on a row passes that row's building to the menu, which
 * keeps it as the selection; apart from the two create buttons, the buttons work on this
 * selection. While enabled, the menu also looks for builds that are due in each update and
 * finishes them, and the events dispatcher is disabled for that time. InitializeInternal has to
 * fill the list and the drop-down before they can be used.
 */
#include <fmt/format.h>

#include "data/tables/OstGameStaticModel.h"
#include "engine/base/Container.h"
#include "engine/scene/Operations.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Types.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Label.h"
#include "engine/ui/RecycledList.h"
#include "server/profile/UserController.h"
#include "server/settings/ErrorCodes.h"
#include "template/buildings/BuildingSystem.h"
#include "template/buildings/BuildingsEventsDispatcher.h"
#include "template/menus/MenusInstaller.h"
#include "template/menus/PlainMenu.h"

namespace Velmora::BaseGame {
namespace {

using Buildings::Building;
using Buildings::BuildingSystem;
using Server::ErrorCodes;
using BuildingPointer = std::shared_ptr<Building>;

/// A row of the list of buildings.
class BuildingCellView : public Component, public CellView {
public:
    void SetData(BuildingPointer building)
    {
        _building = std::move(building);
        // Read from the member, because the parameter is empty after the move.
        text->SetText("Building " + _building->Id());
    }
    void SetCallback(Callback<void(const BuildingPointer&)> onSelected)
    {
        _onSelected = std::move(onSelected);
    }
    void OnCellViewClick() { _onSelected(_building); }

    void Describe(Fields& fields) override { fields.Required("text", text); }
    void Offer(Operations& operations) override
    {
        operations("OnCellViewClick", this, &BuildingCellView::OnCellViewClick);
    }
    void OnFirstUpdate() override { Object().Get<Older::ButtonBase>()->Initialize(); }
    // A row that has been disabled needs SetCallback again before it can report clicks;
    // GetCellView does that whenever it fills a row.
    void OnDisabled() override { _onSelected = {}; }

private:
    Ref<Label> text;
    BuildingPointer _building;
    Callback<void(const BuildingPointer&)> _onSelected;
};

/// Lets the player create buildings, raise them and take out what they make. What is due is finished by it as
/// long as it is there.
class CityBuildingMenu : public PlainMenu, public ICellSource {
public:
    void Describe(Fields& fields) override;
    void Inject(Container& container) override;
    void Offer(Operations& operations) override;
    void OnEnabled() override { _dispatcher->Disable(); }
    void OnDisabled() override { _dispatcher->Enable(); }
    void OnUpdate(float deltaTime) override;

    // GetCellView uses the list's index on this same vector without a check, so the list has to be
    // reloaded when the number of buildings changes, as Create and OnCancelButtonClick do.
    std::int32_t GetNumberOfCells(RecycledList&) override
    {
        return static_cast<std::int32_t>(_buildingSystem->buildings.size());
    }
    float GetCellViewSize(RecycledList&) override { return 200; }
    void GetCellView(RecycledList& list, std::int32_t dataIndex, std::int32_t cellIndex) override;

    void SetSelectedBuilding(const BuildingPointer& building)
    {
        _selected = building;
        RefreshStats();
    }

private:
    using Deed = std::int32_t (BuildingSystem::*)(const std::string& id, const std::string& templateId,
                                                  bool spendResources);

    void InitializeInternal() override;

    // Both create buttons share Create and differ in the member function they pass, which must
    // have the signature given by Deed.
    void OnCreateButtonClick() { Create(&BuildingSystem::Create); }
    void OnCreateInstantlyButtonClick() { Create(&BuildingSystem::CreateInstantly); }
    void OnBuildButtonClick();
    void OnBuildInstantlyButtonClick();
    void OnCancelButtonClick();
    void OnFinishBuildInstantlyButtonClick();
    void OnCollectResourcesButtonClick();
    void OnBoostProductionButtonClick();
    void Create(Deed create);
    /// Says so when no building is selected.
    bool HasSelection();
    void ShowOutcome(std::int32_t code);
    void FinishBuild(const Building& building);
    void ShowTimes();

    void RefreshResources();
    void RefreshStats();
    void RefreshResultLabel(std::int32_t code);

    Ref<RecycledList> buildingsScroller;
    Ref<BuildingCellView> buildingCellTemplate;
    Ref<Dropdown> templateIdDropdown;
    Ref<Label> timeLeftLabel;
    Ref<Label> statsLabel;
    Ref<Label> resultLabel;
    Ref<Label> resourcesLabel;

    BuildingSystem* _buildingSystem = nullptr;
    Buildings::BuildingsEventsDispatcher* _dispatcher = nullptr;
    GameData::OstGameStaticModel* _gameStaticModel = nullptr;
    Server::UserController* _userController = nullptr;
    // Null when nothing is selected. Ownership is shared, so the object stays valid here even
    // after the system has dropped it from its list.
    BuildingPointer _selected;
};

void CityBuildingMenu::Describe(Fields& fields)
{
    PlainMenu::Describe(fields);
    fields.Required("buildingsScroller", buildingsScroller);
    fields.Required("buildingCellTemplate", buildingCellTemplate);
    fields.Required("templateIdDropdown", templateIdDropdown).Required("timeLeftLabel", timeLeftLabel);
    fields.Required("statsLabel", statsLabel).Required("resultLabel", resultLabel);
    fields.Required("resourcesLabel", resourcesLabel);
}

void CityBuildingMenu::Inject(Container& container)
{
    PlainMenu::Inject(container);
    container.Fill(_buildingSystem, _dispatcher, _gameStaticModel, _userController);
}

void CityBuildingMenu::Offer(Operations& operations)
{
    using City = CityBuildingMenu;
    operations("OnCreateButtonClick", this, &City::OnCreateButtonClick);
    operations("OnCreateInstantlyButtonClick", this, &City::OnCreateInstantlyButtonClick);
    operations("OnBuildButtonClick", this, &City::OnBuildButtonClick);
    operations("OnBuildInstantlyButtonClick", this, &City::OnBuildInstantlyButtonClick);
    operations("OnCancelButtonClick", this, &City::OnCancelButtonClick);
    operations("OnFinishBuildInstantlyButtonClick", this, &City::OnFinishBuildInstantlyButtonClick);
    operations("OnCollectResourcesButtonClick", this, &City::OnCollectResourcesButtonClick);
    operations("OnBoostProductionButtonClick", this, &City::OnBoostProductionButtonClick);
}

void CityBuildingMenu::InitializeInternal()
{
    PlainMenu::InitializeInternal();
    buildingsScroller->SetSource(*this);
    _selected = nullptr;
    _buildingSystem->Init();
    std::vector<std::string> templates;
    for (const auto& [id, definition] : _gameStaticModel->buildings) {
        // The options are the bare template ids, so Create can pass the selected text on as a
        // template id.
        templates.push_back(id);
    }
    templateIdDropdown->SetOptions(std::move(templates));
    // Comes after Init, so that the rows show what the system holds once it is initialised.
    buildingsScroller->ReloadData();
    timeLeftLabel->SetText("");
    resultLabel->SetText("");
    RefreshStats();
    RefreshResources();
}

void CityBuildingMenu::GetCellView(RecycledList& list, std::int32_t dataIndex, std::int32_t)
{
    BuildingCellView& row = list.TakeCell(*buildingCellTemplate);
    row.Object().SetName(fmt::format("Cell {}", dataIndex));
    row.SetData(_buildingSystem->buildings[static_cast<std::size_t>(dataIndex)]);
    row.SetCallback({this, [this](const BuildingPointer& building) { SetSelectedBuilding(building); }});
}

// ---- each frame

void CityBuildingMenu::OnUpdate(float)
{
    // Comes before the completion checks and ShowTimes, so that they work with the updated time.
    _buildingSystem->UpdateTime();
    // Walks a copy: finishing a build may change the system's list, which must not disturb the
    // loop, and the copied pointers keep the buildings alive until it ends.
    for (const BuildingPointer& building : std::vector(_buildingSystem->buildings)) {
        // A build that is not yet due fails this condition as a whole, so its boost is still
        // looked at below. A building finished in this pass has to wait for the next update for
        // that.
        if (building->IsBuilding() && _buildingSystem->CheckBuildCompletion(building->Id())) {
            FinishBuild(*building);
        } else if (building->IsBoosted()) {
            _buildingSystem->UpdateBoostState(building->Id());
        }
    }
    ShowTimes();
}

void CityBuildingMenu::ShowTimes()
{
    if (!_selected) {
        timeLeftLabel->SetText("NO BUILDING SELECTED");
        return;
    }
    const std::string& id = _selected->Id();
    // The time belongs to the level being built, one above the present one: a building at level 2
    // asks for the time of level 3.
    const std::int32_t build = _selected->IsBuilding()
                                   ? _buildingSystem->CalculateBuildRemainingTime(id, _selected->Level() + 1)
                                   : 0;
    const std::int32_t boost = _selected->IsBoosted() ? _buildingSystem->CalculateRemainingBoostTime(id) : 0;
    timeLeftLabel->SetText(fmt::format("BUILD TIME LEFT: {}s, BOOST TIME LEFT: {}s", build, boost));
}

// Writes the outcome for whichever building was due, so the result label can change without a
// click. Comparing addresses is enough to recognise the selection, because the system's list and
// the menu share the same building objects.
void CityBuildingMenu::FinishBuild(const Building& building)
{
    RefreshResultLabel(_buildingSystem->FinishBuild(building.Id(), true));
    if (&building == _selected.get()) {
        RefreshStats();
    }
}

// ---- buttons

void CityBuildingMenu::Create(Deed create)
{
    const std::string templateId = templateIdDropdown->SelectedText();
    const std::string id = _buildingSystem->GetNewBuildingId(templateId);
    // The chosen member function is called with a fresh id and told to spend resources. The
    // selection is left alone, so the stats go on describing the building selected before.
    ShowOutcome((_buildingSystem->*create)(id, templateId, true));
    buildingsScroller->ReloadData();
}

// Guards the buttons that dereference the selection; when it answers false they do nothing more.
bool CityBuildingMenu::HasSelection()
{
    if (!_selected) {
        resultLabel->SetText("ERROR: NO BUILDING SELECTED");
    }
    return _selected != nullptr;
}

// An error code changes the result label and nothing else. Resources and stats are redrawn after a
// success, since the deed may have altered both.
void CityBuildingMenu::ShowOutcome(std::int32_t code)
{
    RefreshResultLabel(code);
    if (code == ErrorCodes::BuildingsNone) {
        RefreshResources();
        RefreshStats();
    }
}

void CityBuildingMenu::OnBuildButtonClick()
{
    if (HasSelection()) {
        // Takes the present level, unlike the remaining time in ShowTimes, which is asked for the
        // level above it.
        ShowOutcome(_buildingSystem->Build(_selected->Id(), _selected->Level(), true));
    }
}

void CityBuildingMenu::OnBuildInstantlyButtonClick()
{
    if (HasSelection()) {
        ShowOutcome(_buildingSystem->BuildInstantly(_selected->Id(), _selected->Level(), true));
    }
}

void CityBuildingMenu::OnCancelButtonClick()
{
    if (!HasSelection()) {
        return;
    }
    const std::int32_t code = _buildingSystem->CancelBuild(_selected->Id());
    // The level is read after the cancel, which is possible because the menu still holds the
    // building. A level of -1 clears the selection and reloads the list; at level 0 or above the
    // building stays selected.
    if (code == ErrorCodes::BuildingsNone && _selected->Level() < 0) {
        _selected = nullptr; // it never stood, and is gone
        buildingsScroller->ReloadData();
    }
    // Comes after the selection is cleared, so that RefreshStats reports that nothing is selected
    // rather than describing the building that is gone.
    ShowOutcome(code);
}

void CityBuildingMenu::OnFinishBuildInstantlyButtonClick()
{
    if (HasSelection()) {
        ShowOutcome(_buildingSystem->FinishBuildInstantly(_selected->Id(), true));
    }
}

void CityBuildingMenu::OnBoostProductionButtonClick()
{
    if (HasSelection()) {
        ShowOutcome(_buildingSystem->BoostProduction(_selected->Id()));
    }
}

void CityBuildingMenu::OnCollectResourcesButtonClick()
{
    if (HasSelection()) {
        // This call answers an amount instead of a code, so ShowOutcome cannot be used: it would
        // read the amount as a code.
        const std::int32_t amount = _buildingSystem->CollectResources(_selected->Id());
        resultLabel->SetText(fmt::format("SUCCESS, resources collected: {}, resource id: {}", amount,
                                         _selected->GetResourceProduced(_selected->Level())));
        RefreshResources();
    }
}

// ---- labels

void CityBuildingMenu::RefreshResources()
{
    std::string text;
    for (const auto& [id, definition] : _gameStaticModel->resources) {
        // The separator is left out while the text is still empty, so two resources give "a: 5, b:
        // 3".
        text += fmt::format("{}{}: {}", text.empty() ? "" : ", ", id, _userController->GetResourceAmount(id));
    }
    resourcesLabel->SetText(text);
}

// Unlike the time label, this one is not rewritten in every update, so it has to be called
// whenever the selection or its level changes.
void CityBuildingMenu::RefreshStats()
{
    statsLabel->SetText(_selected ? fmt::format("{}, template: {}, level: {}", _selected->Id(),
                                                _selected->TemplateId(), _selected->Level())
                                  : "NO BUILDING SELECTED");
}

void CityBuildingMenu::RefreshResultLabel(std::int32_t code)
{
    resultLabel->SetText(code == ErrorCodes::BuildingsNone ? "SUCCESS" : fmt::format("ERROR: {}", code));
}

} // namespace

void AddCityBuildingMenuTypes(Types& types)
{
    types.Add<BuildingCellView, CityBuildingMenu>();
}

} // namespace Velmora::BaseGame
