using Kelvar.Data;
using Kelvar.Data.OnlineOptions;

namespace Kelvar.LocalServices.Features;

/// <summary>Features that no service stands behind yet. What a save says of them doesn't count, so each opens for everybody at once.</summary>
internal sealed class ClosedFeatures : IPlayerUpkeep
{
    private static readonly Feature[] All = [];

    public void Apply(Player player) => player.Game.FeatureAvailability = All.ToDictionary(feature => feature.ToString(), _ => false);
}
