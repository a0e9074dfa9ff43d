namespace Velmora.Protocol;

/// <summary>The chapters of the tutorial. They travel, and are kept, by their names.</summary>
public enum TutorialMainStep
{
    Tut_New_User = 0,
    Tut_Upgraded_User = 1,
    Tut_FirstTime_VipRoom = 2,
    Tut_FirstTime_TrophyRoom = 3,
    Tut_FirstTime_LootBox = 4,
    Tut_FirstTime_ThirteenCard = 5,
}
