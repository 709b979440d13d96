using System.ComponentModel;
using System.Text.Json.Serialization;
using OmbrelNet.Framework;
using OmbrelNet.GameServer;
using OmbrelNet.Utilities;
using OmbrelNet.WebServices;

namespace OmbrelNet.Authentication;

/// <summary>
/// An age limit that some countries set. Each device remembers whether its player is under or over it; the login stops to
/// ask where that is not known, and reports the answer to the game server afterwards.
/// </summary>
public abstract class Legislation : IDisposable
{
    /// <summary>Twenty years of 366 days: how old the server takes a player to be who is over the limit.</summary>
    private const long AgeOfAdults = 7320L * 24 * 60 * 60 * 1000;

    private readonly Preferences _preferences;
    private readonly StatusInfo _statusInfo;
    private readonly IDisabledServices _disabledServices;
    private readonly ISessionInformation _session;
    private readonly INetworkTime _clock;
    private readonly IGameServer _gameServer;
    private readonly IDataPrivacy _dataPrivacy;
    private bool _pendingChange;

    private protected Legislation(
        Preferences preferences,
        StatusInfo statusInfo,
        IDisabledServices disabledServices,
        ISessionInformation session,
        INetworkTimeProvider clocks,
        IGameServer gameServer,
        IDataPrivacy dataPrivacy)
    {
        _preferences = preferences;
        _statusInfo = statusInfo;
        _disabledServices = disabledServices;
        _session = session;
        _clock = clocks.GetNetworkTime<Backend.Pirro1>();
        _gameServer = gameServer;
        _dataPrivacy = dataPrivacy;
        Settings = preferences.TryGet<SavedSettings>(PreferenceKey, out var saved) ? saved : new SavedSettings();
        _session.PropertyChanged += OnPropertyChanged;
    }

    public abstract string PreferenceKey { get; }

    public LegislationState CurrentState
    {
        get => Settings.CurrentState;
        set => Settings.CurrentState = value;
    }

    public string CurrentCountry => _statusInfo.Info?.Country ?? "";

    /// <summary>Whether nothing is kept from this player.</summary>
    public bool IsDisabled => CurrentState is LegislationState.Inactive or LegislationState.Overage;

    /// <summary>0 where there is no limit.</summary>
    public int ChildLegalAgeLimit => Countries.GetValueOrDefault(CurrentCountry);

    public bool IsInLegislationCountry => Countries.ContainsKey(CurrentCountry);

    /// <summary>The age limits by country code, as the status service tells them.</summary>
    protected abstract IReadOnlyDictionary<string, int> Countries { get; }

    protected StatusStruct? Status => _statusInfo.Info;

    private SavedSettings Settings { get; }

    private bool IsServiceActive => !_disabledServices.IsDisabled(PreferenceKey);

    /// <summary>Whether the player has to be asked. Settles all cases in which that is not needed.</summary>
    public bool RequiresGate()
    {
        if (!IsServiceActive && CurrentState == LegislationState.Unknown)
        {
            CurrentState = LegislationState.Inactive;
        }

        if (CurrentState != LegislationState.Unknown)
        {
            return false;
        }

        if (IsInLegislationCountry)
        {
            return true;
        }

        CurrentState = LegislationState.Overage;
        SaveState();
        return false;
    }

    /// <summary>Takes the player's answer.</summary>
    public void SetState(LegislationState state)
    {
        if (string.IsNullOrEmpty(_statusInfo.Info?.State))
        {
            throw new InvalidOperationException("You need to do a status check before settings the legislation state");
        }

        if (state == LegislationState.Unknown)
        {
            throw new InvalidOperationException("You need to set a value other than Unknown");
        }

        if (CurrentState != LegislationState.Unknown)
        {
            throw new InvalidOperationException("The legislation does not require to be set currently");
        }

        CurrentState = state;
        SaveState();
    }

    public void ResetStateAfterAccountSwitch() => CurrentState = LegislationState.Unknown;

    /// <summary>Reports an answer that the server does not know yet, or drops it.</summary>
    public void OnBootstrapSuccess(bool send = true)
    {
        if (_pendingChange && send)
        {
            Send();
        }

        _pendingChange = false;
    }

    public void Dispose()
    {
        GC.SuppressFinalize(this);
        _session.PropertyChanged -= OnPropertyChanged;
    }

    private void SaveState()
    {
        _pendingChange = true;
        if (CurrentState != LegislationState.Inactive)
        {
            Settings.Country = CurrentCountry;
            _preferences.SetStructure(PreferenceKey, Settings);
            _preferences.SaveToDisk();
            _dataPrivacy.SetUnderageOptOutStatus(CurrentState == LegislationState.Underage);
        }
    }

    /// <summary>The server keeps no ages but birth dates.</summary>
    private void Send()
    {
        if (CurrentState != LegislationState.Inactive)
        {
            var now = _clock.CurrentUnixTimestamp();
            var birthDate = CurrentState == LegislationState.Overage ? now - AgeOfAdults : now;
            _gameServer.Send(new UpdateUserInfoRequest { AccountBirthDate = birthDate }, callback: null);
        }
    }

    private void OnPropertyChanged(object? sender, PropertyChangedEventArgs args)
    {
        if (_pendingChange || args.PropertyName is not ("" or nameof(ISessionInformation.AgeStatus)))
        {
            return;
        }

        if (_session.AgeStatus == LegislationState.Unknown)
        {
            // A new account takes over what this device knows; an old one is asked again.
            _pendingChange = _session.NewAccount == true;
            CurrentState = _pendingChange ? CurrentState : LegislationState.Unknown;
        }
        else if (_session.AgeStatus != CurrentState && IsInLegislationCountry)
        {
            CurrentState = _session.AgeStatus;
            SaveState();
        }
    }

    /// <summary>What the preferences hold.</summary>
    public sealed class SavedSettings
    {
        [JsonConverter(typeof(WireCodeConverter<LegislationState>))]
        public LegislationState CurrentState { get; set; }

        public string? Country { get; set; }
    }
}
