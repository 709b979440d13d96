namespace Kelvar.Data;

/// <content>How players grow.</content>
public sealed partial class GameContent
{
    private List<int> XpForLevels => Curves.PlayerXpForLevelUpCurve?.Curve ?? [];

    /// <summary>The level that goes with all the experience a player has.</summary>
    public int GetPlayerLevel(int xp)
    {
        if (xp < 0)
        {
            return 0;
        }

        var level = 0;
        long needed = 0;
        foreach (var step in XpForLevels)
        {
            level++;
            needed += step;
            if (xp < needed)
            {
                break;
            }
        }

        return level;
    }

    /// <summary>All the experience that a level takes.</summary>
    public int GetXpForPlayerLevel(int level) => XpForLevels.Take(level - 1).Sum();

    public int GetPuzzleEnergyCapacity(int playerLevel) => Curves.GetIntCurveById("energy max").Nearest(playerLevel - 1);
}
