/*
 * Makes the menus that a player meets first: a main menu that can play a video advert, an empty
 * settings page and a list of a thousand levels. AddStartMenusTypes registers them, and they name
 * their fields, services and operations in Describe, Inject and Offer. The level menu owns the
 * level records and is itself the source of its list, which asks it for a count, a size and a row
 * by index. The row is filled from the record at that index, and touching it enters a scene
 * through the kernel.
 */
#include <fmt/format.h>

#include "engine/base/Container.h"
#include "engine/scene/Operations.h"
#include "engine/scene/Types.h"
#include "engine/ui/Label.h"
#include "engine/ui/RecycledList.h"
#include "kernel/scenes/Kernel.h"
#include "monetization/adverts/AdvertsPorts.h"
#include "template/menus/MenusInstaller.h"
#include "template/menus/PlainMenu.h"
#include "ui/mvc/Controller.h"

namespace Velmora::BaseGame {
namespace {

/// From here the player gets everywhere.
class MainMenu : public PlainMenu {
public:
    void Inject(Container& container) override
    {
        PlainMenu::Inject(container);
        container.Fill(_videoAdSystem);
    }
    void Offer(Operations& operations) override
    {
        operations("OnVideoAdsButtonClick", this, &MainMenu::OnVideoAdsButtonClick);
    }

private:
    void OnVideoAdsButtonClick() { _videoAdSystem->ShowVideo("MAIN_MENU", {}); }

    Adverts::IVideoAdSystem* _videoAdSystem = nullptr;
};

/// An empty page, for whatever a game lets its players set.
class SettingsMenu : public PlainMenu {};

/// A level that can be chosen.
struct LevelData : Mvc::IModel {
    const std::string& Id() const override { return id; }
    void SetId(std::string newId) override { id = std::move(newId); }

    std::string id;
    std::string text;
};

/// A row of the list of levels. Whichever is touched, the same scene is entered.
class LevelCellView : public Mvc::View<LevelData>, public CellView {
public:
    void Describe(Fields& fields) override { fields.Required("text", text); }
    void Inject(Container& container) override { container.Fill(_kernel); }
    void Offer(Operations& operations) override
    {
        operations("OnCellViewClick", this, &LevelCellView::OnCellViewClick);
    }
    // The menu goes over its buttons before it first fills the list, so a row made for the list
    // initializes its own button.
    void OnFirstUpdate() override { Object().Get<Older::ButtonBase>()->Initialize(); }

private:
    static constexpr int gameScene = 2;

    // Without a model the text is emptied, so nothing of an earlier level stays in the row.
    void Show(LevelData* model) override { text->SetText(model ? model->text : ""); }
    void OnCellViewClick() { _kernel->EnterScene(gameScene); }

    Ref<Label> text;
    Kernel* _kernel = nullptr;
};

/// A thousand levels to choose from.
class LevelMenu : public PlainMenu, public ICellSource {
public:
    void Describe(Fields& fields) override
    {
        PlainMenu::Describe(fields);
        fields.Required("scroller", scroller).Required("levelCellTemplate", levelCellTemplate);
    }

    std::int32_t GetNumberOfCells(RecycledList&) override
    {
        return static_cast<std::int32_t>(_levels.size());
    }
    float GetCellViewSize(RecycledList&) override { return 100; }
    void GetCellView(RecycledList& list, std::int32_t dataIndex, std::int32_t) override
    {
        // The row is given the address of this record, which holds only as long as _levels isn't
        // resized.
        LevelData& level = _levels[static_cast<std::size_t>(dataIndex)];
        LevelCellView& row = list.TakeCell(*levelCellTemplate);
        row.Object().SetName(level.text);
        row.UpdateView(&level);
    }

private:
    void InitializeInternal() override
    {
        PlainMenu::InitializeInternal();
        // The records are made once. A later initialization goes over the buttons again but leaves
        // the levels and the list as they are.
        if (!_levels.empty()) {
            return;
        }
        _levels.resize(1000);
        for (std::size_t i = 0; i < _levels.size(); ++i) {
            // Counts from zero, so the rows read Level 0 to Level 999. The ids stay empty.
            _levels[i].text = fmt::format("Level {}", i);
        }
        // The records are made and the source is set before the reload, since the list gets its
        // count and its rows from this menu.
        scroller->SetSource(*this);
        scroller->ReloadData();
    }

    Ref<RecycledList> scroller;
    Ref<LevelCellView> levelCellTemplate;
    std::vector<LevelData> _levels;
};

} // namespace

void AddStartMenusTypes(Types& types)
{
    types.Add<LevelCellView, LevelMenu, MainMenu, SettingsMenu>();
}

} // namespace Velmora::BaseGame
