using Ombrel.Support;
using OmbrelNet.Framework;

namespace OmbrelNet.WebServices.Implementation;

/// <summary>Who sends a command, and when. It is asked anew for each: tokens are renewed, and accounts change.</summary>
[Service(typeof(WebCaller))]
[method: Inject]
public sealed class WebCaller(IAccountInformation account, INetworkTimeProvider clocks, ISfcToken token, IConfigurationLoader configuration)
{
    public string AccountId => account.IdentifierToString();

    /// <summary>In Unix milliseconds; 0 while the server's clock is not known.</summary>
    public long ServerTime => clocks.GetNetworkTime<Backend.Pirro1>().CurrentUnixTimestamp();

    internal string? Token => token.Token;

    internal string IntegrityText { get; } = configuration.GetIntegrityText();
}
