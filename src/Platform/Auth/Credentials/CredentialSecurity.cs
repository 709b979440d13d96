using Ombrel.Support;
using OmbrelNet.Framework;

namespace OmbrelNet.Authentication;

/// <summary>Whether credentials and the tokens of providers travel over the web services instead of the game server's session.</summary>
public interface ICredentialSecurity
{
    bool Enabled { get; }
}

/// <summary>The status service decides, by switching the other way off.</summary>
[Service(typeof(ICredentialSecurity))]
[method: Inject]
public sealed class CredentialSecurity(IDisabledServices disabledServices) : ICredentialSecurity
{
    /// <summary>The player waits for these requests, and the services may put one off for as long as they like.</summary>
    internal static readonly TimeSpan Patience = TimeSpan.FromSeconds(20);

    public bool Enabled => disabledServices.IsDisabled("FORCEFBUNSAFELOGIN");
}
