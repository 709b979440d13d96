using Kelvar.Data;
using Kelvar.Navigation;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>What the people of the story say when the player starts an event's quest line, and when he has reached its end.</summary>
public static class QuestTalk
{
    public static void TellBeginning(string questId) => Tell($"{questId}_start");

    /// <param name="won">The battle that has just been won.</param>
    public static void TellEndAfter(QuestSetupWrapper won)
    {
        // Members may win some more after it, which nobody else could ever reach.
        var last = TieredQuestsDatabase.Get().GetTieredQuestById(won.QuestId)?.QuestTierInfoList?.LastOrDefault();
        if (last?.TierId == won.TierId && last.TieredQuestCompletionInfoList?.FindLast(static battle => !battle.IsVip)?.CompletionNumber == won.CompletionId)
        {
            Tell($"{won.QuestId}_end");
        }
    }

    private static void Tell(string dialogueId)
    {
        if (DialoguesDatabase.Get().GetDialogueById(dialogueId) is { } dialogue)
        {
            ApplicationFacade.GetModel<ExplorationModelV2>().CurrentDialogueData = dialogue;
            ApplicationFacade.GetManager<KelvarNavigationManager>().GoToView<DialogueView>();
        }
    }
}
