using Kelvar.Engine;
using Ombrel.Support;
using OmbrelNet.Framework;
using OmbrelNet.Utilities;
using Task = System.Threading.Tasks.Task;

namespace OmbrelNet.Authentication;

/// <summary>Goes by what the privacy service has said last. Who was a child once stays one for this installation.</summary>
[Service(typeof(IDataPrivacy))]
[Service(typeof(EngineDataPrivacy))]
[Filter(typeof(Condition.EnginePlayer))]
public sealed class EngineDataPrivacy : IDataPrivacy, IDisposable
{
    private const string OptOutKey = "data.optOut";
    private const string UnderageKey = "data.underageOptOut";

    private readonly IPreferences _preferences;
    private readonly ILifeCycleManager _lifeCycle;
    private readonly PrivacyService _service;
    private bool _openedDataPrivacyUrl;

    [Inject]
    public EngineDataPrivacy(IPreferences preferences, ILifeCycleManager lifeCycle, ILegislationInformation legislation, PrivacyService service)
    {
        _preferences = preferences;
        _lifeCycle = lifeCycle;
        _service = service;
        _lifeCycle.Resume += OnAppResume;
        SetUnderageOptOutStatus(legislation.DoesTargetUnderageAudience);
    }

    /// <summary>Whether the engine may report on the player, his device or its speed.</summary>
    public bool IsAnalyticsEnabled => !_preferences.Exist(UnderageKey) && !HasOptedOut;

    private bool HasOptedOut => _preferences.TryGet<bool>(OptOutKey, out var optOut) && optOut;

    public void SetUnderageOptOutStatus(bool isUnderage)
    {
        if (!isUnderage)
        {
            _ = FetchOptOutStatus();
            return;
        }

        _preferences.Set(OptOutKey, true);
        _preferences.Set(UnderageKey, true);
        _preferences.SaveToDisk();
    }

    public async void OpenEngineAnalyticsPrivacyUrl() =>
        _openedDataPrivacyUrl = await _service.FetchPrivacyUrl() is { } url && WebAddress.Open(url);

    /// <summary>While the service cannot be reached, what is stored stays in force.</summary>
    public async Task FetchOptOutStatus()
    {
        if (await _service.FetchOptOut() is { } optOut && optOut != HasOptedOut)
        {
            _preferences.Set(OptOutKey, optOut);
            _preferences.SaveToDisk();
        }
    }

    public void Dispose() => _lifeCycle.Resume -= OnAppResume;

    /// <summary>The player is back from the page, where he may have changed his mind.</summary>
    private void OnAppResume()
    {
        if (_openedDataPrivacyUrl)
        {
            _openedDataPrivacyUrl = false;
            _ = FetchOptOutStatus();
        }
    }
}
