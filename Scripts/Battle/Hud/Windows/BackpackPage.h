// A page of the backpack: a list, and below it a bar with what can be done. Pages belong to BackpackPanel.
#pragma once

#include "Battle/Hud/BattleHud.h"

class BackpackPage {
public:
    BackpackPage() = default;
    BackpackPage(const BackpackPage&) = delete;
    BackpackPage& operator=(const BackpackPage&) = delete;
    virtual ~BackpackPage() = default;

    void Make(BattleHud& hud, Ui::Parent card);
    void SetShown(bool shown);  // hiding it also clears what is selected
    virtual void Refresh() = 0;
    void ScrollToTop() const { _list->SetPosition(1.0f); }

protected:
    virtual void MakeBar(Image& bar) = 0;
    virtual void Deselect() = 0;

    BattleHud& Hud() const { return *_hud; }
    UiRect& List() const { return *_list->Content(); }
    void ShowHint(bool isEmpty, const char* hint);            // in an empty list
    void Tell(const std::string& text, float seconds) const;  // as a notice

private:
    BattleHud* _hud = nullptr;
    Ref<SceneNode> _page;
    Ref<ScrollView> _list;
    Ref<SceneNode> _hint;
};
