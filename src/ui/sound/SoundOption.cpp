/*
 * Builds the options of sounds from the table, from the top down: a group starts with the present
 * values of the options it is given, and each of its clips with those of the group. The setters
 * clamp what the table says.
 */
#include "ui/sound/SoundOption.h"

template <> struct EnumNames<ESoundMethod> {
    static constexpr std::pair<std::string_view, ESoundMethod> NAMES[] = {
        {"unique", ESoundMethod::UNIQUE},
        {"overwrite", ESoundMethod::OVERWRITE},
        {"overlay", ESoundMethod::OVERLAY}};
};

SoundOption::SoundOption(const Json& inTable, std::string_view inId, const SoundOption& inInherited)
    : _id(inId), _now(inInherited._now)
{
    for (const auto& [word, method] : EnumNames<ESoundMethod>::NAMES)
        if (inTable["method"].Text() == word)
            SetMethod(method);
    if (inTable.Has("volume"))
        SetVolume(inTable["volume"].Float());
    if (inTable.Has("pan"))
        SetPan(inTable["pan"].Float());
    if (inTable.Has("pitch"))
        SetPitch(inTable["pitch"].Float());
    if (inTable.Has("loop"))
        SetLoop(inTable["loop"].Bool());
    // Taken last, so SetDefault returns to the inherited and clamped values: a volume of 1.5 in
    // the table comes back as 1.
    _default = _now;
}

SoundGroup::SoundGroup(const Json& inTable, std::string_view inId, const SoundOption& inMaster)
    : SoundOption(inTable, inId, inMaster), localDirPath(inTable["local_dir_path"].Text()),
      url(inTable["url"].Text()), sync(!inTable.Has("sync") || inTable["sync"].Bool()),
      local(!inTable.Has("local") || inTable["local"].Bool())
{
    for (const auto& [id, clip] : inTable["clip_set"].Members())
        clipDic.try_emplace(id, clip, id, *this);
}
