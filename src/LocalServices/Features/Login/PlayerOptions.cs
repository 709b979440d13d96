using Kelvar.Data;
using Kelvar.Data.OnlineOptions;
using Kelvar.LocalServices.GameServer;

namespace Kelvar.LocalServices.Features;

/// <summary>The configuration as it is for one player: what the content says, and what it can't know.</summary>
internal static class PlayerOptions
{
    /// <returns>None for an unknown key.</returns>
    public static string? Find(string key, Session session) => session.World.Content.Served.GetOption(key) is not { } text ? null : key switch
    {
        ServedContent.EnvironmentOption => NameCdn(text, session.World),
        ServedContent.AvailabilityOption => KeepFilmsFromNewcomer(text, session),
        _ => text,
    };

    /// <summary>The content cannot know at which port its files will stand.</summary>
    private static string NameCdn(string text, ServiceWorld world)
    {
        var environment = SerializationUtils.DeserializeFromObjectJson<OrvaneEnvironmentConfig>(text);
        environment.CdnTarget = string.IsNullOrEmpty(environment.CdnTarget) ? world.CdnUrl : environment.CdnTarget;
        return SerializationUtils.SerializeToObjectJsonString(environment);
    }

    /// <summary>They offer to shorten waits and to give what he has yet to miss, and look like advertisements until then. They come with a later start of the game.</summary>
    private static string KeepFilmsFromNewcomer(string text, Session session)
    {
        if (session.AccountId == null || (session.Account.Player != null && new Player(session.Account, session.World).IsOpen(Feature.RewardVideo)))
        {
            return text;
        }

        var availability = SerializationUtils.DeserializeFromObjectJson<AvailabilityConfig>(text);
        (availability.FeatureAvailability ??= [])[Feature.RewardVideo] = false;
        return SerializationUtils.SerializeToObjectJsonString(availability);
    }
}
