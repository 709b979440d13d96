namespace Kelvar.Data;

/// <summary>The conversations of the story.</summary>
[EcsDatabase("Dialogues", "BIN_DIALOGUES")]
public sealed class DialoguesDatabase : EcsDatabase<DialoguesDatabase>
{
    public DialogueData? GetDialogueById(string? id) => FindByName<DialogueData>(id);

    /// <summary>The conversation before or after the battle of a node.</summary>
    public DialogueData? GetDialogue(int regionNumber, int chapterNumber, int nodeNumber, ExplorationMode mode, DialogueTiming timing)
    {
        var round = mode == ExplorationMode.Vuzezovid ? "_Z" : "";
        var moment = timing == DialogueTiming.AfterBattle ? "After_Dial" : "Before_Dial";
        return GetDialogueById($"R{regionNumber}C{chapterNumber}N{nodeNumber}{round}_{moment}");
    }
}
