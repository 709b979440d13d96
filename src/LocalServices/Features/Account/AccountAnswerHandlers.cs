/*
 * Stores what the game reports about rating prompts, system prompts and notifications, and sends
 * the stored object back where the response has a place for it. The handlers do not call each
 * other, but the two for system prompts share one storage in player.Game. The switch for
 * notifications lies in player.State instead.
 */
namespace Kelvar.LocalServices.Features;

/// <summary>Notes that the player was asked for a rating. A yes stays, whatever he answers later.</summary>
internal sealed class NotifyRateGameHandler : PlayerCommandHandler<NotifyRateGameRequest, NotifyRateGameResponse>
{
    private const long Year = 365 * TimeSpan.MillisecondsPerDay;

    protected override NotifyRateGameResponse Handle(NotifyRateGameRequest request, Player player)
    {
        var account = player.Game.AccountData;
        account.RatedGame |= request.Rated;
        // Prompts older than 365 days go before the new one is added, so the list covers the last
        // year and holds at least the present prompt. One that is exactly 365 days old stays.
        account.RatePromptTimestamps.RemoveAll(time => time < player.Now - Year);
        account.RatePromptTimestamps.Add(player.Now);
        return new NotifyRateGameResponse { Account = account };
    }
}

internal sealed class SystemPromptTrackingHandler : PlayerCommandHandler<SystemPromptTrackingRequest, SystemPromptTrackingResponse>
{
    /// <summary>
    /// The assignment is itself the value of Data, so the answer carries the very object that was
    /// stored. It replaces the earlier storage whole, including a ReturningUser flag set there
    /// before.
    /// </summary>
    protected override SystemPromptTrackingResponse Handle(SystemPromptTrackingRequest request, Player player) =>
        new() { Data = player.Game.SystemPromptTrackingDatas = request.Data };
}

internal sealed class ReturningUserHandler : PlayerCommandHandler<SystemPromptSetReturningUserFlagRequest, SystemPromptSetReturningUserFlagResponse>
{
    protected override SystemPromptSetReturningUserFlagResponse Handle(SystemPromptSetReturningUserFlagRequest request, Player player)
    {
        // Where nothing is stored yet, ??= also puts the default into player.Game, so the flag set
        // below is kept and not only sent back.
        var prompts = player.Game.SystemPromptTrackingDatas ??= SystemPromptTrackingDataStorage.CreateDefaultStorage();
        prompts.ReturningUser = request.ReturningUser;
        return new SystemPromptSetReturningUserFlagResponse { Data = prompts };
    }
}

internal sealed class SetNotificationStatusHandler : PlayerCommandHandler<SetNotificationStatusRequest, BackendResponse>
{
    protected override BackendResponse Handle(SetNotificationStatusRequest request, Player player)
    {
        player.State.WantsProgressNotifications = request.Enabled;
        return new BackendResponse();
    }
}

/// <summary>The flags are worked out whenever a session opens, so there is nothing to bring up to date.</summary>
internal sealed class UpdateSkanFlagsHandler : CommandHandler<UpdateSkanFlagsRequest, BackendResponse>
{
    protected override BackendResponse Handle(UpdateSkanFlagsRequest request, Session session) => new();
}
