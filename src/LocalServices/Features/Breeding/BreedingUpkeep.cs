namespace Kelvar.LocalServices.Features;

/// <summary>The game expects its breeding spot to be there, also in a save from before there was one.</summary>
internal sealed class BreedingUpkeep : IPlayerUpkeep
{
    public void Apply(Player player)
    {
        player.Breeding.Furnish();
        player.Breeding.Repair();
    }
}
