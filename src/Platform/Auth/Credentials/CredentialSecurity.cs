using Ombrel.Support;
using OmbrelNet.Framework;

namespace OmbrelNet.Authentication
{
    /// <summary>Whether credentials take the way over the web services instead of the game server.</summary>
    public interface ICredentialSecurity
    {
        bool Enabled { get; }
    }
}

namespace OmbrelNet.Authentication.Implementation
{
    [Service(typeof(ICredentialSecurity))]
    [method: Inject]
    public sealed class CredentialSecurity(IDisabledServices disabledServices) : ICredentialSecurity
    {
        private const string UnsafeWay = "FORCEFBUNSAFELOGIN";

        public bool Enabled => disabledServices.IsDisabled(UnsafeWay);
    }
}
