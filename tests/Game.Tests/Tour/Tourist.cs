using System.Numerics;
using Kelvar.Engine;
using Kelvar.Game.Tests.Core;
using Kelvar.Game.Tests.Village;
using Kelvar.LocalServices;
using Kelvar.LocalServices.Features;
using Kelvar.Navigation;
using SkiaSharp;
using Zodireru.Mvc;
using KeptPlayer = Kelvar.LocalServices.Features.Player;

namespace Kelvar.Game.Tests;

/// <summary>
/// Plays the real game with a pointer and eyes. The game's time runs as fast as the machine allows, and slowly while an answer is
/// on its way. Things are named by their object, or by a path such as "header/close" whose parts may skip objects between them.
/// </summary>
internal sealed class Tourist : IDisposable
{
    private const float Frame = 1 / 60f;

    /// <summary>Faster than this, what waits for the web or for another thread would run out of time on a busy machine.</summary>
    private const float FastestPace = 12;

    /// <summary>When the machine has kept the game waiting, no answer shall be late for that.</summary>
    private const float LongestFrame = 0.25f;

    private static readonly TimeSpan LongestGameTime = TimeSpan.FromMinutes(3);
    private static readonly SKPngEncoderOptions Packing = new(SKPngEncoderFilterFlags.Sub, 2);

    private readonly string _disk = Directory.CreateTempSubdirectory("tour").FullName;
    private readonly Traffic _traffic = new();
    private readonly string _systemLanguage = Device.SystemLanguage;
    private readonly string? _player;
    private readonly string? _pictures;
    private readonly Invitation? _invitation;
    private bool _isWatched;

    /// <param name="player">The prepared player; none for a new one.</param>
    /// <param name="pictures">The folder for the pictures of the stops; without one none are written.</param>
    /// <param name="seed">Decides the chances of the services.</param>
    /// <param name="day">On which he begins, counted from a Saturday on.</param>
    public Tourist(string? player, string language = "en", string? pictures = null, int seed = 1, int day = 0)
    {
        _player = player;
        _pictures = string.IsNullOrEmpty(pictures) ? null : pictures;
        Seed = seed;
        Device.SystemLanguage = language;
        Game = Prepare(new DateTimeOffset(2030, 5, 4, 17, 0, 0, TimeSpan.Zero).AddDays(day));
    }

    /// <summary>Plays in another game's world, as whatever player that makes of a newcomer.</summary>
    public Tourist(Invitation invitation)
    {
        _invitation = invitation;
        Game = Prepare(invitation.Now);
    }

    public static KelvarNavigationModel Screen => ApplicationFacade.GetModel<KelvarNavigationModel>();

    public static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    public TestGame Game { get; private set; }

    /// <summary>Decides the chances of the services from their next start on.</summary>
    public int Seed { get; set; }

    public bool IsAway { get; private set; }

    public TestStage Stage => Game.Stage;

    public ServiceWorld World => Game.Services.GameServer.World;

    public Func<string, bool> WantsPictureOf { get; init; } = _ => true;

    /// <summary>Looks all the time for what covers something, and tells it among the findings.</summary>
    public void Watch() => (_isWatched, Stage.AfterFrame) = (true, new CoverWatch(Stage.Stage, Tell).Look);

    private void Tell(string covered)
    {
        Findings.Add(covered);
        if (_pictures != null)
        {
            using var picture = Stage.TakePicture();
            Write(picture, _pictures, $"covered-{Guid.NewGuid():N}"[..14]);
        }
    }

    /// <summary>Called before each tap and drag.</summary>
    public Action? BeforeTouch { get; init; }

    public List<string> Stops { get; } = [];

    /// <summary>What was wrong at the stops.</summary>
    public List<string> Findings { get; } = [];

    public bool IsAnswerDue => _traffic.IsAnswerDue;

    private bool IsAtRest => !_traffic.IsAnswerDue && ApplicationFacade.TryGetModel<KelvarNavigationModel>(out var screen)
        && screen.NavigationQueue.Count == 0 && screen.LoadingView is not { GameObject.Active: true };

