/*
 * Lays out one sentence per language in a grid of three columns and shows the chosen one large.
 * The table drives both: rows are created in its order, and a row's Order() leads back into it.
 * Both ways go through Write, which sets the language and puts text that runs from the right into
 * drawing order.
 */
#include "kit/kit.h"
#include "kit/text/rtl.h"

namespace {

// Digits other than Latin also mark the line as one that runs from the right.
struct Line { const char *language, *words; Digits digits = Digits::Latin; };
constexpr Line lines[] = {
    {"EN", "Hello, Pombo! Shall we count the 12 apples?"},
    {"HI", "नमस्ते पोम्बो! क्या हम 12 सेब गिनें?"},
    {"MR", "नमस्कार पोम्बो! आपण 12 सफरचंदे मोजूया का?"},
    {"BN", "হ্যালো পোম্বো! আমরা কি ১২টি আপেল গুনব?"},
    {"GU", "નમસ્તે પોમ્બો! શું આપણે ૧૨ સફરજન ગણીશું?"},
    {"PA", "ਸਤ ਸ੍ਰੀ ਅਕਾਲ ਪੋਂਬੋ! ਕੀ ਅਸੀਂ 12 ਸੇਬ ਗਿਣੀਏ?"},
    {"OR", "ନମସ୍କାର ପୋମ୍ବୋ! ଆମେ ୧୨ଟି ସେଓ ଗଣିବା କି?"},
    {"TA", "வணக்கம் பொம்போ! 12 ஆப்பிள் எண்ணலாமா?"},
    {"TE", "నమస్తే పోంబో! 12 యాపిల్స్ లెక్కిద్దామా?"},
    {"KN", "ನಮಸ್ತೆ ಪೊಂಬೊ! 12 ಸೇಬುಗಳನ್ನು ಎಣಿಸೋಣವೇ?"},
    {"ML", "നമസ്കാരം പോംബോ! 12 ആപ്പിളുകൾ എണ്ണാമോ?"},
    {"TH", "สวัสดีปอมโบ! มานับแอปเปิล 12 ลูกกันไหม"},
    {"AR", "مرحبًا يا بومبو، هل نعدّ 12 تفاحة؟", Digits::Arabic},
    {"FA", "سلام پومبو، می‌خواهی 12 سیب را بشماریم؟", Digits::Persian},
    {"UR", "ہیلو پومبو، کیا ہم 47 سیب گنیں؟", Digits::Urdu},
    {"IW", "שלום פומבו, נספור 12 תפוחים?"},
    {"RU", "Привет, Помбо! Посчитаем 12 яблок?"},
    {"EL", "Γεια σου, Πόμπο! Μετράμε 12 μήλα;"},
    {"JA", "こんにちは、ポンボ！りんごを12個数えよう。"},
    {"KO", "안녕, 폼보! 사과 12개를 세어 볼까?"},
    {"ZHsi", "你好，庞波！我们来数12个苹果吧？"},
    {"ZHtr", "你好，龐波！我們來數12顆蘋果吧？"},
    {"VI", "Chào Pombo! Chúng mình đếm 12 quả táo nhé?"},
    {"TR", "Merhaba Pombo! Şu 12 elmayı sayalım mı?"}};

/// One sentence in each script that the game writes. Whoever taps one sees it large.
class Letters : public Component {
    void Bind(Binder& b) override { b("large", large)("OnChoose", &Letters::OnChoose); }

    void AtCreation() override
    {
        for (auto& line : lines) {
            Object& row = Create("UI/Sentence", *object);
            row.name = line.language;
            // Order() counts from 0: row 7 stands in column 1, two rows down, at 178 - 100 = 78.
            float column = float(row.Order() % 3);
            row.anchor = {{column / 3, 0.5f}, {(column + 1) / 3, 0.5f}};
            row.position = {0, 178 - 50.0f * float(row.Order() / 3)};
            Write(*row.Get<Text>(), line);
        }
    }

    // The row's place among its siblings is the index here, so no other child may stand before the
    // rows.
    void OnChoose(Ref<Object> row) { Write(*large, lines[row->Order()]); }

    static void Write(Text& text, const Line& line)
    {
        std::string_view language = line.language;
        // Hebrew runs from the right but keeps Latin digits, so it has to be named.
        bool fromRight = line.digits != Digits::Latin || language == "IW";
        text.language = language;
        // Letters are joined before the turn, because their shapes depend on their neighbours in
        // reading order.
        text.text = fromRight ? ToUtf8(TurnRound(JoinLetters(ToUtf32(line.words), line.digits))) : line.words;
    }

    Ref<Text> large;
};
REGISTER(Letters)

}
