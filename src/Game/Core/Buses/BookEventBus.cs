using Kelvar.Core;

namespace Kelvar;

/// <summary>The book of dragons and its rewards.</summary>
public sealed class BookEventBus : EventBus
{
    public readonly BusEvent RegisterRoster = new();

    /// <summary>Payload: familyId, count.</summary>
    public readonly BusEvent<string, int> ClaimReward = new();
}
