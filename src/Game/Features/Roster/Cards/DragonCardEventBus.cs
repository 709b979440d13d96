using Kelvar.Core;

namespace Kelvar;

/// <summary>The taps on one card. A card that goes back to its pool loses its listeners.</summary>
public sealed class DragonCardEventBus : EventBus
{
    /// <summary>With the unique id of the player's dragon, or else the id of the kind.</summary>
    public readonly BusEvent<string, DragonCardUI> ButtonClick = new();

    /// <summary>With the place in the defence team that the card stands for.</summary>
    public readonly BusEvent<int, DragonCardUI> LockedButtonClick = new();

    /// <summary>There is no dragon on the card.</summary>
    public readonly BusEvent EmptyClick = new();
}
