using Kelvar.Data;
using Kelvar.Navigation;
using Social;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>
/// What the people of the story say when the player starts an event's quest line, and when he has reached its end. They wait until he has nothing
/// but the quests before him, also when he closes the game first or in the middle of them.
/// </summary>
public static class QuestTalk
{
    private const string Unheard = "Unheard talk";

    private static string? DueTalk
    {
        get => SocialManager.Services.GetPreference<string>(Unheard);
        set
        {
            SocialManager.Services.SetPreference(Unheard, value);
            SocialManager.Services.SavePreferences();
        }
    }

    public static void PlanBeginning(string questId) => DueTalk = $"{questId}_start";

    /// <param name="won">The battle that has just been won.</param>
    public static void PlanEndAfter(QuestSetupWrapper won)
    {
        // Members may win some more after it, which nobody else could ever reach.
        var last = TieredQuestsDatabase.Get().GetTieredQuestById(won.QuestId)?.QuestTierInfoList?.LastOrDefault();
        if (last?.TierId == won.TierId && last.TieredQuestCompletionInfoList?.FindLast(static battle => !battle.IsVip)?.CompletionNumber == won.CompletionId)
        {
            DueTalk = $"{won.QuestId}_end";
        }
    }

    public static void TellIfDue()
    {
        if (DueTalk != null)
        {
            ScreenGate.Offer(Tell);
        }
    }

    private static void Tell()
    {
        if (DialoguesDatabase.Get().GetDialogueById(DueTalk) is not { } dialogue)
        {
            DueTalk = null;
            return;
        }

        var map = ApplicationFacade.GetModel<ExplorationModelV2>();
        map.CurrentDialogueData = dialogue;
        ApplicationFacade.GetEventBus<DialogueEventBus>().DialogueOver.ConnectOnce(() => DueTalk = map.CurrentDialogueData == dialogue ? null : DueTalk);
        ApplicationFacade.GetManager<KelvarNavigationManager>().GoToView<DialogueView>();
    }
}