    /// <summary>
    /// Whether a touch would count. The next answer may change the screen under the finger, and while the arena shows what has changed,
    /// which any refresh can begin, it hears nothing.
    /// </summary>
    private bool IsListening => !IsAnswerDue && !(Startup.AppIsBound && Topmost?.GetComponent<ArenaView>() is { IsLockedForAnimations: true });

    public static Transform? Topmost =>
        (Screen.ContextRoot?.GetComponentsInChildren<CorePopup>().FindLast(popup => popup.IsOpen) ?? (Screen.IsToolTipDisplayed() ? Screen.TooltipView : null)
            ?? (Component?)Screen.CurrentPopup ?? Screen.CurrentView)?.Transform;

    /// <summary>Starts the game, waits for the village and closes what greets the player there.</summary>
    public void Arrive()
    {
        Game.Start();
        Until(() => Screen.CurrentView is HomeView or RewardSequenceView && !SplashScreenView.IsShown, "the village");
        Settle();
        ClosePopups();

        // A dragon that came unseen is introduced.
        if (Screen.CurrentView is RewardSequenceView)
        {
            this.SeeRewards();
            ClosePopups();
        }
    }

    /// <summary>Closes the game until <see cref="Restart"/>.</summary>
    public void Leave()
    {
        if (!IsAway)
        {
            IsAway = true;
            Game.Dispose();
        }
    }

    /// <summary>Ends the game, lets time pass, and comes back.</summary>
    /// <param name="meanwhile">What happens to the player on the server.</param>
    /// <param name="arrives">False leaves the start of the game to the caller.</param>
    /// <param name="whileClosed">What happens to the files.</param>
    public void Restart(TimeSpan absence = default, Action<KeptPlayer>? meanwhile = null, bool arrives = true, Action? whileClosed = null)
    {
        var now = Stage.Clock.GetUtcNow() + absence;
        Leave();
        whileClosed?.Invoke();
        (Game, IsAway) = (Prepare(now), false);
        if (_isWatched)
        {
            Watch();
        }

        if (meanwhile != null)
        {
            World.ChangePlayer(1, meanwhile);
        }

        if (arrives)
        {
            Arrive();
        }
    }

    /// <summary>Changes the player on the server, and has the game fetch his state.</summary>
    public void Change(Action<KeptPlayer> change)
    {
        var isKnown = false;
        World.ChangePlayer(1, change);
        ApplicationFacade.GetManager<IBackend>().GetPlayerGame(new GetPlayerGameRequest()).AddFulfilled(answer =>
        {
            PlayerController.UpdatePlayerGame(answer.Data);
            TestGame.Application.PlayerGameUpdated.Invoke();
            isKnown = true;
        });
        Until(() => isKnown, "the player's state");
        Settle();
    }

    /// <param name="what">What is waited for, for the message when it doesn't come.</param>
    public void Until(Func<bool> condition, [System.Runtime.CompilerServices.CallerArgumentExpression(nameof(condition))] string what = "")
    {
        var (endurance, gameStart) = (new Endurance(), Stage.Clock.GetTimestamp());
        for (var last = TimeProvider.System.GetTimestamp(); !condition();)
        {
            if (endurance.IsOver() || Stage.Clock.GetElapsedTime(gameStart) >= LongestGameTime)
            {
                Assert.Fail($"Waited in vain for {what}. On the screen: {TestGame.DescribeScreen()}.");
            }

            var passed = (float)TimeProvider.System.GetElapsedTime(last).TotalSeconds;
            if (IsAnswerDue || passed * FastestPace < Frame || _invitation != null)
            {
                // A guest's services belong to another process, which has a game of its own to run.
                Task.Delay(TimeSpan.FromMilliseconds(IsAnswerDue || _invitation == null ? 1 : 6), TimeProvider.System).Wait();
            }

            last = TimeProvider.System.GetTimestamp();
            Stage.Run(seconds: IsAnswerDue ? Frame / 32 : 2 * Frame);
        }
    }

    /// <summary>Lets the game run no faster than the world outside, while somebody else there is busy.</summary>
    public void WaitFor(Task other)
    {
        for (var last = TimeProvider.System.GetTimestamp(); !other.IsCompleted;)
        {
            Task.Delay(TimeSpan.FromMilliseconds(40), TimeProvider.System).Wait();
            var now = TimeProvider.System.GetTimestamp();
            Stage.Run(seconds: Math.Min(LongestFrame, (float)TimeProvider.System.GetElapsedTime(last, now).TotalSeconds));
            last = now;
        }
    }

