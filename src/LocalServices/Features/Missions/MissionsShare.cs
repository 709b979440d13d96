/*
 * Sets a prepared player's chest difficulty and key count directly in his state and wallet,
 * without the board's Choose; keys left out count as 0.
 */
using Kelvar.Data;

namespace Kelvar.LocalServices.Features;

/// <summary>The chest that a prepared player is collecting keys for.</summary>
internal sealed class MissionsShare() : PlayerShare<MissionsShare.Chest>("missions")
{
    protected override void Apply(Chest chest, Player player) =>
        (player.State.Missions.CurrentDifficulty, player.Wallet[ResourceType.HallrimKeys]) = (chest.Difficulty, chest.Keys);

    public sealed class Chest
    {
        public MissionDifficulty Difficulty { get; set; }

        public int Keys { get; set; }
    }
}
