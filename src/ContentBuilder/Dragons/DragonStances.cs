using System.Numerics;
using System.Text.Json;
using System.Text.Json.Serialization;
using Kelvar.Engine;

namespace Kelvar.ContentBuilder.Dragons;

/// <summary>How each species lies in the air: stances by the names of its parts, and "figure" for the whole.</summary>
internal sealed class DragonStances
{
    private const string Whole = "figure";

    private static readonly JsonSerializerOptions Options = new(JsonSerializerDefaults.Web)
    {
        ReadCommentHandling = JsonCommentHandling.Skip,
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
    };

    /// <summary>Of the span that is written down, which is a grown dragon's.</summary>
    private static readonly Dictionary<string, float> Spans = new() { ["baby"] = 0.6f, ["shortwing"] = 0.92f, ["gorrumwing"] = 1.05f };

    private readonly SourceFile _file;
    private readonly Dictionary<string, Dictionary<string, Entry>> _stances;

    public DragonStances(SourceFile file)
    {
        _file = file;
        try
        {
            _stances = JsonSerializer.Deserialize<Dictionary<string, Dictionary<string, Entry>>>(file.Text, Options)!;
        }
        catch (JsonException error)
        {
            throw new ContentException(file, error.Message, (int)(error.LineNumber ?? 0) + 1);
        }
    }

    /// <summary>The shape named "shapes/species/form" with its stances. Those under "species/form" go before those of the species.</summary>
    public PuppetFigure Apply(string shape, PuppetFigure figure)
    {
        var (species, form) = (shape.Split('/')[1], shape.Split('/')[2]);
        return new PuppetFigure([.. figure.Parts.Select(part => part with { Stance = Find(part.Name) })], figure.Colors) { Stance = Find(Whole) };

        PuppetStance Find(string part) =>
            (_stances.GetValueOrDefault($"{species}/{form}")?.GetValueOrDefault(part) ?? _stances.GetValueOrDefault(species)?.GetValueOrDefault(part)) is { } entry
                ? new PuppetStance(entry.Turn, entry.Bend, new Vector2(entry.X, entry.Y), entry.Span * Spans.GetValueOrDefault(form, 1), entry.Beat)
                : PuppetStance.None;
    }

    /// <summary>Refuses stances of species, forms and parts that don't exist, which would lie in the air as they stand on the ground.</summary>
    public void CheckNames(IReadOnlyDictionary<string, PuppetFigure> figures) => ContentException.ForEach(_stances, stances =>
    {
        var own = figures.Where(figure => $"{figure.Key}/".StartsWith($"{DragonKind.Shapes}{stances.Key}/", StringComparison.Ordinal)).ToList();
        var parts = own.SelectMany(static figure => figure.Value.Parts).Select(static part => part.Name).Append(Whole).ToHashSet();
        if (own.Count == 0)
        {
            throw Mistake($"There is no species or form \"{stances.Key}\" in dragons/{DragonKind.Shapes}. Check its name.", $"\"{stances.Key}\"");
        }

        if (stances.Value.Keys.FirstOrDefault(part => !parts.Contains(part)) is { } unknown)
        {
            throw Mistake($"The {stances.Key} has no part \"{unknown}\", only {string.Join(", ", parts.Order())}. Check its name.", $"\"{stances.Key}\"");
        }
    });

    private ContentException Mistake(string what, string near) =>
        new(_file, what, _file.Text[.._file.Text.IndexOf(near, StringComparison.Ordinal)].Count(static sign => sign == '\n') + 1);

    private sealed record Entry(float Turn = 0, float Bend = 0, float X = 0, float Y = 0, float Span = 0, float Beat = 1);
}
