using Kelvar.Engine;

namespace Social;

/// <summary>
/// Comes before the web services are asked once more. It lasts a moment, and for as long as the connection is gone: until then they let
/// nobody in, and every try would be in vain.
/// </summary>
public sealed class RetryPause : Waitable
{
    private const float Moment = 2;

    private readonly WaitForSecondsRealtime _moment = new(Moment);

    public override bool KeepWaiting => _moment.KeepWaiting || !SocialManager.Services.IsConnected();
}
