/*
 * Numbers the screens that steps and their triggers name; a first step triggered by entering Home
 * gives no MeetingPlace.
 */
namespace Kelvar.Data;

/// <summary>The screens in which steps take place.</summary>
public enum TutorialView
{
    Battle = 0,
    Exploration = 1,
    Home = 2,
    Draft = 3,
    DraftGacha = 4,
    Roster = 5,
    Nurture = 6,
    BattleInfo = 7,
    RewardSequence = 8,
    Popup = 9,
    Hatchery = 10,
    Missions = 11,
    Breedery = 12,
    Arena = 13,
    Guild = 14,
    Shop = 15,
}
