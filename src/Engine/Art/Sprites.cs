using System.Collections.Concurrent;
using SkiaSharp;

namespace Kelvar.Engine;

/// <summary>
/// The drawings of the content by name. Worker threads turn them into textures at the window's scale when they are
/// first needed, and again after the window has changed its size.
/// </summary>
public static class Sprites
{
    internal static readonly ContentShelf<Sprite> Shelf = new("art", static (name, read) => Sprite.FromRecording(name, () => read(name)));

    private static readonly ConcurrentDictionary<string, Sprite> StandIns = new(StringComparer.Ordinal);
    private static readonly TextureMaker Maker = new();
    private static readonly Lazy<string[]> Snowy = new(static () => Look.Read("snow", LookJson.Default.StringArray));

    /// <summary>Pixels that a stage unit has on the screen. What was made for another scale is shown stretched until it is renewed.</summary>
    public static float PixelsPerUnit { get; set; } = 1;

    /// <summary>Whether snow lies on the drawings that content/look/snow.json names. Those that are shown already are made anew.</summary>
    public static bool IsWinter
    {
        get;
        set
        {
            if (field != value)
            {
                field = value;
                Maker.Renew(LiesInSnow);
            }
        }
    }

    /// <summary>Whether something that was asked for cannot be drawn yet.</summary>
    public static bool AnyMissing => Maker.AnyMissing;

    /// <summary>Whether worker threads are drawing. They never are where nobody looks, as in a game without a window.</summary>
    public static bool AreBeingMade => Maker.IsAtWork;

    /// <summary>What could not be drawn at all since they were last forgotten. What is only prepared, or drawn too coarse, is no reason to wait.</summary>
    internal static HashSet<Sprite> Holes { get; } = [];

    /// <summary>The names of all drawings.</summary>
    public static IReadOnlyCollection<string> Names => Shelf.Names;

    public static bool Exists(string name) => Shelf.Contains(name);

    /// <summary>A bundle that cannot be read has been told already, for all its drawings.</summary>
    public static Sprite Get(string name) =>
        Shelf.Find(name) ?? StandIns.GetOrAdd(name, static name => Exists(name) ? Sprite.FromPicture(name, StandIn.Picture) : Missing(name));

    /// <summary>Has the texture made now, so that the first frame that shows the sprite need not wait for it.</summary>
    /// <param name="scale">How large it will be shown.</param>
    public static void Prepare(Sprite sprite, float scale = 1) => Want(sprite, PixelsPerUnit * scale);

    /// <summary>The same for all that a template shows, whether it is switched on yet or not.</summary>
    public static void Prepare(GameObject template)
    {
        foreach (var graphic in template.GetComponentsInChildren<Graphic>(includeInactive: true))
        {
            if (((graphic as Picture)?.Art ?? (graphic as Particles)?.Art) is { } art)
            {
                Prepare(art);
            }
        }
    }

    /// <summary>Whether the last frame lacked something that still can't be drawn.</summary>
    public static bool AnyHoles => Holes.Any(static sprite => !sprite.IsReady);

    /// <summary>Whether all that an object shows can be drawn at once.</summary>
    public static bool AreReady(GameObject shown) =>
        Array.TrueForAll([.. shown.GetComponentsInChildren<Picture>()], static picture => picture.Art?.IsReady != false);

    /// <summary>Whether snow lies on the drawing now.</summary>
    public static bool IsInSnow(Sprite sprite) => IsWinter && LiesInSnow(sprite);

    /// <summary>Starts the work that drawing has asked for and takes over what is finished. Called by the host between frames.</summary>
    public static void Update(GRRecordingContext? graphics) => Maker.Update(graphics);

    /// <summary>Waits until everything asked for can be drawn, up to a limit.</summary>
    public static void Finish(GRRecordingContext? graphics, TimeSpan limit) => Maker.Finish(graphics, limit, static () => false);

    /// <summary>The same for the holes alone, whatever else is being made.</summary>
    internal static void FillHoles(GRRecordingContext? graphics, TimeSpan limit) =>
        Maker.Finish(graphics, limit, static () => Holes.All(static sprite => sprite.IsReady));

    /// <summary>The stand-in for a drawing that is missing or damaged. Each is told once.</summary>
    internal static Sprite Missing(string name)
    {
        Log.Warning($"There is no drawing \"{name}\" in the content, or it is damaged; a stand-in is shown. Check its name, or build the program again.");
        return Sprite.FromPicture(name, StandIn.Picture);
    }

    /// <summary>The texture to draw with, if there is one. A finer one is asked for when this one is too coarse for the pixels a unit.</summary>
    internal static Texture? TextureOf(Sprite sprite, float pixelsPerUnit)
    {
        if (TextureAtLeisure(sprite, pixelsPerUnit) is { } texture)
        {
            return texture;
        }

        Holes.Add(sprite);
        return null;
    }

    /// <summary>The same for a sprite that leaves no hole where it is missing.</summary>
    internal static Texture? TextureAtLeisure(Sprite sprite, float pixelsPerUnit)
    {
        Want(sprite, pixelsPerUnit);
        sprite.Texture?.Page.LastDrawn = FrameTime.FrameCount;
        return sprite.Texture;
    }

    private static bool LiesInSnow(Sprite sprite) => Array.Exists(Snowy.Value, land => sprite.Name.StartsWith(land, StringComparison.Ordinal));

    private static void Want(Sprite sprite, float pixelsPerUnit)
    {
        sprite.Sharpness = MathF.Max(sprite.Sharpness, StepAbove(pixelsPerUnit / PixelsPerUnit));
        Maker.Want(sprite, PixelsPerUnit * sprite.Sharpness);
    }

    /// <summary>Few steps, so that a growing sprite is not drawn anew in every frame.</summary>
    private static float StepAbove(float scale) => scale switch
    {
        <= 0.3f => 0.25f,
        <= 0.6f => 0.5f,
        <= 1.25f => 1,
        _ => 2,
    };
}
