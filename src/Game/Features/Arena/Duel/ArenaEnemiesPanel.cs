/*
 * Shows whom the player is about to fight and foresees how his chosen team would fare.
 * SetupForArena follows the matchmaking through its events, each of which runs ShowOpponent again,
 * while SetupForDefenseTest shows the player's own defence once. Both reach ShowDefence, which
 * deals the cards and prepares _defence. The chosen team comes in through ShowOutlook, and
 * UpdateOutlook sets it against _defence by starting Foresee, which plays the duels on another
 * thread and then fills the gauge. Each new forecast cancels the one before, and LeaveView ends
 * connections, cards and forecast alike.
 */
using System.Collections;
using Kelvar.Battle;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Social;
using Social.GamerId;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The upper half of the team screen before a duel: the opponent, the front of his defence, what is at stake, and the way to another.</summary>
public sealed partial class ArenaEnemiesPanel : Component
{
    /// <summary>Until the player has seen who has come, and can mean him when he asks for another one, which may cost runes by then.</summary>
    private const double SecondsToLook = 0.5;

    private readonly BusConnections _connections = new();
    private readonly SteadyChances _chances = new();

    [Authored] private GameObject _spinner;
    [Authored] private GameObject _arenaGroup;
    [Authored] private ArenaOpponentInfo _opponentInfo;

    /// <summary>The middle one first.</summary>
    [Authored] private List<RectTransform> _places = [];
    [Authored] private Label _enemyCount;
    [Authored] private Label _enemyPower;
    [Authored] private ChancesGauge _outlook;
    [Authored] private GameObject _stakes;
    [Authored] private Label _potentialMedals;
    [Authored] private Label _potentialWin;
    [Authored] private Label _potentialLoss;
    [Authored] private Button _rerollButton;
    [Authored] private Label _rerollCost;
    [Authored] private TimerComponent _freeRerollTimer;
    [Authored] private GameObject _revengeBonus;
    [Authored] private Label _revengeBonusText;

    /// <summary>Deals the cards of a new opponent.</summary>
    [Authored] private AnimationPlayer _rerollEffect;

    private LocalDragonCardPool? _cardPool;
    /// <summary>
    /// Tells a new opponent from an event that repeats the present one. Null until one has been
    /// shown, so the first is always dealt with the effect.
    /// </summary>
    private (long Id, string? BotId, long Timestamp)? _shown;
    private List<PlayerDragonData> _team = [];

    /// <summary>None where there is nothing to foresee, as in the lesson.</summary>
    private BattleData? _defence;

    /// <summary>Why the chances are no better; none for good ones.</summary>
    private string? _reason;

    /// <summary>
    /// The last forecast told, kept with _reason so that ExplainOutlook can put both into words
    /// without playing again.
    /// </summary>
    private Odds _odds;
    private CancellationTokenSource? _foreseeing;

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    /// <summary>
    /// Without a loaded configuration the defaults of a new ArenaConfig apply, so callers needn't
    /// check for null.
    /// </summary>
    private static ArenaConfig Config => OrvaneConfig.LoadedConfig?.ArenaConfig ?? new();

    private static RefillEventBus Refills => ApplicationFacade.GetEventBus<RefillEventBus>();

    public void SetupForArena()
    {
        _connections.Connect(ApplicationFacade.GetEventBus<ArenaEventBus>().OnMatchmakingUpdated, ShowOpponent);
        _connections.Connect(ApplicationFacade.GetEventBus<LoginEventBus>().ReconnectionSuccess, ShowOpponent);
        _connections.Connect(Refills.ArenaRerollUpdated, UpdateReroll);
        // An opponent may be there already, in which case no event would announce him.
        ShowOpponent();
    }

    public void SetupForDefenseTest()
    {
        // Sets by hand what ShowOpponent would otherwise decide, since no event is connected here.
        // The stakes, the reroll and the revenge bonus are hidden, as the player meets his own
        // team.
        _spinner.Active = false;
        _arenaGroup.Active = true;
        _stakes.Active = false;
        _rerollButton.GameObject.Active = _freeRerollTimer.GameObject.Active = _revengeBonus.Active = false;
        var name = SocialManager.Instance.GetModel<GamerIdModel>().GamerInfo.Alias;
        _opponentInfo.Setup(ArenaModel.Trophies, ArenaModel.Shared.HighScoreSeason, name.Length > 0 ? name : Localization.Get("gamerid_fallback_name"), opponentId: 0);
        ShowDefence(Player.GetDefenseTeam(), botId: null);
    }

    public void LeaveView()
    {
        // Runs on leaving and again on destruction, perhaps without any setup before, hence the
        // null checks. Forgetting _shown makes the next setup deal even the same opponent anew.
        _connections.Dispose();
        _cardPool?.ReleaseAll();
        _foreseeing?.Cancel();
        (_shown, _defence) = (null, null);
    }

    /// <summary>Says how the team that is chosen now would fare.</summary>
    public void ShowOutlook(List<PlayerDragonData> team)
    {
        // The list is kept and not copied, so the caller has to hand over a new one for each
        // change: the same list altered in place would equal itself and the forecast would stay
        // old. The order of the dragons counts as well.
        if (!team.SequenceEqual(_team))
        {
            _team = team;
            UpdateOutlook();
        }
    }

