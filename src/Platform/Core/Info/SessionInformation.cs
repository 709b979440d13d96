/*
 * Keeps the latest facts of a session in one UpdateSessionInformation and tells listeners what
 * changed. Update replaces the whole set; the three narrower update methods copy the current
 * facts, alter one and go through Update as well, so normalising and announcing happen in one
 * place. The account identifier is not among those facts: it is read live from
 * IAccountInformation, whose changes are passed on until Dispose.
 */
using System.ComponentModel;
using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

[Service(typeof(ISessionInformation))]
[Service(typeof(ISessionInformationUpdater))]
public sealed class SessionInformation : NotifyPropertyChanged, ISessionInformation, ISessionInformationUpdater, IDisposable
{
    private readonly IAccountInformation _accountInformation;
    private UpdateSessionInformation _facts = new() { Salt = "", CustomerId = "", LastDeviceUid = "" };

    [Inject]
    public SessionInformation(IAccountInformation accountInformation)
    {
        _accountInformation = accountInformation;
        accountInformation.PropertyChanged += OnAccountChanged;
    }

    public long? SessionId => _facts.SessionId;

    public long? SessionCount => _facts.SessionCount;

    public bool? NewAccount => _facts.NewAccount;

    public long? Time => _facts.Time;

    public long? LastLoginDate => _facts.LastLoginDate;

    public long? AccountId => _accountInformation.Identifier;

    public string Salt => _facts.Salt!;

    public string CustomerId => _facts.CustomerId!;

    public long? OnlineOptionsVersion => _facts.OnlineOptionsVersion;

    public LegislationState AgeStatus => _facts.AgeStatus;

    public long? ProgressionLevel => _facts.ProgressionLevel;

    public long? TotalSpent => _facts.TotalSpent;

    public string LastDeviceUid => _facts.LastDeviceUid!;

    /// <summary>Announces one change by its name, and several together by the empty name.</summary>
    public void Update(UpdateSessionInformation information)
    {
        // Null is replaced before the comparison, so that it doesn't count as a change from the
        // initial strings, and so that the getters can promise a non-null value.
        information.Salt ??= "";
        information.CustomerId ??= "";
        information.LastDeviceUid ??= "";
        var old = _facts;
        // Stored before the event is raised, so that a listener that reads back gets the new
        // facts.
        _facts = information;
        // Two names are enough to tell one change from several, so the lazy query stops there.
        // Equal facts match neither case and raise nothing; a new SessionId alone raises
        // "SessionId"; a new SessionId and Time together raise a single event.
        switch (ChangedNames(old, information).Take(2).ToArray())
        {
            case [var only]:
                RaisePropertyChanged(only);
                break;
            case [_, _]:
                RaisePropertyChanged("");
                break;
        }
    }

    public void UpdateAgeStatus(LegislationState ageStatus) => Update(_facts with { AgeStatus = ageStatus });

    public void UpdateProgressionLevel(long? progressionLevel) => Update(_facts with { ProgressionLevel = progressionLevel });

    public void UpdateTotalSpent(long? totalSpent) => Update(_facts with { TotalSpent = totalSpent });

    public void Dispose() => _accountInformation.PropertyChanged -= OnAccountChanged;

    /// <summary>
    /// A fact missing from this list would still be stored, but its change would go unannounced.
    /// </summary>
    private static IEnumerable<string> ChangedNames(UpdateSessionInformation old, UpdateSessionInformation now)
    {
        (string Name, bool Changed)[] facts =
        [
            (nameof(SessionId), old.SessionId != now.SessionId),
            (nameof(SessionCount), old.SessionCount != now.SessionCount),
            (nameof(NewAccount), old.NewAccount != now.NewAccount),
            (nameof(Time), old.Time != now.Time),
            (nameof(LastLoginDate), old.LastLoginDate != now.LastLoginDate),
            (nameof(Salt), old.Salt != now.Salt),
            (nameof(CustomerId), old.CustomerId != now.CustomerId),
            (nameof(OnlineOptionsVersion), old.OnlineOptionsVersion != now.OnlineOptionsVersion),
            (nameof(AgeStatus), old.AgeStatus != now.AgeStatus),
            (nameof(ProgressionLevel), old.ProgressionLevel != now.ProgressionLevel),
            (nameof(TotalSpent), old.TotalSpent != now.TotalSpent),
            (nameof(LastDeviceUid), old.LastDeviceUid != now.LastDeviceUid),
        ];
        return facts.Where(fact => fact.Changed).Select(fact => fact.Name);
    }

    /// <summary>
    /// The name in e is not looked at, so a listener may be called although AccountId is the same.
    /// </summary>
    private void OnAccountChanged(object? sender, PropertyChangedEventArgs e) => RaisePropertyChanged(nameof(AccountId));
}
