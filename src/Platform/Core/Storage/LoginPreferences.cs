using Ombrel.Support;
using OmbrelNet.Framework;

namespace OmbrelNet.Utilities;

/// <summary>Remembers the account that logged in last, in the shared preferences.</summary>
public interface ILoginPreferences
{
    Exception? LastSaveError { get; }

    /// <summary>Loads the preferences again, from the file with that number when it is above 1.</summary>
    void Initialize(long preferenceNumber);

    void SaveLastAccountId(long accountId);

    /// <summary>0 when nobody has logged in yet.</summary>
    long GetLastAccountId();
}

[Service(typeof(ILoginPreferences))]
[method: Inject]
public sealed class LoginPreferences(IPreferences preferences) : ILoginPreferences
{
    private const string LastAccountId = "LastAccountId";

    public Exception? LastSaveError => preferences.LastSaveError;

    public void Initialize(long preferenceNumber)
    {
        if (preferenceNumber > 1)
        {
            preferences.Filename = $"Preferences-{preferenceNumber}.json";
        }

        preferences.LoadFromDisk();
    }

    public void SaveLastAccountId(long accountId)
    {
        preferences.Set(LastAccountId, accountId);
        preferences.SaveToDisk();
    }

    public long GetLastAccountId() => preferences.Get<long>(LastAccountId);
}
