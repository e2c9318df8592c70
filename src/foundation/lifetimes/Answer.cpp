/*
 * Makes the shared question on first demand and decides whether a waiting coroutine may go on
 * without being suspended.
 */
#include "foundation/lifetimes/Answer.h"
#include "foundation/GameServices.h"

const std::shared_ptr<Answer::Question>& Answer::Asked()
{
    if (!_question)
        _question = std::make_shared<Question>();
    return _question;
}

bool Answer::Awaited::await_ready() const
{
    if (question && question->isYes)
        return true;
    // A count of 1 means that only this waiter still holds the question, so nobody is left to
    // answer. It then goes on, except while the scene is being left, when it stays suspended.
    const bool isForgotten = !question || question.use_count() == 1;
    return isForgotten && !Services.IsSceneBeingLeft();
}
