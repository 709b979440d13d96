using Kelvar.Core;

namespace Social.GamerId;

/// <summary>The names and pictures of players.</summary>
public sealed class GamerIdEventBus : SocialEventBus
{
    /// <summary>The login has asked for the player's own name, with or without success.</summary>
    public readonly BusEvent RetrieveCompleted = new();

    /// <summary>Asks the player for a name, if that is needed. <see cref="ChangeCompleted"/> follows once, however it ends.</summary>
    public readonly BusEvent<ChangeGamerIdContext> Change = new();
    public readonly BusEvent ChangeCompleted = new();
    public readonly BusEvent ChangeIconCompleted = new();

    /// <summary>Any look-up of other players' names has ended.</summary>
    public readonly BusEvent GamerIdsReceived = new();
}

/// <summary>Opens the popups about names and pictures.</summary>
public sealed class GamerIdViewEventBus : SocialEventBus
{
    public readonly BusEvent<ChangeGamerIdContext> ShowChangeView = new();
    public readonly BusEvent<ChangeGamerIdContext> ShowChangeCoppaView = new();
    public readonly BusEvent<PlayerInfo> ShowReportView = new();
    public readonly BusEvent ShowChangeIconView = new();
}
