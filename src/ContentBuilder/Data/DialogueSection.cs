using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data;

/// <summary>Conversations: who speaks, line by line. The text of line 2 of "X" has the key "dial_x_2".</summary>
public sealed class DialogueSection : Section
{
    public override string Name => "dialogues";

    protected override void ReadEntry(DataNode place, string name, DataNode value, ContentDraft draft)
    {
        var parts = value.Elements.Select((speaker, at) => new DialoguePart
        {
            Character = (Character)RecordBinder.Value(speaker, typeof(Character))!,
            TextKey = $"dial_{name.ToLowerInvariant()}_{at + 1}",
        });
        draft.Add<DialoguesDatabase>(place, name, new DialogueData { Id = name, DialogueParts = [.. parts] });
    }
}
