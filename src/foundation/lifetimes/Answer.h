#pragma once
#include "base/Callback.h"
#include "engine/Routine.h"

/// Gives out the callbacks of a question, and waits for one of them. Who answers is free to forget it: when
/// all callbacks are gone without a word, that is a no.
///
///     Answer loaded;
///     SoundManager::Instance().Reset(loaded.YesOrNo());
///     if (co_await loaded) …
///
/// A suspended step holds it, or its component. Those of a scene that is being left hear nothing any more.
class Answer : public Tracked {
    struct Question {
        std::optional<bool> isYes;
    };

public:
    /// Takes whatever the callback brings for a yes, or for a no.
    template <class... Args> Callback<Args...> Yes()
    {
        return {this, [question = Asked()](Args...) { question->isYes = true; }};
    }
    /// Does something with it first.
    template <class... Args, class F> Callback<Args...> Yes(F inTake)
    {
        return {this, [question = Asked(), take = std::move(inTake)](Args... inArgs) {
                    take(std::forward<Args>(inArgs)...);
                    question->isYes = true;
                }};
    }
    template <class... Args> Callback<Args...> No()
    {
        return {this, [question = Asked()](Args...) { question->isYes = false; }};
    }
    Callback<bool> YesOrNo()
    {
        return {this, [question = Asked()](bool inIsYes) { question->isYes = inIsYes; }};
    }

    struct Awaited : Wait {
        std::shared_ptr<Question> question;
        bool await_ready() const;
        void await_suspend(Routine::Handle inCaller)
        {
            Begin(
                inCaller, [](void* inWait) { return static_cast<Awaited*>(inWait)->await_ready(); }, this);
        }
        bool await_resume() const { return question && question->isYes.value_or(false); }
    };
    /// From here on the next callback belongs to another question.
    Awaited operator co_await() { return {{}, std::exchange(_question, nullptr)}; }

private:
    const std::shared_ptr<Question>& Asked();

    std::shared_ptr<Question> _question;
};
