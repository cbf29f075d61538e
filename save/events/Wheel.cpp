#include "save/events/Wheel.h"

#include "save/RemoteConfig.h"
#include "save/events/EventModeUtils.h"

WheelOfFortuneSave Save::WheelOfFortuneSave;
WheelOfFortuneMissionSave Save::WheelOfFortuneMissionSave;
WheelOfFortunePackageSave Save::WheelOfFortunePackageSave;

void WheelOfFortuneSave::ResetEvent() {
    WheelTime = 0;
    CoinWheelOfFortune = 0;
    Save::WheelOfFortuneMissionSave.ResetMission();
    Save::WheelOfFortunePackageSave.ResetPackage();
    Dictionary.clear();
    AddPlaces();
    Save();
}

void WheelOfFortuneSave::PlusCoinWheel(int value) {
    CoinWheelOfFortune += value;
    On::OnChangeCoinFortune.Post();
}

void WheelOfFortuneSave::SubtractCoin(int place) {
    if (auto* row = Base::WheelOfFortuneTable.Find(place); row && row->Limit > 0) Dictionary[place].Limit--;
    WheelTime++;
    PlusCoinWheel(-1);
}

void WheelOfFortuneSave::ResetChangeItem(int place) {
    Dictionary[place].ResetBonusChange(Base::WheelOfFortuneTable[place].Change);
}

void WheelOfFortuneSave::ResetLimitItem(int place) {
    Dictionary[place].ResetLimit(Base::WheelOfFortuneTable[place].Limit);
}

bool WheelOfFortuneSave::IsHasTimeLimitSpecialReward() const {
    auto* special = FindKey(Dictionary, 0);
    return special && special->Limit > 0;
}

void WheelOfFortuneSave::AddPlaces() {
    for (auto& row : Base::WheelOfFortuneTable)
        Dictionary.try_emplace(row.Id, WheelOfFortuneItemSave{0, row.Change, row.Limit});
}

void WheelOfFortuneSave::Fix() {
    AddPlaces();
    Save::WheelOfFortuneMissionSave.GetDataBingoMission();
    Save::WheelOfFortunePackageSave.GetDataPizzaPackage();
    auto& remote = Save::RemoteConfig;
    if (!EventModeUtils::CheckNotExpiredHolidayDate(remote.TimeStartEventWheel(), remote.TimeEndEventWheel()))
        ResetEvent();
}
