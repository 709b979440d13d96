namespace Kelvar.Engine;

/// <summary>A figure with its drawings in their colours, shared by all puppets that look the same.</summary>
public sealed class PuppetModel
{
    private readonly int[] _parents;
    private readonly int[] _order;

    /// <param name="name">For messages.</param>
    /// <param name="drawings">Where the recordings of the parts are found.</param>
    public PuppetModel(string name, PuppetFigure figure, BundleFile drawings)
    {
        Name = name;
        Figure = figure;
        Sprites = [.. figure.Parts.Select(part => Sprite.FromRecording($"{name}/{part.Name}", () => Read(part, drawings)))];
        _parents = [.. figure.Parts.Select(part => figure.IndexOf(part.Parent))];
        _order = [.. Enumerable.Range(0, _parents.Length).OrderBy(Depth)];
    }

    public string Name { get; }

    public PuppetFigure Figure { get; }

    internal IReadOnlyList<Sprite> Sprites { get; }

    /// <summary>Indices of all parts, parents first.</summary>
    internal ReadOnlySpan<int> ParentsFirst => _order;

    /// <summary>Index of the part that a part hangs on, or -1.</summary>
    internal int ParentOf(int part) => _parents[part];

    /// <summary>Has all textures made now, so that no part is missing when a pose first shows it.</summary>
    public void Prepare()
    {
        foreach (var sprite in Sprites)
        {
            Engine.Sprites.Prepare(sprite);
        }
    }

    private int Depth(int part) => part < 0 ? 0 : 1 + Depth(_parents[part]);

    private byte[]? Read(PuppetPart part, BundleFile drawings)
    {
        var recording = drawings.Read(part.Drawing);
        if (recording is not null)
        {
            Recolor.Apply(recording, Figure.Colors);
        }

        return recording;
    }
}
