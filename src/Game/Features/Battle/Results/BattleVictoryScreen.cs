using System.Collections;
using AudioSystem;
using Kelvar.Data;
using Kelvar.Engine;
using Social;
using Zodireru.Mvc;

namespace Kelvar.Battle;

/// <summary>The team cheers over what it has won.</summary>
public sealed partial class BattleVictoryScreen : ResultScreen, IClickTaker
{
    private const float SecondsBetweenRewards = 0.09f;
    private const float CountUpSeconds = 0.5f;

    /// <summary>Fewer are seen at a glance.</summary>
    private const int LeastToCountUp = 10;

    /// <summary>More tiles than fit into the panel get smaller, so that all can be read at once.</summary>
    private const int TilesAtFullSize = 6;
    private const int ColumnsOfSmallTiles = 4;
    private const float SmallTile = 0.66f;

    /// <summary>Two rows of small tiles are as wide as the panel.</summary>
    private const float WideTile = 0.77f;

    /// <summary>So few would look lost in it.</summary>
    private const int MostLargeTiles = 2;
    private const float LargeTile = 1.5f;

    [Authored, AnimationNeeds(Parameters = ["start_result"], States = ["intro"])]
    private Animator _animator;

    [Authored] private Picture _land;
    [Authored] private Picture _landBelow;
    [Authored] private GameObject _lake;
    [Authored] private VillageLight _hours;

    /// <summary>How narrow or how quick it was, where that is worth a word, or else whom the next battles bring.</summary>
    [Authored] private Label _remarkText;

    [Authored] private LayoutElement _remarkSize;
    [Authored] private float _widestRemark;

    /// <summary>Keeps those words apart from the rays.</summary>
    [Authored] private GameObject _remark;

    [Authored] private GameObject _rewardsPanel;
    [Authored] private Grid _rewards;
    [Authored] private ScrollView _list;

    /// <summary>How far down the list is, by seconds.</summary>
    [Authored] private AnimationCurve _glance = AnimationCurve.Line;

    [Authored] private VictoryReward _rewardTemplate;
    [Authored] private AudioEvent _rewardsSfx;

    private bool _canCollect;
    private bool _areSmall;

    /// <summary>Who knows where the button comes taps it while it still grows.</summary>
    public bool TakesClicks => _canCollect;

    public void OnCollectButtonClicked()
    {
        if (_canCollect)
        {
            MoveEndSequence();
        }
    }

    /// <summary>The team cheers where it has fought.</summary>
    public override void ShowPlace(Sprite? land, bool isLake)
    {
        _land.Art = _landBelow.Art = land;
        _lake.Active = isLake;
        _hours.Follow(Battle.SetupInfo.GraphicSetting);
    }

    public override void OnBackOut() => OnCollectButtonClicked();

    protected override void OnEnabled()
    {
        _remarkText.Text = GetRemarkKey() is { } key ? Localization.Get(key)
            : Battle.SetupInfo.Type.IsExploration() ? NextDragon.Find()?.Tell() ?? ""
            : "";
        _remark.Active = _remarkText.Text.Length > 0;
        _remarkSize.PreferredWidth = Math.Min(_remarkText.PreferredWidth, _widestRemark);
        _animator.SetTrigger("start_result");
        StartRoutine(EnableCollect());
        StartRoutine(ShowRewards());
    }

    private static string? GetRemarkKey()
    {
        var team = ApplicationFacade.TryGetManager<BattleManager>(out var battle) ? battle.BattleSystem.AllPlayerDragons : [];
        return Battle.SetupInfo.ForetoldAttacks > 1 ? "battle_result_quick"
            : team.Count(static dragon => dragon.Exhausted) * 2 > team.Count ? "battle_result_narrow"
            : team.Count > 0 && team.All(static dragon => !dragon.WasHurt) ? "battle_result_flawless"
            : null;
    }

    private IEnumerator EnableCollect()
    {
        yield return _animator.WaitForStateEnd("intro");
        _canCollect = true;
    }

    private IEnumerator ShowRewards()
    {
        var rewards = ListRewards(Battle.RewardsGained ?? new RewardPayload()).ToList();
        _rewardsPanel.Active = rewards.Count > 0;
        _rewards.Transform.DestroyChildren();
        _areSmall = rewards.Count > TilesAtFullSize;
        var size = rewards.Count > 2 * ColumnsOfSmallTiles ? SmallTile : _areSmall ? WideTile : rewards.Count <= MostLargeTiles ? LargeTile : 1;
        _rewards.CellSize *= size;
        if (_areSmall)
        {
            _rewards.Columns = ColumnsOfSmallTiles;
        }
        else if (rewards.Count <= _rewards.Columns + 1)
        {
            // Else the last of four would stand alone, and three would leave half of the panel empty.
            _rewards.Columns--;
        }

        // In the middle of the panel.
        var rows = (rewards.Count + _rewards.Columns - 1) / _rewards.Columns;
        _rewards.Padding = _rewards.Padding with { Top = Math.Max(_rewards.Padding.Top, (_list.Transform.Size.Y - (rows * _rewards.CellSize.Y)) / 2) };

        yield return _animator.WaitForEvent("Rewards");
        if (_rewardsPanel.Active)
        {
            BattleSounds.Play(_rewardsSfx);
        }

        foreach (var (show, isFound) in rewards)
        {
            var tile = _rewardTemplate.Instantiate(_rewards.Transform);
            tile.Transform.LocalScale = new(size);
            tile.Sack.Active = isFound;
            show(tile.Icon);
            yield return new WaitForSeconds(SecondsBetweenRewards);
        }

        yield return ShowWhatLiesBelow();
    }

