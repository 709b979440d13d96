/*
 * Ties the player's name information to a preferences file named after the account. On Connected
 * it reads the file and passes the values to the updater; from then on each PropertyChanged writes
 * all four values back. The field _file is the switch between the two: while it is null, nothing
 * is saved.
 */
using System.ComponentModel;
using Ombrel.Support;
using OmbrelNet.Framework;
using OmbrelNet.Utilities;

namespace OmbrelNet.WebServices.Implementation;

/// <summary>Keeps the player's public name in a file for each account, so that it is known before the server answers.</summary>
[Service(typeof(GamerIdInformationCache))]
public sealed class GamerIdInformationCache : IDisposable
{
    /// <summary>Where older versions have kept the status.</summary>
    private const string OldStatusKey = "GamerIdStatus";

    private readonly IDirectoryManager _directories;
    private readonly ISfcConnectivity _connectivity;
    private readonly IAccountInformation _account;
    private readonly IGamerIdInformation _information;
    private readonly IGamerIdInformationUpdater _updater;
    /// <summary>
    /// Null before the first connection and during loading; otherwise the file of the account that
    /// was loaded last.
    /// </summary>
    private Preferences? _file;

    [Inject]
    public GamerIdInformationCache(
        IConfiguration configuration,
        IDirectoryManager directories,
        ISfcConnectivity connectivity,
        IAccountInformation account,
        IGamerIdInformation information,
        IGamerIdInformationUpdater updater)
    {
        _directories = directories;
        _connectivity = connectivity;
        _account = account;
        _information = information;
        _updater = updater;
        // With the cache turned off neither event is subscribed, so no file is read or written.
        if (configuration.GetObjectOrDefault<WebServicesConfiguration>().GamerIdCache)
        {
            _connectivity.ConnectivityChanged += OnConnectivityChanged;
            _information.PropertyChanged += OnInformationChanged;
        }
    }

    public void Dispose()
    {
        // Removing a handler that was never added does nothing, so this also works with the cache
        // turned off.
        _connectivity.ConnectivityChanged -= OnConnectivityChanged;
        _information.PropertyChanged -= OnInformationChanged;
    }

    private void OnConnectivityChanged(SfcConnectivityStateArgs args)
    {
        // Other states leave _file alone, so changes made after a disconnect still go to the file
        // loaded last.
        if (args.State != SfcConnectivityState.Connected)
        {
            return;
        }

        // What is loaded must not be written back at once, least of all to the file of another account.
        _file = null;
        // The account's identifier is part of the file name, so it must be known by the time
        // Connected is announced.
        var file = new Preferences(_directories, $"OmbrelNet.GamerIdCache.{_account.IdentifierToString()}.json", encrypt: false);
        file.TryGet<string>("GamerId", out var gamerId);
        // The old key counts only where the new one is missing. With neither, Read gives 0, which
        // is NotFound.
        var status = (GamerIdState)Read(file.Exist("Status") ? "Status" : OldStatusKey);
        file.Remove(OldStatusKey);
        // All numbers are given, missing ones as 0, because an omitted one would keep what the
        // previous account had.
        _updater.Update(gamerId, status, Read("GamerIcon"), (short)Read("GamerIdRemainingTries"));
        // Update has already raised its event, so saving starts with the next change.
        _file = file;

        long Read(string key) => file.TryGet<long>(key, out var value) ? value : 0;
    }

    private void OnInformationChanged(object? sender, PropertyChangedEventArgs args)
    {
        if (_file is not { } file)
        {
            return;
        }

        // Writes everything without looking at the property name, so the empty name for joint
        // changes needs no case of its own.
        file.Set("GamerId", _information.GamerId);
        // Stored as a long because Read asks for a long; the enum's numbers are thus part of the
        // file's format.
        file.Set("Status", (long)_information.Status);
        file.Set("GamerIcon", _information.IconId);
        file.Set("GamerIdRemainingTries", _information.RemainingTries);
        file.SaveToDisk();
    }
}
