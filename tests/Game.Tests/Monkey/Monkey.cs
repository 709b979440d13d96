using System.Numerics;
using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Game.Tests.Battles;
using Kelvar.Game.Tests.Tutorials;
using Kelvar.Game.Tests.Village;
using Kelvar.LocalServices.Features;
using Kelvar.Navigation;
using OmbrelNet.Framework;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Monkeys;

/// <summary>
/// Taps, drags and types through the real game at random, in rounds. After each it must find its way to the village, where nothing may
/// be locked and the game must agree with the server. In the first round it lets everything come to rest, so that a short run goes
/// much the same way each time; later it is hasty too, and a seed does not decide who wins a race.
/// </summary>
internal sealed class Monkey : IDisposable
{
    /// <summary>No prepared player, but one who has all tutorials before him.</summary>
    public const string Newcomer = "newcomer";

    /// <summary>No prepared player either, but one whom the tutorials of the arena and the guilds still await.</summary>
    public const string Student = "student";

    private const int TapsInARound = 120;
    private const int MostStepsHome = 400;
    private const int MostTimesLost = 4;

    /// <summary>Some things the game asks for again only after half a minute.</summary>
    private const int MostLooks = 10;
    private const float Frame = 1 / 30f;

    private static readonly int[] LevelsOfLessons = [6, 7];
    private static readonly string[] Words = ["Wren", "hello there", "7", " ", "Ärger ß 龍 🐉", "<b>{0}</b> %s \\ \"", "Wren#1024", new('W', 300)];
    private static readonly Key[] EditingKeys = [Key.Enter, Key.Enter, Key.Backspace, Key.SelectAll, Key.Left, Key.Home, Key.Delete, Key.Tab];
    private static readonly TimeSpan[] Absences = [TimeSpan.FromMinutes(2), TimeSpan.FromMinutes(40), TimeSpan.FromHours(9), TimeSpan.FromDays(1), TimeSpan.FromDays(8)];

    private readonly (Action<Uri> Opener, Action<string, string> Shower) _desktop = (WebAddress.Opener, SystemNotice.Shower);
    private readonly Traffic _traffic = new();
    private readonly Tourist _tourist;
    private readonly Diary _diary;
    private readonly Reach _reach;
    private readonly string _name;
    private readonly bool _isStudent;
    private Random _random;
    private Cable? _cable;
    private float _outage;
    private bool _isHasty;
    private bool _isKeen;

    public Monkey(string player, string language, int seed, Diary diary)
    {
        (_tourist, _random, _diary, _name) = (new Tourist(player is Newcomer or Student ? null : player, language), new Random(seed), diary, $"monkey-{player}-{language}-{seed}");
        _isStudent = player == Student;
        _reach = new Reach(seed);
        WebAddress.Opener = address => diary.Note($"the browser would show {address}");
        SystemNotice.Shower = (_, _) => { };
    }

    private static bool IsInGame => Startup.AppIsBound && Tourist.Screen.ContextRoot.IsAlive && !SplashScreenView.IsShown;

    private static bool IsLoading => !IsInGame || Tourist.Screen is { NavigationQueue.Count: > 0 } or { LoadingView.GameObject.Active: true };

    private static bool IsConnected => IsInGame && ApplicationFacade.GetModel<LoginModel>().IsConnected();

    private static bool IsUncovered => !IsLoading && CorePopup.OpenCount == 0 && Tourist.Screen.CurrentPopup == null && !Tourist.Screen.IsToolTipDisplayed();

    /// <summary>A player sees that there is nothing to do but wait.</summary>
    private bool IsBusy => CorePopup.OpenCount == 0
        ? IsLoading || _traffic.IsAnswerDue || (IsUncovered && Battle is { IsAtRest: false })
        : CorePopup.OpenCount == 1 && NetworkUtil.Reconnect is { IsAlive: true, IsOpen: true };

    private static string? Lesson => IsInGame ? ApplicationFacade.GetModel<TutorialsModel>().GetCurrentTutorialStep()?.Id : null;

    private static bool IsLearning => IsInGame && ApplicationFacade.GetModel<TutorialsModel>().IsLeading();

    private static bool IsAtHome => IsUncovered && Tourist.Screen.CurrentView is HomeView && !IsLearning;

    private static BattleManager? Battle => IsInGame && ApplicationFacade.TryGetManager<BattleManager>(out var battle) && battle.Stage != null ? battle : null;

    private static string Place => !IsInGame ? "the boot"
        : Tourist.Topmost?.GameObject is not { } top ? "nothing"
        : top == Tourist.Screen.CurrentPopup?.GameObject ? Tourist.Screen.CurrentPopup.CurrentHandler?.GetType().Name ?? top.Name
        : top.Name;

