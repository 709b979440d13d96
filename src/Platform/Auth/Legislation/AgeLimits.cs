/*
 * Holds two age limits, Coppa and Gdpr, which differ in their preference key and their table of
 * countries; asking, saving and reporting are left to Legislation. The table is looked up anew at
 * each use, so a limit can change once the status service has named its countries.
 */
using Ombrel.Support;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using OmbrelNet.Utilities;

namespace OmbrelNet.Authentication;

/// <summary>The privacy of children, in the United States and the countries that the server lists with them.</summary>
[Service(typeof(Coppa))]
[method: Inject]
public sealed class Coppa(
    Preferences preferences,
    StatusInfo statusInfo,
    IDisabledServices disabledServices,
    ISessionInformation session,
    INetworkTimeProvider clocks,
    IGameServer gameServer,
    IDataPrivacy dataPrivacy) : Legislation(preferences, statusInfo, disabledServices, session, clocks, gameServer, dataPrivacy)
{
    /// <summary>
    /// Used while the status names no countries: a player in the US then falls under a limit of 13.
    /// </summary>
    private static readonly Dictionary<string, int> WithoutList = new() { ["US"] = 13 };

    /// <summary>
    /// The base constructor already reads this, and IDisabledServices knows the rule by the same
    /// name.
    /// </summary>
    public override string PreferenceKey => "Coppa";

    protected override IReadOnlyDictionary<string, int> Countries => Status?.CoppaCountries ?? WithoutList;
}

/// <summary>The countries that the server lists for the European rules.</summary>
[Service(typeof(Gdpr))]
[method: Inject]
public sealed class Gdpr(
    Preferences preferences,
    StatusInfo statusInfo,
    IDisabledServices disabledServices,
    ISessionInformation session,
    INetworkTimeProvider clocks,
    IGameServer gameServer,
    IDataPrivacy dataPrivacy) : Legislation(preferences, statusInfo, disabledServices, session, clocks, gameServer, dataPrivacy)
{
    /// <summary>
    /// Empty, so without a list from the status no player is asked.
    /// </summary>
    private static readonly Dictionary<string, int> WithoutList = [];

    public override string PreferenceKey => "Gdpr";

    protected override IReadOnlyDictionary<string, int> Countries => Status?.GdprCountries ?? WithoutList;
}
