/*
 * Decides whether the player must see the terms, by comparing the address just given to Update
 * with the one stored when he last agreed. Update has to run before Agree, because Agree stores
 * whatever address CurrentUrl holds then.
 */
using Ombrel.Support;
using OmbrelNet.Framework;
using OmbrelNet.Utilities;

namespace OmbrelNet.Authentication;

/// <summary>Remembers which terms the player has accepted: new ones stand at another address.</summary>
[Service(typeof(TermsOfService))]
[method: Inject]
public sealed class TermsOfService(Preferences preferences)
{
    private const string PreferenceKey = "TermsOfServiceUrl";

    public string AgreedUrl { get; private set; } = preferences.TryGet<string>(PreferenceKey, out var url) ? url : "";

    public string CurrentUrl { get; set; } = "";

    public TermsOfServiceResult Result { get; private set; }

    /// <summary>Whether they were accepted since the program started.</summary>
    public bool Agreed { get; private set; }

    public void Update(string? tosUrl)
    {
        if (string.IsNullOrEmpty(tosUrl))
        {
            // CurrentUrl keeps its earlier value here, only the result changes.
            Result = TermsOfServiceResult.StatusInvalidValue;
            return;
        }

        CurrentUrl = tosUrl;
        // With A stored, an Update to B asks for consent; after Agree, another Update to B does
        // not.
        Result = tosUrl == AgreedUrl ? TermsOfServiceResult.NoNeedToShowTos : TermsOfServiceResult.NeedToShowToS;
    }

    public void Agree()
    {
        Result = TermsOfServiceResult.NoNeedToShowTos;
        AgreedUrl = CurrentUrl;
        preferences.Set(PreferenceKey, AgreedUrl);
        preferences.SaveToDisk();
        Agreed = true;
    }
}

public enum TermsOfServiceResult
{
    /// <summary>
    /// The value of Result until Update or Agree has run.
    /// </summary>
    Undefined = 0,
    NeedToShowToS = 1,
    NoNeedToShowTos = 2,

    /// <summary>The status service gave no address.</summary>
    StatusInvalidValue = 3,
}
