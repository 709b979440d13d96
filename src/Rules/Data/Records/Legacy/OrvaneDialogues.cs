namespace Kelvar.Data.OnlineOptions;

/// <summary>All conversations in one record.</summary>
[Record]
public partial class OrvaneDialogues
{
    [Field(1)] public partial List<DialogueData>? Dialogues { get; set; }
}
