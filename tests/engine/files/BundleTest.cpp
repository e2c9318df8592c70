#include "base/HeardLog.h"
#include "engine/TestFrames.h"
#include "engine/files/BundledType.h"
#include "engine/files/Disk.h"
#include "engine/files/Loading.h"

namespace {
/// What a bundle of the tests is full of: a text with a name.
class Note {
public:
    static Asset<Note> Load(std::string_view) { return nullptr; }
    explicit Note(std::string_view inText) : text(inText) {}
    const std::string& Name() const { return text; }
    const std::string& Path() const { return text; }
    const std::string text;
};
/// Stands in a file with others: one word each.
class Word : public Note {
public:
    using Note::Note;
};

const BundledType NOTES(".note", [](const BundledFile& inFile) { return Asset<Note>::Make(inFile.bytes); });
const BundledType WORDS(".words", [](const BundledFile& inFile) {
    std::vector<Asset<Word>> words;
    for (const std::string& word : Text::Split(inFile.bytes, ' '))
        words.push_back(Asset<Word>::Make(word));
    return words;
});

class NoteHolder : public Component {
public:
    void Fields(FieldList& f) override { f("note", note); }
    Asset<Note> note;
};
COMPONENT(NoteHolder);

const std::pair<std::string, std::string> FILES[] = {
    {"letters/First.note", "dear bear"},
    {"letters/second.note", ""},
    {"things.words", "tree well"},
    {"tree.xml", R"(<object name="Tree"><NoteHolder note="first"/></object>)"},
    {"garden.xml", R"(<object name="Garden"><template path="Prefabs/tree"/></object>)"},
};

class Bundles : public TestFrames {
protected:
    const std::string bytes = Bundle::Pack(FILES);
    HeardLog log;
};
} // namespace

TEST_F(Bundles, GiveTheirAssetsByTypeAndName)
{
    const auto bundle = Bundle::OfBytes(bytes, "world.bundle");
    ASSERT_TRUE(bundle);
    const auto first = bundle->Get<Note>("first");
    EXPECT_EQ(first->text, "dear bear");
    EXPECT_EQ(bundle->Get<Note>("first"), first) << "read once, shared by all";
    EXPECT_EQ(bundle->Get<Word>("well")->text, "well");
    EXPECT_FALSE(bundle->Get<Note>("well"));
    EXPECT_FALSE(bundle->Get<Note>("third"));
    EXPECT_EQ(bundle->All("Word").size(), 2u);
    EXPECT_EQ(bundle->All().size(), 6u);
    EXPECT_EQ(log.Lines().size(), 0u);
}

TEST_F(Bundles, TheirTemplatesFindWhatLiesBesideThem)
{
    const auto garden = Bundle::OfBytes(bytes, "world.bundle")->Get<SceneObject>("garden");
    ASSERT_TRUE(garden) << testing::PrintToString(log.Lines());
    const auto holder = garden->Copy(object).GetComponentBelow<NoteHolder>();
    EXPECT_EQ(holder->note->text, "dear bear");
}

TEST_F(Bundles, OpenOverFrames)
{
    const std::string file = Disk::CacheFolder() + "/world.bundle";
    ASSERT_TRUE(Disk::Write(file, bytes));
    auto opening = Bundle::OpenOverFrames(file), missing = Bundle::OpenOverFrames(file + "?");
    EXPECT_FALSE(opening.IsDone());
    FrameLoop::Step();
    ASSERT_TRUE(opening.IsDone());
    EXPECT_TRUE(opening.Result()->Get<Note>("second"));
    EXPECT_FALSE(missing.Result());

    Clock::FixDelta(0);
    auto again = Bundle::OpenOverFrames(file);
    Bundle::OpenOverFrames(file);
    while (!again.IsDone())
        FrameLoop::Step();
    EXPECT_TRUE(again.Result());
    EXPECT_EQ(log.Lines().size(), 0u);
}

TEST_F(Bundles, DamagedOnesGiveOneLineAndNothing)
{
    const auto expectRefused = [&](std::string inBytes) {
        log.Forget();
        EXPECT_FALSE(Bundle::OfBytes(inBytes, "world.bundle")) << inBytes;
        ASSERT_EQ(log.Lines().size(), 1u);
        EXPECT_TRUE(log.Lines()[0].starts_with("world.bundle"));
    };
    for (size_t i = 0; i < bytes.size(); ++i) {
        expectRefused(bytes.substr(0, i));
        std::string flipped = bytes;
        flipped[i] ^= 1 << i % 8;
        expectRefused(flipped);
    }
    expectRefused("<html>AccessDenied</html>");
    // The sum is right, but the directory promises more than there is.
    const std::pair<std::string, std::string> liar[] = {{"a.note\n99 b.note", "text"}};
    expectRefused(Bundle::Pack(liar));
}
