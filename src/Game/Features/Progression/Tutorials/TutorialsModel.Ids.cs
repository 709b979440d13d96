/*
 * Holds the strings by which the model and its callers recognise tutorials and steps. The tutorial
 * ids are compared with the current state's id or used as keys into TutorialStates, the step ids
 * with the steps of the content and the current step of the state. The comparison is exact, and an
 * id that matches nothing raises no error: the check just answers false.
 */
namespace Kelvar;

/// <content>The tutorials and steps that other features know by name. The content must use the same ids.</content>
public sealed partial class TutorialsModel
{
    public const string BasicTutorialId = "Basic";
    public const string HatcheryTutorialId = "Hatchery";
    public const string BreedingTutorialId = "Breeding";
    /// <summary>
    /// UpdateGuildTutorial looks this one up; a state that is present and not Done leaves the
    /// guilds to be shown.
    /// </summary>
    public const string GuildsTutorialId = "Guilds";
    public const string ArenaTutorialId = "Arena";

    public const string TutorialStepLegalGateAccepted = "LegalGateAccepted";
    public const string TutorialStepLoginPrompt = "LoginPrompt";
    public const string TutorialStepPushNotifications = "PushNotifications";

    public const string TutorialStepTapTrain1 = "TapTrain1";
    public const string TutorialStepTapStart = "TapStart";
    public const string TutorialStepTapExitNurture1 = "TapExitNurture1";
    public const string TutorialStepTapExitNurture2 = "TapExitNurture2";
    public const string TutorialStepTapExitNurture3 = "TapExitNurture3";
    public const string TutorialStepTapNode2 = "TapNode2";
    public const string TutorialStepObtainDraftToken = "ObtainDraftToken";
    public const string TutorialStepTapSingleDraft = "TapSingleDraft";
    public const string TutorialStepObtainStoryDragon = "ObtainStoryDragon";
    public const string TutorialStepTapFishery = "TapFishery";
    public const string TutorialStepSelectDragon1 = "SelectDragonToRelease1";
    public const string TutorialStepThruskIntroAnimation = "ThruskIntroAnimation";
    public const string DownloadPopup = "DownloadPopup";

    /// <summary>
    /// UpdateArenaTutorial unlocks the arena from this step on, before the tutorial is done.
    /// </summary>
    public const string TutorialStepViewArena = "ViewArena";
    public const string TutorialStepFirstKill = "FirstKill";
    public const string TutorialStepWaitForMatchmaking = "WaitForMatchmaking";
    public const string TutorialStepWaitForReroll = "WaitForReroll";
}
