using System.Numerics;
using System.Xml.Linq;
using Kelvar.Engine;
using SkiaSharp;

[assembly: Xunit.v3.Parallelization(Mode = Xunit.Sdk.ParallelMode.None)]

namespace Kelvar.Tests;

/// <summary>A stage without a window whose clock stands still until the test moves it. A mistake in any hook fails the test.</summary>
public sealed class TestStage : IDisposable
{
    private readonly SynchronizationContext? _outer = SynchronizationContext.Current;
    private readonly List<Exception> _errors = [];
    private readonly StageRenderer _renderer = new();
    private Transform? _screen;

    /// <summary>Drags from the middle of an object, in some steps of one frame each.</summary>
    public void Drag(string name, Vector2 way, int steps = 10)
    {
        var start = MiddleOf(Find<Transform>(name));
        MoveTo(start);
        Hands.PressButton();
        for (var i = 1; i <= steps; i++)
        {
            MoveTo(start + (way * i / steps));
        }

        Hands.ReleaseButton();
        Run();
    }

    public void Press(Key key, bool withShift = false)
    {
        Hands.Press(key, withShift);
        Run();
    }

    /// <summary>The screen as it is now, for looking at it or asking for the colour of a pixel.</summary>
    public SKBitmap TakePicture(int width = 576, int height = 1024)
    {
        var picture = new SKBitmap(width, height);
        using var surface = SKSurface.Create(picture.Info, picture.GetPixels());
        var canvas = surface.Canvas;
        Sprites.PixelsPerUnit = StageRenderer.Fit(width, height).Height / StageSpace.Size.Y;
        _renderer.Draw(Stage, canvas, width, height);
        Sprites.Finish(null, TimeSpan.FromSeconds(20));
        _renderer.Draw(Stage, canvas, width, height);
        return picture;
    }

    public TestStage()
    {
        Stage = Stage.Open(Clock, Dice);
        Hands = new Hands(Stage, Clock);
        Stage.Report = (message, error) => _errors.Add(new InvalidOperationException(message, error));
    }

    public TestClock Clock { get; } = new();

    /// <summary>Decides the chances of the views.</summary>
    public TestDice Dice { get; } = new(1);

    public Stage Stage { get; }

    public Hands Hands { get; }

    /// <summary>Sees every frame.</summary>
    public Action? AfterFrame { get; set; }

    /// <summary>Lets the time pass and runs that many frames, one after each share of it.</summary>
    public void Run(int frames = 1, float seconds = 1 / 60f)
    {
        for (var i = 0; i < frames; i++)
        {
            Clock.Advance(TimeSpan.FromSeconds(seconds));
            Stage.RunFrame();
            ThrowErrors();
            AfterFrame?.Invoke();
        }
    }

    /// <summary>The mistake that hooks have reported since the last look; none when all went well.</summary>
    public Exception? TakeError()
    {
        var error = _errors.FirstOrDefault();
        _errors.Clear();
        return error;
    }

    public void Dispose()
    {
        SynchronizationContext.SetSynchronizationContext(_outer);
        ThrowErrors();
    }

    private void ThrowErrors()
    {
        if (TakeError() is { } error)
        {
            throw error;
        }
    }

    /// <summary>Puts a copy of a template on the screen: one of the content by its name, or one that is written out here.</summary>
    public GameObject Open(string template)
    {
        if (template.StartsWith('<'))
        {
            var name = XElement.Parse(template).Attribute("name")!.Value;
            Templates.Use(TemplateFiles.OfProgram().With(name, template));
            template = name;
        }

        _screen ??= new GameObject("screen").AddComponent<Canvas>().Transform;
        var view = Templates.Get(template).Instantiate(_screen);
        Run();
        return view;
    }

    /// <summary>The component of the one active object with that name.</summary>
    public T Find<T>(string name) where T : class
    {
        var found = FindAll(name);
        Assert.True(found.Count == 1, $"There are {found.Count} active objects named \"{name}\".");
        return found[0] as T ?? found[0].GetComponent<T>() ?? throw new InvalidOperationException($"{name} has no {typeof(T).Name}.");
    }

    /// <summary>All active objects on a path, in the order in which they stand.</summary>
    public List<GameObject> FindAll(string path)
    {
        var found = Stage.Scenes.SelectMany(scene => scene.Roots).ToList();
        foreach (var name in path.Split('/'))
        {
            found = [.. found.SelectMany(above => above.GetComponentsInChildren<Transform>()).Select(node => node.GameObject)
                .Where(node => node.Name == name && node.ActiveInHierarchy).Distinct()];
        }

        return found;
    }

    /// <summary>Taps the middle of an object. Fails when something else lies over it.</summary>
    public void Tap(string name) => Press(name, seconds: 0.05f);

    /// <summary>Presses the middle of an object for some time.</summary>
    public void Press(string name, float seconds) => Press(Find<Transform>(name), seconds);

    /// <summary>The same for an object whose name others have, too.</summary>
    public void Press(Transform target, float seconds = 0.05f)
    {
        MoveTo(MiddleOf(target));
        var under = new List<GameObject>();
        Stage.Pointer.FindAt(Stage.Pointer.Position, under);
        Assert.True(under.Count > 0 && under[0].Transform.IsChildOf(target), $"\"{under.FirstOrDefault()?.Name}\" lies over \"{target.GameObject.Name}\".");
        WaitUntilSeen(under[0]);
        Hands.PressButton();
        Run(frames: Math.Max(1, (int)(seconds * 60)));
        Hands.ReleaseButton();
        Run();
    }

    public void Type(string text)
    {
        Hands.Type(text);
        Run();
    }

    /// <summary>Writes the screen into a PNG file below the system's folder for temporary files, and gives its path.</summary>
    public string SavePicture(string name)
    {
        using var picture = TakePicture(1152, 2048);
        var path = Path.Combine(Path.GetTempPath(), name + ".png");
        using var file = File.Create(path);
        picture.Encode(file, SKEncodedImageFormat.Png, 100);
        return path;
    }

    /// <summary>The game doesn't count a click on what nobody can have seen yet.</summary>
    private void WaitUntilSeen(GameObject thing)
    {
        while (Stage.Pointer.ClickFilter != null && thing.GetComponentInParent<Widget>() is { Age: < 0.25 })
        {
            Run();
        }
    }

    private void MoveTo(Vector2 position)
    {
        Hands.MoveTo(position);
        Run();
    }

    private static Vector2 MiddleOf(Transform shown)
    {
        var place = shown.GameObject.Transform;
        return StageSpace.ToStage(place.TransformPoint(new Vector3(place.Rect.Center, 0)));
    }
}
