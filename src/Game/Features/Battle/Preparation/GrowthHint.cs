using Kelvar.Battle;
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>
/// Tells a team that may lose what would make it stronger, and leads there when it is tapped. It comes once the rest of the screen
/// has settled. Who has left it alone a few times may not know that it can be tapped, so a hand points at it, until he has followed it once.
/// </summary>
public sealed partial class GrowthHint : Component
{
    /// <summary>After a tap it may propose something else at once, which a second one doesn't mean.</summary>
    private const double SecondsToLook = 0.5;

    private const string ShownKey = "Growth shown";
    private const int TimesToFind = 3;
    private const int TimesToPoint = 3;

    [Authored] private Label _text;

    /// <summary>For the card of the dragon that it is about.</summary>
    [Authored] private RectTransform _cardAnchor;

    /// <summary>Stands there when it is about no dragon.</summary>
    [Authored] private GameObject _sign;
    [Authored] private GameObject _hand;

    private WayToGrow? _way;
    private DragonCardUI? _card;
    private bool _isCounted;
    private double _readFrom;

    /// <summary>The dragon that it is about. None as long as the player can't have read it.</summary>
    internal PlayerDragonData? ReadOf => FrameTime.WatchedTime >= _readFrom ? _way?.Dragon : null;

    /// <param name="way">None where nothing is to be said.</param>
    internal void Show(WayToGrow? way)
    {
        _way = way;
        if (!GameObject.Active || _text.Text != way?.Text)
        {
            _readFrom = FrameTime.WatchedTime + StringUtil.GetSecondsToRead(way?.Text ?? "");
        }

        GameObject.Active = _way != null;
        if (_text.Text != (_way?.Text ?? ""))
        {
            _text.Text = _way?.Text ?? "";
            Show(_way?.Dragon);
            Widget.RenewAll(GameObject, SecondsToLook);
        }
    }

    /// <summary>The next time that it is shown belongs to another visit.</summary>
    internal void LeaveView()
    {
        GameObject.Active = false;
        _isCounted = false;
    }

    /// <summary>What is advised where nobody can try out whether it helps.</summary>
    /// <param name="team">By place.</param>
    /// <param name="atHand">What helps at once, before anything that takes the player elsewhere.</param>
    internal static WayToGrow? FindWay(List<PlayerDragonData?> team, int enemyPower, EnemyColors? enemies, TeamRestrictionData? restriction, VictoryPlan? atHand) =>
        (atHand ?? FindPlan(team, enemyPower, enemies, restriction))?.Steps[0] ?? FindAnother(team.OfType<PlayerDragonData>());

    /// <summary>What was planned after a defeat goes on here.</summary>
    internal static VictoryPlan? FindPlan(List<PlayerDragonData?> team, int enemyPower, EnemyColors? enemies, TeamRestrictionData? restriction) =>
        VictoryPlan.Find(team, enemyPower, enemies, changeTeam: null, isUnderWay: true, restriction);

    /// <summary>
    /// Only what makes the members of this very team stronger, and leads back to the battle. Where there are several, they take turns by the battle,
    /// unless the player is raising one of them.
    /// </summary>
    private static WayToGrow? FindAnother(IEnumerable<PlayerDragonData> team)
    {
        var ways = WayToGrow.FindAll(team).Where(static way => way.Dragon != null).ToList();
        return ways.Find(static way => Protege.Is(way.Dragon)) ?? ways.ElementAtOrDefault((ApplicationFacade.GetModel<BattleModel>().SetupInfo.BattleProgress.CurrentProgress + 1) % Math.Max(ways.Count, 1));
    }

    /// <summary>A team that is on its way already can't be called back.</summary>
    public void Go()
    {
        if (!ScreenGate.IsFighting)
        {
            EnginePreferences.Set(ShownKey, TimesToFind + TimesToPoint);
            _hand.Active = false;
            _way?.Go();
        }
    }

    /// <summary>Whoever comes back from another screen or changes his team hasn't left it alone once more.</summary>
    protected override void OnEnabled()
    {
        if (_isCounted)
        {
            return;
        }

        _isCounted = true;
        var shown = EnginePreferences.GetInt(ShownKey);
        _hand.Active = shown is >= TimesToFind and < TimesToFind + TimesToPoint;
        if (shown < TimesToFind + TimesToPoint)
        {
            EnginePreferences.Set(ShownKey, shown + 1);
        }
    }

    protected override void OnDestroyed() => DragonCardPool.GiveBack(ref _card);

    private void Show(PlayerDragonData? dragon)
    {
        (_cardAnchor.GameObject.Active, _sign.Active) = (dragon != null, dragon == null);
        if (dragon != null)
        {
            _card ??= CardAnchors.Fill(_cardAnchor);
            _card.ResetCard();
            _card.ShowDragonBasics(dragon.Data!, isLoot: true);
        }
    }
}
