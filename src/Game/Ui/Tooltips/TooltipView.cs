using System.Collections;
using Kelvar.Data;
using Kelvar.Engine;
using Zodireru.Mvc;
using Zodireru.Navigation;

namespace Kelvar;

/// <summary>
/// Shows the tooltips of the game, one at a time, over everything else. Who wants one asks on the <see cref="TooltipEventBus"/>.
/// Each kind has a panel, which is made when it is first needed and kept.
/// </summary>
public sealed partial class TooltipView : NavigationView
{
    [Authored] private ResourcePreviewPanel _resourceTooltipTemplate;

    /// <summary>Lies behind the panel and takes every tap beside it.</summary>
    [Authored] private GameObject _closeButton;

    private readonly Dictionary<Component, Component> _panels = [];

    private static TooltipEventBus Requests => ApplicationFacade.GetEventBus<TooltipEventBus>();

    private static BattleEventBus Battle => ApplicationFacade.GetEventBus<BattleEventBus>();

    public bool IsVisible() => _panels.Values.Any(static panel => panel.GameObject.ActiveInHierarchy);

    public override IEnumerator OnResolveView()
    {
        Requests.ShowResourceTooltip.Connect(OnShowResourceTooltip);
        Requests.HideTooltip.Connect(OnHideTooltip);
        Battle.TeamDefeated.Connect(OnTeamDefeated);
        _closeButton.Active = false;
        yield break;
    }

    public void OnHideTooltip()
    {
        foreach (var panel in _panels.Values)
        {
            panel.GameObject.Active = false;
        }

        _closeButton.Active = false;
    }

    protected override void OnDestroyed()
    {
        if (ApplicationFacade.HasEventBus<TooltipEventBus>())
        {
            Requests.ShowResourceTooltip.Disconnect(OnShowResourceTooltip);
            Requests.HideTooltip.Disconnect(OnHideTooltip);
            Battle.TeamDefeated.Disconnect(OnTeamDefeated);
        }
    }

    private void OnShowResourceTooltip(ResourceType resourceType, bool showCapacity)
    {
        if (AssetDatabase.ResourceInspectable.GetInspectableForResource(resourceType) is { } entry)
        {
            Show(_resourceTooltipTemplate, panel => panel.SetPreviewPanel(resourceType, showCapacity, entry));
        }
    }

    private void OnTeamDefeated(bool isVictory, int alphaDamageDealt) => OnHideTooltip();

    /// <summary>Puts a panel in place of the one that is open.</summary>
    private void Show<TPanel>(TPanel template, Action<TPanel> fill) where TPanel : Component
    {
        OnHideTooltip();
        if (!_panels.TryGetValue(template, out var panel))
        {
            _panels[template] = panel = template.Instantiate(Transform, active: false);
        }

        _closeButton.Active = true;
        panel.GameObject.Active = true;
        fill((TPanel)panel);
        panel.Transform.ResetLocal();
        panel.Transform.RebuildLayout();
    }
}