    private Stage Stage => _tourist.Stage.Stage;

    public void Play(int taps)
    {
        if (_isStudent)
        {
            SkipFirstLessons();
        }

        Start();
        for (var (round, timesLost) = (0, 0); _diary.Taps < taps && timesLost < MostTimesLost; round++)
        {
            if (_isStudent && round < LevelsOfLessons.Length)
            {
                Promote(LevelsOfLessons[round]);
            }

            (_isHasty, _isKeen) = (round > 0 && _random.Next(3) > 0, round % 3 == 1);
            for (var tap = 0; tap < TapsInARound && _diary.Taps < taps; tap++)
            {
                Watch(Act);
                if (round == 0 ? tap % 50 == 40 : _random.Next(45) == 0)
                {
                    Watch(round == 0 ? (tap < 50 ? Cut : Sleep) : MakeTrouble);
                }
            }

            (_isHasty, _isKeen) = (false, false);
            if (!Watch(ComeHome))
            {
                timesLost++;
                Restart();
            }
        }
    }

    public void Dispose()
    {
        _cable?.Dispose();
        _tourist.Dispose();
        (WebAddress.Opener, SystemNotice.Shower) = _desktop;
    }

    private void Start()
    {
        _cable?.Dispose();
        _cable = new Cable(_tourist.Game.Services.GameServer.Port);
        ConfigurationOverrides.Set("GameServerPort", _cable.Port);
        _tourist.World.SkipsTutorials = false;
        _tourist.Game.Start();
        _tourist.Until(() => IsInGame || CorePopup.OpenCount > 0, "the game to open");
        Pass(3);
        Wait();
    }

    /// <summary>Arena and guilds learn at the start of the game whether their gates are yet to be opened.</summary>
    private void SkipFirstLessons()
    {
        _tourist.Arrive();
        _tourist.Restart(arrives: false, meanwhile: static player =>
            Array.ForEach([Lessons.Arena, Lessons.Guilds], lesson => player.Lessons.Set(lesson, TutorialOverallState.NotStarted)));
    }

    private void Promote(int level)
    {
        _diary.NoteTrouble($"the player reaches level {level}");
        _tourist.World.ChangePlayer(1, player =>
            player.Wallet[ResourceType.Xp] = Math.Max(player.Wallet[ResourceType.Xp], player.Content.Curves.PlayerXpForLevelUpCurve!.Curve!.Take(level - 1).Sum()));
        Pass(3);
        Wait();
    }

    private void Restart()
    {
        var absence = _random.Next(2) == 0 ? TimeSpan.Zero : Pick(Absences);
        _diary.NoteTrouble($"the game is closed for {absence}");
        _tourist.Restart(absence, arrives: false);
        Start();
    }

    /// <summary>Writes down all that goes wrong meanwhile. False when it could not be done.</summary>
    private bool Watch(Action work)
    {
        var isDone = false;
        try
        {
            work();
            isDone = true;
        }
        catch (Exception error)
        {
            Fault($"{error.Message} {error.InnerException?.Message}\n{(error.InnerException ?? error).StackTrace}");
            Stage.Input.ReleasePointer();
        }

        _tourist.Game.TakeErrors().ToList().ForEach(Fault);
        while (_tourist.Game.Warnings.TryDequeue(out var warning))
        {
            (warning.Contains("no handler") || warning.Contains("is not offered") || warning.Contains("a stand-in is shown") ? (Action<string>)Fault : _diary.Remark)(warning);
        }

        return isDone;
    }

    private void Fault(string what) => _diary.Fault(what, () => _tourist.DescribeMishap($"{_name}-{_diary.Taps}"));

    // What it does.

    private void Act()
    {
        var place = Place;
        LookAround(place);
        var act = _random.Next(100) switch
        {
            > 60 when IsLearning && CorePopup.OpenCount == 0 => Obey(),
            < 70 when Stage.Keyboard.Focused != null => Type(),
            < 80 when IsUncovered && Battle is { Interactable: true } => MakeMove(),
            < 3 => PressBack(),
            < 7 => TapAnywhere(),
            < 16 => Drag(),
            _ => Tap(place, mayStray: true),
        };
        _diary.NoteTap(place, IsLearning ? $"{act} (now at {Lesson})" : act);
        Assert.False(Stage.HasQuit, "The game has ended itself.");
        Wait();
    }

