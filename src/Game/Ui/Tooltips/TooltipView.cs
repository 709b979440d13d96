using System.Collections;
using System.Numerics;
using Kelvar.Battle;
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Engine;
using Kelvar.Navigation;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>
/// Shows the tooltips of the game, one at a time, over everything else. Who wants one asks on the <see cref="TooltipEventBus"/>.
/// Each kind has a panel, which is made when it is first needed and kept.
/// </summary>
public sealed partial class TooltipView : NavigationView, IPointerClickHandler, IMakesWay
{
    /// <summary>Lies behind the panel and takes the taps beside it that are meant for nothing else.</summary>
    [Authored] private GameObject _closeButton;

    private readonly Dictionary<Component, Component> _panels = [];
    private readonly BusConnections _connections = new();
    private readonly BusConnections _autoClose = new();

    /// <summary>What the tooltip was opened over. Unknown while the screen is still changing.</summary>
    private object? _place;

    /// <summary>What the player has asked about.</summary>
    private GameObject? _asked;

    /// <summary>What the tooltip was about that this press has closed.</summary>
    private GameObject? _closed;

    [Authored] private BattleAbilityPreviewPanel _dragonTooltipTemplate;
    [Authored] private ResourcePreviewPanel _resourceTooltipTemplate;
    [Authored] private GameObject _worldAlphaPointTemplate;
    [Authored] private GameObject _worldAlphaKeysTemplate;
    [Authored] private ArenaWinStreakPreviewPanel _arenaWinStreakTemplate;
    [Authored] private ArenaBattleTooltipPanel _arenaBattleTooltipTemplate;
    [Authored] private BattleRolePanel _roleTemplate;
    [Authored] private LootBagContentTooltipPanel _lootBagContentTooltipTemplate;
    [Authored] private BoardSignsTooltipPanel _boardSignsTooltipTemplate;
    [Authored] private BreedingOddsTooltip _breedingOddsTooltipTemplate;
    [Authored] private ChestPreviewPanel _chestToolTipTemplate;
    [Authored] private GameObject _eliteDragonTooltipTemplate;

    /// <summary>The press that is being held, or has just ended, has closed a tooltip.</summary>
    public bool HasMadeWay { get; private set; }

    public bool IsVisible() => _panels.Values.Any(static panel => panel.GameObject.ActiveInHierarchy);

    public override IEnumerator OnResolveView()
    {
        var requests = ApplicationFacade.GetEventBus<TooltipEventBus>();
        ConnectKinds(requests);
        _connections.Connect(requests.HideTooltip, OnHideTooltip);
        _connections.Connect(ApplicationFacade.GetEventBus<BattleEventBus>().TeamDefeated, (_, _) => OnHideTooltip());
        _closeButton.Active = false;
        yield break;
    }

    /// <summary>A tap on the panel itself: whoever has read it goes on with what lies behind.</summary>
    public void OnPointerClick(PointerEvent pointer) => OnHideTooltip();

    /// <summary>
    /// What the player sees beside the panel does at once what it always does, but for a move of a battle (<see cref="TapBelow.IsMove"/>): nobody loses
    /// that by the way. What the panel hides he can't mean, and a tap on the edge that is left of it only sends the panel off. So does one on a button
    /// that closes: he means the panel, and the screen below stays.
    /// </summary>
    public bool MakeWayForPress(Vector2 place)
    {
        if (!IsBesidePanel(place) || TapBelow.FindSeen(place, this) is not { } aim || IsBehindPanel(aim.Transform) || aim.GetComponent<Button>() is { Closes: true })
        {
            return false;
        }

        (_closed, HasMadeWay) = (_asked, true);
        OnHideTooltip();
        return true;
    }

    /// <summary>A list goes on wherever it is turned. Everything else, such as a gem or a page with a team, has to be in sight for that.</summary>
    public bool MakeWay(Vector2 place)
    {
        if (!IsBesidePanel(place) && TapBelow.FindTop(place, this)?.GetComponentInParent<ScrollView>() is null or PageView)
        {
            return false;
        }

        HasMadeWay = Stage.Current.Pointer.IsHeld;
        OnHideTooltip();
        return true;
    }

