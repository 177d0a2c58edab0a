/*
 * Holds the components of the sample pages and registers them together with the types of the other
 * samples. A SamplePage trades places with the list menu, and WidgetStage gives life to widgets
 * that no menu ticks. The rest are self-contained pieces: tabs with pictures, a spoken line, a
 * counting popup and a row of pictures to swipe. Several offer their actions by name, so what sets
 * them off is decided outside this code.
 */
#include <fmt/format.h>

#include <cmath>

#include "debug/samples/Samples.h"
#include "debug/samples/SamplesParts.h"
#include "engine/scene/Installer.h"
#include "engine/scene/Operations.h"
#include "engine/scene/Types.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/PointerEvent.h"
#include "ui/framework/InfoPopupWidget.h"
#include "ui/framework/Paginator.h"
#include "ui/older/ButtonBase.h"
#include "ui/older/Menu.h"
#include "ui/older/TabButtonsGroup.h"
#include "ui/shell/SoundService.h"

namespace Velmora::Samples {
namespace {

/// A piece at work. Opened from the list, which is the first object beside it, and led back to it.
class SamplePage : public Component {
public:
    void Describe(Fields& fields) override { fields.Required("_backButton", _backButton)("_world", _world); }
    void Offer(Operations& operations) override { operations("Open", this, &SamplePage::Open); }
    void OnCreated() override
    {
        _backButton->onClick.Add({this, &SamplePage::Close});
        // The world is an optional field, and without one the loop runs over an empty list.
        // Buttons in it are initialized here because they stand outside the menus.
        for (Older::ButtonBase* button :
             _world ? _world->GetAllBelow<Older::ButtonBase>() : std::vector<Older::ButtonBase*>()) {
            button->Initialize();
        }
    }

private:
    void Open() { Show(true); }
    void Close() { Show(false); }
    void Show(bool isOpen)
    {
        if (_world) {
            _world->SetActive(isOpen);
        }
        Object().SetActive(isOpen);
        // The list is found by its position alone: it must be the first child of this page's
        // parent and carry a Menu. Reordering the siblings would break the way in and the way
        // back.
        Older::Menu& list = *Object().Parent()->Child(0).Get<Older::Menu>();
        // Runs on every opening and closing, so the list has to bear being initialized repeatedly.
        list.Initialize();
        // A list that is still moving is put straight into its new state, so that no second
        // animation starts on top of the first. From rest it moves as usual.
        if (list.IsTransitioning()) {
            isOpen ? list.HideInstantly() : list.ShowInstantly();
        } else {
            isOpen ? list.Hide() : list.Show();
        }
    }

    Ref<Button> _backButton;
    /// What the page shows behind the menus.
    Ref<SceneObject> _world;
};

/// Drives widgets that belong to no menu.
class WidgetStage : public Component {
public:
    void Describe(Fields& fields) override { fields("_widgets", _widgets); }
    // Collects the widgets through this component's described fields, which is why _widgets is
    // read nowhere else here. From then on _owned ticks them, and it disposes of them when the
    // stage is destroyed.
    void OnFirstUpdate() override { _owned.AddFields(*this); }
    void OnUpdate(float deltaTime) override { _owned.Tick(deltaTime); }
    void OnDestroyed() override { _owned.Dispose(); }

private:
    std::vector<Ref<UI::BaseWidget>> _widgets;
    UI::OwnedWidgets _owned;
};

/// Lets the menus' own buttons click in this scene.
class MenuSoundsInstaller : public Installer {
public:
    void InstallBindings(Container& container) override
    {
        container.Single<UI::SoundService, UI::ISoundService>();
    }
};

/// Shows the picture whose tab is selected.
class TabbedPictures : public Component {
public:
    void Describe(Fields& fields) override
    {
        fields.Required("_tabs", _tabs).Required("_pictures", _pictures);
    }
    void OnFirstUpdate() override
    {
        // The listener goes in before Initialize, so that a selection made while the tabs are
        // being set up still reaches ShowPicture.
        _tabs->onTabSelected.Add({this, &TabbedPictures::ShowPicture});
        _tabs->Initialize();
    }

private:
    void ShowPicture(int selected)
    {
        // Every picture is set, not just the old and the new one, so at most one stays active
        // whatever was on before. An index outside the range turns them all off.
        for (int i = 0; i < static_cast<int>(_pictures.size()); ++i) {
            _pictures[static_cast<std::size_t>(i)]->SetActive(i == selected);
        }
    }

    Ref<Older::TabButtonsGroup> _tabs;
    std::vector<Ref<SceneObject>> _pictures;
};

/// Says a word when it is told to.
class SayWords : public Component {
public:
    void Describe(Fields& fields) override { fields.Required("_label", _label)("_words", _words); }
    void Offer(Operations& operations) override { operations("Say", this, &SayWords::Say); }

private:
    void Say() { _label->SetText(_words); }

