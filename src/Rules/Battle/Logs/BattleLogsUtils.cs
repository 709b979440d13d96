using System.Globalization;
using System.Text;
using Ombrel.Match3Engine;

namespace Kelvar.Battle;

/// <summary>How the battle logs lay out their tables.</summary>
public static class BattleLogsUtils
{
    private const int TitleWidth = 24;
    private const int ValueWidth = 12;
    private const string ColorLetters = "BGPRY";

    public static void AppendColumnFormattedText(StringBuilder builder, string? text, int columnWidth) => builder.Append((text ?? "").PadRight(columnWidth));

    /// <summary>One row of a table, with a column for each dragon.</summary>
    public static void AppendTextLogForProperty<T>(StringBuilder builder, string propertyTitle, Func<T, object?> propertyTextFunc, IEnumerable<T> dragons)
    {
        AppendColumnFormattedText(builder, propertyTitle, TitleWidth);
        foreach (var dragon in dragons)
        {
            AppendColumnFormattedText(builder, Convert.ToString(propertyTextFunc(dragon), CultureInfo.InvariantCulture), ValueWidth);
        }

        builder.Append('\n');
    }

    public static void AppendBanner(StringBuilder builder, string title) =>
        builder.Append('=', 84).Append('\n').Append('=', 38).Append($" {title} ").Append('=', 38).Append('\n').Append('=', 84).Append("\n\n");

    /// <summary>A rate of 0.125 as 12.50%.</summary>
    public static string ToPercent(float rate) => rate.ToString("0.00%", CultureInfo.InvariantCulture);

    /// <summary>Its species and its name below each other, since a column is too narrow for both.</summary>
    public static string ToHeading(string dragonId) => dragonId.Replace("_", "_\n", StringComparison.Ordinal);

    public static void AddWavePageTitles(List<string> pageTitles, BattleModel battle)
    {
        var count = battle.GetAllWaveDatas().Count;
        pageTitles.AddRange(Enumerable.Range(1, count).Select(wave => $"Wave {wave}/{count}"));
    }

    /// <summary>The sign of its kind and the letter of its colour, as in "bR" for a red bomb.</summary>
    public static string Describe(BaseTile? tile) => tile is not { TypeIndex: >= 0 and < 5 } ? "" : (TileType)tile.SpecialTypeIndex switch
    {
        TileType.Row => "--",
        TileType.Column => "|",
        TileType.Bomb => "b",
        TileType.Color => "c",
        _ => "",
    } + ColorLetters[tile.TypeIndex];
}
