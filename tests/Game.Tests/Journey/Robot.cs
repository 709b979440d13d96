using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Game.Tests.Battles;
using Kelvar.Game.Tests.Monkeys;
using Kelvar.Game.Tests.Tutorials;
using Kelvar.Game.Tests.Village;
using Zodireru.Mvc;

namespace Kelvar.Game.Tests.Journeys;

/// <summary>
/// Eyes and hands of a patient player. He answers whatever comes up by itself, and each tap takes him the time that a person needs to
/// read and think, so that the stage's clock tells how long he has really played.
/// </summary>
internal sealed class Robot : IDisposable
{
    private const float Frame = 1 / 20f;
    private const float SecondsForAWord = 0.3f;
    private const float LongestRead = 12;
    private const float SecondsForATap = 1.2f;
    private const float SecondsForAMove = 4;
    /// <summary>Most answers are there after a few frames, and a sleep would take longer.</summary>
    private const int MostBusyWaits = 60;

    private const int MostStepsToFreedom = 3000;
    private const int SeedsBetweenSittings = 1000;

    /// <summary>Each seed begins on another day of the calendar.</summary>
    private const int DaysInYear = 365;

    /// <summary>A lesson that shows nothing for so long waits for the player to come to its screen.</summary>
    private const int MostIdleLessons = 20;

    /// <summary>What a letter holds may have to wait for room in the stores.</summary>
    private static readonly string LetterTooLarge = $" {(int)ErrorType.MailNoRewards}";

    /// <summary>Only the server knows whether a revenge has to wait.</summary>
    private static readonly string OpponentProtected = $" {(int)ErrorType.ArenaOpponentProtected}";

    /// <summary>The store asks the server by ways of its own.</summary>
    private readonly Traffic _traffic = new(static () => Tourist.Screen.CurrentPopup?.CurrentHandler is BuyInProgessPopupHandler);

    private readonly Pupil _pupil;
    private readonly HashSet<object> _deeds = [];
    private string _lastRead = "";
    private int _idleLessons;
    private bool _hasThought;
    private int _waits;
    private BattleManager? _counted;
    private bool _hasLostOnMap;

    public Robot(int seed)
    {
        FoundsGuild = seed % 2 == 0;
        Tourist = new Tourist(player: null, seed: seed, day: (seed - 1) % DaysInYear) { BeforeTouch = Think };
        Tourist.World.SkipsTutorials = false;
        _pupil = new Pupil(Tourist);
    }

    public Tourist Tourist { get; }

    public int Battles { get; private set; }

    public int Won { get; private set; }

    /// <summary>Is told whenever the screen may show something else.</summary>
    public Action? LooksAround { get; set; }

    /// <summary>When he wants to do something else. He ends what he is at.</summary>
    public DateTimeOffset EndsAt { get; set; } = DateTimeOffset.MaxValue;

    public bool IsTired => Tourist.Stage.Clock.GetUtcNow() > EndsAt;

    /// <summary>Whether he lets battles play themselves, as one does who has seen enough of them. After a defeat on the map he thinks for himself.</summary>
    public bool LetsBattlesPlay { get; set; }

    /// <summary>Whether he would rather lead a guild than join one.</summary>
    public bool FoundsGuild { get; }

    public static PlayerModel Player => Tourist.Player;

    public static Component? View => Tourist.Screen.CurrentView as Component;

    private static bool IsLoading => !Startup.AppIsBound || !Tourist.Screen.ContextRoot.IsAlive || SplashScreenView.IsShown
        || Tourist.Screen is { NavigationQueue.Count: > 0 } or { LoadingView.GameObject.Active: true } or { CurrentPopup.CurrentHandler: WorldAlphaConnectingPopupHandler }
        || NetworkUtil.Reconnect is { IsAlive: true, IsOpen: true };

    private static bool IsCovered => CorePopup.OpenCount > 0 || Tourist.Screen.CurrentPopup != null || Tourist.Screen.IsToolTipDisplayed();

    private static TutorialsModel Lessons => ApplicationFacade.GetModel<TutorialsModel>();

    private static BattleManager? Battle => ApplicationFacade.TryGetManager<BattleManager>(out var battle) && battle.Stage != null ? battle : null;

    private Stage Stage => Tourist.Stage.Stage;

    public void Start()
    {
        Tourist.Game.Start();
        Pass(1);
        GetFree();
    }

    /// <summary>Closes the game for a while.</summary>
    public void Restart(TimeSpan absence)
    {
        // Otherwise each sitting would bring the same boards and eggs, and who has lost would lose for days.
        Tourist.Seed += SeedsBetweenSittings;
        Tourist.Restart(absence, arrives: false);
        Tourist.World.SkipsTutorials = false;
        Start();
    }

    public void Dispose() => Tourist.Dispose();

