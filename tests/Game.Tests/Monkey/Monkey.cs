/*
 * Plays the game at random to shake out faults, in rounds of at most 120 acts. Play opens the
 * cage, then in each round runs Act and any mishaps through Watch, which turns exceptions, game
 * errors and certain warnings into faults in the diary, so that one failure does not end the run.
 * ComeHome closes each round: it walks back to the village, looks for leftovers and compares the
 * game with the server. Throws come from the dice of Reach, renewed by LookAround before an act,
 * so LookAround must run before the act is drawn. The instance replaces two static desktop hooks
 * until Dispose puts them back.
 */
using System.Numerics;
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
/// be locked and the game must agree with the server. In the first round it lets everything come to rest and nearly nothing happens to it,
/// so that a short run goes much the same way each time; later it is hasty too, and a seed does not decide who wins a race.
/// </summary>
internal sealed class Monkey : IDisposable
{
    /// <summary>No prepared player, but one who has all tutorials before him.</summary>
    public const string Newcomer = "newcomer";

    /// <summary>No prepared player either, but one whom the tutorials of the arena and the guilds still await.</summary>
    public const string Student = "student";

    private const int TapsInARound = 120;
    /// <summary>
    /// Counts the looks of one FindWayHome, the three calm ones at home included. Reaching it fails
    /// an assertion, which makes the round count as lost.
    /// </summary>
    private const int MostStepsHome = 400;
    private const int MostTimesLost = 4;

    /// <summary>Some things the game asks for again only after half a minute.</summary>
    private const int MostLooks = 10;

    /// <summary>When the connection is cut in the first round, and when the machine sleeps.</summary>
    private const int CalmCut = 40;
    /// <summary>
    /// Both are indices within the round, so a run of 60 taps meets the cut but not the sleep.
    /// </summary>
    private const int CalmSleep = 90;

    /// <summary>
    /// Indexed by round: a student is raised to level 6 before the first round, to 7 before the
    /// second, and not again.
    /// </summary>
    private static readonly int[] LevelsOfLessons = [6, 7];
    /// <summary>
    /// Awkward input on purpose: a lone blank, letters outside ASCII, an emoji, markup,
    /// placeholders of two kinds, a quote with a backslash, and 300 letters in a row.
    /// </summary>
    private static readonly string[] Words = ["Wren", "hello there", "7", " ", "Ärger ß 龍 🐉", "<b>{0}</b> %s \\ \"", "Wren#1024", new('W', 300)];
    /// <summary>
    /// Enter stands here twice, so it is picked 2 times in 8.
    /// </summary>
    private static readonly Key[] EditingKeys = [Key.Enter, Key.Enter, Key.Backspace, Key.SelectAll, Key.Left, Key.Home, Key.Delete, Key.Tab];

    /// <summary>
    /// Field initialisers run before the constructor's body, so this holds the handlers from before
    /// the constructor replaces them.
    /// </summary>
    private readonly (Action<Uri> Opener, Action<string, string> Shower) _desktop = (WebAddress.Opener, SystemNotice.Shower);
    private readonly Cage _cage;
    private readonly Mishaps _mishaps;
    private readonly Tourist _tourist;
    private readonly Diary _diary;
    private readonly Reach _reach;
    private readonly string _name;
    private readonly bool _isStudent;
    /// <summary>
    /// The one from the constructor serves only until the first LookAround, which puts the dice of
    /// the current act in its place.
    /// </summary>
    private Random _random;
    /// <summary>
    /// Off in the first round and on the way home, on in about two of three later rounds. It
    /// shortens waits, allows double taps and skips the check for crooked pages.
    /// </summary>
    private bool _isHasty;
    /// <summary>
    /// On in rounds 1, 4, 7 and so on, counted from 0. It makes FindMainButton far likelier to act.
    /// </summary>
    private bool _isKeen;
    /// <summary>
    /// What AskServer read at the first look of a round, kept for the further looks and cleared by
    /// ComeHome before the next comparison.
    /// </summary>
    private PlayerGameData? _keptBefore;

    /// <param name="mishaps">What may happen to it, as <see cref="Mishaps"/> has it.</param>
    public Monkey(string player, string language, int seed, Diary diary, string[] mishaps)
    {
        _diary = diary;
        _random = new Random(seed);
        _reach = new Reach(seed);
        _name = $"monkey-{player}-{language}-{seed}";
        _isStudent = player == Student;
        _cage = new Cage(player is Newcomer or Student ? null : player, language, diary);
        _mishaps = new Mishaps(_cage, diary, mishaps);
        _tourist = _cage.Tourist;
        WebAddress.Opener = address => diary.Note($"the browser would show {address}");
        SystemNotice.Shower = (_, _) => { };
    }

