namespace Kelvar.LocalServices.Features;

/// <summary>
/// Brings a player up to date before the game gets his whole state: adds what a save from before a feature lacks, and applies what
/// has happened to him meanwhile. The services find each such class.
/// </summary>
public interface IPlayerUpkeep
{
    void Apply(Player player);
}