    private void LookAround(string place)
    {
        _reach.Arrive(place);
        _random = _reach.Dice("act");
        if (CorePopup.OpenCount > 0 || !IsInGame)
        {
            _tourist.FindAll("quit").Select(quit => quit.GetComponent<Button>()).OfType<Button>()
                .Where(quit => !IsInGame || quit.GetComponentInParent<CorePopup>() != null).ToList().ForEach(quit => quit.Interactable = false);
            _tourist.FindAll<ErrorPopupHandler>().FindAll(popup => popup.IsOpen).ForEach(popup => _diary.Remark($"The player is told: {VillageGame.Read(popup.GameObject)}"));
        }

        foreach (var label in Inspection.Shown(Stage).OfType<Label>().Where(label => Inspection.ShowsKey(label) && !label.Text.Contains("%s")))
        {
            Fault($"{Inspection.PathOf(label.GameObject)} shows \"{label.Text}\" in place of a text");
        }
    }

    private string Tap(string place, bool mayStray)
    {
        if (((mayStray ? FindMainButton() : null) ?? _reach.Choose<IPointerClickHandler>(Stage, place)) is not var (thing, at))
        {
            return TapAnywhere();
        }

        var name = string.Join('/', Inspection.PathOf(thing).Split('/').TakeLast(4));
        var (isHeld, isDouble) = (_random.Next(14) == 0, _isHasty && _random.Next(10) == 0);
        _tourist.TapAt(at, seconds: isHeld ? 0.6f : 0);
        if (isDouble)
        {
            _tourist.TapAt(at);
        }

        return $"{(isHeld ? "hold" : "tap")}{(isDouble ? " twice" : "")} {name}";
    }

    /// <summary>The way to a battle is long, and each step of it is one thing among dozens.</summary>
    private (GameObject, Vector2)? FindMainButton()
    {
        if (!IsUncovered || _random.Next(_isKeen ? 3 : 12) > 1)
        {
            return null;
        }

        var node = ApplicationFacade.GetModel<ExplorationModelV2>().ExplorationState?.CurrentNodeIndex + 1;
        string[] paths = ["ZazAvadadBottomBar/action", $"nodes/node{node}", "HomeView/play", .. _isKeen ? ["ZazAvadadBottomBar/home"] : Array.Empty<string>()];
        return paths.SelectMany(_tourist.FindAll).FirstOrDefault(_tourist.IsWithinReach) is { } button ? (button, Inspection.MiddleOf(button.Transform)) : null;
    }

    private string TapAnywhere()
    {
        var at = Anywhere();
        var hit = Inspection.FindAt(Stage, at);
        _tourist.TapAt(at);
        return $"tap at {at.X:0} {at.Y:0} on {hit?.Transform.Parent?.GameObject.Name}/{hit?.Name}";
    }

    private string Drag()
    {
        var (thing, from) = _reach.Choose<IDragHandler>(Stage, Place) ?? (null!, Anywhere());
        var way = Anywhere() * (_random.Next(2) == 0 ? Vector2.UnitX : Vector2.UnitY) * 1.5f;
        _tourist.Drag(from, from + way, frames: 2 + _random.Next(8));
        return $"drag {thing?.Name} by {way.X:0} {way.Y:0}";
    }

    private string Type()
    {
        var (word, key) = (Pick(Words), Pick(EditingKeys));
        _tourist.Type(word);
        _tourist.Stage.Press(key);
        return $"type \"{word[..Math.Min(word.Length, 20)]}\" and {key}";
    }

    private string PressBack()
    {
        _tourist.Stage.Press(Key.Back);
        return "back key";
    }

    private string MakeMove()
    {
        var fight = new Fight(_tourist);
        fight.Move(fight.FindMove());
        return "a move";
    }

    private string Obey()
    {
        new Pupil(_tourist).Act();
        return "as the tutorial says";
    }

    private Vector2 Anywhere() => new Vector2(_random.NextSingle() - 0.5f, _random.NextSingle() - 0.5f) * StageSpace.Size;

    private T Pick<T>(T[] choices) => choices[_random.Next(choices.Length)];

    // What happens to it.

    private void MakeTrouble() => Pick<Action>([Cut, Pull, Pull, Pull, Sleep, Sleep, Restart])();

    private void Cut()
    {
        _diary.NoteTrouble("the connection is cut");
        _cable!.Break();
        Pass(_isHasty ? 0.1f : 5);
        Wait();
    }

    private void Pull()
    {
        var arrives = _random.Next(2) == 0;
        _outage = Pick([0.3f, 2, 8, 40]);
        _diary.NoteTrouble($"the next {(arrives ? "answer" : "command")} will be lost, and all else for {_outage} s");
        _cable!.PullAt("n.", arrives);
    }

    private void Sleep()
    {
        var absence = Pick(Absences);
        _diary.NoteTrouble($"the machine sleeps for {absence}");
        Stage.ChangePause(true);
        _tourist.Stage.Clock.Advance(absence);
        Stage.ChangePause(false);
        Pass(_isHasty ? 0.1f : 5);
        Wait();
    }

