/*
 * Runs the game or a small drawing program as a child process on an Xvfb display and watches it
 * from outside, through Xlib and the text of its log. SetUp starts the server and connects to it;
 * a test then forks a program, polls until a sign of progress appears and collects the exit
 * status. The data folder lives as long as the fixture, so a second Start within one test finds
 * the progress of the first.
 */
#include <fcntl.h>
#include <gtest/gtest.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <csignal>
#include <functional>
#include <string>
#include <thread>

#include "app/Game.h"
#include "engine/drawing/Painter.h"
#include "engine/drawing/Screen.h"
#include "engine/files/Files.h"
#include "support/TemporaryFolder.h"

// After all others: it defines words such as None and Status.
#include <X11/Xlib.h>
#include <X11/Xutil.h>

namespace Velmora {
namespace {

/// The game in a real window, as a process of its own, on a display that nobody sees.
class WindowTest : public testing::Test {
protected:
    void SetUp() override
    {
        // The game may replace its window while it is looked for, which would end all tests.
        XSetErrorHandler([](Display*, XErrorEvent*) { return 0; });
        // Where several start at once, a server may end after it has told its number.
        for (bool isStarted = StartServer(); isStarted && !_display;) {
            std::this_thread::sleep_for(std::chrono::milliseconds(50));
            // Zero means that the server still runs, so connecting is worth a try. Any other
            // answer means it is gone, and a new one is started, perhaps under another number.
            if (waitpid(_server, nullptr, WNOHANG) == 0) {
                _display = XOpenDisplay(_displayName.c_str());
            } else {
                isStarted = StartServer();
            }
        }
        if (!_display) {
            GTEST_SKIP() << "The game was not tried in a window: Xvfb did not start";
        }
    }
    void TearDown() override
    {
        // The connection goes before the server does: Xlib ends the whole process when it finds
        // its server dead.
        if (_display) {
            XCloseDisplay(_display);
        }
        for (const pid_t process : {_game, _server}) {
            // Zero stands for a process that was never started or is already collected. Passing it
            // to kill would hit the whole process group, the tests included.
            if (process > 0) {
                kill(process, SIGKILL);
                waitpid(process, nullptr, 0);
            }
        }
    }

    /// Until the building is to be seen.
    void Start()
    {
        // Without this a second Start would find the line of the first run and return before the
        // new building is there.
        std::filesystem::remove(_folder.Path() / "log.txt");
        Fork([this] { return Velmora::Run({"--data", _folder.Path().string()}); });
        WaitUntil([&] { return Log().find("Splash finished hid") != std::string::npos; }, "the building");
        WaitUntil([&] { return (_window = FindWindow()) != 0; }, "the window");
    }
    /// What this answers is how the process ends.
    void Fork(const std::function<int()>& program)
    {
        // The child gets a copy of the fixture and must never return into the test, so it leaves
        // by _exit, which runs no destructors or exit handlers of the tests.
        _game = fork();
        if (_game == 0) {
            signal(SIGHUP, SIG_DFL); // tests that run on without their terminal ignore it
            setenv("DISPLAY", _displayName.c_str(), 1);
            setenv("SDL_VIDEODRIVER", "x11", 1);
            setenv("SDL_AUDIODRIVER", "dummy", 1);
            _exit(program());
        }
    }
    int WaitForEnd()
    {
        int status = -1;
        // With WNOHANG the answer is 0 while the game runs and its process number once it has
        // ended. The raw status is 0 only for exit code 0 without a signal.
        WaitUntil([&] { return waitpid(_game, &status, WNOHANG) == _game; }, "the end");
        _game = 0;
        return status;
    }
    void CloseWindow()
    {
        // This is the message a window manager sends when the close button is pressed; here the
        // test sends it itself. With NoEventMask it goes to the client that created the window.
        XEvent event = {};
        event.xclient = {};
        event.xclient.type = ClientMessage;
        event.xclient.window = _window;
        event.xclient.message_type = XInternAtom(_display, "WM_PROTOCOLS", False);
        event.xclient.format = 32;
        event.xclient.data.l[0] = static_cast<long>(XInternAtom(_display, "WM_DELETE_WINDOW", False));
        XSendEvent(_display, _window, False, NoEventMask, &event);
        XFlush(_display);
    }
    void WaitUntil(const std::function<bool()>& condition, const char* what) const
    {
        bool hasCome = condition();
        for (int i = 0; i < 6000 && !hasCome; ++i) { // five minutes: a busy machine is no fault
            std::this_thread::sleep_for(std::chrono::milliseconds(50));
            hasCome = condition();
        }
        // A failed ASSERT leaves only this method. Callers go on unless they ask HasFatalFailure.
        ASSERT_TRUE(hasCome) << what << " did not come; the log says:\n" << Log();
    }
    // A log that is not there yet reads as empty, so waiting may begin before the game has written
    // anything.
    std::string Log() const { return ReadFile(_folder.Path() / "log.txt").value_or(""); }
    std::size_t Saves() const
    {
        std::size_t count = 0;
        const std::string log = Log(), line = "Saved save data to local";
        for (std::size_t at = log.find(line); at != std::string::npos; at = log.find(line, at + 1)) {
            ++count;
        }
        return count;
    }

