/*
 * Keeps four energy displays current in two ways: events rewrite the amounts, and a timed pass
 * begun by StartEnergyRefresh updates the countdowns. Both do nothing until the player's models
 * are bound. When a countdown has run out, the pass asks for fresh energies, and EnergiesUpdated
 * leads back to the amounts.
 */
using Kelvar.Data.OnlineOptions;
using Kelvar.Engine;
using Zodireru.Mvc;
using Zodireru.Toolbox;

namespace Kelvar;

/// <content>The energies: one over each tab that spends it, and one for the current screen.</content>
public sealed partial class ZazAvadadBottomBar
{
    [Authored] private EnergyDisplay _battleEnergy;
    [Authored] private EnergyDisplay _arenaEnergy;
    [Authored] private EnergyDisplay _alphaEnergy;
    [Authored] private EnergyDisplay _contextualEnergy;

    private RuntimeHook.TimedEvent? _energyRefresh;

    private static RefillEventBus RefillEvents => ApplicationFacade.GetEventBus<RefillEventBus>();

    private static bool IsPlayerThere => ApplicationFacade.GetModel<ApplicationModel>().ModelsBound;

    /// <summary>
    /// Built on first use and then kept, so the four fields must be filled before anything reads
    /// it.
    /// </summary>
    private EnergyDisplay[] Energies => field ??= [_battleEnergy, _arenaEnergy, _alphaEnergy, _contextualEnergy];

    private void ConnectEnergies()
    {
        _connections.Connect(NavigationEvents.RefreshContextualEnergy, RefreshContextualEnergy);
        _connections.Connect(ApplicationFacade.GetEventBus<ApplicationEventBus>().PlayerGameUpdated, OnEnergiesRefreshed);
        _connections.Connect(ApplicationFacade.GetEventBus<LoginEventBus>().PostLoginSuccess, OnEnergiesRefreshed);
        _connections.Connect(ApplicationFacade.GetEventBus<ResourcesEventBus>().OnResourceChanged, _ => OnEnergiesRefreshed());
        _connections.Connect(RefillEvents.EnergiesUpdated, OnEnergiesRefreshed);
        // Fills in the amounts at once, as events raised before the connection were missed.
        OnEnergiesRefreshed();
    }

    private void StartEnergyRefresh() => _energyRefresh = new RuntimeHook.TimedEvent(RefreshEnergyTimers, 1, firstInvoke: true);

    private void SetEnergyLayout(EnergiesLayout energies)
    {
        _battleEnergy.GameObject.Active = energies.HasFlag(EnergiesLayout.BattleEnergy);
        // The layout alone isn't enough here: All with the arena still closed leaves this one
        // hidden.
        _arenaEnergy.GameObject.Active = energies.HasFlag(EnergiesLayout.PvpEnergy) && Player.IsFeatureOpen(Feature.Arena);
        _alphaEnergy.GameObject.Active = energies.HasFlag(EnergiesLayout.AlphaEnergy) && Player.IsFeatureOpen(Feature.Guild);
        _contextualEnergy.GameObject.Active = energies.HasFlag(EnergiesLayout.ContextualEnergy);
    }

    private void RefreshContextualEnergy(ContextualEnergyAttributes attributes)
    {
        // The type goes first, since RefreshText looks up the amount of the type set by then.
        _contextualEnergy.EnergyType = attributes.EnergyType;
        _contextualEnergy.RefreshText();
    }

    private void OnEnergiesRefreshed()
    {
        if (IsPlayerThere)
        {
            Array.ForEach(Energies, static energy => energy.RefreshText());
        }
    }

    private void RefreshEnergyTimers()
    {
        if (!IsPlayerThere)
        {
            return;
        }

        var isPointDue = false;
        foreach (var energy in Energies)
        {
            // The |= calls RefreshTimer even when a point is already due; with || the remaining
            // countdowns would stand still.
            isPointDue |= energy.RefreshTimer();
        }

        if (isPointDue)
        {
            // One request serves the whole pass, however many energies have a point due.
            RefillEvents.ForceUpdateEnergies.Invoke();
        }
    }
}
