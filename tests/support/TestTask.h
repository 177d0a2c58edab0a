#pragma once

#include <string>

#include "kernel/tasks/Task.h"

namespace Velmora {

/// A task that writes its name into a journal when it starts and completes, fails or hangs as its fields say.
class TestTask : public Task {
public:
    void Describe(Fields& fields) override
    {
        Task::Describe(fields);
        fields("frames", frames)("fails", fails)("hangs", hangs)("isOnce", isOnce);
    }
    void DoStart() override
    {
        journal += ToString() + " ";
        dontRunAgain = isOnce;
        if (fails) {
            throw std::runtime_error("no strength");
        }
        if (frames > 0) {
            StartRoutine(Work());
        } else if (!hangs) {
            Complete();
        }
    }

    static std::string TakeJournal() { return std::exchange(journal, {}); }

private:
    Routine Work()
    {
        for (int i = 0; i < frames; ++i) {
            SetProgress(static_cast<float>(i) / static_cast<float>(frames));
            co_await NextFrame{};
        }
        Complete();
    }

    static inline std::string journal;
    int frames = 0;
    bool fails = false;
    bool hangs = false;
    bool isOnce = false;
};

} // namespace Velmora
