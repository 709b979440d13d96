/*
 * Builds one text, once, in the constructor: first the board, then a table for the player's team,
 * then one for each wave. The tables are driven by Rows, which pairs a title with a function that
 * reads the value from a dragon. Later changes in the battle do not reach Text.
 */
using System.Text;
using static Kelvar.Battle.BattleLogsUtils;

namespace Kelvar.Battle;

/// <summary>The board and the numbers of all dragons as the battle begins.</summary>
public sealed class BattleInitializationLog
{
    /// <summary>
    /// The longest cell text has three characters, as in "--R", which leaves two blanks before the
    /// next column.
    /// </summary>
    private const int CellWidth = 5;

    /// <summary>What is told of every dragon.</summary>
    private static readonly (string Title, Func<BattleDragonData, object?> Value)[] Rows =
    [
        ("ID", static dragon => dragon.DragonId),
        ("Tag 1", static dragon => dragon.Data.Tag1),
        ("Tag 2", static dragon => dragon.Data.Tag2),
        ("Level", static dragon => dragon.Level),
        ("Health", static dragon => dragon.AdjustedHp),
        ("Attack", static dragon => dragon.AdjustedAttack),
        ("Defense", static dragon => dragon.AdjustedDefense),
        ("Max Spirit", static dragon => dragon.Data.MaxSpirit),
        ("Critical Chance", static dragon => dragon.CriticalChance),
    ];

    public BattleInitializationLog(BattleManager battle)
    {
        var builder = new StringBuilder();
        AppendBanner(builder, "GRID");
        // Rows are written from y = 0 on, so the row toward which tiles fall comes first in the
        // text.
        for (var y = 0; y < BattleSystem.GridHeight; y++)
        {
            for (var x = 0; x < BattleSystem.GridWidth; x++)
            {
                // An empty cell becomes five blanks, which keeps the cells after it in their
                // columns.
                AppendColumnFormattedText(builder, Describe(battle.Board.TileGrid[x, y]), CellWidth);
            }

            builder.Append('\n');
        }

        AppendTeam(builder.Append('\n'), "PLAYER", battle.BattleSystem.AllPlayerDragons.ConvertAll(static dragon => dragon.Data), Rows);
        foreach (var (index, wave) in battle.Model.GetAllWaveDatas().Index())
        {
            // The spread builds a new array for the wave, so the extra row appears for enemies
            // only and the shared Rows stay as they are.
            AppendTeam(builder, $"WAVE {index + 1}", wave.Dragons, [.. Rows, ("Turn Speed", static dragon => dragon.Data.TurnSpeed)]);
        }

        Text = builder.ToString();
    }

    public string Text { get; }

    /// <summary>
    /// The table is turned on its side: each property is a line and each dragon a column, in the
    /// order of the list.
    /// </summary>
    private static void AppendTeam(StringBuilder builder, string title, List<BattleDragonData> dragons, (string Title, Func<BattleDragonData, object?> Value)[] rows)
    {
        AppendBanner(builder, title);
        foreach (var row in rows)
        {
            AppendTextLogForProperty(builder, row.Title, row.Value, dragons);
        }

        builder.Append('\n');
    }
}