    /// <summary>
    /// Null outside the game and when no tutorial step is current, so two nulls compare as "no
    /// change" in FindWayHome.
    /// </summary>
    private static string? Lesson => Cage.IsInGame ? ApplicationFacade.GetModel<TutorialsModel>().GetCurrentTutorialStep()?.Id : null;

    private static bool IsAtHome => Cage.IsUncovered && Tourist.Screen.CurrentView is HomeView && !Cage.IsLearning;

    /// <summary>
    /// Names what is on top. The current popup goes by the type of its handler, anything else by
    /// its object's name. Reach uses the result as a key for visits and doors, so a changed name is
    /// a new place to it.
    /// </summary>
    private static string Place => !Cage.IsInGame ? "the boot"
        : Tourist.Topmost?.GameObject is not { } top ? "nothing"
        : top == Tourist.Screen.CurrentPopup?.GameObject ? Tourist.Screen.CurrentPopup.CurrentHandler?.GetType().Name ?? top.Name
        : top.Name;

    private Stage Stage => _cage.Stage;

    /// <summary>
    /// Ends when the diary has counted enough taps or when the way home has failed four times.
    /// </summary>
    public void Play(int taps)
    {
        if (_isStudent)
        {
            SkipFirstLessons();
        }

        _cage.Open();
        for (var (round, timesLost) = (0, 0); _diary.Taps < taps && timesLost < MostTimesLost; round++)
        {
            if (_isStudent && round < LevelsOfLessons.Length)
            {
                Promote(LevelsOfLessons[round]);
            }

            (_isHasty, _isKeen) = (round > 0 && _random.Next(3) > 0, round % 3 == 1);
            for (var tap = 0; tap < TapsInARound && _diary.Taps < taps; tap++)
            {
                // A failed act is noted and the round goes on with the next.
                Watch(Act);
                foreach (var mishap in round == 0 ? DrawCalmly(tap) : _mishaps.Draw(_reach.Dice))
                {
                    // Each mishap is watched by itself, so one that throws does not keep the next
                    // from happening.
                    Watch(() => Suffer(mishap));
                }
            }

            (_isHasty, _isKeen) = (false, false);
            // False means that ComeHome threw, for instance with no way out or with leftovers at
            // home. A tutorial that stops the walk is no failure and does not count as lost.
            if (!Watch(ComeHome))
            {
                timesLost++;
                _mishaps.Close(_random);
            }
        }
    }

    public void Dispose()
    {
        _cage.Dispose();
        (WebAddress.Opener, SystemNotice.Shower) = _desktop;
    }

    /// <summary>Arena and guilds learn at the start of the game whether their gates are yet to be opened.</summary>
    private void SkipFirstLessons()
    {
        // The lessons are changed while the game is down, between Arrive and the new start,
        // because a change made later would not be read.
        _tourist.Arrive();
        _tourist.Restart(arrives: false, meanwhile: static player =>
            Array.ForEach([Lessons.Arena, Lessons.Guilds], lesson => player.Lessons.Set(lesson, TutorialOverallState.NotStarted)));
    }

    private void Promote(int level)
    {
        _diary.NoteTrouble($"the player reaches level {level}");
        // Sums the first level - 1 entries of the curve, so level 6 takes five of them. Math.Max
        // keeps a player who already has more from losing any.
        _tourist.World.ChangePlayer(1, player =>
            player.Wallet[ResourceType.Xp] = Math.Max(player.Wallet[ResourceType.Xp], player.Content.Curves.PlayerXpForLevelUpCurve!.Curve!.Take(level - 1).Sum()));
        _cage.Pass(3);
        Wait();
    }

    private List<Action> DrawCalmly(int tap) => tap switch
    {
        CalmCut => [() => _mishaps.Cut(_random)],
        CalmSleep => [() => _mishaps.Sleep(_random)],
        _ => [],
    };

    private void Suffer(Action mishap)
    {
        mishap();
        _cage.Pass(_isHasty ? 0.1f : 5);
        Wait();
    }

