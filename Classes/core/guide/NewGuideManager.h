#pragma once
#include <map>
#include <string>
#include <string_view>

#include "data/CampaignRows.h"

// The steps of the newbie guide, and the one that is due. The server keeps the progress as well.
class NewGuideManager {
  public:
    static NewGuideManager* getNewGuideManager();

    void addOneGuildData(const GuideData& step);  // the first of a key stays
    const std::map<std::string, GuideData, std::less<>>& getGuideDataMap() const { return steps_; }
    const GuideData* getGuideData(std::string_view key) const;
    int getGuildIdForKey(std::string_view key) const;  // -1 when there is no such step

    // The id of the step that is due next; any other number when none is.
    int getNewbieGuideIndex() const { return index_; }
    void setNewbieGuideIndex(int index) { index_ = index; }
    void moveTo(int index);  // and tell the server
    void finish();           // past the last step

    bool isDue(const GuideData& step) const;  // the role's level counts too
    bool isAnyDue() const;

    // What the server remembers. A guide that was left in the middle does not come back at the next login.
    // Where to go on when the server says that this step was done; 0: from the beginning.
    void setNewbieGuideIndexForService(int served);
    void enterGame(int served);
    void resumeLogin(int served);

    // The armies of the first battle, by the general that was chosen at the start.
    void addGuideBossData(const GuideBossData& armies) { guideBosses_[armies.data2] = armies; }
    const GuideBossData* getGuideBossData(int generalId) const;

  private:
    std::map<std::string, GuideData, std::less<>> steps_;
    std::map<int, GuideBossData> guideBosses_;
    int index_ = 0;
};
