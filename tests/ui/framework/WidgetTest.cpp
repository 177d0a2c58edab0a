#include "engine/SceneObject.h"
#include "support/MenuTest.h"
#include "ui/framework/ModelWidget.h"

namespace Velmora::UI {
namespace {

class Source : public Component {
public:
    Event<> onChanged;
};

template <class MODEL>
class LoggedWidget : public ModelWidget<MODEL> {
public:
    void Heard() { calls += "heard "; }
    std::string calls;

protected:
    void InitializeInternal() override { calls += "initialize "; }
    void DisposeInternal() override { calls += "dispose "; }
    void SubscribeToEventsInternal(Subscriptions& on) override
    {
        calls += "subscribe ";
        on(Ref<Source>(this->Object().template Get<Source>()), &Source::onChanged,
           {this, &LoggedWidget::Heard});
    }
    void RefreshInternal() override { calls += "refresh "; }
};

class WidgetTest : public MenuTest {
protected:
    template <class T>
    T& Make()
    {
        SceneObject& object = Open(R"({ "name": "Top" })").AddObject("Widget");
        object.Add<Source>();
        return object.Add<T>();
    }
};

TEST_F(WidgetTest, AWidgetIsNeverSubscribedTwice)
{
    auto& widget = Make<LoggedWidget<int>>();
    Source& source = *widget.Object().Get<Source>();
    const auto take = [&] { return std::exchange(widget.calls, {}); };
    widget.Dispose();
    EXPECT_EQ(take(), "dispose ");
    widget.Initialize();
    widget.Tick(0.5f);
    widget.Initialize();
    EXPECT_EQ(take(), "initialize subscribe initialize subscribe ");
    EXPECT_EQ(widget.TimeElapsed(), 0);
    source.onChanged();
    EXPECT_EQ(take(), "heard ");
    widget.UnSubscribeToEvents();
    source.onChanged();
    widget.Dispose();
    widget.Dispose();
    EXPECT_EQ(take(), "dispose dispose ");
    widget.Initialize();
    source.onChanged();
    EXPECT_EQ(take(), "initialize subscribe heard ");
}

TEST_F(WidgetTest, OnlyAMissingModelIsNotShown)
{
    auto& numbered = Make<LoggedWidget<int>>();
    numbered.Refresh();
    EXPECT_EQ(numbered.calls, "refresh ");
    auto& pointed = Make<LoggedWidget<const int*>>();
    pointed.Refresh();
    EXPECT_EQ(pointed.calls, "");
    const int model = 0;
    pointed.SetData(&model);
    pointed.Refresh();
    EXPECT_EQ(pointed.calls, "refresh ");
}

} // namespace
} // namespace Velmora::UI
