namespace Kelvar.Data;

/// <summary>The conversations of the story.</summary>
[EcsDatabase("Dialogues", "BIN_DIALOGUES")]
public sealed class DialoguesDatabase : EcsDatabase<DialoguesDatabase>
{
    /// <summary>Of the conversations at nodes.</summary>
    public const string EndOfId = "_Dial";

    public DialogueData? GetDialogueById(string? id) => FindByName<DialogueData>(id);

    /// <summary>The conversation before or after the battle of a node.</summary>
    public DialogueData? GetDialogue(int regionNumber, int chapterNumber, int nodeNumber, ExplorationMode mode, DialogueTiming timing) =>
        GetDialogueById(MakeId(ExplorationDatabase.MakeNodeId(regionNumber, chapterNumber, nodeNumber), mode, timing));

    public static string MakeId(string? nodeId, ExplorationMode mode, DialogueTiming timing) =>
        $"{nodeId}{ExplorationDatabase.GetSuffix(mode)}_{(timing == DialogueTiming.AfterBattle ? "After" : "Before")}{EndOfId}";
}
