#pragma once
#include "engine/world/Callback.h"

// A red dot: something waits here. Each kind says when, and calls UpdateNoti whenever that may have changed.
class UINoti : public Component {
public:
    Callback<bool> OnChange;    // told the result of every look
    bool IsStart = true;        // looks by itself when it first appears
    Object* content = nullptr;  // the dot
    bool isLogic = false;       // tells others and leaves the dot alone
    FIELDS(OnChange, IsStart, content, isLogic)

    bool IsNoti = false;  // as it was last seen

    void UpdateNoti();

protected:
    virtual bool HasNoti() { return false; }
    // Looks again after each post of that event.
    template <class... A>
    void LookOn(Event<A...>& event) {
        Listen(event, &UINoti::Look<A...>);
    }
    // And each minute, for what comes with a new day. From OnEnable.
    void LookEachMinute();
    void OnStart() override;

private:
    Routine LookOnAndOn();
    template <class... A>
    void Look(A...) {
        UpdateNoti();
    }
};

// The dot of a button that leads to other dots: lit while one of them is.
class UINotiLink : public Component {
public:
    Object* content = nullptr;
    std::vector<UINoti*> childs;
    FIELDS(content, childs)

protected:
    void OnWake() override;
    void OnStart() override;

private:
    void UpdateNoti(bool);
};