    /// <summary>
    /// Without a reason the text would begin with the space between the two parts, which TrimStart
    /// removes.
    /// </summary>
    public void ExplainOutlook() =>
        ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show($"{_reason} {Chances.Explain("arena_outlook_hint", _odds)}".TrimStart());

    public void ExplainPower() => ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(Localization.Get("arena_defence_power"));

    public void ExplainStakes() => ApplicationFacade.GetEventBus<FloatingNotificationEventBus>().Show(Localization.Get("arena_stakes_hint"));

    public void OnRerollButtonPressed()
    {
        var now = ApplicationFacade.GetModel<TimeModel>().ServerUnixMillisecondTimestamp;
        // Too many recent refusals are answered with a popup here, and the reroll event isn't
        // raised at all.
        if (ArenaRules.TimeRemainingBeforeReroll(ArenaModel.Own.RefusedMatchMakingData, Config.MaxRerollsPerMinute, now) > 0)
        {
            ApplicationFacade.GetResource<ErrorPopupPool>().Show(ErrorType.ArenaMatchmakingRerollTooMany);
        }
        else
        {
            ApplicationFacade.GetEventBus<ArenaEventBus>().OnMatchmakingReroll.Invoke();
        }
    }

    /// <summary>While another screen lay over it, an opponent may have come, or the team changed.</summary>
    protected override void OnEnabled() => UpdateOutlook();

    protected override void OnDestroyed() => LeaveView();

    /// <summary>
    /// Turns a factor into the percentage it adds: 1.25 gives 25, while 1 gives 0 and 0.9 gives
    /// -10, and both of these yield an empty text.
    /// </summary>
    private static string DescribeBonus(string icon, double multiplier) => Math.Round((multiplier * 100) - 100) is > 0 and var percent ? $"  {icon}+{Numbers.Percent(percent)}" : "";

    private void ShowOpponent()
    {
        var opponent = ApplicationFacade.GetModel<ArenaModel>().IsOpponentLeaving ? null : ArenaModel.Own.GetActiveMatchmakingData();
        _spinner.Active = opponent == null;
        _arenaGroup.Active = opponent != null;
        _stakes.Active = true;
        // With nobody to show, _shown keeps its value, so the same opponent coming back isn't
        // dealt a second time.
        if (opponent == null)
        {
            return;
        }

        var name = ArenaModel.GetOpponentName(opponent.OpponentId, opponent.BotId, opponent.OpponentNoun, opponent.OpponentAdjective);
        _opponentInfo.Setup(opponent.OpponentTrophies, opponent.OpponentHighScore, name, opponent.OpponentId);
        ShowDefence(opponent.OpponentTeam, opponent.BotId);
        ShowStakes(opponent);
        UpdateReroll();
        // Everything above is refreshed at each event, but the effect and the pause of the button
        // are for a new match only. The timestamp is part of it: opponent 7 found again at a later
        // time counts as new.
        if (_shown != (opponent.OpponentId, opponent.BotId, opponent.Timestamp))
        {
            _shown = (opponent.OpponentId, opponent.BotId, opponent.Timestamp);
            _rerollEffect.Play();
            _rerollButton.Renew(SecondsToLook);
        }
    }

    private void ShowDefence(List<ArenaDragonData> team, string? botId)
    {
        (_cardPool ??= new LocalDragonCardPool()).ReleaseAll();
        // Zip stops at the shorter list: with five defenders and three places the first three get
        // cards. ShowDefender still receives the full count.
        foreach (var (dragon, place) in team.Zip(_places))
        {
            var card = _cardPool.Get();
            card.PlaceUnder(place);
            ArenaCards.ShowDefender(card, dragon, team.Count, botId);
        }

        // One result feeds both the label and the setup of the battle. It is worked out from the
        // whole team, not only from those with a card.
        var power = ApplicationFacade.GetModel<BattleModel>().SetupInfo.EnemyTeamPower = ArenaModel.GetArenaTeamPower(team);
        (_enemyCount.Text, _enemyPower.Text) = (ArenaUtil.Number(team.Count), ArenaUtil.Number(power));
        // A forecast needs a defence with an attack increase. With none _defence is null, and the
        // gauge hidden on the next line stays hidden.
        _defence = GetHomeAdvantage(team, botId) > 0 ? ArenaRules.CreateBattle(DatabaseManager.Content.Options, team, botId) : null;
        _outlook.GameObject.Active = false;
        // The chances told so far belonged to the previous defence, so they have to go before a
        // new forecast starts.
        _chances.Forget();
        UpdateOutlook();
    }

    private static int GetHomeAdvantage(List<ArenaDragonData> team, string? botId) => ArenaCards.GetAdjustment(team.Count, botId)?.AttackIncrease ?? 0;

