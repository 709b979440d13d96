using Kelvar.Engine;

namespace Kelvar.ContentBuilder.Dragons;

/// <summary>
/// The looks of all dragons: drawings of the species' growth forms in shapes/, the colours, the stances in flight, and one file
/// for each kind of dragon, which becomes one puppet for each form.
/// </summary>
public sealed class DragonKind : ContentKind
{
    /// <summary>Raise it whenever the same drawing gives other recordings.</summary>
    private const string Version = "dragons 5";

    internal const string Shapes = "shapes/";

    private static readonly string[] Forms = ["baby", "shortwing", "broadwing", "gorrumwing"];

    public override string Folder => "dragons";

    public override void Build(IReadOnlyList<SourceFile> files, BundleWriter bundle, ConversionCache cache)
    {
        if (files.Count == 0)
        {
            return;
        }

        var palettes = new DragonPalettes(files.Single(file => file.Name == "palettes"));
        var stances = new DragonStances(files.Single(file => file.Name == "flight"));
        var common = palettes.Find(DragonPalettes.Common)!;
        var how = $"{Version} {string.Join(' ', common.Values)}";
        var drawings = files.Where(file => file.Name.StartsWith(Shapes, StringComparison.Ordinal)).ToList();
        var pieces = new (string Name, byte[] Data)[drawings.Count][];
        ContentException.InParallel(drawings.Count, at => pieces[at] = cache.Get(drawings[at], how, () => [.. DragonShape.Convert(drawings[at], common)]));
        var figures = new Dictionary<string, PuppetFigure>();
        foreach (var (name, data) in pieces.SelectMany(piece => piece))
        {
            if (drawings.Exists(file => file.Name == name))
            {
                figures.Add(name, stances.Apply(name, PuppetFigure.Read(data)));
            }
            else
            {
                bundle.Add(name, data);
            }
        }

        stances.CheckNames(figures);
        ContentException.ForEach(files.Where(file => file.Extension == ".xml"), file =>
        {
            var recipe = new DragonRecipe(file);
            foreach (var form in Forms)
            {
                bundle.Add($"{file.Name}/{form}", recipe.Assemble(form, figures, palettes).Write());
            }
        });
    }
}
