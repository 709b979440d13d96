using System.Collections;
using Kelvar.Core;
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
    /// <summary>Lies behind the panel and takes every tap beside it.</summary>
    [Authored] private GameObject _closeButton;

    private readonly Dictionary<Component, Component> _panels = [];
    private readonly BusConnections _connections = new();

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

    public void OnHideTooltip()
    {
        foreach (var panel in _panels.Values)
        {
            panel.GameObject.Active = false;
        }

        _closeButton.Active = false;
    }

    protected override void OnDestroyed() => _connections.Dispose();

    /// <summary>Puts a panel in place of the one that is open.</summary>
    private void Show<TPanel>(TPanel template, Action<TPanel>? fill = null) where TPanel : Component
    {
        OnHideTooltip();
        if (!_panels.TryGetValue(template, out var panel))
        {
            _panels[template] = panel = template.Instantiate(Transform, active: false);
        }

        _closeButton.Active = true;
        panel.GameObject.Active = true;
        fill?.Invoke((TPanel)panel);
        panel.Transform.ResetLocal();
        panel.Transform.RebuildLayout();
    }
}
