#pragma once
#include "kit/kit.h"
#include "kit/text/rtl.h"
#include <pugixml.hpp>

/// What the game keeps of each child, a file for each, and the list of the children. One child plays, and whatever is
/// kept or asked for goes to that child's data. Each change is in the file when the call returns.
class UserDataManager : public Known<UserDataManager> {
public:
    static inline pugi::xml_document StudentData;           // of the child who plays; who changes it here also calls SaveStudentData
    static bool SaveStudentData();
    static constexpr int CurrentGameVersionCode = 115;      // of this release; older data is brought up to it

    // ---- the children, known by their names

    static std::string CurrentUser();
    void Switch(const std::string& name);                   // another child plays
    /// Takes up the data of the child whose name "CurrentActiveFile" holds.
    void LoadCurrentUserData();

    const std::vector<std::string>& LoadCreatedUserDataFromAddUser() const { return children; }    // in order of addition
    int CheckUsersCount() const { return int(children.size()); }
    /// Whether no child can get this name: another has it, be it in other letters' case, or a file of the game does.
    bool IsStudentAddAlready(const std::string& name) const;
    /// Names consist of letters, those of all languages, of digits and blanks; "Мар'яна" has an apostrophe.
    static bool IsForNames(char32_t letter) { return std::u32string_view(U" '’0123456789").find(letter) != std::u32string_view::npos || IsLetter(letter); }

    // These do all they say, or nothing: a full disk loses no child.
    bool CreateNewUserXML(const std::string& name);         // the new child plays
    bool OnEditUserDetails(const std::string& newName, const std::string& oldName);
    bool OnDeleteXml(const std::string& name);              // the last one stays
    void ToSetBoolValuesOfUsers() { SaveUserData(children, CurrentUser()); }

    // ---- settings, by key

    static int GetPrefsValueInt(const std::string& key, int otherwise);
    static std::string GetPrefsValueString(const std::string& key);
    static void SetPrefsValue(const std::string& key, const std::string& value);          // only one that is there
    static void SetOrAddPrefsValue(const std::string& key, const std::string& value);

    /// Switches of the modes and of the report card, "on" or "off"; one that is missing is on.
    static std::string GetReportCardElementData(const std::string& section, const std::string& key);
    static void SetReportCardElementData(const std::string& section, const std::string& key, const std::string& value);

    /// The numbers chosen for the teach mode: "1/2/5/". Languages with digits of their own have a second choice.
    static std::string GetTeachModeElementData();
    static std::string GetTeachModeLocalizedElementData();
    static void SetTeachModeElementData(const std::string& numbers);
    static void SetTeachModeLocalizedElementData(const std::string& numbers);

    // ---- records of finished items for the report card, the oldest first. The lists hold the child's own elements

    using Strokes = std::vector<std::vector<Vec3>>;         // as they were drawn
    static bool IsReportWanted() { return GetReportCardElementData("ReportCardData", "GenerateReportcard") == "on"; }
    static void WantReport(bool on) { SetReportCardElementData("ReportCardData", "GenerateReportcard", on ? "on" : "off"); }
    /// Keeps nothing while parents want no report. Of "tracing" the item's name gets the number of the attempt behind. The newest 49 records are kept.
    static void SaveReportData(std::string item, const std::string& language, const std::string& mode, const Strokes& strokes = {});
    static std::vector<pugi::xml_node> GetReportDataCharacterArray();
    static std::vector<pugi::xml_node> GetElementsOfTracingMode();
    static std::vector<pugi::xml_node> GetAttributefromLetterName(const std::string& name, const std::string& language);
    /// When it was made; none if its words can't be read.
    static std::optional<std::time_t> MomentOf(pugi::xml_node record);
    static int GetReportDataCount();
    static void DeleteAllReport();

    // ---- rewards

    static void CollectStickerInXml(const std::string& slot, float x, float y, const std::string& name);
    static void CollectToyInXml(const std::string& name);
    static std::vector<pugi::xml_node> GetStickerArrayData();
    static std::vector<pugi::xml_node> GetToyArrayData();
    static int GetStickerElementCount(const std::string& section);                        // "Stickers" or "Gifts"
    /// Once on each device: takes away what is too much on the sticker board.
    static void CheckforStickerReMove();

    static std::vector<pugi::xml_node> getCurrentChildElements();                         // the certificates
    static void updateCertificateDataInStudentData(const std::string& id, const std::string& completeDate, const std::string& completeCount);

    // ---- the device

    static bool IsRateUsFlowEnable();
    static bool IsNativeShareEnable();
    static bool EnableDisableShopBtn();

private:
    void Bind(Binder& b) override { b("stickerResetHours", stickerResetHours); }
    void WhenEnabled() override;

    static std::optional<pugi::xml_document> ReadChild(const std::string& name);
    bool IsListed(const std::string& name) const;
    bool MayBeName(const std::string& name) const;
    /// Leftovers are files that belong to nobody once this list is kept.
    bool SaveUserData(std::vector<std::string> names, const std::string& playing, const std::vector<std::string>& leftovers = {});
    void RemoveLeftovers(const std::vector<std::string>& files);
    /// Changes the data of any child. One that cannot be read stays as it is. False when it could not be written.
    bool Change(const std::string& name, const std::function<void(pugi::xml_node child)>& change);

    /// A stroke once also got all that was written before it. False when each is alone.
    static bool PartStrokes();

    void NoteFirstStart();
    void FindChildren();
    void ChooseWhoPlays(const std::string& listed);
    int LastRelease() const;                                // that played with this data
    void DoCheckPreviousData();
    void GetSetPatchInGame();

    void CheckForLastOpenedDate();
    Routine OnResetData();
    void DeleteOldData(const std::string& name);

    std::vector<std::string> children;
    int stickerResetHours = 24;                             // after which stickers and toys are won anew
};
