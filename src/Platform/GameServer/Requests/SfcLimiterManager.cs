/*
 * Loads the table of rate limits from the server and hands it to the limiter. InitializeAsync
 * first empties the queue when limiting is disabled or another account has come in, so that no
 * request waits on under the wrong account.
 */
using Ombrel.Support;

namespace OmbrelNet.Framework.Implementation;

[Service(typeof(ISfcLimiterManager))]
[method: Inject]
public sealed class SfcLimiterManager(IAccountInformation account, ISfcLimiter limiter, ISfcRequestManager requestManager) : ISfcLimiterManager
{
    private long? _lastAccount;

    public async Task InitializeAsync()
    {
        if (limiter.IsDisabled)
        {
            limiter.ClearQueue();
            _lastAccount = null;
            return;
        }

        if (_lastAccount != null && _lastAccount != account.Identifier)
        {
            limiter.ClearQueue();
        }

        _lastAccount = account.Identifier;
        await LoadTableAsync();
    }

    private async Task LoadTableAsync()
    {
        var request = new RateLimiterRequest();
        // A delay with a known end keeps the table as it is. A gate that merely awaits a reply has
        // a negative remainder and does not stop the load.
        if (limiter.GetLimit(request.Id) is { State: not LimitState.None, Remaining.Ticks: > 0 })
        {
            return;
        }

        var response = await requestManager.SendAsync<RateLimiterResponse>(request);
        // After a failed or cancelled request the old table stays in force.
        if (request.Continue)
        {
            limiter.Initialize([.. from limit in response?.Limits select new SfcLimitCommand(limit.Key ?? "", limit.NextCallTime)]);
        }
    }
}
