/*
 * Works out which server environment the game runs against from nothing but the name of the login
 * host. NameEnvironment cuts the host down to one word, ParseEnvironment turns that word into an
 * enum value, and GetEnvironmentColor gives the value its colour. Nothing is cached, so each call
 * asks the services again.
 */
using System.Globalization;
using Kelvar.Engine;
using OmbrelNet.Authentication;
using OmbrelNet.Framework;
using Zodireru.Mvc;

namespace Kelvar;

/// <summary>Tells developers which servers the game is talking to.</summary>
public static class SystemUtil
{
    public static readonly Color TestEnvironmentColor = new(0.09f, 0.74f, 0.47f);
    public static readonly Color StageEnvironmentColor = new(0.57f, 0f, 0.65f);
    public static readonly Color LiveOpsEnvironmentColor = new(0.09f, 0.56f, 0.6f);
    public static readonly Color ProdEnvironmentColor = new(0.84f, 0.08f, 0.11f);

    public enum Environment
    {
        /// <summary>
        /// The result for a host without a known environment word; GetEnvironmentColor answers it
        /// with white.
        /// </summary>
        Invalid = 0,
        Test = 1,
        Stage = 2,
        LiveOps = 3,
        Prod = 4,
    }

    /// <summary>The host that the login goes to.</summary>
    public static string GetServerUrl() => ApplicationFacade.GetService<LoginSurroundings>()!.FindAddress()?.Hostname ?? "";

    /// <summary>The word after the game's prefix in the name of the host, such as "Stage"; the whole host when it has none.</summary>
    public static string GetEnvironmentString() =>
        NameEnvironment(GetServerUrl(), ApplicationFacade.GetService<IBuildInformation>()!.GamePrefix + "-");

    public static Environment GetEnvironment() => ParseEnvironment(GetEnvironmentString());

    public static Color GetEnvironmentColor() => GetEnvironment() switch
    {
        Environment.Test => TestEnvironmentColor,
        Environment.Stage => StageEnvironmentColor,
        Environment.LiveOps => LiveOpsEnvironmentColor,
        Environment.Prod => ProdEnvironmentColor,
        _ => Color.White,
    };

    /// <summary>
    /// With the prefix "ab-", the host "ab-stage-eu" leaves "stage-eu", and the part before the
    /// next hyphen becomes "Stage". Lower-casing comes first because ToTitleCase leaves words that
    /// are all capitals as they are.
    /// </summary>
    internal static string NameEnvironment(string host, string prefix)
    {
        var start = host.IndexOf(prefix, StringComparison.Ordinal);
        return start < 0
            ? host
            : CultureInfo.InvariantCulture.TextInfo.ToTitleCase(host[(start + prefix.Length)..].Split('-')[0].ToLowerInvariant());
    }

    /// <summary>
    /// Ignores case, so the title-cased "Liveops" still matches.
    /// </summary>
    internal static Environment ParseEnvironment(string name) => name.ToLowerInvariant() switch
    {
        "test" => Environment.Test,
        "stage" => Environment.Stage,
        "liveops" => Environment.LiveOps,
        "prod" => Environment.Prod,
        _ => Environment.Invalid,
    };
}