    /// <summary>The game's time runs as fast as the machine allows, but slowly while the game waits for others.</summary>
    /// <param name="frame">Who only looks on needs few frames.</param>
    public void Pass(float seconds, float frame = Frame)
    {
        for (var passed = 0f; passed < seconds;)
        {
            var step = _traffic.IsAnswerDue ? Frame / 32 : IsLoading ? Frame / 2 : frame;
            _waits = step < Frame ? _waits + 1 : 0;
            if (_waits > MostBusyWaits)
            {
                Task.Delay(TimeSpan.FromMilliseconds(1), TimeProvider.System).Wait();
            }
            else if (_waits > 0)
            {
                Thread.Yield();
            }

            Tourist.Stage.Run(seconds: step);
            passed += step;
            Assert.False(Startup.IsRestarting, "The game starts anew by itself.");
        }
    }

    /// <summary>Waits until everything is answered and loaded.</summary>
    public void Rest()
    {
        Pass(0.4f);
        for (var waited = 0f; IsLoading || _traffic.IsAnswerDue; waited += 0.2f)
        {
            Assert.True(waited < 120, "The game does not get ready.");
            Pass(0.2f);
        }
    }

    /// <summary>Whether he does something for the first time.</summary>
    public bool IsNew(object deed) => _deeds.Add(deed);

    public bool HasDone(object deed) => _deeds.Contains(deed);

    public bool Sees(string path) => Tourist.FindAll(path).Exists(Tourist.IsWithinReach);

    /// <summary>Taps the first thing on a path that a finger can reach.</summary>
    /// <returns>False when there is none.</returns>
    public bool TryTap(string path) => TryTap(Tourist.FindAll(path).Find(Tourist.IsWithinReach));

    /// <summary>The same for what may take a moment to appear.</summary>
    public bool TryTapSoon(string path)
    {
        for (var waited = 0; waited < 8 && !Sees(path); waited++)
        {
            Pass(0.5f);
        }

        return TryTap(path);
    }

    public bool TryTap(Component? thing) => TryTap(thing is { IsAlive: true } ? thing.GameObject : null);

    /// <summary>Answers all that comes up by itself, until the player may choose what to do.</summary>
    public void GetFree()
    {
        for (var (steps, calm) = (0, 0); calm < 2; steps++)
        {
            Assert.True(steps < MostStepsToFreedom, $"The player is stuck in {View?.GameObject.Name}{(Lessons.IsLeading() ? $" at {Lessons.GetCurrentTutorialStep()?.Id}" : "")}.");
            Rest();
            LooksAround?.Invoke();
            calm = Answer() ? 0 : calm + 1;
        }
    }

    /// <summary>Leaves whatever is open for the village.</summary>
    public void GoHome()
    {
        _idleLessons = 0;
        GetFree();
        for (var steps = 0; View is not HomeView; steps++)
        {
            Assert.True(steps < 30, $"There is no way home from {View?.GameObject.Name}.");
            Back();
            GetFree();
        }
    }

    public void Back()
    {
        Think();
        Tourist.Stage.Press(Key.Back);
        Rest();
    }

    /// <summary>The same for things in a list, to which he scrolls.</summary>
    public bool TryTapInList(string path) => Tourist.FindAll(path).Exists(thing => TryTapInList(thing.Transform));

    public bool TryTapInList(Component around, string name) =>
        around.GetComponentsInChildren<Button>().Find(button => button.GameObject.Name == name && button.GameObject.ActiveInHierarchy) is { } button && TryTapInList(button);

    /// <summary>Taps one of the player's dragons in the list that lies on top.</summary>
    public bool Pick(string uid)
    {
        if (Tourist.FindAll<DragonSelection>().LastOrDefault() is not { } list || list.ButtonDatas.ToList().FindIndex(entry => entry.PlayerDragon?.Uid == uid) is not (>= 0 and var index))
        {
            return false;
        }

        var place = (float)index / Math.Max(list.Count - 1, 1);
        foreach (var aside in new[] { 0, 0.05f, -0.05f, 0.1f, -0.1f, 0.2f, -0.2f })
        {
            if (TryTap(list.ButtonDatas[index].Button))
            {
                return true;
            }

            (list.Scroll.HorizontalNormalizedPosition, list.Scroll.VerticalNormalizedPosition) = (Math.Clamp(place + aside, 0, 1), Math.Clamp(1 - place - aside, 0, 1));
            Pass(0.2f);
        }

        return TryTap(list.ButtonDatas[index].Button);
    }

    /// <summary>Presses the popup's button.</summary>
    public bool Agree() => Tourist.Screen.CurrentPopup != null && TryTap("button");

    /// <summary>Fills in the form that asks for one.</summary>
    public bool EnterName()
    {
        if (!TryTap("input"))
        {
            return false;
        }

        Tourist.Type("Pilgrim");
        Rest();
        return TryTap("confirm/button");
    }