    public void OnHideTooltip()
    {
        _autoClose.Dispose();
        foreach (var panel in _panels.Values)
        {
            panel.GameObject.Active = false;
        }

        _closeButton.Active = false;
    }

    /// <summary>A popup that comes by itself would lie below it, and what it tells about may go.</summary>
    protected override void OnFrame()
    {
        (_closed, HasMadeWay) = Stage.Current.Pointer.IsHeld ? (_closed, HasMadeWay) : (null, false);
        if (!_closeButton.Active)
        {
            return;
        }

        var screen = ApplicationFacade.GetModel<KelvarNavigationModel>();
        if (_place != null && _place != screen.Foreground)
        {
            OnHideTooltip();
        }
        else if (screen.NavigationQueue.Count == 0)
        {
            _place = screen.Foreground;
        }
    }

    protected override void OnDestroyed() => _connections.Dispose();

    /// <summary>Puts a panel in place of the one that is open. Gives none where the player taps once more what tells about itself: that closes it.</summary>
    private TPanel? Show<TPanel>(TPanel template, Action<TPanel>? fill = null) where TPanel : Component
    {
        OnHideTooltip();
        var pointer = Stage.Current.Pointer;
        _asked = TapBelow.FindSeen(pointer.PressPosition, this);
        if (_asked != null && _asked == _closed && !pointer.IsHeld)
        {
            return null;
        }

        if (!_panels.TryGetValue(template, out var panel))
        {
            _panels[template] = panel = template.Instantiate(Transform, active: false);
        }

        (_place, _closeButton.Active) = (null, true);
        panel.GameObject.Active = true;
        fill?.Invoke((TPanel)panel);
        panel.Transform.ResetLocal();
        panel.Transform.RebuildLayout();
        return (TPanel)panel;
    }

    private bool IsBesidePanel(Vector2 place) => FindTop(place) == _closeButton;

    private bool IsBehindPanel(RectTransform thing)
    {
        var middle = StageSpace.ToStage(thing.TransformPoint(new Vector3(thing.Rect.Center, 0)));
        return FindTop(middle) is { } top && top != _closeButton && top.Transform.IsChildOf(Transform);
    }

    private static GameObject? FindTop(Vector2 place)
    {
        var under = new List<GameObject>();
        Stage.Current.Pointer.FindAt(place, under);
        return under.FirstOrDefault();
    }

    private void ConnectKinds(TooltipEventBus requests)
    {
        _connections.Connect(requests.ShowDragonTooltip, OnShowDragonTooltip);
        _connections.Connect(requests.ShowResourceTooltip, OnShowResourceTooltip);
        _connections.Connect(requests.ShowWorldAlphaPointTooltip, OnShowWorldAlphaPointTooltip);
        _connections.Connect(requests.ShowWorldAlphaKeysTooltip, OnShowWorldAlphaKeysTooltip);
        _connections.Connect(requests.ShowEliteDragonTooltip, OnShowEliteDragonTooltip);
        _connections.Connect(requests.ShowArenaBattleTooltip, ShowArenaBattleTooltip);
        _connections.Connect(requests.ShowArenaWinStreakTooltip, ShowArenaWinStreakTooltip);
        _connections.Connect(requests.ShowLootBagContentTooltip, OnShowLootBagTooltip);
        _connections.Connect(requests.RefreshLootBagContentTooltip, OnRefreshLootBagTooltip);
        _connections.Connect(requests.ShowBoardSignsTooltip, OnShowBoardSignsTooltip);
        _connections.Connect(requests.ShowBreedingOddsTooltip, OnShowBreedingOddsTooltip);
        _connections.Connect(requests.ShowRoleTooltip, OnShowRoleTooltip);
        _connections.Connect(requests.ShowDirectChestTooltip, OnShowDirectChestTooltip);
        _connections.Connect(requests.ShowDutiesChestTooltip, OnShowDutiesChestTooltip);
        _connections.Connect(requests.ShowWorldAlphaChestTooltip, OnShowWorldAlphaChestTooltip);
        _connections.Connect(requests.ShowDraftMeterTooltip, OnShowDraftMeterTooltip);
        _connections.Connect(requests.ShowBattleRewardsTooltip, OnShowBattleRewardsTooltip);
    }