    /// <summary>Goes down the list and back up, for nothing else tells that there are more rows. The player's own hand on the list ends it.</summary>
    private IEnumerator ShowWhatLiesBelow()
    {
        for (var time = 0f; time < _glance.Length && _list is { HasMore: true, IsInHand: false };)
        {
            time += FrameTime.DeltaTime;
            _list.VerticalNormalizedPosition = 1 - _glance.Evaluate(time);
            yield return null;
        }
    }

    /// <summary>The rarest first, since not all may be in sight. What was in the loot bag wears its picture, and resources from there have a tile of their own.</summary>
    private IEnumerable<(Action<RewardIconUI> Show, bool IsFound)> ListRewards(RewardPayload rewards)
    {
        var bag = LootBagBlock.LookIntoBag().Contents;
        foreach (var (id, count) in rewards.PlayerDragonsGiven.CountBy(static dragon => dragon.Id))
        {
            var kind = DragonDatabase.Get().GetDragonById(id);
            Action<RewardIconUI> show = kind?.Species.CanBeTrained() == true && Battle.NewDragonIds.Contains(id)
                ? icon => ShowSurprise(icon, kind)
                : icon => icon.SetupLootDragonCard(kind, inBag: true, activateGlow: false, count);
            yield return (show, bag.Any(item => item.DragonGuid is { } guid && RewardIconUI.DragonOf(guid)?.Id == id));
        }

        foreach (var (dragonId, points) in rewards.RawTrustsGiven)
        {
            var gained = Numbers.Write($"+{points - Battle.TrustBefore.GetValueOrDefault(dragonId)}");
            yield return (icon => icon.SetupMediumTrustCard(dragonId, gained, useLootVariant: true, inspectable: true), bag.Any(item => item.TrustPoints?.DragonId == dragonId));
        }

        var given = rewards.RawResourcesGiven.Select(static pair => (Type: (ResourceType)pair.Key, Amount: pair.Value)).ToList();
        var found = given.ConvertAll(it => it with { Amount = (int)Math.Min(it.Amount, CountFound(it.Type)) });
        var others = given.Zip(found, static (all, found) => all with { Amount = all.Amount - found.Amount });
        foreach (var (type, amount, isFound) in others.Select(static it => (it.Type, it.Amount, false)).Concat(found.Select(static it => (it.Type, it.Amount, true))).Where(static it => it.Amount > 0))
        {
            yield return (icon => StartRoutine(CountUp(icon, type, amount)), isFound);
        }

        long CountFound(ResourceType type) => bag.Sum(item => item.ResourcePair is { } pair && pair.Type == type ? pair.Amount : 0);
    }

    /// <summary>Who is new shows his face when his card turns over, which a tap on it leads to.</summary>
    private void ShowSurprise(RewardIconUI icon, DragonData kind)
    {
        icon.SetupDragonCardEmpty(kind.MaxTier);
        icon.SetupText(Localization.Get(_areSmall ? "global_new" : "battle_result_new_dragon"));
        icon.GetComponent<UIHoldableButton>()!.Click.AddListener(OnCollectButtonClicked);
    }

    private IEnumerator CountUp(RewardIconUI icon, ResourceType type, int amount)
    {
        for (var time = 0f; amount >= LeastToCountUp && time < CountUpSeconds; time += FrameTime.DeltaTime)
        {
            Show(icon, type, Math.Max(1, (int)(amount * Easing.Apply(Ease.Out, time / CountUpSeconds))));
            yield return null;
        }

        Show(icon, type, amount);
    }

    private void Show(RewardIconUI icon, ResourceType type, int amount)
    {
        icon.SetupResource(type, amount, showAmount: true);
        if (!_areSmall && GetWords(type, amount) is { } words)
        {
            icon.SetupText(Localization.Format(words, amount));
        }
    }

    /// <summary>For what a picture and a number don't tell. Small tiles have no room for it.</summary>
    private static string? GetWords(ResourceType type, int amount) => type switch
    {
        ResourceType.Xp => "global_xp_gained",
        ResourceType.DragonTokenBasic or ResourceType.DragonTokenPremium => amount == 1 ? "global_draw_gained" : "global_draws_gained",
        _ when type.IsScale() => amount == 1 ? "global_scale_gained" : "global_scales_gained",
        _ => null,
    };
}

/// <summary>One tile of the victory's rewards.</summary>
public sealed partial class VictoryReward : Component
{
    [Authored]
    public RewardIconUI Icon { get; set; }

    /// <summary>Says that it was in the loot bag.</summary>
    [Authored]
    public GameObject Sack { get; set; }
}