    private void UpdateOutlook()
    {
        // Comes before the conditions, so that an outdated forecast can't appear even when no new
        // one is started.
        _foreseeing?.Cancel();
        // Can only hide the gauge, never show it: an empty team removes it, any other leaves it as
        // it is until Foresee has a result.
        _outlook.GameObject.Active &= _team.Count > 0;
        // While the panel is inactive nothing is started; OnEnabled catches up on it.
        if (_defence != null && _team.Count > 0 && GameObject.ActiveInHierarchy)
        {
            _foreseeing = new CancellationTokenSource();
            // The forecast gets its own copy of the team, because _team may be replaced or altered
            // while the duels run on another thread.
            StartRoutine(Foresee(_defence, [.. _team], _foreseeing.Token));
        }
    }

    /// <summary>The duels are played beside the frames. Meanwhile what was said of a team that differs in one dragon stays.</summary>
    private IEnumerator Foresee(BattleData defence, List<PlayerDragonData?> team, CancellationToken cancellation)
    {
        var duel = new Rehearsal(ApplicationFacade.GetModel<BattleModel>().Content, defence, BattleType.TestPvP);
        var playing = Task.Run(() => duel.Try(team, cancellation), cancellation);
        // Looks once per frame whether the task is done, so the frames go on and the lines below
        // stay out of the task's thread.
        while (!playing.IsCompleted)
        {
            yield return null;
        }

        // Has to be asked before the result, since GetResult throws for a cancelled task. A
        // cancelled forecast leaves gauge, odds and reason untouched.
        if (!cancellation.IsCancellationRequested)
        {
            _odds = _chances.Tell(team, playing.GetAwaiter().GetResult());
            _outlook.Show(_odds, Chances.Name(_odds));
            _reason = Chances.Judge(_odds) == Chances.Good ? null : FindReason(defence.PvpEnemies!, team);
            _outlook.GameObject.Active = true;
        }
    }

    /// <summary>Only those in front are shown.</summary>
    private string? FindReason(List<BattlePvpEnemy> defenders, List<PlayerDragonData?> team) => DuelReason.Find(
        [.. team.OfType<PlayerDragonData>().Select(static member => member.Data!)],
        [.. defenders.Take(_places.Count).Select(static defender => DragonDatabase.Get().GetDragonById(defender.DragonId)).OfType<DragonData>()],
        defenders.Count);

    private void ShowStakes(ArenaMatchmakingData opponent)
    {
        var (rules, isCheater) = (ArenaModel.Rules, ApplicationFacade.GetModel<LoginModel>().IsCheater);
        var (win, loss) = rules.GetTrophiesAtStake(opponent, ArenaModel.Trophies);
        // The medals depend on the size of the opposing team and on whether this is a revenge,
        // unlike the trophies above, which come from the opponent's data and the player's own
        // count.
        _potentialMedals.Text = ArenaUtil.Number(rules.GetMedalsForWin(ArenaModel.Trophies, opponent.OpponentTeam.Count, ArenaModel.Own.RevengeData != null, isCheater));
        (_potentialWin.Text, _potentialLoss.Text) = (ArenaUtil.Signed(win), ArenaUtil.Signed(loss));
    }

    private void UpdateReroll()
    {
        // That of the lesson costs nothing, whatever the player has.
        var isLesson = ApplicationFacade.GetModel<TutorialsModel>().IsInArenaTutorial();
        var (type, free) = (ArenaModel.Own.GetActiveBattleType(), Player.GetResourceAmount(ResourceType.ArenaReroll));
        // Three cases: the lesson names no cost, and TrimEnd removes the space this may leave;
        // free rerolls show what is left, such as 2/5; otherwise the price in runes is shown.
        var cost = isLesson ? "" : free > 0 ? Localization.Format("arena_reroll_free", $"{free}/{Config.MaxRerollCapacity}") : Numbers.Write($"{FontUtil.GetFontIconStringFromResourceType(ResourceType.Rune)}{Config.RerollRunesCost}");
        (_rerollButton.GameObject.Active, _rerollCost.Text) = (type == ArenaBattleType.Offensive, Localization.Format("global_arena_reroll_btn", cost).TrimEnd());

        var nextFree = ArenaModel.Own.RerollTimestamp + (Config.RerollFillRate * TimeModel.SecondsToMsLong);
        // A time is passed only when an ordinary opponent could be refused and no free reroll is
        // left; in the other cases it is 0. The rate is scaled beforehand to the unit of the
        // timestamp it is added to.
        ArenaUtil.CountDown(_freeRerollTimer, "global_arena_reroll_free_in", type == ArenaBattleType.Offensive && free == 0 && !isLesson ? nextFree : 0, Refills.ForceUpdateArenaReroll.Invoke);

        var bonuses = OrvaneConfig.LoadedConfig?.ArenaMatchmakingConfig ?? new();
        // Revenge and reroll exclude each other, because each is tied to a different type of
        // battle.
        _revengeBonus.Active = type == ArenaBattleType.OffensiveRevenge;
        _revengeBonusText.Text = Localization.Get("global_arena_revenge_revenge")
            + DescribeBonus("<style=medal>", bonuses.RevengeMedalMultiplier) + DescribeBonus("<style=trophy>", bonuses.RevengeTrophyMultiplier);
    }
}
