namespace Kelvar.LocalServices.Features;

/// <summary>Nobody has to release another dragon for the levels that the last one has earned.</summary>
internal sealed class CareUpkeep : IPlayerUpkeep
{
    public void Apply(Player player) => player.Care.CatchUp();
}
