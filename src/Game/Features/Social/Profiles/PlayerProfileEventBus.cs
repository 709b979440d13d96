using Kelvar.Core;

namespace Social;

/// <summary>Opens and closes profiles.</summary>
public sealed class PlayerProfileEventBus : SocialEventBus
{
    /// <summary>The screen of the own profile was entered.</summary>
    public readonly BusEvent OpenPlayerProfile = new();

    public readonly BusEvent ClosePlayerProfile = new();

    /// <summary>For any list that shows a player. Payload: the player, whether the number after the name is left out.</summary>
    public readonly BusEvent<PlayerInfo, bool> ShowPlayerPublicProfileView = new();

    /// <summary>That popup has closed.</summary>
    public readonly BusEvent HidePlayerPublicProfileView = new();
}
