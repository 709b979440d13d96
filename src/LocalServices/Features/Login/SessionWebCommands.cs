using OmbrelNet.WebServices;

namespace Kelvar.LocalServices.Features;

/// <summary>What every client asks the web services at its start.</summary>
internal sealed class SessionWebCommands(ServiceWorld world) : IWebFeature
{
    public void Offer(WebCommandTable commands)
    {
        // Nothing is ever put off here.
        commands.Add(RateLimiterStateEntries.Command, _ => new RateLimiterStateEntriesResponseList());
        commands.Add("notificationConfiguration", call => new NotificationConfigurationResponse
        {
            CloudMessaging = new CloudMessaging { TopicsToSubscribe = world.Guilds.Of(call.Player.Id) is { } guild ? [guild.Topic] : [] },
        });
    }
}