    /// <summary>Turns an offer down, and goes on where there is nothing to turn down.</summary>
    private void Dismiss()
    {
        if (Tourist.Screen.CurrentPopup?.CurrentHandler is VipSubscriptionOfferPopupHandler { IsFreeTrial: true } && TryTap("button"))
        {
            TryTapSoon("yes");
        }
        else if (Tourist.Screen.IsToolTipDisplayed() || !(TryTap("tougher") || TryTap("ArenaSeasonClaimPopupView/claim") || TryTap("CloseBlock") || TryTap("close") || TryTap("no") || TryTap("button")))
        {
            Back();
        }
    }

    public bool TryTapInList(Component thing)
    {
        Tourist.ScrollTo(thing);
        return TryTap(thing);
    }

    private bool TryTap(GameObject? thing)
    {
        if (thing == null || !Tourist.IsWithinReach(thing))
        {
            return false;
        }

        Tourist.TapAt(Inspection.MiddleOf(thing.Transform));
        Rest();
        return true;
    }

    /// <summary>What a person does between two touches: reads what is new, and makes up his mind.</summary>
    private void Think()
    {
        if (_hasThought)
        {
            _hasThought = false;
            return;
        }

        var pause = Battle is { Interactable: true } ? SecondsForAMove : SecondsForATap + Read();
        Tourist.Leap(TimeSpan.FromSeconds(pause));
        Tourist.Stage.Run();
    }

    /// <summary>Only what speaks to the player is read word by word.</summary>
    private float Read()
    {
        if (!Startup.AppIsBound || Tourist.Topmost is not { } top || (View is not (DialogueView or FtueView) && !IsCovered))
        {
            return 0;
        }

        var text = VillageGame.Read(top.GameObject);
        if (text == _lastRead)
        {
            return 0;
        }

        _lastRead = text;
        return Math.Min(text.Split(' ', StringSplitOptions.RemoveEmptyEntries).Length * SecondsForAWord, LongestRead);
    }

    /// <summary>Does the one thing that the screen asks for.</summary>
    /// <returns>False when it asks for nothing.</returns>
    private bool Answer()
    {
        if (CorePopup.OpenCount > 0)
        {
            var troubles = Tourist.FindAll<ErrorPopupHandler>().Where(static popup => popup.IsOpen).Select(static popup => VillageGame.Read(popup.GameObject));
            Assert.All(troubles, static trouble => Assert.True(
                trouble.EndsWith(OpponentProtected) || (trouble.EndsWith(LetterTooLarge) && !VillageHabits.HasRoom), $"The player is told: {trouble}"));
            _ = TryTap("stay") || TryTap("button") || TryTap("CloseBlock");
        }
        else if (View is BattleView && Battle is { } battle)
        {
            Fight(battle);
        }
        else if (View is FtueView || (Lessons.IsLeading() && _idleLessons++ < MostIdleLessons))
        {
            _idleLessons = View is FtueView || Lessons.LetsPlayerFindHisWay() ? 0 : _idleLessons;
            _pupil.Act();
        }
        else if (IsCovered)
        {
            Dismiss();
        }
        else if (View is RewardSequenceView or DialogueView)
        {
            // While he looks it may go by itself, and the tap would hit what lies below, such as a letter that has to wait for room.
            Think();
            _hasThought = View is RewardSequenceView or DialogueView;
            if (_hasThought)
            {
                Tourist.TapAt(new(0, 700));
            }
        }
        else
        {
            return false;
        }

        return true;
    }

    private bool LetsAutoplayFight => LetsBattlesPlay && !_hasLostOnMap && !AutoplayLock.IsShut;

    private void Fight(BattleManager battle)
    {
        if (battle.InstanceData.IsOver)
        {
            Count(battle);
            if (IsCovered)
            {
                Dismiss();
            }
            else if (!TryTap("collect") && !TryTap("giveUp") && !TryTap("waysOfHurtTeam/rest") && !TryTap("continue"))
            {
                Pass(0.5f);
            }
        }
        else if (IsCovered)
        {
            Dismiss();
        }
        else if (!battle.AutoPlayEnabled && battle.Interactable && !(LetsAutoplayFight && TryTap("autoplay")))
        {
            var fight = new Fight(Tourist);
            if (View is BattleView screen && !Lessons.IsLeading() && Tourist.FindAll<BattleDragonUi>().Find(static card => card.Dragon.Model.CanCastAbility()) is { } ready)
            {
                TryTap(ready);
            }
            else
            {
                fight.Move(ThoughtfulPlayer.FindMove(battle) ?? fight.FindMove());
            }
        }
        else
        {
            Pass(1, 2 * Frame);
        }
    }

    private void Count(BattleManager battle)
    {
        if (_counted != battle)
        {
            _counted = battle;
            Battles++;
            var isWon = battle.InstanceData.CurrentState == BattleGameState.Won;
            Won += isWon ? 1 : 0;
            _hasLostOnMap = battle.Type == BattleType.Exploration ? !isWon : _hasLostOnMap;
        }
    }
}