    private void OnShowDragonTooltip(Action<IInspectable, BattleAbilityPreviewPanel> tooltipSet, IInspectable data, BusEvent? autoCloseEvent)
    {
        Show(_dragonTooltipTemplate, panel =>
        {
            panel.ResetState();
            tooltipSet(data, panel);
            panel.Arrange();
        })?.FitIntoScreen();
        if (autoCloseEvent != null)
        {
            _autoClose.Connect(autoCloseEvent, OnHideTooltip);
        }
    }

    private void OnShowResourceTooltip(ResourceType resourceType, bool showCapacity)
    {
        if (AssetDatabase.ResourceInspectable.GetInspectableForResource(resourceType) is { } entry)
        {
            Show(_resourceTooltipTemplate, panel => panel.SetPreviewPanel(resourceType, showCapacity, entry));
        }
    }

    private void OnShowWorldAlphaPointTooltip() => Show(_worldAlphaPointTemplate.Transform);

    private void OnShowWorldAlphaKeysTooltip() => Show(_worldAlphaKeysTemplate.Transform);

    private void OnShowEliteDragonTooltip() => Show(_eliteDragonTooltipTemplate.Transform);

    private void ShowArenaBattleTooltip(bool showDamage) => Show(_arenaBattleTooltipTemplate, panel => panel.Show(showDamage));

    private void ShowArenaWinStreakTooltip(int currentStreak, int currentMedalBonus, int currentTrophyBonus, long firstWinTimestamp) =>
        Show(_arenaWinStreakTemplate, panel => panel.Show(currentStreak, currentMedalBonus, currentTrophyBonus, firstWinTimestamp));

    private void OnShowRoleTooltip(DragonData dragon) => Show(_roleTemplate, panel => panel.ShowRoleInfo(dragon, description: false));

    private void OnShowLootBagTooltip(LootBagContent content) => Show(_lootBagContentTooltipTemplate, panel => panel.SetPreviewPanel(content));

    private void OnRefreshLootBagTooltip(LootBagContent content) =>
        (_panels.GetValueOrDefault(_lootBagContentTooltipTemplate) as LootBagContentTooltipPanel)?.SetPreviewPanel(content);

    private void OnShowBoardSignsTooltip(IReadOnlyList<BoardSign> signs) => Show(_boardSignsTooltipTemplate, panel => panel.SetPreviewPanel(signs));

    private void OnShowBreedingOddsTooltip() => Show(_breedingOddsTooltipTemplate, static panel => panel.Show());

    private void OnShowDirectChestTooltip(string chestId, string rewardId) => Show(_chestToolTipTemplate, panel => panel.ShowForDirectChest(chestId, rewardId));

    private void OnShowDutiesChestTooltip(string rewardId, MissionDifficulty difficulty)
    {
        var panel = Show(_chestToolTipTemplate, panel => panel.ShowForDuties(rewardId, difficulty));
        if (panel != null && _asked != null && ApplicationFacade.GetModel<MissionsModel>().CanOpenChest)
        {
            // The button that opens the chest stands beside it, and shall stay in sight.
            panel.HangBelow(StageSpace.ToStage(_asked.Transform, _asked.Transform.Rect).Min.Y);
        }
    }

    private void OnShowWorldAlphaChestTooltip(string rewardId, int chestLevel) => Show(_chestToolTipTemplate, panel => panel.ShowForWorldAlpha(rewardId, chestLevel));

    private void OnShowDraftMeterTooltip(string nameId, IReadOnlyList<string> rewards) => Show(_chestToolTipTemplate, panel => panel.ShowForDraftMeter(nameId, rewards));

    private void OnShowBattleRewardsTooltip(int battle, IReadOnlyList<string> rewards) => Show(_chestToolTipTemplate, panel => panel.ShowForBattle(battle, rewards));
}