    /// <summary>Writes down all that goes wrong meanwhile. False when it could not be done.</summary>
    private bool Watch(Action work)
    {
        // Stays false if the work throws. Errors and warnings which the game merely logs become
        // faults or remarks but leave the result true.
        var isDone = false;
        try
        {
            work();
            isDone = true;
        }
        catch (Exception error)
        {
            // The stack of the inner exception is preferred, as it points to where the trouble
            // began and not to where it was wrapped.
            Fault($"{error.Message} {error.InnerException?.Message}\n{(error.InnerException ?? error).StackTrace}");
            // An act may fail in the middle of a drag or a hold, and the next one must not start
            // with the button still down.
            _tourist.Stage.Hands.ReleaseButton();
        }

        // Emptied after each piece of work, so that a fault is noted near the act that led to it.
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
        // Read before the act, which may well lead elsewhere; the diary shall name the place where
        // the act began.
        var place = Place;
        LookAround(place);
        // One throw from 0 to 99 is tried against the arms from the top. With no tutorial, focus
        // or battle, 3 in 100 press back, 4 tap anywhere, 9 drag and 84 tap a thing. In an open
        // battle 0 to 79 make a move and the rest tap. In a tutorial without popups 61 to 99 obey
        // it, even if a text field has the focus.
        var act = _random.Next(100) switch
        {
            > 60 when Cage.IsLearning && CorePopup.OpenCount == 0 => Obey(),
            < 70 when Stage.Keyboard.Focused != null => Type(),
            < 80 when Cage.IsUncovered && Cage.Battle is { Interactable: true } => MakeMove(),
            < 3 => PressBack(),
            < 7 => TapAnywhere(),
            < 16 => Drag(),
            _ => Tap(place, mayStray: true),
        };
        // The step is read after the act, so it is the one to which the act has led.
        _diary.NoteTap(place, Cage.IsLearning ? $"{act} (now at {Lesson})" : act);
        Assert.False(Stage.HasQuit, "The game has ended itself.");
        Wait();
    }

    private void LookAround(string place)
    {
        // Arrive raises the count from which the dice are made, so it has to come before them. It
        // also records where the last choice led.
        _reach.Arrive(place);
        _random = _reach.Dice("act");
        // A tap on a quit button would end the run. During the boot each one found is disabled, in
        // the game only those inside a popup.
        if (CorePopup.OpenCount > 0 || !Cage.IsInGame)
        {
            _tourist.FindAll("quit").Select(quit => quit.GetComponent<Button>()).OfType<Button>()
                .Where(quit => !Cage.IsInGame || quit.GetComponentInParent<CorePopup>() != null).ToList().ForEach(quit => quit.Interactable = false);
            _tourist.FindAll<ErrorPopupHandler>().FindAll(popup => popup.IsOpen).ForEach(popup => _diary.Remark($"The player is told: {VillageGame.Read(popup.GameObject)}"));
        }

        // A page may be crooked just because it is still moving, so it is a fault only if it is so
        // again after a pause.
        if (!_isHasty && Leftovers.FindCrookedPages(_tourist).Any())
        {
            _cage.Pass(1);
            Leftovers.FindCrookedPages(_tourist).ToList().ForEach(Fault);
        }

        foreach (var label in Inspection.Shown(Stage).OfType<Label>().Where(label => Inspection.ShowsKey(label) && !label.Text.Contains("%s")))
        {
            Fault($"{Inspection.PathOf(label.GameObject)} shows \"{label.Text}\" in place of a text");
        }
    }

    private string Tap(string place, bool mayStray)
    {
        // The main button is tried only when straying is allowed, since it leads towards battles
        // and not home. If Reach finds nothing either, the tap goes to a random spot.
        if (((mayStray ? FindMainButton() : null) ?? _reach.Choose<IPointerClickHandler>(Stage, place)) is not var (thing, at))
        {
            return TapAnywhere();
        }

        var name = string.Join('/', Inspection.PathOf(thing).Split('/').TakeLast(4));
        // One tap in 14 is held for 0.6 seconds, and in haste one in 10 is doubled.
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
        // Only a throw of 0 or 1 goes on: 2 in 3 when keen, otherwise 2 in 12.
        if (!Cage.IsUncovered || _random.Next(_isKeen ? 3 : 12) > 1)
        {
            return null;
        }

        // Node names count from 1 and the index from 0, so index 4 looks for "nodes/node5".
        var node = ApplicationFacade.GetModel<ExplorationModelV2>().ExplorationState?.CurrentNodeIndex + 1;
        string[] paths = ["ZazAvadadBottomBar/action", $"nodes/node{node}", "HomeView/play", .. _isKeen ? ["ZazAvadadBottomBar/home"] : Array.Empty<string>()];
        // The paths are tried in their order, so the home button is pressed only where none of the
        // others is within reach.
        return paths.SelectMany(_tourist.FindAll).FirstOrDefault(_tourist.IsWithinReach) is { } button ? (button, Inspection.MiddleOf(button.Transform)) : null;
    }

    private string TapAnywhere()
    {
        var at = Anywhere();
        // Looked up before the tap, which may take the thing away.
        var hit = Inspection.FindAt(Stage, at);
        _tourist.TapAt(at);
        return $"tap at {at.X:0} {at.Y:0} on {hit?.Transform.Parent?.GameObject.Name}/{hit?.Name}";
    }

