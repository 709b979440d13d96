/*
 * Ties tooltip requests to the panels that answer them. ConnectKinds runs once from OnResolveView
 * and puts its subscriptions into _connections, which OnDestroyed disposes. A request then reaches
 * its handler, which hands a template and, where the panel has variable content, a fill callback
 * to Show; that closes the open panel before it brings up the new one.
 */
using Kelvar.Data;
using Kelvar.Engine;

namespace Kelvar;

/// <content>Which request opens which panel.</content>
public sealed partial class TooltipView
{
    /// <summary>
    /// Show uses the template as the key of its panel in _panels, so kinds that share a template
    /// would share one instance.
    /// </summary>
    [Authored] private ResourcePreviewPanel _resourceTooltipTemplate;
    [Authored] private GameObject _worldAlphaPointTemplate;
    [Authored] private GameObject _worldAlphaKeysTemplate;
    [Authored] private ArenaWinStreakPreviewPanel _arenaWinStreakTemplate;
    [Authored] private ArenaBattleTooltipPanel _arenaBattleTooltipTemplate;
    [Authored] private BattleRolePanel _roleTemplate;
    [Authored] private GameObject _eliteDragonTooltipTemplate;

    private void ConnectKinds(TooltipEventBus requests)
    {
        _connections.Connect(requests.ShowResourceTooltip, OnShowResourceTooltip);
        _connections.Connect(requests.ShowWorldAlphaPointTooltip, OnShowWorldAlphaPointTooltip);
        _connections.Connect(requests.ShowWorldAlphaKeysTooltip, OnShowWorldAlphaKeysTooltip);
        _connections.Connect(requests.ShowEliteDragonTooltip, OnShowEliteDragonTooltip);
        _connections.Connect(requests.ShowArenaBattleTooltip, ShowArenaBattleTooltip);
        _connections.Connect(requests.ShowArenaWinStreakTooltip, ShowArenaWinStreakTooltip);
        _connections.Connect(requests.ShowRoleTooltip, OnShowRoleTooltip);
    }

    private void OnShowResourceTooltip(ResourceType resourceType, bool showCapacity)
    {
        // A resource without an entry never reaches Show, so a tooltip that is already open stays.
        if (AssetDatabase.ResourceInspectable.GetInspectableForResource(resourceType) is { } entry)
        {
            Show(_resourceTooltipTemplate, panel => panel.SetPreviewPanel(resourceType, showCapacity, entry));
        }
    }

    /// <summary>
    /// Show needs a Component, so a plain GameObject goes in by its Transform.
    /// </summary>
    private void OnShowWorldAlphaPointTooltip() => Show(_worldAlphaPointTemplate.Transform);

    private void OnShowWorldAlphaKeysTooltip() => Show(_worldAlphaKeysTemplate.Transform);

    private void OnShowEliteDragonTooltip() => Show(_eliteDragonTooltipTemplate.Transform);

    /// <summary>
    /// The callback runs on the active panel before its layout is rebuilt, and not at all when a
    /// repeated tap only closes the tooltip.
    /// </summary>
    private void ShowArenaBattleTooltip(bool showDamage) => Show(_arenaBattleTooltipTemplate, panel => panel.Show(showDamage));

    private void ShowArenaWinStreakTooltip(int currentStreak, int currentMedalBonus, int currentTrophyBonus, long firstWinTimestamp) =>
        Show(_arenaWinStreakTemplate, panel => panel.Show(currentStreak, currentMedalBonus, currentTrophyBonus, firstWinTimestamp));

    private void OnShowRoleTooltip(DragonData dragon) => Show(_roleTemplate, panel => panel.ShowRoleInfo(
        dragon.GetSpecialty(), dragon.GetRange(), dragon.GetSubSpecialty(), dragon.GetSubRange(), dragon.GetSubtags(), description: false));
}
