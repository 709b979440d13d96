namespace Kelvar.LocalServices.Features;

/// <summary>Every feature is offered to everybody. Older saves say otherwise of those that had no service then.</summary>
internal sealed class FeatureUpkeep : IPlayerUpkeep
{
    public void Apply(Player player) => player.Game.FeatureAvailability = [];
}
