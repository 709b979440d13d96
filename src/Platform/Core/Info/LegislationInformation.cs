using Ombrel.Support;

namespace OmbrelNet.Framework
{
    public interface ILegislationInformation
    {
        /// <summary>Whether this build is meant for children too.</summary>
        bool DoesTargetUnderageAudience { get; }
    }
}

namespace OmbrelNet.Framework.Implementation
{
    [Service(typeof(ILegislationInformation))]
    [method: Inject]
    public sealed class LegislationInformation(IConfigurationLoader loader) : ILegislationInformation
    {
        public bool DoesTargetUnderageAudience { get; } =
            loader.GetRequiredConfiguration().ToNullableBoolean("IsCoppaGdpr") ?? false;
    }
}
