using System.Collections.Concurrent;
using System.Numerics;

namespace Kelvar.Engine;

/// <summary>A figure with its drawings in their colours, shared by all puppets that look the same.</summary>
public sealed class PuppetModel
{
    /// <summary>After the name of a wing's drawing: the same with finer lines.</summary>
    public const string Fine = "/fine";

    private const float MuchLonger = 1.5f;

    private readonly ConcurrentDictionary<string, Sprite> _portraits = [];
    private readonly ConcurrentDictionary<string, Sprite> _heads = [];
    private readonly Func<string, Sprite> _makePortrait;
    private readonly Func<string, Sprite> _makeHead;
    private readonly Func<PuppetPart, Sprite?> _drawFinely;
    private readonly int[] _parents;
    private readonly int[] _order;
    private readonly float[] _reaches;

    /// <param name="name">For messages.</param>
    /// <param name="drawings">Reads the recording of a part by its name.</param>
    public PuppetModel(string name, PuppetFigure figure, Func<string, byte[]?> drawings)
    {
        Name = name;
        Figure = figure;
        RecordingHeader? ReadHeader(PuppetPart part) => drawings(part.Drawing) is { } data ? RecordingHeader.Read(data) : null;
        byte[]? ReadDrawing(PuppetPart part) => Read(part, drawings);
        Sprites = [.. figure.Parts.Select(part => ReadHeader(part) is { } header
            ? Sprite.FromRecording($"{name}/{part.Name}", header, () => ReadDrawing(part))
            : Engine.Sprites.Missing(part.Drawing))];
        _drawFinely = part => (part with { Drawing = part.Drawing + Fine }) is var fine && ReadHeader(fine) is { } header
            ? Sprite.FromRecording($"{name}/{part.Name}{Fine}", header, () => ReadDrawing(fine))
            : null;
        _makePortrait = face =>
        {
            var header = PuppetStill.FrameOf(figure, ReadHeader);
            return Sprite.FromRecording($"{name}/portrait/{face}", header, () => PuppetStill.Record(figure, header, ReadDrawing, face));
        };
        _makeHead = face =>
        {
            var header = PuppetStill.FrameOfHead(figure, ReadHeader);
            return Sprite.FromRecording($"{name}/head/{face}", header, () => PuppetStill.Record(figure, header, ReadDrawing, face, isHead: true));
        };
        _parents = [.. figure.Parts.Select(part => figure.IndexOf(part.Parent))];
        _order = [.. Enumerable.Range(0, _parents.Length).OrderBy(Depth)];
        _reaches = [.. figure.Parts.Zip(Sprites, Reach)];
    }

    public string Name { get; }

    public PuppetFigure Figure { get; }

    /// <summary>One picture of the head and what is about it.</summary>
    public Sprite Portrait => GetPortrait(PuppetLooks.Calm);

    internal IReadOnlyList<Sprite> Sprites { get; }

    /// <summary>For wings that become so much longer in flight that their lines would be far broader than the body's. None for all other parts.</summary>
    internal IReadOnlyList<Sprite?> FineWings => field ??=
        [.. Figure.Parts.Select(part => Figure.Parts.Index().Any(other => other.Item.Scale * UnfoldingOf(other.Index) > MuchLonger) ? _drawFinely(part) : null)];

    /// <summary>Made for a figure in flight, which is how a map shows it.</summary>
    internal IReadOnlyList<Sprite> Contours => field ??= [.. Sprites.Select((sprite, part) => PuppetContour.Of(sprite, Figure.Parts[part].Scale * UnfoldingOf(part)))];

    /// <summary>Whether all of it can be drawn at once.</summary>
    public bool IsReady => Sprites.All(static sprite => sprite.IsReady);

    /// <summary>Indices of all parts, parents first.</summary>
    internal ReadOnlySpan<int> ParentsFirst => _order;

    /// <summary>The same picture with one of the faces that animations set. Who is fierce or hurt has its mouth open.</summary>
    public Sprite GetPortrait(string face) => _portraits.GetOrAdd(face, _makePortrait);

    /// <summary>Only the head of that portrait, and all of it. Laid upon the portrait, it looks out of whatever frames that.</summary>
    public Sprite GetHead(string face) => _heads.GetOrAdd(face, _makeHead);

    /// <summary>Has the textures made now for a figure that will be shown at this scale.</summary>
    public void Prepare(float scale, Sprite? hat = null)
    {
        foreach (var (part, sprite) in Figure.Parts.Zip(Sprites))
        {
            Engine.Sprites.Prepare(sprite, scale * part.Scale);
            if (hat is not null && part.Name == PuppetLooks.Hat)
            {
                Engine.Sprites.Prepare(hat, scale * part.Scale);
            }
        }
    }

    /// <summary>Index of the part that a part hangs on, or -1.</summary>
    internal int ParentOf(int part) => _parents[part];

    /// <summary>About how far a part's tip is from its pivot.</summary>
    internal float ReachOf(int part) => _reaches[part];

    /// <summary>How much larger a part is in flight.</summary>
    internal float UnfoldingOf(int part) => MathF.Max(1, Figure.Parts[part].Stance.Span / _reaches[part]);

    private static float Reach(PuppetPart part, Sprite drawing)
    {
        var painted = PuppetStill.PlaceOf(part).MapRect(drawing.Painted);
        return Vector2.Max(part.Pivot - new Vector2(painted.Left, painted.Top), new Vector2(painted.Right, painted.Bottom) - part.Pivot).Length();
    }

    private int Depth(int part) => part < 0 ? 0 : 1 + Depth(_parents[part]);

    private byte[]? Read(PuppetPart part, Func<string, byte[]?> drawings)
    {
        var recording = drawings(part.Drawing);
        if (recording is not null)
        {
            Recolor.Apply(recording, Figure.Colors);
        }

        return recording;
    }
}