    /// <summary>Lets that many seconds of the game pass.</summary>
    public void Pass(float seconds)
    {
        var end = Stage.Clock.GetUtcNow().AddSeconds(seconds);
        while (Stage.Clock.GetUtcNow() < end)
        {
            Until(() => !IsAnswerDue, "the server's answer");
            Stage.Run(seconds: seconds > 0.25f ? 2 * Frame : Frame);
        }
    }

    /// <summary>Makes the game give up the answers that it still waits for.</summary>
    public void OutlastAnswers() => Stage.Run(seconds: 16);

    /// <summary>Lets much time pass at once. What was still on its way would be given up as too late.</summary>
    public void Leap(TimeSpan time)
    {
        Until(() => !IsAnswerDue, "the server's answer");
        Stage.Clock.Advance(time);
    }

    /// <summary>Waits until everything is answered, loaded and has come in.</summary>
    public void Settle()
    {
        do
        {
            Until(() => IsAtRest, "the screen to come to rest");
            Pass(0.6f);
        }
        while (!IsAtRest);
    }

    /// <summary>Lets an answer go that the test has held back, and waits until it has come in, also where a busy machine has taken its time before.</summary>
    public void Release(ManualResetEventSlim answer)
    {
        answer.Set();
        _traffic.BeginAnew();
        Settle();
    }

    public TView WaitFor<TView>() where TView : class
    {
        Until(() => Screen.CurrentView is TView, typeof(TView).Name);
        var view = (Screen.CurrentView as TView)!;
        Settle();
        return view;
    }

    public THandler WaitForPopup<THandler>() where THandler : class
    {
        Until(() => Screen.CurrentPopup?.CurrentHandler is THandler, typeof(THandler).Name);
        var handler = (Screen.CurrentPopup!.CurrentHandler as THandler)!;
        Settle();
        return handler;
    }

    /// <summary>Backs out of all popups.</summary>
    public void ClosePopups()
    {
        for (var tries = 0; Screen.CurrentPopup != null; tries++)
        {
            Assert.True(tries < 20, "The popups don't let the player back out.");
            Back();
        }
    }

    public List<GameObject> FindAll(string path) => Stage.FindAll(path);

    /// <summary>All active components of a class.</summary>
    public List<T> FindAll<T>() where T : Component =>
        [.. Stage.Stage.Scenes.SelectMany(scene => scene.Roots).SelectMany(root => root.GetComponentsInChildren<T>()).Where(part => part.GameObject.ActiveInHierarchy)];

    /// <summary>Everything that can be read below the last object on a path; without a path, in the topmost view or popup.</summary>
    public string Read(string? path = null) =>
        VillageGame.Read(path == null ? Topmost!.GameObject : FindAll(path).LastOrDefault() ?? throw new InvalidOperationException($"There is no \"{path}\"."));

    /// <summary>Whether that can be read there now. To be waited for with this, not with <see cref="Read"/>: a screen that reloads is away for a moment.</summary>
    public bool Shows(string path, string text) => Shows(path, read => read.Contains(text, StringComparison.Ordinal));

    public bool Shows(string path, Func<string, bool> isWanted) => FindAll(path).LastOrDefault() is { } shown && isWanted(VillageGame.Read(shown));

    /// <summary>Waits until something on the path can be tapped, and taps the first that can.</summary>
    /// <param name="seconds">How long the finger stays down.</param>
    public void Tap(string path, float seconds = 0) => Tap(() => FindAll(path), $"\"{path}\"", seconds);

    /// <summary>The same for one thing that the test has chosen. The rows of a long list show other entries after a refresh, so they go by their path.</summary>
    public void Tap(Component target, float seconds = 0) => Tap(() => [target.GameObject], Inspection.PathOf(target.GameObject), seconds);