    /// What stands there in the window.
    unsigned long PixelAt(int x, int y) const
    {
        // The window is looked up anew, because a forked program that draws for itself never sets
        // _window. If no image comes, the answer is a colour that no test expects.
        XImage* image = XGetImage(_display, FindWindow(), x, y, 1, 1, AllPlanes, ZPixmap);
        const unsigned long pixel = image ? XGetPixel(image, 0, 0) & 0xFFFFFF : 0x123456;
        if (image) {
            XDestroyImage(image);
        }
        return pixel;
    }

    Display* _display = nullptr;
    Window _window = 0;
    pid_t _game = 0;

private:
    bool StartServer()
    {
        int ends[2] = {};
        if (pipe2(ends, O_CLOEXEC) != 0) {
            return false;
        }
        posix_spawn_file_actions_t actions;
        posix_spawn_file_actions_init(&actions);
        posix_spawn_file_actions_adddup2(&actions, ends[1], 3);
        posix_spawn_file_actions_addopen(&actions, 2, "/dev/null", O_WRONLY, 0);
        // With -displayfd the server picks a free number and writes it to descriptor 3, which is
        // the end of the pipe duplicated above.
        const char* arguments[] = {"Xvfb", "-displayfd", "3", "-screen", "0", "800x640x24", nullptr};
        const int error =
            posix_spawnp(&_server, "Xvfb", &actions, nullptr, const_cast<char* const*>(arguments), environ);
        posix_spawn_file_actions_destroy(&actions);
        // While this end stayed open here, read would wait forever for a server that died without
        // writing.
        close(ends[1]);
        char number[16] = {};
        // One byte is held back so that the text stays terminated. An answer of "99" and a newline
        // becomes ":99", as stoi stops at the newline.
        const bool isThere = error == 0 && read(ends[0], number, sizeof number - 1) > 0;
        close(ends[0]);
        if (isThere) {
            _displayName = ":" + std::to_string(std::stoi(number));
        } else {
            _server = 0;
        }
        return isThere;
    }
    Window FindWindow() const
    {
        Window root = 0, parent = 0, *children = nullptr, found = 0;
        unsigned int count = 0;
        // Looks only at direct children of the root window. If several bear the name the last one
        // wins, and 0 means none.
        XQueryTree(_display, DefaultRootWindow(_display), &root, &parent, &children, &count);
        for (unsigned int i = 0; i < count; ++i) {
            char* name = nullptr;
            if (XFetchName(_display, children[i], &name) && name) {
                found = std::string(name) == "Velmora" ? children[i] : found;
                XFree(name);
            }
        }
        XFree(children);
        return found;
    }

    TemporaryFolder _folder;
    std::string _displayName;
    pid_t _server = 0;
};

TEST_F(WindowTest, ItShowsWhatChangedAndNothingBesideTheFrame)
{
    Fork([this] {
        _display = XOpenDisplay(nullptr); // the other one belongs to the tests
        Screen screen({{}, false, "Velmora"});
        Painter painter(screen);
        const auto draw = [&](float left) {
            painter.Begin({0, 0, 1, 1});
            painter.FillRect({{left, 100}, {50, 50}}, {1, 0, 0, 1});
            painter.End();
        };
        draw(0);
        const Vec2Int window = screen.Size();
        // The painter counts y from the bottom, X from the top. The square spans 100 to 150, so
        // its middle is 125 above the lower edge.
        const int middle = window.y - 125;
        draw(200);
        EXPECT_EQ(PixelAt(25, middle), 0x0000FFu) << "where it was";
        EXPECT_EQ(PixelAt(225, middle), 0xFF0000u);
        screen.Resize({window.x / 2, window.y});
        draw(0);
        draw(0);
        // The frame is now half as wide and centred. In a window of 400 it spans 100 to 300: 25
        // and 375 lie beside it, and 125 is the middle of the square.
        EXPECT_EQ(PixelAt(25, middle), 0u) << "beside the narrow frame";
        EXPECT_EQ(PixelAt(window.x / 4 + 25, middle), 0xFF0000u);
        EXPECT_EQ(PixelAt(window.x - 25, middle), 0u);
        // Failures recorded in the child stay in its memory; only the exit code carries them to
        // the test.
        return HasFailure() ? 1 : 0;
    });
    EXPECT_EQ(WaitForEnd(), 0);
}

TEST_F(WindowTest, ThePlayerResizesMinimisesComesBackClosesAndStartsAgain)
{
    Start();
    if (HasFatalFailure()) {
        return;
    }
    for (const int width : {700, 400, 790}) {
        XResizeWindow(_display, _window, static_cast<unsigned int>(width), 600);
        XFlush(_display);
        // The whole log is searched each time, so the widths must differ: a repeated one would be
        // found at once.
        const std::string size = "is (0, 0, " + std::to_string(width) + ", 600)";
        WaitUntil([&] { return Log().find(size) != std::string::npos; }, "the new size");
    }
    const std::size_t saves = Saves();
    XUnmapWindow(_display, _window);
    XFlush(_display);
    WaitUntil([&] { return Saves() > saves; }, "the save of whoever leaves");
    XMapWindow(_display, _window);
    CloseWindow();
    EXPECT_EQ(WaitForEnd(), 0);

    Start();
    EXPECT_EQ(Log().find("Local load failed"), std::string::npos) << "the progress is gone";
    // Death by this signal would give a status other than 0, so the game has to catch it and end
    // by itself.
    kill(_game, SIGHUP); // the terminal is closed
    EXPECT_EQ(WaitForEnd(), 0);
}

} // namespace
} // namespace Velmora
