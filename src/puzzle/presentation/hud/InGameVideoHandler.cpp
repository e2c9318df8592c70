/*
 * Passes a film's name and the callback for its end to the bound VideoPlayer.
 */
#include "puzzle/presentation/hud/InGameVideoHandler.h"
#include "engine/motion/VideoPlayer.h"

COMPONENT(InGameVideoHandler);

void InGameVideoHandler::Fields(FieldList& f)
{
    f("video", _video);
}

void InGameVideoHandler::Play(std::string_view inFileName, Callback<> onEnd)
{
    _video->Show(inFileName, std::move(onEnd));
}