    // How it waits.

    private void Wait()
    {
        if (_isHasty && _random.Next(3) > 0 && IsConnected && !_cable!.IsPulled)
        {
            _tourist.Stage.Run(frames: _random.Next(8), Frame);
            return;
        }

        Pass(0.5f);
        for (var waited = 0f; waited < 8 && IsBusy; waited += 0.5f)
        {
            Pass(0.5f);
        }
    }

    /// <summary>Time passes slowly while the game waits for others, unless the cable is out.</summary>
    private void Pass(float seconds)
    {
        for (var passed = 0f; passed < seconds;)
        {
            var step = _cable!.IsPulled ? Frame : _traffic.IsAnswerDue ? Frame / 32 : IsLoading || !IsConnected ? Frame / 2 : Frame;
            if (step < Frame)
            {
                Task.Delay(TimeSpan.FromMilliseconds(1), TimeProvider.System).Wait();
            }
            else if (_cable.IsPulled && (_outage -= step) <= 0)
            {
                _diary.Note("the cable is plugged in again");
                _cable.PlugIn();
            }

            _tourist.Stage.Run(seconds: step);
            passed += step;
        }
    }

    // What must hold after a round.

    private void ComeHome()
    {
        _diary.NoteWayHome();
        _cable!.Disarm();
        _outage = 0;
        if (!FindWayHome())
        {
            return;
        }

        if (!Eventually(() => FindLocks().Count == 0))
        {
            Assert.Fail($"Input stays locked: {string.Join(", ", FindLocks())}");
        }

        List<string> differences = [];
        if (!Eventually(() => (differences = AskServer()).Count == 0))
        {
            differences.ForEach(Fault);
            Restart();
        }
    }

    /// <summary>A patient player: the back key first, and where that leads nowhere, whatever else there is.</summary>
    /// <returns>False when a tutorial leads it, in which a further step is all that can be asked for.</returns>
    private bool FindWayHome()
    {
        var lesson = Lesson;
        for (var (steps, calm) = (0, 0); calm < 3; steps++)
        {
            if (IsLearning && Lesson != lesson)
            {
                return false;
            }

            var place = Place;
            Assert.True(steps < MostStepsHome, $"There is no way out of {place}{(IsLearning ? $" at the step {Lesson}" : "")}.");
            calm = IsAtHome ? calm + 1 : 0;
            if (calm == 0)
            {
                LookAround(place);
                _diary.Note($"in {place}: {StepHome(place, steps)}");
            }

            Wait();
        }

        return true;
    }

    private string StepHome(string place, int steps) =>
        IsLearning && CorePopup.OpenCount == 0 && !Tourist.Screen.IsToolTipDisplayed() ? Obey()
        : steps % 4 < 2 && (Battle == null || Tourist.Screen.IsToolTipDisplayed()) ? PressBack()
        : IsUncovered && Battle is { Interactable: true } && steps % 8 > 0 ? MakeMove()
        : Tap(place, mayStray: false);

    private bool Eventually(Func<bool> holds)
    {
        for (var tries = 0; tries < MostLooks; tries++)
        {
            if (holds())
            {
                return true;
            }

            Pass(4);
            if (!FindWayHome())
            {
                return true;
            }
        }

        return false;
    }

    private List<string> FindLocks() =>
    [
        .. new Dictionary<string, bool>
        {
            ["the top bar"] = Tourist.Screen.TopBarInteractable && CanTapIn<ZazAvadadTopBar>(),
            ["the bottom bar"] = Tourist.Screen.BottomBarInteractable && CanTapIn<ZazAvadadBottomBar>(),
            ["the village"] = CanTapIn<HomeView>(),
            ["the back key"] = ApplicationFacade.GetModel<BackButtonModel>() is { BackButtonActive: true, QuitPopupActive: false },
        }.Where(part => !part.Value).Select(part => part.Key),
    ];

    private bool CanTapIn<TView>() where TView : Component =>
        _tourist.FindAll<TView>().SelectMany(view => view.GetComponentsInChildren<Button>()).Any(button => _tourist.IsWithinReach(button.GameObject));

    private List<string> AskServer()
    {
        // Of attacks on the player the game hears only when it asks, every few minutes.
        ApplicationFacade.GetModel<GameSyncModel>().ForceSync(GameSyncType.Arena);
        var asking = ApplicationFacade.GetManager<IBackend>().GetPlayerGame(new GetPlayerGameRequest());
        List<string> differences = ["The server does not answer."];
        asking.AddFulfilled(answer => differences = [.. Audit.FindDifferences(answer.Data, _tourist.World)]);
        _tourist.Until(() => asking.IsDone, "the player's state");
        return differences;
    }
}