    /// <summary>Taps something in a row of a list. Others may come and go meanwhile, and hand their rows on.</summary>
    public void TapIn<TRow>(Func<TRow, bool> isWanted, string name) where TRow : Component => Tap(
        () => [.. FindAll<TRow>().Where(isWanted).SelectMany(row => row.GetComponentsInChildren<Transform>()).Select(node => node.GameObject).Where(node => node.Name == name)],
        $"\"{name}\" in the wanted {typeof(TRow).Name}",
        seconds: 0);

    /// <summary>Taps what costs many runes, and says yes to the question.</summary>
    public void TapAndAgree(string path)
    {
        Tap(path);
        WaitForPopup<RuneConfirmationPopupHandler>().OnConfirm();
    }

    /// <summary>Taps whatever lies at a place, in stage units about the middle, y upward.</summary>
    public void TapAt(Vector2 place, float seconds = 0)
    {
        BeforeTouch?.Invoke();
        Stage.Dice.BeginAnew();
        MoveTo(place);
        Stage.Hands.PressButton();
        Stage.Run(frames: 2 + (int)(seconds / Frame));
        Stage.Hands.ReleaseButton();
        Stage.Run();
    }

    /// <summary>The same within a moment, as a trembling finger does it.</summary>
    public void TapTwice(string path, int framesBetween)
    {
        Stage.Hands.MoveTo(Inspection.MiddleOf(FindAll(path).Find(IsWithinReach)!.Transform));
        for (var tap = 0; tap < 2; tap++)
        {
            Stage.Hands.PressButton();
            Stage.Hands.ReleaseButton();
            Stage.Run(framesBetween);
        }

        Settle();
    }

    public void Drag(Vector2 from, Vector2 to, int frames = 10)
    {
        BeforeTouch?.Invoke();
        Stage.Dice.BeginAnew();
        MoveTo(from);
        Stage.Hands.PressButton();
        for (var i = 1; i <= frames; i++)
        {
            MoveTo(Vector2.Lerp(from, to, (float)i / frames));
        }

        Stage.Hands.ReleaseButton();
        Stage.Run();
    }

    /// <summary>Moves the lists around something until it lies in their middle, as far as they go.</summary>
    public void ScrollTo(string path)
    {
        Until(() => FindAll(path).Count > 0, $"\"{path}\"");
        ScrollTo(FindAll(path)[0].Transform);
    }

    public void ScrollTo(Component target)
    {
        for (var list = target.GetComponentInParent<ScrollView>(); list != null; list = list.Transform.Parent?.GetComponentInParent<ScrollView>())
        {
            var way = Inspection.MiddleOf(list.Viewport) - Inspection.MiddleOf(target.Transform);
            var room = Vector2.Max(list.Content.Size - list.Viewport.Size, Vector2.One);
            list.StopMovement();
            if (list.Horizontal)
            {
                list.HorizontalNormalizedPosition = Math.Clamp(list.HorizontalNormalizedPosition - (way.X / room.X), 0, 1);
            }
            else
            {
                list.VerticalNormalizedPosition = Math.Clamp(list.VerticalNormalizedPosition - (way.Y / room.Y), 0, 1);
            }
        }

        Pass(0.2f);
    }

    public void Type(string text) => Stage.Type(text);

    public void Back()
    {
        Until(() => IsListening && Screen.NavigationQueue.Count == 0 && Topmost?.GetComponentInChildren<PopupSurroundings>() is null or { CanHaveBeenRead: true }, "the screen to listen to the back key");
        Stage.Press(Key.Back);
        Settle();
    }

    /// <summary>Looks at the screen as it is now, and takes its picture.</summary>
    /// <param name="asIntended">Names of objects whose texts may be cut, or which may be covered.</param>
    public void Stop(string name, params string[] asIntended)
    {
        Stops.Add(name);
        Findings.AddRange(
            from flaw in new Inspection(Stage.Stage, Topmost).FindFlaws()
            let path = Inspection.PathOf(flaw.Where)
            where !path.Split('/').Intersect(asIntended).Any()
            select $"{name}: {path} {flaw.What}");
        if (_pictures != null && WantsPictureOf(name))
        {
            using var picture = Stage.TakePicture((int)StageSpace.Size.X, (int)StageSpace.Size.Y);
            Write(picture, _pictures, name);
        }

        Findings.AddRange(Game.TakeErrors().Concat(Game.Warnings.Where(warning => warning.Contains("a stand-in is shown"))).Select(line => $"{name}: {line}"));
        Game.Warnings.Clear();
    }