    private string Drag()
    {
        var (thing, from) = _reach.Choose<IDragHandler>(Stage, Place) ?? (null!, Anywhere());
        // Multiplying by a unit vector leaves one axis, so the drag is straight across or straight
        // up and down, by at most three quarters of the stage.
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

    /// <summary>
    /// The stage has its origin in the middle: a throw of 0.75 lies a quarter of the width or
    /// height from it.
    /// </summary>
    private Vector2 Anywhere() => new Vector2(_random.NextSingle() - 0.5f, _random.NextSingle() - 0.5f) * StageSpace.Size;

    private T Pick<T>(T[] choices) => choices[_random.Next(choices.Length)];

    private void Wait()
    {
        // In haste two waits in three are cut to between 0 and 7 frames, so the next act can meet
        // a game still busy.
        if (_isHasty && _random.Next(3) > 0)
        {
            _cage.Hurry(frames: _random.Next(8));
            return;
        }

        _cage.Wait();
    }

    // What must hold after a round.

    private void ComeHome()
    {
        _diary.NoteWayHome();
        // Comes before the search and the checks, so that these are not made in the midst of a
        // mishap.
        _mishaps.End();
        // A tutorial has the lead, so the player is not in the village and the checks there are
        // left out.
        if (!FindWayHome())
        {
            return;
        }

        List<string> leftovers = [];
        // The lambda stores what it finds, so the message names the leftovers of the last look.
        if (!Eventually(() => (leftovers = Leftovers.Find(_tourist)).Count == 0))
        {
            Assert.Fail($"At home {string.Join(", ", leftovers)}.");
        }

        List<string> differences = [];
        _keptBefore = null;
        if (!Eventually(() => (differences = AskServer()).Count == 0))
        {
            // Noted one by one and not thrown, so the round does not count as lost.
            differences.ForEach(Fault);
            _mishaps.Close(_random);
        }
    }

    /// <summary>A patient player: the back key first, and where that leads nowhere, whatever else there is.</summary>
    /// <returns>False when a tutorial leads it, in which a further step is all that can be asked for.</returns>
    private bool FindWayHome()
    {
        var lesson = Lesson;
        // Home must be seen three times in a row, as something may still open after the first
        // look; anything else sets the count back to 0.
        for (var (steps, calm) = (0, 0); calm < 3; steps++)
        {
            // True as soon as the step differs from the one at the start, also when a tutorial
            // begins on the way.
            if (Cage.IsLearning && Lesson != lesson)
            {
                return false;
            }

            var place = Place;
            Assert.True(steps < MostStepsHome, $"There is no way out of {place}{(Cage.IsLearning ? $" at the step {Lesson}" : "")}.");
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

    /// <summary>
    /// Steps 0 and 1 of each four press back, 2 and 3 tap something. In a battle without a tooltip
    /// back is not pressed; moves are made instead, but for a tap at every eighth step, in case no
    /// move helps.
    /// </summary>
    private string StepHome(string place, int steps) =>
        Cage.IsLearning && CorePopup.OpenCount == 0 && !Tourist.Screen.IsToolTipDisplayed() ? Obey()
        : steps % 4 < 2 && (Tourist.Screen.CurrentView is not BattleView || Tourist.Screen.IsToolTipDisplayed()) ? PressBack()
        : Cage.IsUncovered && Cage.Battle is { Interactable: true } && steps % 8 > 0 ? MakeMove()
        : Tap(place, mayStray: false);

    /// <summary>
    /// True also when a tutorial takes over between two looks, so it does not prove that the
    /// condition holds.
    /// </summary>
    private bool Eventually(Func<bool> holds)
    {
        for (var tries = 0; tries < MostLooks; tries++)
        {
            if (holds())
            {
                return true;
            }

            _cage.Pass(4);
            if (!FindWayHome())
            {
                return true;
            }
        }

        return false;
    }

    private List<string> AskServer()
    {
        // Of attacks on the player, and of members who leave his guild, the game hears only when it asks, every few minutes.
        var sync = ApplicationFacade.GetModel<GameSyncModel>();
        sync.ForceSync(GameSyncType.Arena);
        sync.ForceSync(GameSyncType.GuildInfo);
        _keptBefore ??= Audit.Read(_tourist.World);
        var asking = ApplicationFacade.GetManager<IBackend>().GetPlayerGame(new GetPlayerGameRequest());
        // Stands unless the answer replaces it, so a request that fails counts as a difference and
        // is tried again.
        List<string> differences = ["The server does not answer."];
        asking.AddFulfilled(answer => differences = [.. Audit.FindDifferences(answer.Data, _tourist.World, _keptBefore)]);
        _tourist.Until(() => asking.IsDone, "the player's state");
        return differences;
    }
}
