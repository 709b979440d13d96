using System.Collections.Frozen;
using Ombrel.Support;

namespace OmbrelNet.Framework
{
    /// <summary>The services that the server has switched off, by names such as "CHAT" in any case.</summary>
    public interface IDisabledServices
    {
        bool IsDisabled(string serviceName);
    }

    public interface IDisabledServicesUpdater
    {
        /// <summary>Replaces the whole list; none empties it.</summary>
        void Set(IReadOnlyCollection<string>? services);
    }
}

namespace OmbrelNet.Framework.Implementation
{
    [Service(typeof(IDisabledServices))]
    [Service(typeof(IDisabledServicesUpdater))]
    public sealed class DisabledServices : IDisabledServices, IDisabledServicesUpdater
    {
        // Replaced whole, so that readers on other threads see the old list or the new one.
        private volatile FrozenSet<string> _services = FrozenSet<string>.Empty;

        public bool IsDisabled(string serviceName) => _services.Contains(serviceName);

        public void Set(IReadOnlyCollection<string>? services) =>
            _services = (services ?? []).ToFrozenSet(StringComparer.OrdinalIgnoreCase);
    }
}