    /// <summary>Lets time pass, and writes what is seen meanwhile side by side into one picture.</summary>
    public void Film(string name, float seconds, int count = 12)
    {
        const int Width = 324, Height = 576, InARow = 6;
        if (_pictures == null || !WantsPictureOf(name))
        {
            Pass(seconds);
            return;
        }

        using var strip = new SKBitmap(Width * Math.Min(count, InARow), Height * (((count - 1) / InARow) + 1));
        using var canvas = new SKCanvas(strip);
        for (var i = 0; i < count; i++)
        {
            using var frame = Stage.TakePicture(Width, Height);
            canvas.DrawBitmap(frame, i % InARow * Width, i / InARow * Height, SKSamplingOptions.Default);
            Pass(seconds / count);
        }

        Write(strip, _pictures, name);
    }

    /// <summary>Says where the player stands, for a walk that doesn't get on.</summary>
    public string DescribeMishap(string walk)
    {
        using var picture = Stage.TakePicture();
        var buttons = FindAll<Button>().Where(button => IsWithinReach(button.GameObject)).Select(button => $"{button.Transform.Parent?.GameObject.Name}/{button.GameObject.Name}");
        return string.Join('\n', (string[])
        [
            $"Picture: {Write(picture, _pictures ?? Path.GetTempPath(), $"failed-{walk}")}",
            $"On top: {(Startup.AppIsBound ? $"{Topmost?.GameObject.Name} {Screen.CurrentPopup?.CurrentHandler?.GetType().Name}" : "nothing")}",
            $"Within reach: {string.Join(", ", buttons)}",
            .. Startup.AppIsBound
                ? [$"Popups: {string.Join(", ", Screen.PopupStack.Select(popup => popup.CurrentHandler?.GetType().Name))}; changes of the screen that wait: {Screen.NavigationQueue.Count}"]
                : Array.Empty<string>(),
            .. Findings, .. Game.TakeErrors(), .. Game.Warnings,
        ]);
    }

    public bool IsWithinReach(GameObject target) =>
        target.GetComponent<Widget>() is not { Interactable: false }
        && Inspection.FindAt(Stage.Stage, Inspection.MiddleOf(target.Transform)) is { } hit && hit.Transform.IsChildOf(target.Transform);

    public void Dispose()
    {
        Device.SystemLanguage = _systemLanguage;
        Leave();
        Directory.Delete(_disk, recursive: true);
    }

    private static string Write(SKBitmap picture, string folder, string name)
    {
        var path = Path.Combine(Directory.CreateDirectory(folder).FullName, name + ".png");
        using var pixels = picture.PeekPixels();
        using var file = File.Create(path);
        pixels.Encode(file, Packing);
        return path;
    }

    private TestGame Prepare(DateTimeOffset now)
    {
        var game = new TestGame(_disk, Seed, _invitation);
        game.Stage.Clock.SetUtcNow(now);
        if (_invitation == null)
        {
            game.Services.GameServer.World.Newcomer = _player == null ? null : PreparedPlayer.Load(_player);
        }

        return game;
    }

    /// <summary>Nobody hits what is still flying in.</summary>
    private void Tap(Func<List<GameObject>> candidates, string what, float seconds)
    {
        Vector2? place = null;
        Until(
            () =>
            {
                var before = place;
                var target = candidates().Find(IsWithinReach);
                place = target == null || !IsListening || !WouldCount(target) ? null : Inspection.MiddleOf(target.Transform);
                return place is { } now && before is { } earlier && Vector2.Distance(now, earlier) < 12;
            },
            $"{what} to be within reach");
        TapAt(place!.Value, seconds);
    }

    private bool WouldCount(GameObject target) =>
        Inspection.FindAt(Stage.Stage, Inspection.MiddleOf(target.Transform))?.GetComponentInParent<IPointerClickHandler>() is not Component heard
        || PressGuard.WouldAllow(heard.GameObject, Inspection.MiddleOf(target.Transform));

    public void MoveTo(Vector2 place)
    {
        Stage.Hands.MoveTo(place);
        Stage.Run();
    }
}
