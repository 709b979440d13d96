/*
 * Makes a dialogue out of a list of speakers and derives the text keys from its name and the line
 * numbers. Add is public so that other sections can create a dialogue from their own entries and
 * refer to it by the returned name.
 */
using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data;

/// <summary>Conversations: who speaks, line by line. The text of line 2 of "X" has the key "dial_x_2", or "dial_x_2_happy" for "Tuli happy".</summary>
public sealed class DialogueSection : Section
{
    public override string Name => "dialogues";

    /// <returns>The name of the dialogue.</returns>
    public static string Add(DataNode place, string name, DataNode value, ContentDraft draft)
    {
        // Keys count from 1, so a line inserted in the middle shifts the keys of those after it.
        var parts = value.Elements.Select((line, at) => Part(line, $"dial_{name.ToLowerInvariant()}_{at + 1}"));
        draft.Add<DialoguesDatabase>(place, name, new DialogueData { Id = name, DialogueParts = [.. parts] });
        return name;
    }

    protected override void ReadEntry(DataNode place, string name, DataNode value, ContentDraft draft) => Add(place, name, value, draft);

    /// <summary>
    /// Splitting at single spaces means that two spaces in a row give three parts and are refused.
    /// </summary>
    private static DialoguePart Part(DataNode line, string key) => line.RequireText().Split(' ') switch
    {
        [var who] => new DialoguePart { Character = Choose<Character>(line, who), TextKey = key },
        [var who, var mood] => new DialoguePart { Character = Choose<Character>(line, who), TextKey = $"{key}_{Choose<Mood>(line, mood)}".ToLowerInvariant() },
        _ => throw line.Mistake($"A line is written like \"Tuli\" or \"Tuli happy\", not \"{line.Text}\"."),
    };

    /// <summary>
    /// Capitals don't matter in the files; the key takes the mood from the enum's own spelling,
    /// then lowers it.
    /// </summary>
    private static T Choose<T>(DataNode place, string name) where T : struct, Enum => Enum.TryParse<T>(name, ignoreCase: true, out var chosen)
        ? chosen
        : throw place.Mistake($"\"{name}\" is no {typeof(T).Name}. {RecordBinder.Suggest(name, Enum.GetNames<T>())}");
}
