using Zodireru.Mvc;

namespace Kelvar;

/// <summary>The boost that rare offspring gets from breeding often.</summary>
public sealed class BreedingModel : IModel
{
    /// <summary>As the player has seen it last.</summary>
    public BreedingBoostState CurrentBoostState { get; private set; } = new();

    /// <summary>What the last breeding has brought, until the player has seen it.</summary>
    public BreedingBoostState? NextBoostState { get; set; }

    public BreedingBoostState GetLatestBoostState() => NextBoostState ?? CurrentBoostState;

    /// <summary>Takes the server's word, which leaves no change to be shown.</summary>
    public void SetBoostState(PlayerBreedingData data)
    {
        NextBoostState = null;
        CurrentBoostState = new BreedingBoostState
        {
            BreedingOddsBoost = data.BreedingBoostIncrement,
            BreedingOddsBoostTimestamp = data.BreedingBoostTimestamp,
            BreedingOddsBoostFirstTimeOverSeen = data.BreedBoostFirstTimeOverSeen,
            BreedingOddsBoostFirstHighestRaritySeen = data.BreedBoostFirstHighestRaritySeen,
        };
    }

    public void Clear()
    {
    }

    /// <summary>The steps of the boost, when they began, and which of the ways to lose them the player has been told of.</summary>
    public sealed class BreedingBoostState
    {
        public int BreedingOddsBoost { get; set; }

        public long BreedingOddsBoostTimestamp { get; set; }

        public bool BreedingOddsBoostFirstTimeOverSeen { get; set; }

        public bool BreedingOddsBoostFirstHighestRaritySeen { get; set; }
    }
}
