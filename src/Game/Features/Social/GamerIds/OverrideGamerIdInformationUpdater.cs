using Ombrel.Support;
using OmbrelNet.Framework;
using OmbrelNet.Utilities;
using OmbrelNet.WebServices;
using OmbrelNet.WebServices.Implementation;

namespace Social.GamerId;

/// <summary>
/// Writes what is learned of the player's public name into a file of his account too, so that it is known again before the web
/// services answer. The framework's own copy, which would write the same file, is switched off in the configuration.
/// </summary>
[Service(typeof(IGamerIdInformationUpdater), 2)]
public sealed class OverrideGamerIdInformationUpdater : IGamerIdInformationUpdater, IDisposable
{
    private const string GamerIdKey = "GamerId";
    private const string StatusKey = "Status";
    private const string IconKey = "GamerIcon";
    private const string RemainingTriesKey = "GamerIdRemainingTries";

    private readonly ISfcConnectivity _sfcConnectivity;
    private readonly IAccountInformation _accountInformation;
    private readonly IDirectoryManager _directoryManager;
    private readonly GamerIdInformation? _gamerIdInformation;

    /// <summary>None before the first connection: nobody knows yet whose it would be.</summary>
    private Preferences? _cache;

    [Inject]
    public OverrideGamerIdInformationUpdater(
        ISfcConnectivity sfcConnectivity, IAccountInformation accountInformation, IGamerIdInformation gamerIdInformation, IDirectoryManager directoryManager)
    {
        _sfcConnectivity = sfcConnectivity;
        _accountInformation = accountInformation;
        _directoryManager = directoryManager;
        _gamerIdInformation = gamerIdInformation as GamerIdInformation;
        _sfcConnectivity.ConnectivityChanged += Load;
    }

    public void UpdateStatus(GamerIdState status) => Update(null, status);

    public void UpdateIconId(long iconId) => Update(null, iconId: iconId);

    public void UpdateRemainingTries(short remainingTries) => Update(null, remainingTries: remainingTries);

    /// <summary>What is not given stays as it is, the name included.</summary>
    public void Update(string? gamerId, GamerIdState? status = null, long? iconId = null, short? remainingTries = null)
    {
        var isNamed = !string.IsNullOrEmpty(gamerId);
        _gamerIdInformation?.Update(isNamed ? gamerId : _gamerIdInformation.GamerId, status, iconId, remainingTries);
        Keep(GamerIdKey, isNamed ? gamerId : null);
        Keep(StatusKey, (int?)status);
        Keep(IconKey, iconId);
        Keep(RemainingTriesKey, remainingTries);
        _cache?.SaveToDisk();
    }

    public void Dispose() => _sfcConnectivity.ConnectivityChanged -= Load;

    private void Keep<T>(string key, T value)
    {
        if (value != null)
        {
            _cache?.SetStructure(key, value);
        }
    }

    /// <summary>Another account may have logged in. The other changes tell nothing new, and come on any thread.</summary>
    private void Load(SfcConnectivityStateArgs args)
    {
        if (args.State == SfcConnectivityState.Connected)
        {
            var file = _cache = new Preferences(_directoryManager, $"OmbrelNet.GamerIdCache.{_accountInformation.IdentifierToString()}.json", encrypt: false);
            file.TryGet<string>(GamerIdKey, out var gamerId);
            _gamerIdInformation?.Update(gamerId, (GamerIdState)Read(StatusKey), Read(IconKey), (short)Read(RemainingTriesKey));

            long Read(string key) => file.TryGet<long>(key, out var value) ? value : 0;
        }
    }
}
