/*
 * Stands for one authored source and answers for it in two steps: whether it is open for a
 * resource, and which action leads there. Show joins both answers and keeps the action, and Go
 * runs it later. A chip without an action still names its place, but is no button.
 */
using Kelvar.Core;
using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Kelvar.Navigation;
using Kelvar.Shop;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Names a place that has more of a resource, and is a button that leads there wherever the player is free to go.</summary>
public sealed partial class SourceChip : Component
{
    [Authored] private ResourceSource _source;
    [Authored] private Button _button;

    /// <summary>Makes it look like a button.</summary>
    [Authored] private GameObject _frame;

    /// <summary>
    /// Settled in Show and not checked again on a press, so Show must run anew when the resource or
    /// the player's situation changes.
    /// </summary>
    private Action? _way;

    private static PlayerModel Player => ApplicationFacade.GetModel<PlayerModel>();

    /// <summary>Whether the player can get the resource there already.</summary>
    public bool IsOpenFor(ResourceType resource) => _source switch
    {
        ResourceSource.Battles => resource != ResourceType.DragonTokenBasic
            || ApplicationFacade.GetModel<ExplorationModelV2>().FindNextBattleWith(reward => RewardsDatabase.GetResourceReward(reward)?.ResourceType == resource) != null,
        ResourceSource.Quests => Player.IsFeatureUnlocked(Feature.Quests) && ApplicationFacade.GetModel<TieredQuestsModel>().Bring(resource),
        ResourceSource.Missions => Player.BuildingsState.GetBuildingUnlocked(BuildingType.Missions) && ApplicationFacade.GetModel<MissionsModel>().Bring(resource),
        ResourceSource.Shop => ApplicationFacade.GetModel<ShopModel>().Sells(resource),
        ResourceSource.Arena => Player.IsFeatureOpen(Feature.Arena),
        ResourceSource.ArenaShop => ApplicationFacade.GetModel<ShopModel>().SellsForMedals(resource),
        ResourceSource.Guild => Player.IsFeatureOpen(Feature.Guild),
        _ => true,
    };

    public void Show(ResourceType resource)
    {
        // A place can be open and still have no way: Time counts as open for every resource, but
        // FindWay gives null for it. ResourcePreviewPanel also shows closed places when none is
        // open, and those get null here.
        _way = IsOpenFor(resource) && ScreenGate.IsAtLeisure ? FindWay(resource) : null;
        _frame.Active = _button.Enabled = _way != null;
    }

    public void Go()
    {
        // The tooltip is told to hide before the way is taken, and also when there is none.
        ApplicationFacade.GetEventBus<TooltipEventBus>().HideTooltip.Invoke();
        _way?.Invoke();
    }

    /// <summary>
    /// Only Village and Shop look at the resource: Fish leads to FisheryView, anything else from
    /// the village to MeadeHallView.
    /// </summary>
    private Action? FindWay(ResourceType resource) => _source switch
    {
        ResourceSource.Village => resource == ResourceType.Fish ? MissionDestinations.GoTo<FisheryView> : MissionDestinations.GoTo<MeadeHallView>,
        ResourceSource.Battles => MissionDestinations.GoToExploration,
        ResourceSource.Quests => TieredQuestView.TryOpen,
        ResourceSource.Missions => MissionsView.TryOpen,
        ResourceSource.Arena => ArenaView.Open,
        ResourceSource.ArenaShop => ShopView.OpenArenaShop,
        ResourceSource.Guild => MissionDestinations.GoToRaid,
        ResourceSource.Shop => () => ShopView.OpenFor(resource),
        _ => null,
    };
}
