/*
 * Four of the identifiers have no field of their own: their properties read and write entries of
 * AdjustConfiguration, so the two views cannot differ. The session identifier is kept apart and
 * does not appear there.
 */
using Ombrel.Support;

namespace OmbrelNet.Framework
{
    /// <summary>The identifiers that go along with analytics and attribution.</summary>
    public interface IAnalyticsInformation
    {
        long? AmplitudeSessionId { get; set; }

        string? GooglePlayStoreAdvertisingId { get; set; }

        string? IdForAdvertisers { get; set; }

        string? IdForVendors { get; set; }

        string? AdjustId { get; set; }

        /// <summary>The identifiers above, under the names that the attribution service gives them.</summary>
        Dictionary<string, string?> AdjustConfiguration { get; }
    }
}

namespace OmbrelNet.Framework.Implementation
{
    [Service(typeof(IAnalyticsInformation))]
    public sealed class AnalyticsInformation : IAnalyticsInformation
    {
        public long? AmplitudeSessionId { get; set; }

        public string? GooglePlayStoreAdvertisingId
        {
            // An identifier that was never set has no entry and reads as null.
            get => AdjustConfiguration.GetValueOrDefault("gpsAdid");
            // Setting null keeps the entry with a null value, so whoever enumerates the dictionary
            // still meets the key.
            set => AdjustConfiguration["gpsAdid"] = value;
        }

        public string? IdForAdvertisers
        {
            get => AdjustConfiguration.GetValueOrDefault("idfa");
            set => AdjustConfiguration["idfa"] = value;
        }

        public string? IdForVendors
        {
            get => AdjustConfiguration.GetValueOrDefault("idfv");
            set => AdjustConfiguration["idfv"] = value;
        }

        public string? AdjustId
        {
            get => AdjustConfiguration.GetValueOrDefault("adid");
            set => AdjustConfiguration["adid"] = value;
        }

        /// <summary>
        /// This is the live dictionary, not a copy: a change made by a caller shows in the
        /// properties above.
        /// </summary>
        public Dictionary<string, string?> AdjustConfiguration { get; } = [];
    }
}
