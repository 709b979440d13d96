using Kelvar.Core;

namespace Kelvar;

/// <summary>The player's battle teams.</summary>
public sealed class ZazAvadadEventBus : EventBus
{
    /// <summary>Payload: newIndex.</summary>
    public readonly BusEvent<int> CurrentTeamChanged = new();

    public readonly BusEvent SaveTeams = new();
}
