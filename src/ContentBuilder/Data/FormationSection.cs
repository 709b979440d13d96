/*
 * Reads each element of an entry as a position and stores the positions, in the order written, as
 * one formation in the battle database.
 */
using Kelvar.Data;

namespace Kelvar.ContentBuilder.Data;

/// <summary>Formations: one place for each dragon, written as "2 Bottom 0.5", which is its size, row and column.</summary>
public sealed class FormationSection : Section
{
    public override string Name => "formations";

    protected override void ReadEntry(DataNode place, string name, DataNode value, ContentDraft draft) => draft.Add<BattleDatabase>(
        place, name, new BattleFormationData { Name = name, Positions = [.. value.Elements.Select(Position)] });

    private static BattlePosition Position(DataNode node)
    {
        // Extra spaces between the words do no harm.
        var words = node.RequireText().Split(' ', StringSplitOptions.RemoveEmptyEntries);
        // The row must match the enum's capitals, so "bottom" is refused. The column is read with
        // a decimal point whatever the culture of the machine.
        return words.Length == 3
            && int.TryParse(words[0], out var size)
            && Enum.TryParse<BattleRow>(words[1], out var row)
            && double.TryParse(words[2], System.Globalization.CultureInfo.InvariantCulture, out var column)
            ? new BattlePosition { Size = size, Row = row, Column = column }
            : throw node.Mistake($"A place is written like \"2 Bottom 0.5\", not \"{node.Text}\".");
    }
}
