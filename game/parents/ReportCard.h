#pragma once
#include "kit/kit.h"
#include "kit/ui/toggle.h"
#include <pugixml.hpp>

/// What the child has practised, the newest first. A number that was written can be watched once more. Where there is nothing
/// because parents switched the report off, its switch stands here, too.
class ReportCard : public Component {
private:
    void Bind(Binder& b) override;
    void WhenEnabled() override;
    void WhenResized() override;
    void SetReportCardData();
    void AddRow(pugi::xml_node record, int place);

    void ReportcardGenerationFlag(bool on);
    void ReportSummeryButton(Ref<Object> row);
    void ClickOnDeleteButton();
    void DeleteALLReports();
    void dontDeleteAllReport();

    Ref<Object> cardDetail, row, DeleteAllPopUP, DeleteButton, NoReportFound, tags;
    Ref<Object> playFirst;                                  // the words where nothing is to be seen yet
    Ref<Toggle> ReportGenerate;
    Ref<Text> UserName;
    bool isNewestFirst = true;
    std::vector<Color> colours;                             // of the numbers, in turn
    std::vector<pugi::xml_node> items;                      // as the rows stand
};
