using Kelvar.LocalServices.GameServer;
using Zodireru.Toolbox;

namespace Kelvar.LocalServices.Features;

/// <summary>Says when the player may next be asked to allow notifications. Each time that they decline, the pause grows.</summary>
internal sealed class NotificationUpdateHandler : PlayerCommandHandler<NotificationUpdateRequest, NotificationUpdateResponse>
{
    /// <summary>As a count: they are allowed. As a time: no question is planned.</summary>
    public const int Disabled = -1;

    private static readonly int[] DaysOfPause = [1, 3, 7, 30];

    protected override NotificationUpdateResponse Handle(NotificationUpdateRequest request, Player player)
    {
        var (data, count) = (player.Game.AccountData!, Math.Max(request.NotificationViewCount, Disabled));
        data.NotificationViewCount = count;
        data.NotificationTimer = count == Disabled ? Disabled : player.Now + (DaysOfPause[Math.Min(count, DaysOfPause.Length - 1)] * TimeSpan.MillisecondsPerDay);
        return new() { NotificationTimer = data.NotificationTimer, NotificationViewCount = count };
    }
}
