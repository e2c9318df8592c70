#include "engine/interface/InputField.h"
#include "TestCanvas.h"
#include <SDL.h>

namespace {
class InputFieldTest : public TestCanvas {
protected:
    InputFieldTest()
    {
        SceneObject& element = Add("field", {0, 0, 200, 50});
        element.SetActive(false);
        SceneObject &label = Add("label", {-90, -20, 180, 40}, element),
                    &hint = Add("hint", {0, 0, 10, 10}, element);
        label.AddComponent<Label>();
        InputField& made = element.AddComponent<InputField>();
        ForEachField(made, [&](std::string_view inName, const FieldType& inType, void* inField) {
            if (inName == "label")
                inType.refer(inField, label.GetComponent<Label>().Get());
            if (inName == "placeholder")
                inType.refer(inField, &hint);
        });
        element.SetActive(true);
        placeholder = hint;
        field = made;
        field->Changed.Add(&made, [this](const std::string& inText) { told += "=" + inText; });
        field->Ended.Add(&made, [this](const std::string& inText) { told += "." + inText; });
    }
    ~InputFieldTest() override { field->EndEditing(); }

    void Type(std::string_view inText) { Input::Type(inText), FrameLoop::Step(); }
    void PressKey(EKey inKey) { Input::PressKey(inKey), FrameLoop::Step(); }
    std::string Told() { return std::exchange(told, ""); }
    const std::string& Shown() const
    {
        return field->sceneObject().Find("label")->GetComponent<Label>()->GetText();
    }

    Ref<InputField> field;
    Ref<SceneObject> placeholder;
    std::string told;
};
} // namespace

TEST_F(InputFieldTest, TypesWhereTheCaretStands)
{
    Type("lost");
    EXPECT_EQ(Told(), "") << "nobody has tapped it yet";
    Tap({10, 10});
    EXPECT_TRUE(field->HasFocus());
    Type("가b");
    Type("c");
    EXPECT_EQ(Told(), "=가b=가bc");
    PressKey(EKey::LEFT);
    PressKey(EKey::LEFT);
    PressKey(EKey::BACKSPACE);
    EXPECT_EQ(field->GetText(), "bc");
    PressKey(EKey::DELETE);
    Type("한");
    EXPECT_EQ(field->GetText(), "한c");
    EXPECT_EQ(field->Caret(), 1);
}

TEST_F(InputFieldTest, EndsWithTheEnterKeyOrAPressBeside)
{
    field->Focus();
    Type("ab");
    PressKey(EKey::ENTER);
    EXPECT_EQ(Told(), "=ab.ab");
    EXPECT_FALSE(field->HasFocus());
    Tap({10, 10});
    Press({-200, -200});
    EXPECT_EQ(Told(), ".ab");
    field->Focus();
    field->sceneObject().SetActive(false);
    EXPECT_EQ(Told(), ".ab");
}

TEST_F(InputFieldTest, KeepsToItsLimitHoweverTheTextComes)
{
    field->SetCharacterLimit(3);
    field->SetText("한글판입니다");
    field->SetText("한글판");
    EXPECT_EQ(Told(), "=한글판") << "code tells as well, but only of changes";
    field->Focus();
    Type("x");
    EXPECT_EQ(Told(), "");
    PressKey(EKey::BACKSPACE);
    Type("xyz");
    EXPECT_EQ(Told(), "=한글=한글x");
}

// What is copied from a message often has the ends of its lines with it.
TEST_F(InputFieldTest, TakesWhatWasCopiedAsIfItWereTyped)
{
    Screen::Open({.window = Screen::Options::HIDDEN});
    field->SetCharacterLimit(9);
    field->Focus();
    Type("<>");
    PressKey(EKey::LEFT);
    SDL_SetClipboardText("\n봄 24\r\nA\n");
    SDL_Event paste{.key = {.type = SDL_KEYDOWN, .keysym = {.sym = SDLK_v, .mod = KMOD_LCTRL}}};
    SDL_PushEvent(&paste);
    FrameLoop::Step();
    EXPECT_EQ(field->GetText(), "<봄 24 A>");
}

// A field that groups what is typed writes its own text from inside the change.
TEST_F(InputFieldTest, AListenerMayRewriteTheText)
{
    field->Changed.Add(&*field, [this](const std::string& inText) {
        if (inText.size() == 4) {
            field->SetText(inText + "-");
            field->SetCaret(5);
        }
    });
    field->Focus();
    Type("A"), Type("B"), Type("C"), Type("D"), Type("E");
    EXPECT_EQ(field->GetText(), "ABCD-E");
    field->SetTextSilently("WXYZ");
    EXPECT_EQ(field->GetText(), "WXYZ");
}

TEST_F(InputFieldTest, ShowsSyllablesWhileTheyArePutTogether)
{
    EXPECT_TRUE(placeholder->IsActive());
    field->Focus();
    Type("ab");
    PressKey(EKey::LEFT);
    Input::Compose("하");
    FrameLoop::Step();
    EXPECT_EQ(Shown(), "a하b");
    EXPECT_EQ(field->GetText(), "ab");
    Type("한");
    EXPECT_EQ(Shown(), "a한b");
    EXPECT_FALSE(placeholder->IsActive());
}

// Whoever clicks elsewhere in the middle of a syllable has written it. Some input methods hand it over as
// well, when the next text begins.
TEST_F(InputFieldTest, TheLastSyllableComesOnceAndInItsPlace)
{
    field->Focus();
    Input::Type("니");
    Input::Compose("가");
    Tap({-200, -200});
    EXPECT_EQ(field->GetText(), "니가");
    field->Focus();
    Type("가");
    EXPECT_EQ(field->GetText(), "니가");
    Type("가");
    EXPECT_EQ(field->GetText(), "니가가");
    // Neither does it move with the caret.
    Input::Compose("다");
    Tap({12, 25});
    Type("<");
    EXPECT_EQ(field->GetText(), "<니가가다");
    Type("다");
    EXPECT_EQ(field->GetText(), "<다니가가다") << "its turn to come once more is over";
}