    Ref<Label> _label;
    std::string _words;
};

/// A popup that greets, and counts how often it came.
class GreetingPopup : public UI::InfoPopupWidget<int> {
public:
    void Describe(Fields& fields) override
    {
        InfoPopupWidget::Describe(fields);
        fields.Required("_text", _text).Required("_speaker", _speaker);
    }
    void Offer(Operations& operations) override
    {
        operations("Greet", this, &GreetingPopup::Greet)("Leave", this, &GreetingPopup::Leave);
        operations("LeaveAtOnce", this, &GreetingPopup::LeaveAtOnce);
    }

private:
    void Greet() { Show(*_speaker); }
    void Leave() { Hide(); }
    void LeaveAtOnce() { HideInstantly(); }
    // Counts up before each show, and the new number reaches the label through SetDataInternal.
    // With 0 in the model, the next show says "Hello no. 1!".
    void PreShow() override { SetData(Model() + 1); }
    void SetDataInternal() override { _text->SetText(fmt::format("Hello no. {}!", Model())); }

    Ref<Label> _text;
    Ref<SceneObject> _speaker;
};

/// Pictures that a finger swipes round and round, with their dots.
class SwipedPictures : public UI::BaseWidget,
                       public IDragHandler,
                       public IEndDragHandler,
                       public UI::IPageIndicatorEventsListener {
public:
    void Describe(Fields& fields) override
    {
        fields.Required("_dots", _dots).Required("_pictures", _pictures);
    }
    void Offer(Operations& operations) override
    {
        operations("Next", this, &SwipedPictures::Next)("Previous", this, &SwipedPictures::Previous);
    }
    void OnDrag(PointerEvent& event) override
    {
        const RectTransform& rect = *Object().Rect();
        // Both ends of the movement are turned into local coordinates, so the way is in the same
        // units as the width. On a width of 400, a drag of 100 to the left gives -100 and moves
        // _place up by 0.25.
        const float way = rect.ToLocal(event.position).x - rect.ToLocal(event.position - event.movement).x;
        // A turn still running would keep overwriting the place that the finger sets.
        _turning->Kill();
        Turn(_place - way / rect.Size().x);
    }
    void OnEndDrag(PointerEvent&) override
    {
        constexpr float enough = 0.15f;
        // Measures how far the row was dragged from the selected page, by the shorter way round.
        // With five pictures, page 0 selected and _place at 4.8, Nearest gives 5 and the way is
        // -0.2, which is enough for Previous.
        const float way = _place - Nearest(_dots->SelectedPage()->Index());
        if (way > enough) {
            Next();
        } else if (way < -enough) {
            Previous();
        } else {
            // The selection does not change here, so no OnPageChanged will come to start the turn
            // back. After Next and Previous it is that call which turns the row.
            TurnTo(_dots->SelectedPage()->Index());
        }
    }
    void OnPageChanged(int newPageIndex, std::optional<int>) override { TurnTo(newPageIndex); }

protected:
    void InitializeInternal() override
    {
        // The listener is set before the first selection, so that it can hear of it.
        _dots->SetListener(this);
        _dots->ResetSelectedPage();
        _dots->ShowPageIndicators(static_cast<int>(_pictures.size()));
        _dots->Select(0);
        // Lays the pictures out at once instead of leaving that to a tween.
        Turn(0);
    }

private:
    void Next() { _dots->SelectNextPage(); }
    void Previous() { _dots->SelectPrevPage(); }

    float Count() const { return static_cast<float>(_pictures.size()); }
    /// Where the page lies on the endless row, as seen from here.
    float Nearest(int page) const
    {
        const auto place = static_cast<float>(page);
        return place + Count() * std::round((_place - place) / Count());
    }
    void TurnTo(int page)
    {
        // Replaces any turn under way and starts from wherever the row is now. The target is
        // worked out once, at the call, so it does not shift while _place moves.
        _turning.Renew(GetTweens(), Previous::Kill)
            .Append(TweenTo(
                *this, [this] { return _place; }, [this](float place) { Turn(place); }, Nearest(page),
                0.25f));
    }
    void Turn(float place)
    {
        _place = place;
        for (std::size_t i = 0; i < _pictures.size(); ++i) {
            const float way = static_cast<float>(i) - _place;
            // Wraps the distance so that each picture sits at most half a round away on either
            // side. With five pictures and _place at 4, the first has a way of -4 and is seen at
            // 1, one width to the right.
            const float seen = way - Count() * std::round(way / Count());
            _pictures[i]->Rect()->SetAnchoredPosition({seen * Object().Rect()->Size().x, 0});
        }
    }

    Ref<UI::PaginatorWidget> _dots;
    std::vector<Ref<SceneObject>> _pictures;
    float _place = 0; // in pages; grows with each one to the right
    SequenceSlot _turning;
};

} // namespace

// The entry point for all the sample types: each helper adds those that are private to its own
// source, so a new group of samples needs its call here.
void AddSamplesTypes(Types& types)
{
    types.Add<SamplePage, WidgetStage, MenuSoundsInstaller, TabbedPictures, SayWords, GreetingPopup,
              SwipedPictures>();
    AddSmallSamplesTypes(types);
    AddExampleGachaTypes(types);
    AddExampleSalesTypes(types);
    AddExampleGameplayTypes(types);
}

} // namespace Velmora::Samples
