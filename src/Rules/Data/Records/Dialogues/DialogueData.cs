namespace Kelvar.Data;

/// <summary>A conversation between story characters.</summary>
[Record]
public partial class DialogueData : IComponent
{
    [Field(1)] public partial string? Guid { get; set; }

    /// <summary>Dialogues of a node are named after it.</summary>
    [Field(2), Refers(To.Nothing)] public partial string? Id { get; set; }
    [Field(3)] public partial List<DialoguePart>? DialogueParts { get; set; }

    public void SetupFields() => DialogueParts = [];
}
