#pragma once
#include "kit/kit.h"
#include <pugixml.hpp>

/// For parents: a number is drawn once more, just as their child has written it.
class ReportCardSummeryData : public Component {
public:
    pugi::xml_node _EleToShow;                              // else the one that the child's "SelectedLetter" names

    void HideQuestion();

private:
    void Bind(Binder& b) override;
    void AtFirstFrame() override;

    void ShowRecord();
    Routine DataDrawing();
    void Finish();

    void OnNext() { Step(-1); }                             // an older one
    void OnPrev() { Step(1); }
    void Step(int by);

    void OnDelete();
    void DeleteReportEntry();
    void DontDeleteEntry();

    std::vector<pugi::xml_node> modeList;                   // all written numbers, the oldest first
    int openIndex = -1;
    std::vector<std::vector<Vec3>> strokes;                 // as they fit onto the paper
    bool isLoading = false;
    Ref<Running> drawing;

    Ref<Text> Title, Number, Day, question;
    Ref<Object> LetterSelected, FreeHandLine, HandObj, PrevButton, NextButton, DeleteButton, DeletePopup;
};
